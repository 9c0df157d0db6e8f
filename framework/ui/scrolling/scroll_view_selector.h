#pragma once

#include <string>
#include <vector>

#include "framework/kernel/engine_behaviour.h"
#include "framework/ui/scrolling/scroll_rect.h"
#include "framework/ui/scrolling/scroll_view_locator.h"

namespace Brumbold::Ui {

// Scrolls a view smoothly to a locator (a position in its content) with a given ID.
class ScrollViewSelector final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<ScrollViewSelector>& type);

  // Scrolls to the position (locator) with this ID, if there is one. Returns false before the
  // selector's first frame, because there is no layout yet.
  bool Select(const std::string& id);
  void SetNormalizedPosition(const glm::vec2& position);

  // How the last movement ended: `finished` if the view has reached its target, `cancelled` if the
  // player has dragged the view or the target was destroyed.
  bool cancelled = false;
  bool finished = false;

  void OnCreated() override;
  Execution::UpdateState OnUpdate() override;

 private:
  engine::Ref<IUiLocator> FindLocator(const std::string& id) const;

  engine::Ref<ScrollRect> scrollRect_;
  engine::Ref<engine::RectTransform> content_;
  std::vector<engine::Ref<ScrollViewLocator>> locatorList_;
  // Only searched if locatorList_ has no locator with the requested ID.
  std::vector<engine::Ref<IUiLocatorContainer>> locatorContainerList_;
  // The fraction of the distance to the target that is left after one second. Higher values make
  // the movement slower.
  float smoothing_ = 0;
  UiLocatorMap locatorMap_;
  engine::Ref<IUiLocator> currentLocator_;
  bool ready_ = false;
};

}  // namespace Brumbold::Ui
