/*
 * Registers the horizontal and the vertical group. Both leave their description to DescribeScale,
 * which names the engine's group as the base and adds the scale settings.
 */
#include "framework/ui/layout/scaled_layout_group.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void ScaledHorizontalLayoutGroup::Describe(engine::TypeBuilder<ScaledHorizontalLayoutGroup>& type) {
  DescribeScale(type);
}
ENGINE_REGISTER_TYPE(ScaledHorizontalLayoutGroup);

void ScaledVerticalLayoutGroup::Describe(engine::TypeBuilder<ScaledVerticalLayoutGroup>& type) {
  DescribeScale(type);
}
ENGINE_REGISTER_TYPE(ScaledVerticalLayoutGroup);

}  // namespace Brumbold::Ui
