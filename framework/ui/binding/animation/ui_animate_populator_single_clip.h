#pragma once

#include <string>

#include "engine/animation/clip_player.h"
#include "framework/ui/binding/animation/ui_animate_populator.h"

namespace Brumbold::Ui {

// Shows an animation clip at the playback position that the data node specifies. The clip never
// plays by itself: a ClipPlayer only applies its pose at that position.
class UiAnimatePopulatorSingleClip final : public UiAnimatePopulator {
 public:
  static void Describe(engine::TypeBuilder<UiAnimatePopulatorSingleClip>& type);

  const engine::Ref<UiDataStorageNodeAnimate>& GetAnimationDataStorageNode() const { return node_; }

  // Returns the name of the clip player's default clip, or an empty string if it has none.
  std::string GetClipName() const;
  void AddClip(const engine::Ref<engine::AnimationClip>& clip, const std::string& name);
  // Makes `clip` the default clip. If no animation is playing, `clip` only appears when the next
  // animation starts or this component is enabled again.
  void SetClip(const engine::Ref<engine::AnimationClip>& clip);

  void OnEnabled() override;

 protected:
  bool Setup() override;
  void StateHasChangedListener(bool inconsequential) override;
  void RefreshAnimate() override;
  float GetTotalAnimationTime() const override;

 private:
  engine::Ref<engine::ClipPlayer> cachedAnimation_;
  // Whether the animation has stopped at its start or end, and the object already shows that pose.
  bool isRestPoseShown_ = false;
};

}  // namespace Brumbold::Ui
