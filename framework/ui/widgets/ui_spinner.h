#pragma once

#include "engine/scene/component.h"

namespace Brumbold::Ui {

// Rotates its object continuously.
class UiSpinner final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<UiSpinner>& type);

  void OnFrame() override;

 private:
  // In degrees per second.
  float speed_ = 1;
};

}  // namespace Brumbold::Ui
