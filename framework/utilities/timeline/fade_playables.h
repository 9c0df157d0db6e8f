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

// Fades an image from one colour to another. Activates the image's parent object during the clip,
// and deactivates it afterwards.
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

  // How the image changes between the source and the destination colour. The names assume that the
  // destination colour is black.
  //   FadeToBlack    source -> destination
  //   FadeFromBlack  destination -> source
  //   FadeToFrom     source -> destination -> source
  //   FadeFromTo     destination -> source -> destination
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
  // Returns the image's colour over the clip's time: 0 is the source colour, and 1 the destination
  // colour.
  engine::AnimationCurve GetFadeCurve() const;

  std::string fadeUi_;
  engine::Colour sourceColor_ = engine::black;
  engine::Colour destinationColor_ = engine::black;
  // The image gets this colour when the clip ends.
  engine::Colour resetColor_ = engine::black;
  FadeType fadeType_ = FadeType::FadeToBlack;
  // Comes from data files for FadeType::Custom. For the other types, CreatePlayable overwrites it.
  engine::AnimationCurve fadeCurve_;
};
ENGINE_ENUMERATION(FadeToBlackPlayableAsset::FadeType, FadeToBlack, FadeFromBlack, FadeToFrom,
                   FadeFromTo, Custom);

// Reveals a text letter by letter while fading it in, and fades it out after a while.
class FadeTypewritePlayable final : public engine::PlayableBehaviour {
 public:
  // All times are in seconds.
  struct AnimationParameters {
    static void Describe(engine::TypeBuilder<AnimationParameters>& type);

    // The pause between two letters, because the text appears letter by letter.
    float letterPause = 0;
    float fadeInTime = 0;
    // How long the complete text stays before it fades out.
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
  void SetAlpha(float alpha) const;

  engine::Ref<engine::TextGraphic> textUi_;
  std::string text_;
  AnimationParameters animParams_;
  // Empty before the clip starts.
  std::optional<AnimationTypewrite> typewrite_;
};

class FadeTypewritePlayableAsset final : public engine::PlayableAsset {
 public:
  static void Describe(engine::TypeBuilder<FadeTypewritePlayableAsset>& type);

  // Only affects timelines that start later.
  void SetLocalisedText(std::string text) { localisedText_ = std::move(text); }

  std::unique_ptr<engine::PlayableBehaviour> CreatePlayable(
      const engine::TimelineDirector& director) override;

 private:
  std::string textUi_;
  // `text_` and `sampleText_` are notes for authors. The text on the screen is `localisedText_`.
  std::string text_;
  std::string sampleText_;
  FadeTypewritePlayable::AnimationParameters parameters_;
  std::string localisedText_;
};

}  // namespace Brumbold
