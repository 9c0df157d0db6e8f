#pragma once

#include <string>
#include <vector>

#include "engine/animation/animation_curve.h"
#include "engine/assets/authored_calls.h"
#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "engine/type/enumeration.h"

namespace Brumbold {

// Animates a property of its object from a start value to an end value, in scaled time. This class
// only calculates the progress. Subclasses override UpdateTween to change their property.
class Tweener : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Tweener>& type);

  enum class PlayMode { Once = 0, Loop = 1, PingPongOnce = 2, PingPongLoop = 3 };

  // Idle and IdleR are the delay before the tween plays forwards or in reverse.
  enum class State { Off = 0, Idle = 1, IdleR = 2, Forward = 3, Reverse = 4 };

  void Play();
  // Plays from the end value back to the start value.
  void PlayReverse();
  void ResetToStart();
  void ChangeDirection();

  PlayMode GetPlayMode() const { return playMode_; }
  void SetPlayMode(PlayMode playMode) { playMode_ = playMode; }
  // The delay between Play() and the start of the animation, in seconds.
  float GetDelay() const { return delay_; }
  void SetDelay(float delay) { delay_ = delay; }
  // The time from the start value to the end value, in seconds.
  float GetDuration() const { return duration_; }
  void SetDuration(float newDuration) { duration_ = newDuration; }

  State GetState() const { return state_; }

  // GetFactor returns the progress after easing, which may be outside 0..1. SetFactor sets the
  // progress before easing.
  float GetFactor() const { return curve_.Evaluate(factor_); }
  void SetFactor(float factor) { factor_ = factor; }

  engine::Event<>& OnStarted() { return onStarted_; }
  // Raised each time that a tween in the mode Loop starts again.
  engine::Event<>& OnLoop() { return onLoop_; }
  engine::Event<>& OnChangeDirection() { return onChangeDirection_; }
  // Raised when the tween ends. In the mode PingPongLoop, which never ends, this is raised after
  // each round trip.
  engine::Event<>& OnFinished() { return onFinished_; }

  void OnEnabled() override;
  void OnFrame() override;

 protected:
  // Sets the animated property according to GetFactor(), the progress of the animation. Called in
  // every frame, even while the tween is not playing.
  virtual void UpdateTween() {}

 private:
  // Events in data files call this function, because they can only pass the duration as text.
  void SetDurationFromText(const std::string& seconds);

  void Advance(float seconds);
  void AdvanceForward();
  void AdvanceReverse();
  void SetDirection(State direction);
  void Finish(float factor);

  // A label for people who edit the data files. The game ignores it.
  std::string label_;
  PlayMode playMode_ = PlayMode::Once;
  bool playOnEnable_ = true;
  float delay_ = 0;
  float duration_ = 1;
  engine::AnimationCurve curve_ = engine::AnimationCurve::EaseInOut(0, 0, 1, 1);
  bool randomStartFactor_ = false;
  std::vector<engine::AuthoredCall> finishedCalls_;

  State state_ = State::Off;
  // Seconds since the state began. PlayReverse() doesn't reset this time.
  float time_ = 0;
  float factor_ = 0;
  // Whether the next forward run starts at a random point of the animation instead of its
  // beginning.
  bool startsAtRandomTime_ = false;

  engine::EventSource<> onStarted_;
  engine::EventSource<> onLoop_;
  engine::EventSource<> onChangeDirection_;
  engine::EventSource<> onFinished_;
};
ENGINE_ENUMERATION(Tweener::PlayMode, Once, Loop, PingPongOnce, PingPongLoop);

}  // namespace Brumbold
