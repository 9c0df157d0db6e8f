#pragma once

#include <memory>
#include <string>

#include "engine/timeline/timeline.h"
#include "engine/type/enumeration.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold {

// Shows black bars at the top and the bottom of the screen. They slide in at the start of the clip
// and slide out at its end.
class CutsceneBarsPlayable final : public engine::PlayableBehaviour {
 public:
  enum class EaseType { Linear = 0, EaseIn = 1, EaseOut = 2, EaseInOut = 3 };

  // `duration` is the time in which the bars slide in or out, in seconds. Does nothing unless both
  // bars exist.
  CutsceneBarsPlayable(EaseType easeType, const engine::Ref<engine::RectTransform>& topBar,
                       const engine::Ref<engine::RectTransform>& bottomBar, float duration,
                       bool slideIn, bool slideOut);

  void OnClipFrame(const Moment& moment) override;
  void OnClipStop(const Moment& moment) override;

 private:
  // Sets how much of the bars is outside the screen, from 0 to 1.
  void SetHiddenFraction(float part) const;

  EaseType easeType_;
  engine::Ref<engine::RectTransform> topBar_;
  engine::Ref<engine::RectTransform> bottomBar_;
  // In seconds.
  float duration_;
  bool slideIn_;
  bool slideOut_;
};

ENGINE_ENUMERATION(CutsceneBarsPlayable::EaseType, Linear, EaseIn, EaseOut, EaseInOut);

class CutsceneBarsPlayableAsset final : public engine::PlayableAsset {
 public:
  static void Describe(engine::TypeBuilder<CutsceneBarsPlayableAsset>& type);

  std::unique_ptr<engine::PlayableBehaviour> CreatePlayable(
      const engine::TimelineDirector& director) override;

 private:
  CutsceneBarsPlayable::EaseType easingType_ = CutsceneBarsPlayable::EaseType::EaseInOut;
  float easingDuration_ = 1;
  // The name of the object with the bars. Its first child is the top bar, its second child the
  // bottom bar.
  std::string barsRoot_;
  // CreatePlayable finds these bars below `barsRoot_` each time that the timeline starts.
  engine::Ref<engine::RectTransform> topBar_;
  engine::Ref<engine::RectTransform> bottomBar_;
  // If these are false, the bars appear or disappear without sliding.
  bool slideIn_ = true;
  bool slideOut_ = true;
};

}  // namespace Brumbold
