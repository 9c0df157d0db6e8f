#pragma once

#include "engine/base/event.h"
#include "engine/scene/component.h"

namespace Brumbold::Ui {

// Hears of presses anywhere but on its own object and those below it, to close what is open.
class AntiButton final : public engine::Component {
 public:
  ENGINE_BASES(AntiButton, engine::Component);

  engine::Event<>& OnPressedDown() { return onPressedDown_; }
  engine::Event<>& OnPressedUp() { return onPressedUp_; }

  void OnFrame() override;

 private:
  bool IsChildPressed();

  engine::EventSource<> onPressedDown_;
  engine::EventSource<> onPressedUp_;
};

}  // namespace Brumbold::Ui
