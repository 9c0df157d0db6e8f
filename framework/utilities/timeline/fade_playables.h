#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/animation/animation_curve.h"
#include "engine/maths/colour.h"
#include "engine/timeline/timeline.h"
#include "engine/type/enumeration.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text_graphic.h"
#include "framework/utilities/animation/animation_typewrite.h"

namespace Brumbold {

// Takes an image from one colour to another, and shows its parent meanwhile.
class FadeToBlackPlayable final : public engine::PlayableBehaviour {
 public:
  FadeToBlackPlayable(engine::AnimationCurve fadeCurve, engine::Ref<engine::Graphic> fadeUi,
                      const engine::Colour& sourceColor, const engine::Colour& destinationColor,
                      const engine::Colour& resetColor);

  void OnClipFrame(const Moment& moment) override;
  void OnClipStop(const Moment& moment) override;

 private:
  engine::AnimationCurve fadeCurve_;
  engine::Ref<engine::Graphic> fadeUi_;
  engine::Colour sourceColor_;
  engine::Colour destinationColor_;
  engine::Colour resetColor_;
};

class FadeToBlackPlayableAsset final : public engine::PlayableAsset {
 public:
  static void Describe(engine::TypeBuilder<FadeToBlackPlayableAsset>& type);

  // Black stands for the destination colour: there, from there, there and back, from there and
  // back.
  enum class FadeType {
    FadeToBlack = 0,
    FadeFromBlack = 1,
    FadeToFrom = 2,
    FadeFromTo = 3,
    Custom = 4
  };

  std::unique_ptr<engine::PlayableBehaviour> CreatePlayable(
      const engine::TimelineDirector& director) override;

 private:
  // How far the colour is on its way, over the clip's time from 0 to 1.
  engine::AnimationCurve GetFadeCurve() const;

  std::string fadeUi_;
  engine::Colour sourceColor_ = engine::black;
  engine::Colour destinationColor_ = engine::black;
  // The image has it when the clip is over.
  engine::Colour resetColor_ = engine::black;
  FadeType fadeType_ = FadeType::FadeToBlack;
  // Authored for the custom type; the others put theirs in its place.
  engine::AnimationCurve fadeCurve_;
};
ENGINE_ENUMERATION(FadeToBlackPlayableAsset::FadeType, FadeToBlack, FadeFromBlack, FadeToFrom,
                   FadeFromTo, Custom);

// Writes a text letter by letter while it appears, and lets it disappear after a while.
class FadeTypewritePlayable final : public engine::PlayableBehaviour {
 public:
  // Seconds, but for the alpha.
  struct AnimationParameters {
    static void Describe(engine::TypeBuilder<AnimationParameters>& type);

    // For each letter.
    float letterPause = 0;
    float fadeInTime = 0;
    // From the whole text to its disappearance.
    float readDelay = 0;
    float fadeOutTime = 0;
    float targetAlpha = 0;
  };

  FadeTypewritePlayable(engine::Ref<engine::TextGraphic> textUi, std::string text,
                        const AnimationParameters& animParams);

  void OnClipStart(const Moment& moment) override;
  void OnClipFrame(const Moment& moment) override;
  void OnClipStop(const Moment& moment) override;

 private:
  float GetAlpha(float time) const;
  void ShowAlpha(float alpha) const;

  engine::Ref<engine::TextGraphic> textUi_;
  std::string text_;
  AnimationParameters animParams_;
  // Empty before the clip's start.
  std::optional<AnimationTypewrite> typewrite_;
};

class FadeTypewritePlayableAsset final : public engine::PlayableAsset {
 public:
  static void Describe(engine::TypeBuilder<FadeTypewritePlayableAsset>& type);

  // For the timelines that begin from now on.
  void SetLocalisedText(std::string text) { localisedText_ = std::move(text); }

  std::unique_ptr<engine::PlayableBehaviour> CreatePlayable(
      const engine::TimelineDirector& director) override;

 private:
  std::string textUi_;
  // Notes of the author; what is shown is the localised text.
  std::string text_;
  std::string sampleText_;
  FadeTypewritePlayable::AnimationParameters parameters_;
  std::string localisedText_;
};

}  // namespace Brumbold
