#pragma once

#include "engine/animation/clip_player.h"
#include "framework/ui/binding/animation/ui_animate_populator.h"
#include "framework/ui/data/adjust/ui_adjust_generic.h"

namespace Brumbold::Ui::UiAdjust {

// Replaces the clip of an animation, and immediately shows the new clip at the node's current
// playback position. The object also needs a UiAnimatePopulator.
class UiAdjustAnimation final : public UiAdjustGeneric<engine::Ref<engine::AnimationClip>> {
 public:
  ENGINE_BASES(UiAdjustAnimation, UiAdjustGeneric<engine::Ref<engine::AnimationClip>>);

 protected:
  void CacheUiComponent() override;
  engine::Ref<engine::AnimationClip> GetCurrentUiValue() const override;
  void SetUiValue(const engine::Ref<engine::AnimationClip>& clip) override;
  void ApplyAdjustDelta(const engine::Ref<engine::AnimationClip>& clip) override {
    SetUiValue(clip);
  }

 private:
  engine::Ref<engine::ClipPlayer> animationComponent_;
  engine::Ref<UiAnimatePopulator> uiAnimatePopulator_;
};

}  // namespace Brumbold::Ui::UiAdjust
