#pragma once

#include <string>
#include <vector>

#include "framework/kernel/engine_behaviour.h"
#include "framework/ui/scrolling/scroll_rect.h"
#include "framework/ui/scrolling/scroll_view_locator.h"

namespace Brumbold::Ui {

// Scrolls smoothly to a place that is named by an identifier.
class ScrollViewSelector final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<ScrollViewSelector>& type);

  // False before the selector's first frame, when the layout is not there yet. An identifier that
  // nobody has changes nothing.
  bool Select(const std::string& id);
  void SetNormalizedPosition(const glm::vec2& position);

  // Set when a drag interrupts the movement, or its target is destroyed, and when it arrives.
  bool cancelled = false;
  bool finished = false;

  void OnCreated() override;
  Execution::UpdateState OnUpdate() override;

 private:
  engine::Ref<IUiLocator> FindLocator(const std::string& id) const;

  engine::Ref<ScrollRect> scrollRect_;
  engine::Ref<engine::RectTransform> content_;
  std::vector<engine::Ref<ScrollViewLocator>> locatorList_;
  // Searched after the own places.
  std::vector<engine::Ref<IUiLocatorContainer>> locatorContainerList_;
  // The part of the way that is left after a second.
  float smoothing_ = 0;
  UiLocatorMap locatorMap_;
  engine::Ref<IUiLocator> currentLocator_;
  bool ready_ = false;
};

}  // namespace Brumbold::Ui
