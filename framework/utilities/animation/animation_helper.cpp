#include "framework/utilities/animation/animation_helper.h"

#include <utility>
#include <vector>

#include "engine/scene/transform.h"

namespace Brumbold {

using engine::ClipPlayer;

void AnimationHelper::SampleAnimationNormalizedTime(ClipPlayer& animation,
                                                    ClipPlayer::State& animationState,
                                                    float normalizedSampleTime,
                                                    AfterSample afterSample) {
  SampleAnimationTime(animation, animationState,
                      normalizedSampleTime * animationState.GetClip()->length, afterSample);
}

void AnimationHelper::SampleAnimationTime(ClipPlayer& animation, ClipPlayer::State& animationState,
                                          float sampleTime, AfterSample afterSample) {
  // Sample only applies clips that are playing.
  animation.Play(animationState);
  animationState.time = sampleTime;
  animation.Sample();
  if (afterSample == AfterSample::Stop) {
    animation.Stop();
  }
}

Maths::HermiteSpline3 AnimationHelper::ConvertAnimationToHermiteSpline(ClipPlayer& animation,
                                                                       std::string_view clipName,
                                                                       int numSamples) {
  ClipPlayer::State& state = animation.GetState(clipName);
  animation.SetClip(state.GetClip());
  // Don't let the clip advance by itself, so that it stays in its last pose after the loop below.
  state.speed = 0;
  animation.Play(state);

  const float normalisedStep = 1 / static_cast<float>(numSamples);
  const float step = state.GetClip()->length / static_cast<float>(numSamples);
  float normalisedTime = 0;
  float time = 0;
  std::vector<Maths::HermiteSpline3::Node> nodes;
  // The spline has one node more than it has segments.
  for (int index = 0; index <= numSamples; ++index) {
    state.time = time;
    animation.Sample();
    const engine::Transform& transform = *animation.GetTransform();
    // The direction in which the object looks serves as the gradient.
    nodes.push_back({transform.GetPosition(), transform.GetForward(), normalisedTime});
    normalisedTime += normalisedStep;
    time += step;
  }
  return Maths::HermiteSpline3(std::move(nodes));
}

}  // namespace Brumbold
