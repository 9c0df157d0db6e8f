#pragma once

#include "framework/kernel/engine_behaviour.h"

namespace Brumbold::Ui {

// Belongs to a page of a scroll view. The page with the highest priority above 0 is shown first.
class ScrollViewPagePriority final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<ScrollViewPagePriority>& type);

  int priority = 0;
};

}  // namespace Brumbold::Ui
