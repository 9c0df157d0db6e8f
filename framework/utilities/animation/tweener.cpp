/*
 * Drives a factor from 0 to 1 or back over time, from which the subclasses compute their values in
 * UpdateTween. Play waits in Idle, and PlayReverse in IdleR, until Advance finds the delay over;
 * then the tween runs in Forward or Reverse until its play mode ends, repeats or turns it. Each
 * frame advances the state first and applies the factor afterwards, so events raised by Advance
 * come before the object takes its new pose.
 */
#include "framework/utilities/animation/tweener.h"

#include <optional>

#include "engine/base/errors.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/text/numbers.h"
#include "engine/type/type_builder.h"

namespace Brumbold {

ENGINE_REGISTER_TYPE(Tweener);

void Tweener::Describe(engine::TypeBuilder<Tweener>& type) {
  type.Base<engine::Component>();
  type.Member("m_Label", &Tweener::label_);
  type.Member("m_PlayMode", &Tweener::playMode_);
  type.Member("m_PlayOnEnable", &Tweener::playOnEnable_);
  type.Member("m_Delay", &Tweener::delay_);
  type.Member("m_Duration", &Tweener::duration_);
  type.Member("m_Curve", &Tweener::curve_);
  type.Member("m_RandomStartFactor", &Tweener::randomStartFactor_);
  type.Member("m_OnFinished", &Tweener::finishedCalls_);
  type.Method("Play", &Tweener::Play);
  type.Method("PlayReverse", &Tweener::PlayReverse);
  type.Method("ResetToStart", &Tweener::ResetToStart);
  type.Method("SetDuration", &Tweener::SetDurationFromText);
}

void Tweener::SetDurationFromText(const std::string& seconds) {
  const std::optional<double> duration = engine::TryParseReal(seconds);
  if (!duration) {
    // Thrown before anything is set, so a bad text leaves the duration as it was.
    throw engine::FormatError("\"" + seconds + "\" is not a duration.");
  }
  SetDuration(static_cast<float>(*duration));
}

void Tweener::Play() {
  factor_ = 0;
  time_ = 0;
  UpdateTween();
  // Advance starts the animation after the delay.
  state_ = State::Idle;
  startsAtRandomTime_ = randomStartFactor_;
  onStarted_.Raise();
}

void Tweener::PlayReverse() {
  state_ = State::IdleR;
  onStarted_.Raise();
}

void Tweener::ResetToStart() {
  factor_ = 0;
  time_ = 0;
  UpdateTween();
  state_ = State::Off;
}

void Tweener::ChangeDirection() {
  SetDirection(state_ == State::Forward ? State::Reverse : State::Forward);
}

void Tweener::OnEnabled() {
  if (playOnEnable_) {
    Play();
  } else {
    ResetToStart();
  }
}

void Tweener::OnFrame() {
  Advance(engine::GetService<engine::FrameTime>().deltaTime);
  UpdateTween();
}

void Tweener::Advance(float seconds) {
  if (state_ == State::Off) {
    return;
  }
  if (state_ == State::Forward && startsAtRandomTime_) {
    // Only the first forward run after Play starts at a random time; later loops start at 0.
    startsAtRandomTime_ = false;
    time_ = engine::GetService<engine::Random>().Range(0.0f, duration_);
  }
  time_ += seconds;
  if (state_ == State::Forward) {
    AdvanceForward();
  } else if (state_ == State::Reverse) {
    AdvanceReverse();
  } else if (time_ >= delay_) {
    // The delay is over. The tween has waited in the state Idle if it plays forwards, or in IdleR
    // if it plays in reverse.
    state_ = state_ == State::Idle ? State::Forward : State::Reverse;
    // Time beyond the delay is dropped. With a delay of 0.5 and frames of 0.2 seconds, the third
    // frame ends the wait at 0.6, and the movement starts with the fourth.
    time_ = 0;
  }
}

void Tweener::AdvanceForward() {
  if (duration_ > 0) {
    factor_ = time_ / duration_;
  }
  // With a duration of 0 the end is reached at once, so PlayMode::Once finishes in its first
  // forward frame.
  if (time_ < duration_) {
    return;
  }
  switch (playMode_) {
    case PlayMode::Once:
      Finish(1);
      break;
    case PlayMode::Loop:
      onLoop_.Raise();
      factor_ = 0;
      time_ = 0;
      UpdateTween();
      break;
    case PlayMode::PingPongOnce:
    case PlayMode::PingPongLoop:
      SetDirection(State::Reverse);
      break;
  }
}

void Tweener::AdvanceReverse() {
  factor_ = duration_ > 0 ? 1 - time_ / duration_ : 1;
  if (time_ < duration_) {
    return;
  }
  // Only PingPongLoop turns round again here. In the other modes, Loop included, a reverse run
  // ends at the start value.
  if (playMode_ == PlayMode::PingPongLoop) {
    SetDirection(State::Forward);
    // The tween continues, but this event also marks the end of each round trip.
    onFinished_.Raise();
  } else {
    Finish(0);
  }
}

void Tweener::SetDirection(State direction) {
  state_ = direction;
  time_ = 0;
  onChangeDirection_.Raise();
}

void Tweener::Finish(float factor) {
  // Set before the handlers run, so that a handler can call Play without its new state being
  // overwritten.
  factor_ = factor;
  state_ = State::Off;
  engine::Run(finishedCalls_);
  onFinished_.Raise();
}

}  // namespace Brumbold
