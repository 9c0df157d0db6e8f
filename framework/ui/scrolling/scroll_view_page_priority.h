#pragma once

#include "framework/kernel/engine_behaviour.h"

namespace Brumbold::Ui {

// Stands on a page of a scroll view: the page with the highest number above 0 is shown first.
class ScrollViewPagePriority final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<ScrollViewPagePriority>& type);

  int priority = 0;
};

}  // namespace Brumbold::Ui
