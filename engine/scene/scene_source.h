#pragma once

#include <string_view>
#include <vector>

#include "engine/base/ref.h"

namespace engine {

class SceneObject;

// Provides the objects of a scene that is being loaded. Get it with GetService<SceneSource>(). This
// base class knows no scenes; the application replaces it by a class that reads the data files.
class SceneSource {
 public:
  virtual ~SceneSource() = default;

  virtual bool HasScene(std::string_view /*name*/) const { return false; }
  // Creates the objects of the scene and returns the root objects. The caller adds them to the
  // scene.
  virtual std::vector<Ref<SceneObject>> ReadScene(std::string_view /*name*/) const { return {}; }
};

}  // namespace engine
