#pragma once

#include "engine/animation/animator.h"
#include "framework/ui/binding/animation/ui_data_storage_node_animator.h"
#include "framework/ui/binding/bound_populator.h"

namespace Brumbold::Ui {

class UiAnimatorPopulator final : public BoundPopulator<UiDataStorageNodeAnimator> {
 public:
  static void Describe(engine::TypeBuilder<UiAnimatorPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  // Calls `apply` with the new value whenever a value is assigned to `slot`. If `slot` already has
  // a value, also calls `apply` immediately.
  template <typename T, typename Apply>
  void BindToAnimator(DataValue<T>& slot, Apply apply);

  engine::Ref<engine::Animator> animator_;
  IntegerValue layerToCheckValue_;
  // Whether the end of the current animator state has been reported to the data node.
  bool stateReachedEnd_ = false;
};

}  // namespace Brumbold::Ui
