#pragma once

#include <string>

#include "engine/animation/clip_player.h"
#include "framework/ui/binding/animation/ui_animate_populator.h"

namespace Brumbold::Ui {

// Poses its player's object as the player's default clip has it. The player never plays by itself.
class UiAnimatePopulatorSingleClip final : public UiAnimatePopulator {
 public:
  static void Describe(engine::TypeBuilder<UiAnimatePopulatorSingleClip>& type);

  const engine::Ref<UiDataStorageNodeAnimate>& GetAnimationDataStorageNode() const { return node_; }

  // Of the player's default clip; empty without one.
  std::string GetClipName() const;
  void AddClip(const engine::Ref<engine::AnimationClip>& clip, const std::string& name);
  // Makes it the default. While the node rests, the new pose waits for the next change of its
  // state.
  void SetClip(const engine::Ref<engine::AnimationClip>& clip);

  void OnEnabled() override;

 protected:
  bool Setup() override;
  void StateHasChangedListener(bool inconsequential) override;
  void RefreshAnimate() override;
  float GetTotalAnimationTime() const override;

 private:
  engine::Ref<engine::ClipPlayer> cachedAnimation_;
  // The node rests, and the clip has its last pose.
  bool skipAnimationUpdate_ = false;
};

}  // namespace Brumbold::Ui
