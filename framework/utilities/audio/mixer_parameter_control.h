#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "engine/audio/audio_mixer.h"
#include "framework/collections/deferred_dictionary.h"
#include "framework/kernel/update_type.h"

namespace Brumbold {

// A value on its way to another at an even speed.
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

// Sets the exposed parameters of a mixer, at once or over scaled time. A parameter that the mixer
// does not expose raises an argument error.
class MixerParameterControl {
 public:
  explicit MixerParameterControl(engine::Ref<engine::AudioMixer> audioMixer)
      : audioMixer_(audioMixer) {}

  const engine::Ref<engine::AudioMixer>& GetAudioMixer() const { return audioMixer_; }

  float GetParameterValue(const std::string& parameter) const;
  // Ends a running transition of the parameter without its completion.
  void SetParameterValue(const std::string& parameter, float value);
  // Starts at the parameter's present value, in place of a running transition. The completion runs
  // before the mixer gets the last value; when it sets the parameter anew, that value is left out.
  void TransitionParameterFloat(const std::string& parameter, float floatValue,
                                float transitionDeltaPerSecond,
                                std::function<void()> onComplete = nullptr);

  // To be called once a frame.
  void Update();
  // The parameters keep the values that they have reached.
  void StopOverridingAll();

 private:
  void Write(const std::string& parameter, float value);

  engine::Ref<engine::AudioMixer> audioMixer_;
  Collections::Generic::DeferredDictionary<std::string, std::shared_ptr<ParameterTransition>>
      parameterTransitions_;
};

}  // namespace Brumbold
