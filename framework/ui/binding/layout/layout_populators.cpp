/*
 * Binds layout components to data nodes. Setup refuses to bind if the component or the node is
 * missing; otherwise it pairs the node's slots with the values that the component has at that
 * moment, and Refresh writes the resulting values to the component. Refresh uses the component
 * without a null check, so it relies on Setup having returned true. The resizable element also
 * sends data the other way: its resize events update the state in the node.
 */
#include "framework/ui/binding/layout/layout_populators.h"

#include "engine/fonts/text_anchor.h"
#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

void UiLayoutElementPopulator::Describe(engine::TypeBuilder<UiLayoutElementPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeLayoutElement>>();
  ENGINE_MEMBERS(UiLayoutElementPopulator, layoutElement_);
  // node_ is inherited from BoundPopulator, so it is registered separately, under a name of its
  // own. Renaming the member doesn't change this name.
  type.Member("layoutElementData", &UiLayoutElementPopulator::node_);
}
ENGINE_REGISTER_TYPE(UiLayoutElementPopulator);

// The element's current values serve as fallbacks for slots that have no value. If the element's
// minimum width is 100 and the node sets none, Refresh writes 100 again and the size stays the
// same.
bool UiLayoutElementPopulator::Setup() {
  if (!layoutElement_ || !node_) {
    return false;
  }
  // Read the unscaled sizes, because Refresh writes them back to the element. Subclasses such as
  // ScaledLayoutElement return scaled sizes, so call the getters of the base class.
  using Element = engine::LayoutElement;
  const Element& element = *layoutElement_;
  // The qualified call turns off virtual dispatch. With a scale of 2 and a stored width of 100, a
  // virtual call could return 200. Refresh would store that, and the element would then report
  // 400.
  ignoreLayout_ = BooleanValue(node_, node_->ignoreLayout, element.Element::IgnoresLayout());
  minimumWidth_ = FloatValue(node_, node_->minimumWidth, element.Element::GetMinimumWidth());
  minimumHeight_ = FloatValue(node_, node_->minimumHeight, element.Element::GetMinimumHeight());
  preferredWidth_ = FloatValue(node_, node_->preferredWidth, element.Element::GetPreferredWidth());
  preferredHeight_ =
      FloatValue(node_, node_->preferredHeight, element.Element::GetPreferredHeight());
  flexibleWidth_ = FloatValue(node_, node_->flexibleWidth, element.Element::GetFlexibleWidth());
  flexibleHeight_ = FloatValue(node_, node_->flexibleHeight, element.Element::GetFlexibleHeight());
  layoutPriority_ =
      IntegerValue(node_, node_->layoutPriority, element.Element::GetLayoutPriority());
  return true;
}

// Registers the same eight values that Refresh writes. A new value has to be added here as well as
// in Setup and Refresh, because this populator relies on observers.
void UiLayoutElementPopulator::RegisterObservers() {
  RegisterForObservation(ignoreLayout_);
  // The list holds pointers because an initializer list copies its elements. This way the members
  // themselves are registered, not temporary copies.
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
  type.Base<BoundPopulator<UiDataStorageNodeLayoutGroup>>();
  ENGINE_MEMBERS(UiLayoutGroupPopulator, layoutGroup_);
  type.Member("layoutGroupData", &UiLayoutGroupPopulator::node_);
}
ENGINE_REGISTER_TYPE(UiLayoutGroupPopulator);

bool UiLayoutGroupPopulator::Setup() {
  if (!layoutGroup_ || !node_) {
    return false;
  }
  childAlignment_ = ElementValue<engine::TextAnchor>(node_, node_->childAlignment,
                                                     layoutGroup_->GetChildAlignment());
  return true;
}

void UiLayoutGroupPopulator::Refresh() {
  layoutGroup_->SetChildAlignment(childAlignment_.GetValue());
}

void UiRadialLayoutGroupPopulator::Describe(
    engine::TypeBuilder<UiRadialLayoutGroupPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeRadialLayoutGroup>>();
  ENGINE_MEMBERS(UiRadialLayoutGroupPopulator, radialLayoutGroup_);
  type.Member("radialLayoutGroupData", &UiRadialLayoutGroupPopulator::node_);
}
ENGINE_REGISTER_TYPE(UiRadialLayoutGroupPopulator);

void UiResizableLayoutElementPopulator::Describe(
    engine::TypeBuilder<UiResizableLayoutElementPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeResizableLayoutElement>>();
  ENGINE_MEMBERS(UiResizableLayoutElementPopulator, layoutElement_);
  // UiLayoutElementPopulator registers its node under the same name, but the node here has a
  // different type.
  type.Member("layoutElementData", &UiResizableLayoutElementPopulator::node_);
}
ENGINE_REGISTER_TYPE(UiResizableLayoutElementPopulator);

// The order matters: the subscriptions and the time function are in place before the first Expand
// or Contract, so that the node hears of this first resize and the animation uses the right time
// from the start.
bool UiResizableLayoutElementPopulator::Setup() {
  if (!layoutElement_ || !node_) {
    return false;
  }
  expanded_ = BooleanValue(node_, node_->expanded, layoutElement_->Expanded());
  // The callback looks at node_ when the event is raised, not when it is subscribed, and does
  // nothing if there is no node by then. An expansion of 0 is reported as contracted, any larger
  // value as expanded.
  AddSubscription(layoutElement_->ElementHasResized().Subscribe([this](float expansion) {
    if (node_) {
      node_->OnResized(expansion > 0);
    }
  }));
  // The amount is ignored, because the node's state is the same at each intermediate size. While
  // the element contracts, the state therefore stays Uncontracted until the resize has ended.
  AddSubscription(layoutElement_->ElementIsResizing().Subscribe([this](float) {
    if (node_) {
      node_->OnResizing();
    }
  }));
  // The manager's time ignores the game's time scale.
  layoutElement_->SetDeltaTimeFunction(
      [manager = node_->GetManager()] { return manager ? manager->GetDeltaTime() : 0; });
  // Unlike Refresh, this doesn't compare the states first, so Expand or Contract is called once
  // even if the element already has the wanted state.
  RefreshLayoutElement();
  return true;
}

// Compares with the element itself, not with the node's previous value. If other code has expanded
// or contracted the element in the meantime, this brings it back in line with the node.
void UiResizableLayoutElementPopulator::Refresh() {
  // Only do this after a change, because each call of Expand restarts the animation.
  if (expanded_.GetValue() != layoutElement_->Expanded()) {
    RefreshLayoutElement();
  }
}

// The time function from Setup captures the node's manager. Without this step, an element that
// outlives the binding would go on calling it.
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
  type.Base<BoundPopulator<UiDataStorageNodeAspectRatioFitter>>();
  ENGINE_MEMBERS(UiAspectRatioFitterPopulator, aspectRatioFitter_);
  type.Member("aspectRatioFitterData", &UiAspectRatioFitterPopulator::node_);
}
ENGINE_REGISTER_TYPE(UiAspectRatioFitterPopulator);

// Mode and ratio have separate fallbacks. If the node sets only a ratio of 1.5, the fitter keeps
// the mode that it had when Setup ran.
bool UiAspectRatioFitterPopulator::Setup() {
  if (!aspectRatioFitter_ || !node_) {
    return false;
  }
  aspectMode_ = ElementValue<engine::AspectMode>(node_, node_->aspectMode,
                                                 aspectRatioFitter_->GetAspectMode());
  aspectRatio_ = FloatValue(node_, node_->aspectRatio, aspectRatioFitter_->GetAspectRatio());
  return true;
}

void UiAspectRatioFitterPopulator::Refresh() {
  aspectRatioFitter_->SetAspectMode(aspectMode_.GetValue());
  aspectRatioFitter_->SetAspectRatio(aspectRatio_.GetValue());
}

}  // namespace Brumbold::Ui
