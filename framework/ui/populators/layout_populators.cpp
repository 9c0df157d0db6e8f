#include "framework/ui/populators/layout_populators.h"

#include "engine/type/type_builder.h"
#include "engine/ui/text_anchor.h"
#include "framework/ui/toolkit/ui_manager_services.h"

namespace Brumbold::Ui {

void UiLayoutElementPopulator::Describe(engine::TypeBuilder<UiLayoutElementPopulator>& type) {
  type.Base<UiPopulator>();
  type.Member("layoutElement", &UiLayoutElementPopulator::layoutElement_);
  type.Member("layoutElementData", &UiLayoutElementPopulator::layoutElementData_);
}
ENGINE_REGISTER_TYPE(UiLayoutElementPopulator);

void UiLayoutElementPopulator::Register(const engine::Ref<UiDataStorageNode>& node) {
  layoutElementData_ = CastNode<UiDataStorageNodeLayoutElement>(node);
}

bool UiLayoutElementPopulator::Setup() {
  if (!layoutElement_ || !layoutElementData_) {
    return false;
  }
  // The authored sizes, not those that the kind of element makes of them: they go back through the
  // setters, and would be scaled or folded twice.
  using Element = engine::LayoutElement;
  const Element& element = *layoutElement_;
  const auto& node = layoutElementData_;
  ignoreLayout_ = BooleanValue(node, node->ignoreLayout, element.Element::IgnoresLayout());
  minimumWidth_ = FloatValue(node, node->minimumWidth, element.Element::GetMinimumWidth());
  minimumHeight_ = FloatValue(node, node->minimumHeight, element.Element::GetMinimumHeight());
  preferredWidth_ = FloatValue(node, node->preferredWidth, element.Element::GetPreferredWidth());
  preferredHeight_ = FloatValue(node, node->preferredHeight, element.Element::GetPreferredHeight());
  flexibleWidth_ = FloatValue(node, node->flexibleWidth, element.Element::GetFlexibleWidth());
  flexibleHeight_ = FloatValue(node, node->flexibleHeight, element.Element::GetFlexibleHeight());
  layoutPriority_ = IntegerValue(node, node->layoutPriority, element.Element::GetLayoutPriority());
  return true;
}

void UiLayoutElementPopulator::RegisterObservers() {
  RegisterForObservation(ignoreLayout_);
  for (const FloatValue* size : {&minimumWidth_, &minimumHeight_, &preferredWidth_,
                                 &preferredHeight_, &flexibleWidth_, &flexibleHeight_}) {
    RegisterForObservation(*size);
  }
  RegisterForObservation(layoutPriority_);
}

void UiLayoutElementPopulator::Refresh() {
  layoutElement_->SetIgnoresLayout(ignoreLayout_.GetValue());
  layoutElement_->SetMinimumWidth(minimumWidth_.GetValue());
  layoutElement_->SetMinimumHeight(minimumHeight_.GetValue());
  layoutElement_->SetPreferredWidth(preferredWidth_.GetValue());
  layoutElement_->SetPreferredHeight(preferredHeight_.GetValue());
  layoutElement_->SetFlexibleWidth(flexibleWidth_.GetValue());
  layoutElement_->SetFlexibleHeight(flexibleHeight_.GetValue());
  layoutElement_->SetLayoutPriority(layoutPriority_.GetValue());
}

void UiLayoutGroupPopulator::Describe(engine::TypeBuilder<UiLayoutGroupPopulator>& type) {
  type.Base<UiPopulator>();
  type.Member("layoutGroup", &UiLayoutGroupPopulator::layoutGroup_);
  type.Member("layoutGroupData", &UiLayoutGroupPopulator::layoutGroupData_);
}
ENGINE_REGISTER_TYPE(UiLayoutGroupPopulator);

void UiLayoutGroupPopulator::Register(const engine::Ref<UiDataStorageNode>& node) {
  layoutGroupData_ = CastNode<UiDataStorageNodeLayoutGroup>(node);
}

bool UiLayoutGroupPopulator::Setup() {
  if (!layoutGroup_ || !layoutGroupData_) {
    return false;
  }
  childAlignment_ = ElementValue<engine::TextAnchor>(
      layoutGroupData_, layoutGroupData_->childAlignment, layoutGroup_->GetChildAlignment());
  return true;
}

void UiLayoutGroupPopulator::Refresh() {
  layoutGroup_->SetChildAlignment(childAlignment_.GetValue());
}

void UiRadialLayoutGroupPopulator::Describe(
    engine::TypeBuilder<UiRadialLayoutGroupPopulator>& type) {
  type.Base<UiPopulator>();
  type.Member("radialLayoutGroup", &UiRadialLayoutGroupPopulator::radialLayoutGroup_);
  type.Member("radialLayoutGroupData", &UiRadialLayoutGroupPopulator::radialLayoutGroupData_);
}
ENGINE_REGISTER_TYPE(UiRadialLayoutGroupPopulator);

void UiRadialLayoutGroupPopulator::Register(const engine::Ref<UiDataStorageNode>& node) {
  radialLayoutGroupData_ = CastNode<UiDataStorageNodeRadialLayoutGroup>(node);
}

void UiResizableLayoutElementPopulator::Describe(
    engine::TypeBuilder<UiResizableLayoutElementPopulator>& type) {
  type.Base<UiPopulator>();
  type.Member("layoutElement", &UiResizableLayoutElementPopulator::layoutElement_);
  type.Member("layoutElementData", &UiResizableLayoutElementPopulator::layoutElementData_);
}
ENGINE_REGISTER_TYPE(UiResizableLayoutElementPopulator);

void UiResizableLayoutElementPopulator::Register(const engine::Ref<UiDataStorageNode>& node) {
  layoutElementData_ = CastNode<UiDataStorageNodeResizableLayoutElement>(node);
}

bool UiResizableLayoutElementPopulator::Setup() {
  if (!layoutElement_ || !layoutElementData_) {
    return false;
  }
  const auto& node = layoutElementData_;
  expanded_ = BooleanValue(node, node->expanded, layoutElement_->Expanded());
  AddObservation(layoutElement_->ElementHasResized().Subscribe([node](float expansion) {
    if (node) {
      node->OnResized(expansion > 0);
    }
  }));
  AddObservation(layoutElement_->ElementIsResizing().Subscribe([node](float) {
    if (node) {
      node->OnResizing();
    }
  }));
  layoutElement_->SetDeltaTimeFunction(
      [manager = node->GetManager()] { return manager ? manager->GetDeltaTime() : 0; });
  RefreshLayoutElement();
  return true;
}

void UiResizableLayoutElementPopulator::Refresh() {
  if (expanded_.GetValue() != layoutElement_->Expanded()) {
    RefreshLayoutElement();
  }
}

void UiResizableLayoutElementPopulator::Shutdown() {
  if (layoutElement_) {
    layoutElement_->SetDeltaTimeFunction(nullptr);
  }
}

void UiResizableLayoutElementPopulator::RefreshLayoutElement() {
  if (expanded_.GetValue()) {
    layoutElement_->Expand();
  } else {
    layoutElement_->Contract();
  }
}

void UiAspectRatioFitterPopulator::Describe(
    engine::TypeBuilder<UiAspectRatioFitterPopulator>& type) {
  type.Base<UiPopulator>();
  type.Member("aspectRatioFitter", &UiAspectRatioFitterPopulator::aspectRatioFitter_);
  type.Member("aspectRatioFitterData", &UiAspectRatioFitterPopulator::aspectRatioFitterData_);
}
ENGINE_REGISTER_TYPE(UiAspectRatioFitterPopulator);

void UiAspectRatioFitterPopulator::Register(const engine::Ref<UiDataStorageNode>& node) {
  aspectRatioFitterData_ = CastNode<UiDataStorageNodeAspectRatioFitter>(node);
}

bool UiAspectRatioFitterPopulator::Setup() {
  if (!aspectRatioFitter_ || !aspectRatioFitterData_) {
    return false;
  }
  const auto& node = aspectRatioFitterData_;
  aspectMode_ =
      ElementValue<engine::AspectMode>(node, node->aspectMode, aspectRatioFitter_->GetAspectMode());
  aspectRatio_ = FloatValue(node, node->aspectRatio, aspectRatioFitter_->GetAspectRatio());
  return true;
}

void UiAspectRatioFitterPopulator::Refresh() {
  aspectRatioFitter_->SetAspectMode(aspectMode_.GetValue());
  aspectRatioFitter_->SetAspectRatio(aspectRatio_.GetValue());
}

}  // namespace Brumbold::Ui
