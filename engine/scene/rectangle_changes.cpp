#include "engine/scene/rectangle_changes.h"

#include <utility>

#include "engine/base/services.h"
#include "engine/scene/hook_calls.h"
#include "engine/scene/scene_object.h"

namespace engine {

RectangleChanges::Scope::Scope() : changes_(GetService<RectangleChanges>()) {
  ++changes_.depth_;
}

RectangleChanges::Scope::~Scope() {
  --changes_.depth_;
  const bool isOutermost = changes_.depth_ == 0;
  if (isOutermost && !changes_.objects_.empty()) {
    changes_.CallHooks();
  }
}

void RectangleChanges::Scope::Add(const SceneObject& object) const {
  if (object.HasHook(Component::RectTransformHook)) {
    changes_.objects_.emplace_back(&object);
  }
}

void RectangleChanges::CallHooks() {
  // Empty objects_ before the loop, because a hook may change further rectangles. The Scope of that
  // change then calls this function again.
  const std::vector<Ref<const SceneObject>> changed = std::exchange(objects_, {});
  for (const Ref<const SceneObject>& object : changed) {
    if (object) {
      CallHook(*object, Component::RectTransformHook,
               [](Component& component) { component.OnRectTransformChanged(); });
    }
  }
}

}  // namespace engine
