/*
 * Asks the rebuild service to lay out the element again when the component is enabled or disabled,
 * when its parent or canvas hierarchy changes, or when a derived class changes a setting.
 */
#include "engine/ui/layout/layout_component.h"

#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "engine/ui/ui_rebuilds.h"

namespace engine {

void LayoutComponent::Describe(TypeBuilder<LayoutComponent>& type) {
  type.Base<Component>();
}

Ref<RectTransform> LayoutComponent::GetRectTransform() const {
  return GetTransform().As<RectTransform>();
}

void LayoutComponent::OnEnabled() {
  MarkLayoutDirty();
}

void LayoutComponent::OnDisabled() {
  // The component's own MarkLayoutDirty ignores disabled components.
  GetService<UiRebuilds>().MarkLayoutDirty(GetRectTransform());
}

void LayoutComponent::OnParentChanged() {
  MarkLayoutDirty();
}

void LayoutComponent::OnCanvasHierarchyChanged() {
  MarkLayoutDirty();
}

// Changes made while the component is inactive request nothing; OnEnabled makes up for them later.
void LayoutComponent::MarkLayoutDirty() const {
  if (IsActiveAndEnabled()) {
    GetService<UiRebuilds>().MarkLayoutDirty(GetRectTransform());
  }
}

}  // namespace engine
