#pragma once

#include <functional>
#include <vector>

#include "engine/ui/pointer/raycaster.h"

namespace Brumbold::Ui {

class UiPanel;

// The raycaster of a panel's canvas. It enters itself with the panel, so that the panel can be
// blocked and asked what lies below a point.
class GraphicRaycaster final : public engine::CanvasRaycaster {
 public:
  static void Describe(engine::TypeBuilder<GraphicRaycaster>& type);

  using RaycastFilter = std::function<void(std::vector<engine::RaycastResult>&)>;
  // May take out or reorder what any of them has found. Empty unless the game needs it.
  static RaycastFilter filterRaycastArrayDelegate;

  void Raycast(const engine::PointerEventData& data,
               std::vector<engine::RaycastResult>& results) override;
  // Works while the raycaster is switched off, too.
  void Raycast(const glm::vec2& position, std::vector<engine::RaycastResult>& results);

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  engine::Ref<UiPanel> uiPanel_;
};

}  // namespace Brumbold::Ui
