#pragma once

#include <string_view>
#include <vector>

#include "engine/base/ref.h"

namespace engine {

class SceneObject;

// Where the objects of a scene come from. A service; the application puts the authored files in its
// place.
class SceneSource {
 public:
  virtual ~SceneSource() = default;

  virtual bool HasScene(std::string_view /*name*/) const { return false; }
  // The root objects of the scene, not part of any scene yet.
  virtual std::vector<Ref<SceneObject>> ReadScene(std::string_view /*name*/) const { return {}; }
};

}  // namespace engine
