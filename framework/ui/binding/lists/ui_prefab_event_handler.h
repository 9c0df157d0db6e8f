#pragma once

#include <string>

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "engine/type/enumeration.h"
#include "framework/kernel/debug_log_type.h"

namespace Brumbold::Ui {

// Stands on the root of an object template, and passes on what its animations tell. Their clips
// call "Trigger" with a text.
class UiPrefabEventHandler final : public engine::Component, public IDebugLogType {
 public:
  enum class Event { Onscreen = 0, Offscreen = 1 };

  static void Describe(engine::TypeBuilder<UiPrefabEventHandler>& type);

  void Trigger(const std::string& text);

  // For the names of the enumeration, in any case of letters.
  engine::Event<Event>& OnEvent() { return onEvent_; }
  // For all texts, after that.
  engine::Event<const std::string&>& OnAnimationEvent() { return onAnimationEvent_; }

 private:
  engine::EventSource<Event> onEvent_;
  engine::EventSource<const std::string&> onAnimationEvent_;
};
ENGINE_ENUMERATION(UiPrefabEventHandler::Event, Onscreen, Offscreen);

}  // namespace Brumbold::Ui
