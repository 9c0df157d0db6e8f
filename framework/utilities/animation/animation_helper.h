#pragma once

#include <string_view>

#include "engine/animation/clip_player.h"
#include "framework/utilities/maths/hermite_spline.h"

namespace Brumbold::AnimationHelper {

enum class AfterSample { KeepPlaying, Stop };

// Pose the player's object as one of its clips has it at a time: from 0 to 1, or in seconds.
void SampleAnimationNormalizedTime(engine::ClipPlayer& animation,
                                   engine::ClipPlayer::State& animationState,
                                   float normalizedSampleTime, AfterSample afterSample);
void SampleAnimationTime(engine::ClipPlayer& animation, engine::ClipPlayer::State& animationState,
                         float sampleTime, AfterSample afterSample);

// The way that the object takes through the world during the clip, by so many samples and the end.
// The clip is left playing at speed 0, in its last pose.
Maths::HermiteSpline3 ConvertAnimationToHermiteSpline(engine::ClipPlayer& animation,
                                                      std::string_view clipName, int numSamples);

}  // namespace Brumbold::AnimationHelper
