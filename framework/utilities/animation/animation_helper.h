#pragma once

#include <string_view>

#include "engine/animation/clip_player.h"
#include "framework/utilities/maths/hermite_spline.h"

namespace Brumbold::AnimationHelper {

enum class AfterSample { KeepPlaying, Stop };

// Put the animated object into the clip's pose at the given time. SampleAnimationNormalizedTime
// takes the time as a fraction of the clip's length, SampleAnimationTime takes seconds.
void SampleAnimationNormalizedTime(engine::ClipPlayer& animation,
                                   engine::ClipPlayer::State& animationState,
                                   float normalizedSampleTime, AfterSample afterSample);
void SampleAnimationTime(engine::ClipPlayer& animation, engine::ClipPlayer::State& animationState,
                         float sampleTime, AfterSample afterSample);

// Returns the path that the object takes through the world during the clip, as a spline with
// `numSamples` segments. Leaves the clip playing at speed 0, in its last pose.
Maths::HermiteSpline3 ConvertAnimationToHermiteSpline(engine::ClipPlayer& animation,
                                                      std::string_view clipName, int numSamples);

}  // namespace Brumbold::AnimationHelper
