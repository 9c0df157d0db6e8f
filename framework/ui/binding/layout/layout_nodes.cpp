/*
 * Describes the layout nodes to the type system, so most of the code lists base types and members.
 * The resizable element is the exception, because it also has behaviour: OnResized tells listeners
 * about a new size and then updates the selector state that the node inherits.
 */
#include "framework/ui/binding/layout/layout_nodes.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeLayoutElement::Describe(
    engine::TypeBuilder<UiDataStorageNodeLayoutElement>& type) {
  using Node = UiDataStorageNodeLayoutElement;
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(Node, ignoreLayout, minimumWidth, minimumHeight, preferredWidth, preferredHeight,
                 flexibleWidth, flexibleHeight, layoutPriority);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeLayoutElement);

void UiDataStorageNodeLayoutGroup::Describe(
    engine::TypeBuilder<UiDataStorageNodeLayoutGroup>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeLayoutGroup, childAlignment);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeLayoutGroup);

void UiDataStorageNodeRadialLayoutGroup::Describe(
    engine::TypeBuilder<UiDataStorageNodeRadialLayoutGroup>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeRadialLayoutGroup, rotation);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeRadialLayoutGroup);

void UiDataStorageNodeResizableLayoutElement::Describe(
    engine::TypeBuilder<UiDataStorageNodeResizableLayoutElement>& type) {
  // The base class is a selector over ResizableLayoutState, which is where SetCurrentState in
  // OnResized comes from.
  type.Base<UiDataStorageNodeSelectorEnumeration<ResizableLayoutState>>();
  ENGINE_MEMBERS(UiDataStorageNodeResizableLayoutElement, expanded);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeResizableLayoutElement);

void UiDataStorageNodeResizableLayoutElement::OnResized(bool isExpanded) {
  // Raised before the state changes, so a handler that reads the state during the event still sees
  // the previous one.
  elementHasResized_.Raise(isExpanded);
  // True selects Uncontracted and false selects Contracted. The node's `expanded` value isn't
  // changed here.
  SetCurrentState(isExpanded ? State::Uncontracted : State::Contracted);
}

void UiDataStorageNodeAspectRatioFitter::Describe(
    engine::TypeBuilder<UiDataStorageNodeAspectRatioFitter>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeAspectRatioFitter, aspectMode, aspectRatio);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeAspectRatioFitter);

}  // namespace Brumbold::Ui
