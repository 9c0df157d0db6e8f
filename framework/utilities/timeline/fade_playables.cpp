/*
 * Drives the colour of an image and the text and alpha of a text object from the time of a clip.
 * Both assets resolve the name of their UI object when a playable is created, and copy their
 * settings into it, so the playable no longer needs the asset. The image fade evaluates a curve
 * over the clip's relative time and blends two colours with the result. The text fade keeps a
 * typewriter that is created at the clip's start and advanced in each frame, and whose progress
 * decides when the fade-out may begin.
 */
#include "framework/utilities/timeline/fade_playables.h"

#include <algorithm>
#include <utility>

#include "engine/maths/interpolation.h"
#include "engine/timeline/timeline_director.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/timeline/parent_activation.h"

namespace Brumbold {

FadeToBlackPlayable::FadeToBlackPlayable(engine::AnimationCurve fadeCurve,
                                         engine::Ref<engine::Graphic> fadeUi,
                                         const engine::Colour& sourceColor,
                                         const engine::Colour& destinationColor,
                                         const engine::Colour& resetColor)
    : fadeCurve_(std::move(fadeCurve)),
      fadeUi_(fadeUi),
      sourceColor_(sourceColor),
      destinationColor_(destinationColor),
      resetColor_(resetColor) {
}

void FadeToBlackPlayable::OnClipFrame(const Moment& moment) {
  if (fadeUi_) {
    SetParentActive(*fadeUi_, true);
    // The curve runs from 0 to 1 whatever the clip's length is. In a clip of 4 seconds with
    // FadeToFrom, the time 2 gives 0.5, where the curve is 1 and the image has the destination
    // colour.
    fadeUi_->SetColour(engine::Lerp(sourceColor_, destinationColor_,
                                    fadeCurve_.Evaluate(moment.time / moment.duration)));
  }
}

void FadeToBlackPlayable::OnClipStop(const Moment& /*moment*/) {
  if (fadeUi_) {
    fadeUi_->SetColour(resetColor_);
    SetParentActive(*fadeUi_, false);
  }
}

void FadeToBlackPlayableAsset::Describe(engine::TypeBuilder<FadeToBlackPlayableAsset>& type) {
  type.Base<engine::PlayableAsset>();
  ENGINE_MEMBERS(FadeToBlackPlayableAsset, fadeUi_, sourceColor_, destinationColor_, resetColor_,
                 fadeType_, fadeCurve_);
}
ENGINE_REGISTER_TYPE(FadeToBlackPlayableAsset);

// The arguments of Linear are the start's time and value, followed by the end's time and value.
// The keys in the other curves are pairs of time and value.
engine::AnimationCurve FadeToBlackPlayableAsset::GetFadeCurve() const {
  switch (fadeType_) {
    case FadeType::FadeToBlack:
      return engine::AnimationCurve::Linear(0, 0, 1, 1);
    case FadeType::FadeFromBlack:
      return engine::AnimationCurve::Linear(0, 1, 1, 0);
    case FadeType::FadeToFrom:
      return engine::AnimationCurve({{0, 0}, {0.5f, 1}, {1, 0}});
    case FadeType::FadeFromTo:
      return engine::AnimationCurve({{0, 1}, {0.5f, 0}, {1, 1}});
    case FadeType::Custom:
      return fadeCurve_;
  }
  // Only reached if `fadeType_` holds a number outside the enumeration.
  return {};
}

std::unique_ptr<engine::PlayableBehaviour> FadeToBlackPlayableAsset::CreatePlayable(
    const engine::TimelineDirector& director) {
  // For FadeType::Custom this assigns the curve to itself, so the authored curve survives.
  fadeCurve_ = GetFadeCurve();
  return std::make_unique<FadeToBlackPlayable>(fadeCurve_,
                                               director.FindReference<engine::Graphic>(fadeUi_),
                                               sourceColor_, destinationColor_, resetColor_);
}

void FadeTypewritePlayable::AnimationParameters::Describe(
    engine::TypeBuilder<AnimationParameters>& type) {
  ENGINE_MEMBERS(AnimationParameters, letterPause, fadeInTime, readDelay, fadeOutTime, targetAlpha);
}

FadeTypewritePlayable::FadeTypewritePlayable(engine::Ref<engine::TextGraphic> textUi,
                                             std::string text,
                                             const AnimationParameters& animParams)
    : textUi_(textUi), text_(std::move(text)), animParams_(animParams) {
}

// An empty text creates no typewriter, and OnClipFrame then leaves the text object alone. If the
// clip starts again, emplace replaces the old typewriter, so the text begins again at its first
// letter.
void FadeTypewritePlayable::OnClipStart(const Moment& /*moment*/) {
  if (!text_.empty()) {
    typewrite_.emplace(text_, animParams_.letterPause);
    typewrite_->Play();
  }
}

void FadeTypewritePlayable::OnClipFrame(const Moment& moment) {
  if (typewrite_ && textUi_) {
    // The typewriter must advance first, because both the text and the alpha below depend on its
    // progress.
    typewrite_->Update(moment.deltaTime);
    textUi_->SetText(std::string(typewrite_->GetText()));
    SetAlpha(GetAlpha(moment.time));
  }
}

// After a normal stop, the text keeps the alpha of the last frame.
void FadeTypewritePlayable::OnClipStop(const Moment& moment) {
  if (typewrite_) {
    typewrite_->Stop();
  }
  // After a jump to another time, the text may not have faded out yet.
  if (moment.isSeek && textUi_) {
    SetAlpha(0);
  }
}

float FadeTypewritePlayable::GetAlpha(float time) const {
  float part = time / animParams_.fadeInTime;
  if (typewrite_->IsComplete()) {
    // The reading time starts when the slower of the two is done, the typing or the fade-in.
    // Otherwise a short text could start to fade out before it was fully visible.
    const float fullyShownTime = std::max(typewrite_->GetTotalDuration(), animParams_.fadeInTime);
    const float timeSinceFadeOutStart = time - fullyShownTime - animParams_.readDelay;
    if (timeSinceFadeOutStart > 0) {
      part = 1 - timeSinceFadeOutStart / animParams_.fadeOutTime;
    }
  }
  // `part` grows beyond 1 after the fade-in and falls below 0 after the fade-out, so the clamp is
  // what holds the alpha steady in both phases.
  return animParams_.targetAlpha * engine::Clamp01(part);
}

// Keeps red, green and blue, so the text's own colour survives the fade. The caller must check
// that `textUi_` exists.
void FadeTypewritePlayable::SetAlpha(float alpha) const {
  engine::Colour colour = textUi_->GetColour();
  colour.alpha = alpha;
  textUi_->SetColour(colour);
}

void FadeTypewritePlayableAsset::Describe(engine::TypeBuilder<FadeTypewritePlayableAsset>& type) {
  type.Base<engine::PlayableAsset>();
  ENGINE_MEMBERS(FadeTypewritePlayableAsset, textUi_, text_, parameters_, sampleText_,
                 localisedText_);
}
ENGINE_REGISTER_TYPE(FadeTypewritePlayableAsset);

std::unique_ptr<engine::PlayableBehaviour> FadeTypewritePlayableAsset::CreatePlayable(
    const engine::TimelineDirector& director) {
  return std::make_unique<FadeTypewritePlayable>(
      director.FindReference<engine::TextGraphic>(textUi_), localisedText_, parameters_);
}

}  // namespace Brumbold
