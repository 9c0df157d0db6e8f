/*
 * Passes on the texts of animation clips as events, first as an Event if the name matches, then as
 * plain text.
 */
#include "framework/ui/binding/lists/ui_prefab_event_handler.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiPrefabEventHandler::Describe(engine::TypeBuilder<UiPrefabEventHandler>& type) {
  type.Base<engine::Component>();
  type.Base<IDebugLogType>();
  type.Method("Trigger", &UiPrefabEventHandler::Trigger);
}
ENGINE_REGISTER_TYPE(UiPrefabEventHandler);

void UiPrefabEventHandler::Trigger(const std::string& text) {
  // "OFFSCREEN" gives Offscreen, while "door_open" gives nothing and only reaches
  // onAnimationEvent_.
  const std::optional<Event> event =
      engine::ParseEnumeration<Event>(text, engine::LetterCase::Ignored);
  if (event) {
    onEvent_.Raise(*event);
  }
  onAnimationEvent_.Raise(text);
}

}  // namespace Brumbold::Ui
