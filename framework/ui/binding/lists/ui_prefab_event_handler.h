#pragma once

#include <string>

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "engine/type/enumeration.h"
#include "framework/kernel/debug_log_type.h"

namespace Brumbold::Ui {

// For the root object of a prefab. Raises an event whenever one of the prefab's animation clips
// calls "Trigger" with a text.
class UiPrefabEventHandler final : public engine::Component, public IDebugLogType {
 public:
  enum class Event { Onscreen = 0, Offscreen = 1 };

  static void Describe(engine::TypeBuilder<UiPrefabEventHandler>& type);

  void Trigger(const std::string& text);

  // Raised if the text that was passed to Trigger is the name of an Event, in upper or lower case.
  engine::Event<Event>& OnEvent() { return onEvent_; }
  // Raised by every call of Trigger, after OnEvent. Passes the text that Trigger was called with.
  engine::Event<const std::string&>& OnAnimationEvent() { return onAnimationEvent_; }

 private:
  engine::EventSource<Event> onEvent_;
  engine::EventSource<const std::string&> onAnimationEvent_;
};
ENGINE_ENUMERATION(UiPrefabEventHandler::Event, Onscreen, Offscreen);

}  // namespace Brumbold::Ui
