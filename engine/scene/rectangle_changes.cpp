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
  if (--changes_.depth_ == 0 && !changes_.objects_.empty()) {
    changes_.CallHooks();
  }
}

void RectangleChanges::Scope::Add(const SceneObject& object) const {
  if (object.HasHook(Component::RectTransformHook)) {
    changes_.objects_.emplace_back(&object);
  }
}

void RectangleChanges::CallHooks() {
  // The hooks may change further rectangles. Each such change opens a new scope, and the hooks for
  // that change run as soon as the new scope ends.
  for (const Ref<const SceneObject>& object : std::exchange(objects_, {})) {
    if (object) {
      CallHook(*object, Component::RectTransformHook,
               [](Component& component) { component.OnRectTransformChanged(); });
    }
  }
}

}  // namespace engine
