#pragma once

#include "engine/base/event.h"
#include "engine/scene/component.h"

namespace engine {

// A switch that the player turns on and off.
class Toggle : public Component {
 public:
  static void Describe(TypeBuilder<Toggle>& type);

  bool IsOn() const { return isOn_; }
  void SetOn(bool isOn);

  // Raised for every change, whoever makes it.
  Event<bool>& ValueChanged() { return valueChanged_; }

 private:
  bool isOn_ = false;
  EventSource<bool> valueChanged_;
};

}  // namespace engine
