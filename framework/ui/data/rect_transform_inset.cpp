#include "framework/ui/data/rect_transform_inset.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void RectTransformInset::Describe(engine::TypeBuilder<RectTransformInset>& type) {
  type.Member("left", &RectTransformInset::left);
  type.Member("top", &RectTransformInset::top);
  type.Member("right", &RectTransformInset::right);
  type.Member("bottom", &RectTransformInset::bottom);
}

}  // namespace Brumbold::Ui
