/*
 * Lists the four edge offsets as members for the engine's type description.
 */
#include "framework/ui/data/rect_transform_inset.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void RectTransformInset::Describe(engine::TypeBuilder<RectTransformInset>& type) {
  ENGINE_MEMBERS(RectTransformInset, left, top, right, bottom);
}

}  // namespace Brumbold::Ui
