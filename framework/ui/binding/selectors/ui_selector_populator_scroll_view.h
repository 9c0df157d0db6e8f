#pragma once

#include <optional>
#include <string>

#include "framework/ui/binding/ui_selector_populator.h"
#include "framework/ui/scrolling/scroll_view_selector.h"

namespace Brumbold::Ui {

// Scrolls to the place that is called like the state, also when the state is set once more.
class UiSelectorPopulatorScrollView final : public UiSelectorPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiSelectorPopulatorScrollView>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  engine::Ref<ScrollViewSelector> scrollViewSelector_;
  std::optional<std::string> previousState_;
};

}  // namespace Brumbold::Ui
