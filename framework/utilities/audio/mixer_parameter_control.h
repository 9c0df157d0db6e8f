#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "engine/audio/audio_mixer.h"
#include "framework/collections/deferred_dictionary.h"
#include "framework/kernel/update_type.h"

namespace Brumbold {

// Moves a value towards a target at constant speed.
class ParameterTransition {
 public:
  ParameterTransition(float startValue, float targetValue, float transitionDeltaPerSecond,
                      std::function<void()> onComplete)
      : currentValue_(startValue),
        targetValue_(targetValue),
        deltaPerSecond_(transitionDeltaPerSecond),
        onComplete_(std::move(onComplete)) {}

  float GetCurrentValue() const { return currentValue_; }
  Execution::UpdateState Update(float timeStep);

 private:
  float currentValue_;
  float targetValue_;
  float deltaPerSecond_;
  std::function<void()> onComplete_;
};

// Sets the exposed parameters of a mixer, either immediately or in a gradual transition.
// Transitions use game time, which FrameTime::timeScale can slow down or stop. Throws ArgumentError
// for parameters that the mixer does not expose.
class MixerParameterControl {
 public:
  explicit MixerParameterControl(engine::Ref<engine::AudioMixer> audioMixer)
      : audioMixer_(audioMixer) {}

  const engine::Ref<engine::AudioMixer>& GetAudioMixer() const { return audioMixer_; }

  float GetParameterValue(const std::string& parameter) const;
  // Stops a running transition of the parameter without calling its `onComplete`.
  void SetParameterValue(const std::string& parameter, float value);
  // Gradually changes the parameter to `floatValue`, and replaces a running transition. At the end,
  // calls `onComplete`, then sets the final value. If `onComplete` changes the parameter itself,
  // the final value is not set.
  void TransitionParameterFloat(const std::string& parameter, float floatValue,
                                float transitionDeltaPerSecond,
                                std::function<void()> onComplete = nullptr);

  // Call this once per frame.
  void Update();
  // Stops all transitions. The parameters keep their current values.
  void StopOverridingAll();

 private:
  void Write(const std::string& parameter, float value);

  engine::Ref<engine::AudioMixer> audioMixer_;
  Collections::Generic::DeferredDictionary<std::string, std::shared_ptr<ParameterTransition>>
      parameterTransitions_;
};

}  // namespace Brumbold
