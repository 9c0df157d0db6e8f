#pragma once

#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/data/ui_data_storage_node_animate.h"

namespace Brumbold::Ui {

// Shows an animation at the playback position of its node, and tells the node how long the
// animation is. Can also deactivate its object while the node is in a certain state.
class UiAnimatePopulator : public BoundPopulator<UiDataStorageNodeAnimate> {
 public:
  static void Describe(engine::TypeBuilder<UiAnimatePopulator>& type);

  void OnEnabled() override;
  Execution::UpdateState OnUpdate() override;

 protected:
  // Shows the current playback position. Called in every frame, so it must be cheap if the position
  // is unchanged.
  virtual void RefreshAnimate() = 0;
  // In seconds.
  virtual float GetTotalAnimationTime() const = 0;
  virtual void Initialise();
  virtual void StateHasChangedListener(bool inconsequential);

  // Overrides check their own components first, then call this.
  bool Setup() override;
  void Refresh() override;

  float GetNormalizedPlaybackTime() const { return node_->GetNormalizedPlaybackTime(); }
  void DataUpdate() const;
  void UpdateSceneObjectActiveStateFromData() const;

 private:
  // The authored value at first, then the node's value at the last refresh.
  bool allowDisableSceneObjectOnState_ = false;
  UiDataStorageNodeAnimate::State disableSceneObjectState_ = UiDataStorageNodeAnimate::State::Start;
  BooleanValue allowDisableSceneObjectState_;
};

}  // namespace Brumbold::Ui
