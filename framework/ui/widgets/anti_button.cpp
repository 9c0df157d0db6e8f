/*
 * Raises an event when the left mouse button goes down or up outside this object and its children.
 * OnFrame polls the input and, if the event has handlers, asks IsChildPressed, which casts a ray
 * at the mouse position and searches the ancestors of the hit objects for this one.
 */
#include "framework/ui/widgets/anti_button.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/platform/input.h"
#include "engine/type/type_builder.h"
#include "engine/ui/pointer/event_system.h"

namespace Brumbold::Ui {

ENGINE_REGISTER_TYPE(AntiButton);

void AntiButton::OnFrame() {
  // Check for handlers first, because IsChildPressed casts a ray.
  const engine::Input& input = engine::GetService<engine::Input>();
  if (input.WentDown(engine::InputButton::MouseLeft) && onPressedDown_.HasHandlers() &&
      !IsChildPressed()) {
    onPressedDown_.Raise();
  } else if (input.WentUp(engine::InputButton::MouseLeft) && onPressedUp_.HasHandlers() &&
             !IsChildPressed()) {
    onPressedUp_.Raise();
  }
}

bool AntiButton::IsChildPressed() {
  const engine::Ref<engine::EventSystem> system = engine::EventSystem::GetCurrent();
  // Without an event system nothing can be hit, so the press counts as outside.
  if (!system) {
    return false;
  }
  engine::PointerEventData data;
  data.position = engine::GetService<engine::Input>().GetMousePosition();
  std::vector<engine::RaycastResult> results;
  system->RaycastAll(data, results);
  // A press on the AntiButton's own object counts, too.
  return std::any_of(results.begin(), results.end(), [this](const engine::RaycastResult& result) {
    // Walking up the parents makes a hit on a deeply nested child count as inside.
    for (engine::Ref<engine::SceneObject> object = result.object; object;
         object = object->GetParent()) {
      if (object == GetSceneObject()) {
        return true;
      }
    }
    return false;
  });
}

}  // namespace Brumbold::Ui
