#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/ref.h"
#include "engine/scene/scene_object.h"
#include "framework/kernel/handle.h"

namespace Brumbold::SceneManagement {

// Whether Unload destroys the scene's objects immediately, before it unloads the scene.
enum class DestroySceneObjects { No, Yes };

// A main scene, or a scene that SceneManager has loaded or created in addition to it.
class IScene {
 public:
  virtual ~IScene() = default;

  virtual std::string GetName() const = 0;
  virtual std::vector<engine::Ref<engine::SceneObject>> GetRootSceneObjectList() const = 0;
  virtual void TransferRootSceneObjects(
      const std::vector<engine::Ref<engine::SceneObject>>& rootSceneObjectList) = 0;
  virtual engine::Ref<engine::SceneObject> CreateSceneObject(
      const std::string& name = "Game Object") = 0;
  virtual void Unload(DestroySceneObjects destroySceneObjects) = 0;
  // Keeps the scene loaded when the next main scene takes over.
  virtual void Persist() = 0;
  // Deactivates or activates the root objects. Root objects that were inactive before the
  // deactivation stay inactive.
  virtual void SetActive(bool active) = 0;
};

class ISceneLoadHandle : public IHandle {};

}  // namespace Brumbold::SceneManagement
