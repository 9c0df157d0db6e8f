#include "framework/utilities/timeline/cutscene_bars_playable.h"

#include "engine/maths/interpolation.h"
#include "engine/timeline/timeline_director.h"
#include "engine/type/type_builder.h"

namespace Brumbold {

using EaseType = CutsceneBarsPlayable::EaseType;

namespace {

float EaseBars(EaseType type, float part) {
  switch (type) {
    case EaseType::EaseIn:
      return part * part;
    case EaseType::EaseOut:
      return part * (2 - part);
    case EaseType::EaseInOut:
      return part < 0.5f ? 2 * part * part : part * (4 - 2 * part) - 1;
    case EaseType::Linear:
      break;
  }
  return part;
}

EaseType Reverse(EaseType type) {
  return type == EaseType::EaseIn    ? EaseType::EaseOut
         : type == EaseType::EaseOut ? EaseType::EaseIn
                                     : type;
}

void SetHeight(engine::RectTransform& bar, float y) {
  bar.SetAnchoredPosition({bar.GetAnchoredPosition().x, y});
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
  if (topBar_ && bottomBar_) {
    topHeight_ = topBar_->GetRectangle().height;
    bottomHeight_ = bottomBar_->GetRectangle().height;
  }
}

void CutsceneBarsPlayable::OnClipStart(const Moment& /*moment*/) {
  Show(true);
}

void CutsceneBarsPlayable::OnClipStop(const Moment& /*moment*/) {
  Show(false);
}

void CutsceneBarsPlayable::OnClipFrame(const Moment& moment) {
  const float remaining = moment.duration - moment.time;
  const bool isEnding = remaining <= duration_;
  const float passed = isEnding ? remaining : moment.time;
  if (passed >= duration_ || !(isEnding ? slideOut_ : slideIn_)) {
    Place(0);
  } else {
    Place(EaseBars(isEnding ? Reverse(easeType_) : easeType_, 1 - passed / duration_));
  }
}

void CutsceneBarsPlayable::Place(float part) const {
  if (topBar_ && bottomBar_) {
    SetHeight(*topBar_, topHeight_ * engine::Clamp01(part));
    SetHeight(*bottomBar_, -bottomHeight_ * engine::Clamp01(part));
  }
}

void CutsceneBarsPlayable::Show(bool shown) const {
  if (topBar_ && bottomBar_) {
    topBar_->GetSceneObject()->GetParent()->SetActive(shown);
    Place(0);
  }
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
