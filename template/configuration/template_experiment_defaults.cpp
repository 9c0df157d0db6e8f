#include "template/configuration/template_experiment_defaults.h"

#include "engine/type/type_builder.h"

namespace Template {

void SegmentDefaults::Describe(engine::TypeBuilder<SegmentDefaults>& type) {
  type.Member("interstitialsDisabledSegment", &SegmentDefaults::interstitialsDisabledSegment);
  type.Member("bannersDisabledSegment", &SegmentDefaults::bannersDisabledSegment);
  type.Member("rewardedVideosDisabledSegment", &SegmentDefaults::rewardedVideosDisabledSegment);
  type.Member("rewardedVideosBypassedSegment", &SegmentDefaults::rewardedVideosBypassedSegment);
}

void TemplateExperimentDefaults::Describe(engine::TypeBuilder<TemplateExperimentDefaults>& type) {
  using Defaults = TemplateExperimentDefaults;
  type.Member("advertsDisabled", &Defaults::advertsDisabled);
  type.Member("bannersEnabled", &Defaults::bannersEnabled);
  type.Member("interstitialsEnabled", &Defaults::interstitialsEnabled);
  type.Member("rewardedVideosEnabled", &Defaults::rewardedVideosEnabled);
  type.Member("bypassRewardedVideos", &Defaults::bypassRewardedVideos);
  type.Member("advertInterval", &Defaults::advertInterval);
  type.Member("advertBlockTime", &Defaults::advertBlockTime);
  type.Member("firstSessionAdvertBlockTime", &Defaults::firstSessionAdvertBlockTime);
  type.Member("crossPromotionDuration", &Defaults::crossPromotionDuration);
  type.Member("crossPromotionBlockTime", &Defaults::crossPromotionBlockTime);
  type.Member("crossPromotionAdvertBlockTime", &Defaults::crossPromotionAdvertBlockTime);
  type.Member("segmentDefaults", &Defaults::segmentDefaults);
  type.Member("gameDefaults", &Defaults::gameDefaults);
}

}  // namespace Template
