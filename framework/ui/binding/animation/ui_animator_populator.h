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
  // Hands the slot's present value on, and each one that is assigned later.
  template <typename T, typename Push>
  void Follow(DataValue<T>& slot, Push push);

  engine::Ref<engine::Animator> animator_;
  IntegerValue layerToCheckValue_;
  // The end of the present state has been told.
  bool stateReachedEnd_ = false;
};

}  // namespace Brumbold::Ui
