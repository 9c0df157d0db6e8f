#pragma once

#include "engine/scene/component.h"

namespace Brumbold::Ui {

// Turns its object for as long as it is shown.
class UiSpinner final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<UiSpinner>& type);

  void OnFrame() override;

 private:
  // In degrees per second.
  float speed_ = 1;
};

}  // namespace Brumbold::Ui
