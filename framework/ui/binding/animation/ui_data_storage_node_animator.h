#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// Steers an animator by its parameters. Each assignment counts, also one of the same value.
class UiDataStorageNodeAnimator final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeAnimator>& type);

  // Once for each state that has played to its end, on the layer that is watched.
  engine::Event<>& StateCompleteEvent() { return stateComplete_; }
  // For the populator.
  void StateComplete() const { stateComplete_.Raise(); }

  StringValue triggerValue;
  StringBoolPairValue stringBoolValue;
  StringFloatPairValue stringFloatValue;
  StringIntPairValue stringIntValue;
  FloatValue animatorSpeedValue;
  IntegerValue layerToCheckValue;

 private:
  engine::EventSource<> stateComplete_;
};

}  // namespace Brumbold::Ui
