#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// Controls an animator: its triggers, its parameters and its speed. Assigning the same value again
// also has an effect, so that a trigger can be set repeatedly.
class UiDataStorageNodeAnimator final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeAnimator>& type);

  // Raised when an animator state on the layer `layerToCheckValue` has played to its end.
  engine::Event<>& StateCompleteEvent() { return stateComplete_; }
  // Called by UiAnimatorPopulator.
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
