#pragma once

#include <string>
#include <vector>

#include "engine/animation/animation_curve.h"
#include "engine/assets/authored_calls.h"
#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "engine/type/enumeration.h"

namespace Brumbold {

// Moves one property of its object from an authored start to an authored end value, and back if the
// play mode says so. The base keeps the time; each subclass applies the factor to its property, in
// every frame, also at rest. Time follows the game's time scale.
class Tweener : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Tweener>& type);

  enum class PlayMode { Once = 0, Loop = 1, PingPongOnce = 2, PingPongLoop = 3 };

  // Idle and IdleR wait out the delay before a forward and a reverse leg.
  enum class State { Off = 0, Idle = 1, IdleR = 2, Forward = 3, Reverse = 4 };

  void Play();
  // From the present factor.
  void PlayReverse();
  void ResetToStart();
  void ChangeDirection();

  PlayMode GetPlayMode() const { return playMode_; }
  void SetPlayMode(PlayMode playMode) { playMode_ = playMode; }
  // Seconds before each play.
  float GetDelay() const { return delay_; }
  void SetDelay(float delay) { delay_ = delay; }
  // Seconds from one end to the other.
  float GetDuration() const { return duration_; }
  void SetDuration(float newDuration) { duration_ = newDuration; }

  State GetState() const { return state_; }

  // The progress as the curve eases it; it may lie outside 0..1. Set is the plain progress.
  float GetFactor() const { return curve_.Evaluate(factor_); }
  void SetFactor(float factor) { factor_ = factor; }

  engine::Event<>& OnStarted() { return onStarted_; }
  // At each new round of a looping tween.
  engine::Event<>& OnLoop() { return onLoop_; }
  engine::Event<>& OnChangeDirection() { return onChangeDirection_; }
  // Also after each full round of PingPongLoop.
  engine::Event<>& OnFinished() { return onFinished_; }

  void OnEnabled() override;
  void OnFrame() override;

 protected:
  // Applies the present factor.
  virtual void UpdateTween() {}

 private:
  // For authored calls.
  void ReadDuration(const std::string& seconds);

  void Advance(float seconds);
  void AdvanceForward();
  void AdvanceReverse();
  void TurnTo(State direction);
  void Finish(float factor);

  // Tells authors what the tween is for.
  std::string label_;
  PlayMode playMode_ = PlayMode::Once;
  bool playOnEnable_ = true;
  float delay_ = 0;
  float duration_ = 1;
  engine::AnimationCurve curve_ = engine::AnimationCurve::EaseInOut(0, 0, 1, 1);
  bool randomStartFactor_ = false;
  std::vector<engine::AuthoredCall> finishedCalls_;

  State state_ = State::Off;
  // Since the state began.
  float time_ = 0;
  float factor_ = 0;
  // The next forward leg starts part-way.
  bool startsAtRandom_ = false;

  engine::EventSource<> onStarted_;
  engine::EventSource<> onLoop_;
  engine::EventSource<> onChangeDirection_;
  engine::EventSource<> onFinished_;
};
ENGINE_ENUMERATION(Tweener::PlayMode, Once, Loop, PingPongOnce, PingPongLoop);

}  // namespace Brumbold
