#pragma once

#include <string>

#include "engine/animation/clip_player.h"
#include "framework/ui/binding/animation/ui_animate_populator.h"

namespace Brumbold::Ui {

// Shows the default clip of a clip player at the node's playback position. The player itself never
// plays.
class UiAnimatePopulatorSingleClip final : public UiAnimatePopulator {
 public:
  static void Describe(engine::TypeBuilder<UiAnimatePopulatorSingleClip>& type);

  const engine::Ref<UiDataStorageNodeAnimate>& GetAnimationDataStorageNode() const { return node_; }

  // The name of the player's default clip, or empty without one.
  std::string GetClipName() const;
  void AddClip(const engine::Ref<engine::AnimationClip>& clip, const std::string& name);
  // Makes the clip the player's default. If the animation is at its start or end, the new clip is
  // only shown when the node's state changes or this populator is enabled again.
  void SetClip(const engine::Ref<engine::AnimationClip>& clip);

  void OnEnabled() override;

 protected:
  bool Setup() override;
  void StateHasChangedListener(bool inconsequential) override;
  void RefreshAnimate() override;
  float GetTotalAnimationTime() const override;

 private:
  engine::Ref<engine::ClipPlayer> cachedAnimation_;
  // Whether the animation is at its start or end and already shows that pose.
  bool skipAnimationUpdate_ = false;
};

}  // namespace Brumbold::Ui
