/*
 * Changes exposed mixer parameters at once or over time. TransitionParameterFloat stores a
 * ParameterTransition under the parameter's name. Update advances the stored transitions by the
 * frame's time step, writes their values to the mixer and removes those that have finished. Values
 * reach the mixer through Write, which throws if the mixer rejects the parameter.
 */
#include "framework/utilities/audio/mixer_parameter_control.h"

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace Brumbold {

using Execution::UpdateState;

namespace {

[[noreturn]] void ThrowUnknownParameter(const std::string& operation, const std::string& parameter,
                                        const engine::AudioMixer& mixer) {
  throw engine::ArgumentError("Trying to " + operation + " parameter: '" + parameter +
                              "' on mixer: '" + mixer.GetName() +
                              "' but the parameter doesn't exist / isn't exposed");
}

}  // namespace

UpdateState ParameterTransition::Update(float timeStep) {
  // For example, going from 0 to -80 at 40 per second with time steps of 0.5 moves the value by 20
  // each time, so the fourth step reaches -80. The exact comparison below relies on MoveTowards
  // returning the target itself at the end.
  currentValue_ = engine::MoveTowards(currentValue_, targetValue_, deltaPerSecond_ * timeStep);
  if (currentValue_ != targetValue_) {
    return UpdateState::Updating;
  }
  // The mixer doesn't have the final value yet. A transition of the same parameter that starts in
  // this callback therefore begins at the value that was last written.
  if (onComplete_) {
    onComplete_();
  }
  return UpdateState::Finished;
}

float MixerParameterControl::GetParameterValue(const std::string& parameter) const {
  if (const std::optional<float> value = audioMixer_->GetFloat(parameter)) {
    return *value;
  }
  ThrowUnknownParameter("get float from", parameter, *audioMixer_);
}

void MixerParameterControl::SetParameterValue(const std::string& parameter, float value) {
  // If this throws, the transitions are left as they were.
  Write(parameter, value);
  parameterTransitions_.Remove(parameter);
}

void MixerParameterControl::TransitionParameterFloat(const std::string& parameter, float floatValue,
                                                     float transitionDeltaPerSecond,
                                                     std::function<void()> onComplete) {
  // Starting from the mixer's current value avoids a jump when a running transition is replaced.
  // An unknown parameter throws before anything is stored.
  parameterTransitions_.Set(parameter, std::make_shared<ParameterTransition>(
                                           GetParameterValue(parameter), floatValue,
                                           transitionDeltaPerSecond, std::move(onComplete)));
}

void MixerParameterControl::Update() {
  const float timeStep = engine::GetService<engine::FrameTime>().deltaTime;
  // During this loop, `onComplete` callbacks may add and remove transitions. Keys() skips the
  // removed ones.
  for (const std::string& parameter : parameterTransitions_.Keys()) {
    // This copy of the pointer keeps the transition alive while its own `onComplete` runs, even if
    // the callback removes or replaces it in the dictionary.
    const std::shared_ptr<ParameterTransition> transition =
        parameterTransitions_.GetValue(parameter);
    const UpdateState state = transition->Update(timeStep);
    const std::shared_ptr<ParameterTransition>* currentTransition =
        parameterTransitions_.TryGetValue(parameter);
    // Don't write the value if `onComplete` has just set the parameter or started another
    // transition.
    if (currentTransition != nullptr && *currentTransition == transition) {
      Write(parameter, transition->GetCurrentValue());
      if (state == UpdateState::Finished) {
        parameterTransitions_.Remove(parameter);
      }
    }
  }
}

void MixerParameterControl::StopOverridingAll() {
  // The `onComplete` callbacks of the removed transitions are not called.
  for (const std::string& parameter : parameterTransitions_.Keys()) {
    parameterTransitions_.Remove(parameter);
  }
}

void MixerParameterControl::Write(const std::string& parameter, float value) {
  if (!audioMixer_->SetFloat(parameter, value)) {
    ThrowUnknownParameter("set float on", parameter, *audioMixer_);
  }
}

}  // namespace Brumbold
