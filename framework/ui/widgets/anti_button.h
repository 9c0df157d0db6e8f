#pragma once

#include "engine/base/event.h"
#include "engine/scene/component.h"

namespace Brumbold::Ui {

// Detects presses outside of its object and the object's children, for example to close a menu.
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
