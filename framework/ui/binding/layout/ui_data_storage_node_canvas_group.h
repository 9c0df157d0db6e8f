#pragma once

#include <functional>

#include "framework/ui/data/ui_data_storage_node.h"
#include "framework/ui/widgets/standalone_input_module_extended.h"

namespace Brumbold::Ui {

// Controls the transparency and the input of a canvas group, which is a part of a panel. Also tells
// whether a tap was inside the group, so that a popup can close when the player taps beside it.
class UiDataStorageNodeCanvasGroup final : public UiDataStorageNode {
 public:
  using TouchedObjectInfo = StandaloneInputModuleExtended::TouchedObjectInfo;
  using TapResultCallback = std::function<void(bool isInside)>;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeCanvasGroup>& type);

  // Raised for each tap on the user interface. The bool tells whether the tap was inside the canvas
  // group.
  engine::Event<bool, const TouchedObjectInfo&>& ValidUiTapAction() { return validUiTapAction_; }
  // Raised to ask UiCanvasGroupPopulator whether a tap was inside the canvas group. The populator
  // immediately passes the result to the callback.
  engine::Event<const TouchedObjectInfo&, const TapResultCallback&>& ProcessValidUiTapAction() {
    return processValidUiTapAction_;
  }

  // Returns whether the tap was inside the canvas group, or false if no UiCanvasGroupPopulator uses
  // this node.
  bool CheckValidUiTapOnChild(const TouchedObjectInfo& touchedObjectInfo) const;

  void OnInitialise(const engine::Ref<UiDataStorageNode>& original) override;
  void OnShutdown() override;

  FloatValue alpha;
  // The duration of a fade from 0 to 1, in seconds.
  FloatValue alphaChangeDuration;
  BooleanValue interactable;
  BooleanValue blocksRaycasts;
  BooleanValue ignoreParentGroups;

 private:
  void OnValidUiTap(const TouchedObjectInfo& touchedObjectInfo) const;

  engine::EventSource<bool, const TouchedObjectInfo&> validUiTapAction_;
  engine::EventSource<const TouchedObjectInfo&, const TapResultCallback&> processValidUiTapAction_;
  engine::Subscription validTapSubscription_;
};

// Combines several canvas groups, and reports for each tap whether it was inside any of them.
class UiDataStorageNodeCombinedCanvasGroup final : public UiDataStorageNode {
 public:
  using TouchedObjectInfo = StandaloneInputModuleExtended::TouchedObjectInfo;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeCombinedCanvasGroup>& type);

  engine::Event<>& OnCanvasGroupCombinedClicked() { return onCanvasGroupCombinedClicked_; }
  engine::Event<>& OnOutsideCanvasGroupClicked() { return onOutsideCanvasGroupClicked_; }

  // Raised to ask UiCanvasGroupCombinedPopulator whether a tap was inside any of the canvas groups.
  // The populator then passes the answer to OnValidUiTap.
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
  engine::Subscription validTapSubscription_;
};

}  // namespace Brumbold::Ui
