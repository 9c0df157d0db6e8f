#pragma once

#include <memory>
#include <string>

#include "engine/timeline/timeline.h"
#include "engine/type/enumeration.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold {

// Slides a bar in from the upper edge of the screen and one from the lower, and out again at the
// end.
class CutsceneBarsPlayable final : public engine::PlayableBehaviour {
 public:
  enum class EaseType { Linear = 0, EaseIn = 1, EaseOut = 2, EaseInOut = 3 };

  // Nothing is shown unless both bars are there.
  CutsceneBarsPlayable(EaseType easeType, const engine::Ref<engine::RectTransform>& topBar,
                       const engine::Ref<engine::RectTransform>& bottomBar, float duration,
                       bool slideIn, bool slideOut);

  void OnClipFrame(const Moment& moment) override;
  void OnClipStop(const Moment& moment) override;

 private:
  // By how much of their heights they stick out over the edges.
  void Place(float part) const;

  EaseType easeType_;
  engine::Ref<engine::RectTransform> topBar_;
  engine::Ref<engine::RectTransform> bottomBar_;
  // Seconds.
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
  // The top bar is its first child, the bottom bar its second.
  std::string barsRoot_;
  // Those of the timeline that began last.
  engine::Ref<engine::RectTransform> topBar_;
  engine::Ref<engine::RectTransform> bottomBar_;
  // Otherwise the bars are there at once, and until the end.
  bool slideIn_ = true;
  bool slideOut_ = true;
};

}  // namespace Brumbold
