#pragma once

#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/data/ui_data_storage_node_animate.h"

namespace Brumbold::Ui {

// Base class for UI components that show an animation. A data node controls the playback position,
// and the component tells this node how long the animation is. The component can also deactivate
// its object while the node is in a certain state, such as Start.
class UiAnimatePopulator : public BoundPopulator<UiDataStorageNodeAnimate> {
 public:
  static void Describe(engine::TypeBuilder<UiAnimatePopulator>& type);

  void OnEnabled() override;
  Execution::UpdateState OnUpdate() override;

 protected:
  // Shows the animation at the playback position that the data node specifies. Called in every
  // frame, so it must be fast if nothing has changed.
  virtual void RefreshAnimate() = 0;
  // In seconds.
  virtual float GetTotalAnimationTime() const = 0;
  virtual void Initialise();
  virtual void StateHasChangedListener(bool inconsequential);

  // Calls RefreshAnimate. Overrides must first check that the components that RefreshAnimate uses,
  // such as a graphic, exist.
  bool Setup() override;
  void Refresh() override;

  float GetNormalizedPlaybackTime() const { return node_->GetNormalizedPlaybackTime(); }
  void DataUpdate() const;
  void UpdateSceneObjectActiveStateFromData() const;

 private:
  // Whether to deactivate the object while the animation's state is disableSceneObjectState_. At
  // first, this is the setting from the data file. Later, it is what allowDisableValue_ was in the
  // last refresh.
  bool allowDisableSceneObjectOnState_ = false;
  UiDataStorageNodeAnimate::State disableSceneObjectState_ = UiDataStorageNodeAnimate::State::Start;
  // The data node's value or, if it has none, the setting from the data file.
  BooleanValue allowDisableValue_;
};

}  // namespace Brumbold::Ui
