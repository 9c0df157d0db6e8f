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
  MarkLayout();
}

void LayoutComponent::OnDisabled() {
  GetService<UiRebuilds>().MarkLayout(GetRectTransform());
}

void LayoutComponent::OnParentChanged() {
  MarkLayout();
}

void LayoutComponent::OnCanvasHierarchyChanged() {
  MarkLayout();
}

void LayoutComponent::MarkLayout() const {
  if (IsActiveAndEnabled()) {
    GetService<UiRebuilds>().MarkLayout(GetRectTransform());
  }
}

}  // namespace engine
