/*
 * Extends the canvas raycaster with a filter shared by all instances, and registers each instance
 * with its panel from creation to destruction. The overload that takes a position forwards to the
 * other one, so its results are filtered too.
 */
#include "framework/ui/panels/graphic_raycaster.h"

#include "engine/type/type_builder.h"
#include "framework/ui/panels/ui_panel.h"

namespace Brumbold::Ui {

GraphicRaycaster::RaycastFilter GraphicRaycaster::filterRaycastArrayDelegate;

void GraphicRaycaster::Describe(engine::TypeBuilder<GraphicRaycaster>& type) {
  type.Base<engine::CanvasRaycaster>();
  ENGINE_MEMBERS(GraphicRaycaster, uiPanel_);
}
ENGINE_REGISTER_TYPE(GraphicRaycaster);

void GraphicRaycaster::Raycast(const engine::PointerEventData& data,
                               std::vector<engine::RaycastResult>& results) {
  CanvasRaycaster::Raycast(data, results);
  if (filterRaycastArrayDelegate) {
    filterRaycastArrayDelegate(results);
  }
}

void GraphicRaycaster::Raycast(const glm::vec2& position,
                               std::vector<engine::RaycastResult>& results) {
  // Only the position is filled in. The other fields keep their defaults.
  engine::PointerEventData data;
  data.position = position;
  Raycast(data, results);
}

void GraphicRaycaster::OnCreated() {
  uiPanel_->OnRaycasterAdded(this);
}

void GraphicRaycaster::OnDestroyed() {
  // Unlike OnCreated, accepts an empty uiPanel_, since there is then no panel to unregister from.
  if (uiPanel_) {
    uiPanel_->OnRaycasterRemoved(this);
  }
}

}  // namespace Brumbold::Ui
