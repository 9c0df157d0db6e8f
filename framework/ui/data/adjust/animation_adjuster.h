#pragma once

#include "engine/animation/clip_player.h"
#include "framework/ui/binding/animation/ui_animate_populator.h"
#include "framework/ui/data/adjust/ui_adjust_generic.h"

namespace Brumbold::Ui::UiAdjust {

// Replaces the animation clip of its object to fit the display. Shows the new clip immediately, at
// the playback position of the object's UiAnimatePopulator, which is required.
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
