/*
 * Catches touches without drawing, and rejects them where a hole contains the point. Raycast tests
 * the holes first, so one matching hole overrides the base class's result.
 */
#include "framework/ui/widgets/non_drawing_graphic.h"

#include "engine/type/type_builder.h"
#include "engine/ui/screen_points.h"

namespace Brumbold::Ui {

void NonDrawingGraphic::Describe(engine::TypeBuilder<NonDrawingGraphic>& type) {
  type.Base<Graphic>();
  ENGINE_MEMBERS(NonDrawingGraphic, holeList_);
}
ENGINE_REGISTER_TYPE(NonDrawingGraphic);

bool NonDrawingGraphic::Raycast(const glm::vec2& screenPoint,
                                const engine::Ref<engine::Camera>& eventCamera) const {
  // Empty references are skipped. Without a camera there is no depth to compare, so containment
  // alone decides.
  for (const engine::Ref<engine::RectTransform>& hole : holeList_) {
    // A hole beyond the camera's far plane doesn't let touches through.
    if (hole && engine::ContainsScreenPoint(*hole, screenPoint, eventCamera) &&
        (!eventCamera ||
         eventCamera->WorldToScreen(hole->GetPosition()).z <= eventCamera->farClipPlane)) {
      return false;
    }
  }
  return Graphic::Raycast(screenPoint, eventCamera);
}

}  // namespace Brumbold::Ui
