#pragma once

#include <functional>

#include "framework/ui/data/ui_data_storage_node.h"
#include "framework/ui/widgets/standalone_input_module_extended.h"

namespace Brumbold::Ui {

// How a part of a panel is seen and touched as a whole. It also tells whether taps land inside of
// it: so a popup closes when the player taps beside it.
class UiDataStorageNodeCanvasGroup final : public UiDataStorageNode {
 public:
  using TouchedObjectInfo = StandaloneInputModuleExtended::TouchedObjectInfo;
  using Answer = std::function<void(bool isInside)>;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeCanvasGroup>& type);

  // Each tap on the user interface, with whether it was inside.
  engine::Event<bool, const TouchedObjectInfo&>& ValidUiTapAction() { return validUiTapAction_; }
  // For the populator, which answers at once.
  engine::Event<const TouchedObjectInfo&, const Answer&>& ProcessValidUiTapAction() {
    return processValidUiTapAction_;
  }

  // False when there is no populator.
  bool CheckValidUiTapOnChild(const TouchedObjectInfo& touchedObjectInfo) const;

  void OnInitialise(const engine::Ref<UiDataStorageNode>& original) override;
  void OnShutdown() override;

  FloatValue alpha;
  // The seconds that it takes from 0 to 1.
  FloatValue alphaChangeDuration;
  BooleanValue interactable;
  BooleanValue blocksRaycasts;
  BooleanValue ignoreParentGroups;

 private:
  void OnValidUiTap(const TouchedObjectInfo& touchedObjectInfo) const;

  engine::EventSource<bool, const TouchedObjectInfo&> validUiTapAction_;
  engine::EventSource<const TouchedObjectInfo&, const Answer&> processValidUiTapAction_;
  engine::Subscription validTap_;
};

// Tells of taps inside and outside of several groups together.
class UiDataStorageNodeCombinedCanvasGroup final : public UiDataStorageNode {
 public:
  using TouchedObjectInfo = StandaloneInputModuleExtended::TouchedObjectInfo;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeCombinedCanvasGroup>& type);

  engine::Event<>& OnCanvasGroupCombinedClicked() { return onCanvasGroupCombinedClicked_; }
  engine::Event<>& OnOutsideCanvasGroupClicked() { return onOutsideCanvasGroupClicked_; }

  // For the populator, which calls OnValidUiTap.
  engine::Event<const TouchedObjectInfo&>& ValidTapOnUiObjectEventForPopulator() {
    return validTapOnUiObjectEventForPopulator_;
  }
  void OnValidUiTap(bool hasTouchedCurrentGroup) const;

  void OnInitialise(const engine::Ref<UiDataStorageNode>& original) override;
  void OnShutdown() override;

 private:
  engine::EventSource<> onCanvasGroupCombinedClicked_;
  engine::EventSource<> onOutsideCanvasGroupClicked_;
  engine::EventSource<const TouchedObjectInfo&> validTapOnUiObjectEventForPopulator_;
  engine::Subscription validTap_;
};

}  // namespace Brumbold::Ui
