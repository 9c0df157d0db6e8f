#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// Sets the parameters of an animator. Every assignment takes effect, even if the value stays the
// same.
class UiDataStorageNodeAnimator final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeAnimator>& type);

  // Raised when an animator state on the layer `layerToCheckValue` has played to its end.
  engine::Event<>& StateCompleteEvent() { return stateComplete_; }
  // Called by the populator.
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
