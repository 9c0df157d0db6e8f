#pragma once

#include <functional>
#include <vector>

#include "engine/ui/pointer/raycaster.h"

namespace Brumbold::Ui {

class UiPanel;

// The raycaster of a panel's canvas. It registers with the panel, which uses it to block input and
// to find what lies under a point.
class GraphicRaycaster final : public engine::CanvasRaycaster {
 public:
  static void Describe(engine::TypeBuilder<GraphicRaycaster>& type);

  using RaycastFilter = std::function<void(std::vector<engine::RaycastResult>&)>;
  // An optional filter for the results of all raycasters. It may remove or reorder them.
  static RaycastFilter filterRaycastArrayDelegate;

  void Raycast(const engine::PointerEventData& data,
               std::vector<engine::RaycastResult>& results) override;
  // Also works while the raycaster is disabled.
  void Raycast(const glm::vec2& position, std::vector<engine::RaycastResult>& results);

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  engine::Ref<UiPanel> uiPanel_;
};

}  // namespace Brumbold::Ui
