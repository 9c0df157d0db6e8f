#pragma once

#include <optional>
#include <string>

#include "engine/type/type.h"

namespace Template {

// The segments (groups of players) that don't get a certain type of advert. Empty unless data files
// set them.
struct SegmentDefaults {
  static void Describe(engine::TypeBuilder<SegmentDefaults>& type);

  std::optional<std::string> interstitialsDisabledSegment;
  std::optional<std::string> bannersDisabledSegment;
  std::optional<std::string> rewardedVideosDisabledSegment;
  std::optional<std::string> rewardedVideosBypassedSegment;
};

// A game can add the default values of its own experiment variables here.
struct GameExperimentDefaults {
  static void Describe(engine::TypeBuilder<GameExperimentDefaults>& /*type*/) {}
};

// The values of the template's experiment variables if the remote configuration has none. Times are
// in seconds.
struct TemplateExperimentDefaults {
  static void Describe(engine::TypeBuilder<TemplateExperimentDefaults>& type);

  bool advertsDisabled = false;
  bool bannersEnabled = true;
  bool interstitialsEnabled = true;
  bool rewardedVideosEnabled = true;
  bool bypassRewardedVideos = false;
  double advertInterval = 120;
  double advertBlockTime = 60;
  double firstSessionAdvertBlockTime = 120;
  double crossPromotionDuration = 60;
  double crossPromotionBlockTime = 60;
  double crossPromotionAdvertBlockTime = 120;
  SegmentDefaults segmentDefaults;
  GameExperimentDefaults gameDefaults;
};

}  // namespace Template
