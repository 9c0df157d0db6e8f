/*
 * Lists the advert, cross-promotion and segment defaults for the engine's type builder.
 * TemplateExperimentDefaults contains SegmentDefaults as a nested member, so the segment fields
 * are described in their own function.
 */
#include "template/configuration/template_experiment_defaults.h"

#include "engine/type/type_builder.h"

namespace Template {

void SegmentDefaults::Describe(engine::TypeBuilder<SegmentDefaults>& type) {
  ENGINE_MEMBERS(SegmentDefaults, interstitialsDisabledSegment, bannersDisabledSegment,
                 rewardedVideosDisabledSegment, rewardedVideosBypassedSegment);
}

void TemplateExperimentDefaults::Describe(engine::TypeBuilder<TemplateExperimentDefaults>& type) {
  using Defaults = TemplateExperimentDefaults;
  // gameDefaults is listed like the other members, but its type describes no fields. Variables
  // added to GameExperimentDefaults must be listed in that type's own Describe.
  ENGINE_MEMBERS(Defaults, advertsDisabled, bannersEnabled, interstitialsEnabled,
                 rewardedVideosEnabled, bypassRewardedVideos, advertInterval, advertBlockTime,
                 firstSessionAdvertBlockTime, crossPromotionDuration, crossPromotionBlockTime,
                 crossPromotionAdvertBlockTime, segmentDefaults, gameDefaults);
}

}  // namespace Template
