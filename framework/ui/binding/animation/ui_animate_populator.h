#pragma once

#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/data/ui_data_storage_node_animate.h"

namespace Brumbold::Ui {

// Shows an animation at the position of its node, and tells the node how long the animation is. It
// can also hide its object while the node rests in one of its states.
class UiAnimatePopulator : public BoundPopulator<UiDataStorageNodeAnimate> {
 public:
  static void Describe(engine::TypeBuilder<UiAnimatePopulator>& type);

  void OnEnabled() override;
  Execution::UpdateState OnUpdate() override;

 protected:
  // Cheap when nothing has moved.
  virtual void RefreshAnimate() = 0;
  // Seconds.
  virtual float GetTotalAnimationTime() const = 0;
  virtual void Initialise();
  virtual void StateHasChangedListener(bool inconsequential);

  // Overrides first look whether their own components are there.
  bool Setup() override;
  void Refresh() override;

  float GetNormalizedPlaybackTime() const { return node_->GetNormalizedPlaybackTime(); }
  void DataUpdate() const;
  void UpdateSceneObjectActiveStateFromData() const;

 private:
  // As it was authored, then as it was last seen.
  bool allowDisableSceneObjectOnState_ = false;
  UiDataStorageNodeAnimate::State disableSceneObjectState_ = UiDataStorageNodeAnimate::State::Start;
  BooleanValue allowDisableSceneObjectState_;
};

}  // namespace Brumbold::Ui
