/*
 * Turns the current time of a clip into a vertical offset for two bars. The asset looks the bars
 * up by position below a root object when a playable is created, and hands them over together with
 * its settings. In each frame the playable works out whether the clip is in its starting or its
 * ending phase, turns the time into a hidden fraction from 0 to 1, eases it, and moves both bars
 * by that share of their height. When the clip stops, the bars return to offset 0 and their parent
 * is deactivated.
 */
#include "framework/utilities/timeline/cutscene_bars_playable.h"

#include "engine/maths/interpolation.h"
#include "engine/timeline/timeline_director.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/timeline/parent_activation.h"

namespace Brumbold {

using EaseType = CutsceneBarsPlayable::EaseType;

namespace {

// Maps 0 to 0 and 1 to 1 for each type, and only changes the course between them. For example,
// 0.25 becomes 0.0625 with EaseIn, 0.4375 with EaseOut and 0.125 with EaseInOut.
float EaseBars(EaseType type, float part) {
  switch (type) {
    case EaseType::EaseIn:
      return part * part;
    case EaseType::EaseOut:
      return part * (2 - part);
    case EaseType::EaseInOut:
      // Two parabolas, which meet at 0.5.
      return part < 0.5f ? 2 * part * part : part * (4 - 2 * part) - 1;
    case EaseType::Linear:
      break;
  }
  return part;
}

// Linear and EaseInOut are symmetrical, so they stay as they are.
EaseType Reverse(EaseType type) {
  if (type == EaseType::EaseIn) {
    return EaseType::EaseOut;
  }
  if (type == EaseType::EaseOut) {
    return EaseType::EaseIn;
  }
  return type;
}

// Sets the bar's vertical offset as a fraction of its height, because the height changes when the
// window is resized.
void SetRelativeOffset(engine::RectTransform& bar, float part) {
  bar.SetAnchoredPosition({bar.GetAnchoredPosition().x, part * bar.GetRectangle().height});
}

}  // namespace

CutsceneBarsPlayable::CutsceneBarsPlayable(EaseType easeType,
                                           const engine::Ref<engine::RectTransform>& topBar,
                                           const engine::Ref<engine::RectTransform>& bottomBar,
                                           float duration, bool slideIn, bool slideOut)
    : easeType_(easeType),
      topBar_(topBar),
      bottomBar_(bottomBar),
      duration_(duration),
      slideIn_(slideIn),
      slideOut_(slideOut) {
}

// The offset is reset before the parent is deactivated, so the bars are in their fully shown
// position when something activates the parent again.
void CutsceneBarsPlayable::OnClipStop(const Moment& /*moment*/) {
  if (topBar_ && bottomBar_) {
    SetHiddenFraction(0);
    SetParentActive(*topBar_, false);
  }
}

void CutsceneBarsPlayable::OnClipFrame(const Moment& moment) {
  if (!topBar_ || !bottomBar_) {
    return;
  }
  // Needed in every frame, because another clip with the same parent may have deactivated it.
  SetParentActive(*topBar_, true);
  const float remaining = moment.duration - moment.time;
  // The end takes precedence over the start. If the clip is shorter than two slides, the slide-in
  // is cut off as soon as the remaining time reaches `duration_`.
  const bool isEnding = remaining <= duration_;
  const bool slides = isEnding ? slideOut_ : slideIn_;
  // The bars slide out like they slide in, but backwards.
  const float slideTime = isEnding ? remaining : moment.time;
  // `part` falls from 1 to 0 while the bars slide in, but rises from 0 to 1 while they slide out.
  // Swapping the types gives both slides the same course of speed. With EaseIn, the bars have
  // covered 0.4375 of their way after a quarter of the time in either direction: 1 - 0.75 * 0.75
  // on the way in, and 0.25 * 1.75 on the way out.
  const EaseType easeType = isEnding ? Reverse(easeType_) : easeType_;
  // This comparison also keeps a `duration_` of 0 away from the division below. The bars are then
  // fully shown at once.
  if (slides && slideTime < duration_) {
    SetHiddenFraction(EaseBars(easeType, 1 - slideTime / duration_));
  } else {
    SetHiddenFraction(0);
  }
}

// Both bars must exist, which the callers check. The offsets have opposite signs, so the bars move
// apart. If a bar is 100 high, a fraction of 0.75 gives 75 for the top bar and -75 for the bottom
// bar.
void CutsceneBarsPlayable::SetHiddenFraction(float part) const {
  SetRelativeOffset(*topBar_, engine::Clamp01(part));
  SetRelativeOffset(*bottomBar_, -engine::Clamp01(part));
}

void CutsceneBarsPlayableAsset::Describe(engine::TypeBuilder<CutsceneBarsPlayableAsset>& type) {
  type.Base<engine::PlayableAsset>();
  ENGINE_MEMBERS(CutsceneBarsPlayableAsset, easingType_, easingDuration_, barsRoot_, topBar_,
                 bottomBar_, slideIn_, slideOut_);
}
ENGINE_REGISTER_TYPE(CutsceneBarsPlayableAsset);

std::unique_ptr<engine::PlayableBehaviour> CutsceneBarsPlayableAsset::CreatePlayable(
    const engine::TimelineDirector& director) {
  const engine::Ref<engine::SceneObject> root = director.FindReference(barsRoot_);
  // Gives null if the root is missing or has too few children. The playable then does nothing,
  // because it needs both bars.
  const auto getBar = [&root](std::size_t index) {
    return root && index < root->GetChildCount()
               ? root->GetChild(index)->GetTransform().As<engine::RectTransform>()
               : nullptr;
  };
  topBar_ = getBar(0);
  bottomBar_ = getBar(1);
  return std::make_unique<CutsceneBarsPlayable>(easingType_, topBar_, bottomBar_, easingDuration_,
                                                slideIn_, slideOut_);
}

}  // namespace Brumbold
