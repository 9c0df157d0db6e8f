#pragma once

#include <string>
#include <vector>

#include "engine/base/ref.h"

namespace engine {

class SceneObject;

// A loaded scene: its name and its root objects in order. After it is unloaded, it is empty and no
// longer valid.
class Scene {
 public:
  explicit Scene(std::string name) : name_(std::move(name)) {}
  Scene(const Scene&) = delete;
  Scene& operator=(const Scene&) = delete;

  const std::string& GetName() const { return name_; }
  bool IsValid() const { return valid_; }
  std::vector<Ref<SceneObject>> GetRootObjects() const;

 private:
  friend class SceneObject;
  friend class Scenes;

  std::string name_;
  bool valid_ = true;
  std::vector<SceneObject*> roots_;
};

}  // namespace engine
