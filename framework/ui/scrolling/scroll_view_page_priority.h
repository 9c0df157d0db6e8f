#pragma once

#include "framework/kernel/engine_behaviour.h"

namespace Brumbold::Ui {

// The priority of a page of a scroll view. See ScrollViewPageSnap::GetPriorityPage.
class ScrollViewPagePriority final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<ScrollViewPagePriority>& type);

  int priority = 0;
};

}  // namespace Brumbold::Ui
