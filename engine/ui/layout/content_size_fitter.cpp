/*
 * Sets an element's size, separately for each axis, to the minimum or preferred size that
 * GetLayoutSizes finds for its object. The resizing happens in the two layout methods; a changed
 * rectangle only requests a new layout.
 */
#include "engine/ui/layout/content_size_fitter.h"

#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "engine/ui/layout/layout_sizes.h"
#include "engine/ui/ui_rebuilds.h"

namespace engine {

void ContentSizeFitter::Describe(TypeBuilder<ContentSizeFitter>& type) {
  type.Base<LayoutComponent>();
  type.Base<ILayoutSelfController>();
  AddMember(type, "horizontalFit", &ContentSizeFitter::horizontalFit_);
  AddMember(type, "verticalFit", &ContentSizeFitter::verticalFit_);
}
ENGINE_REGISTER_TYPE(ContentSizeFitter);

void ContentSizeFitter::SetLayoutHorizontal() {
  Fit(LayoutAxis::Horizontal, horizontalFit_);
}

void ContentSizeFitter::SetLayoutVertical() {
  Fit(LayoutAxis::Vertical, verticalFit_);
}

void ContentSizeFitter::OnRectTransformChanged() {
  // Ignore changes during a rebuild, because they come from the layout itself.
  if (!GetService<UiRebuilds>().IsRebuildingLayout()) {
    MarkLayoutDirty();
  }
}

// An unconstrained axis keeps the size it has. The sizes are queried anew in each call, so nothing
// needs to be kept up to date between layouts.
void ContentSizeFitter::Fit(LayoutAxis axis, SizeFit fit) const {
  if (fit != SizeFit::Unconstrained) {
    const LayoutSizes sizes = GetLayoutSizes(*GetSceneObject(), axis);
    GetRectTransform()->SetSize(axis,
                                fit == SizeFit::MinimumSize ? sizes.minimum : sizes.preferred);
  }
}

}  // namespace engine
