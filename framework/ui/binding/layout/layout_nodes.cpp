#include "framework/ui/binding/layout/layout_nodes.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeLayoutElement::Describe(
    engine::TypeBuilder<UiDataStorageNodeLayoutElement>& type) {
  using Node = UiDataStorageNodeLayoutElement;
  type.Base<UiDataStorageNode>();
  type.Member("ignoreLayout", &Node::ignoreLayout);
  type.Member("minimumWidth", &Node::minimumWidth);
  type.Member("minimumHeight", &Node::minimumHeight);
  type.Member("preferredWidth", &Node::preferredWidth);
  type.Member("preferredHeight", &Node::preferredHeight);
  type.Member("flexibleWidth", &Node::flexibleWidth);
  type.Member("flexibleHeight", &Node::flexibleHeight);
  type.Member("layoutPriority", &Node::layoutPriority);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeLayoutElement);

void UiDataStorageNodeLayoutGroup::Describe(
    engine::TypeBuilder<UiDataStorageNodeLayoutGroup>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("childAlignment", &UiDataStorageNodeLayoutGroup::childAlignment);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeLayoutGroup);

void UiDataStorageNodeRadialLayoutGroup::Describe(
    engine::TypeBuilder<UiDataStorageNodeRadialLayoutGroup>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("rotation", &UiDataStorageNodeRadialLayoutGroup::rotation);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeRadialLayoutGroup);

void UiDataStorageNodeResizableLayoutElement::Describe(
    engine::TypeBuilder<UiDataStorageNodeResizableLayoutElement>& type) {
  type.Base<UiDataStorageNodeSelectorEnumeration<ResizableLayoutState>>();
  type.Member("expanded", &UiDataStorageNodeResizableLayoutElement::expanded);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeResizableLayoutElement);

void UiDataStorageNodeResizableLayoutElement::OnResized(bool isExpanded) {
  elementHasResized_.Raise(isExpanded);
  SetCurrentState(isExpanded ? State::Uncontracted : State::Contracted);
}

void UiDataStorageNodeAspectRatioFitter::Describe(
    engine::TypeBuilder<UiDataStorageNodeAspectRatioFitter>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("aspectMode", &UiDataStorageNodeAspectRatioFitter::aspectMode);
  type.Member("aspectRatio", &UiDataStorageNodeAspectRatioFitter::aspectRatio);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeAspectRatioFitter);

}  // namespace Brumbold::Ui
