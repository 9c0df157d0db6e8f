#pragma once

#include <optional>
#include <string>

#include "framework/ui/binding/ui_selector_populator.h"
#include "framework/ui/scrolling/scroll_view_selector.h"

namespace Brumbold::Ui {

// Scrolls to the element whose identifier is the current state of a selector (a data node with
// several named states). Also scrolls when the same state is set again, because the player may have
// scrolled away.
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
