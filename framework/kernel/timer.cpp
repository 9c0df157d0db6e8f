#include "framework/kernel/timer.h"

#include <utility>

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "framework/base/type_helper.h"

namespace Brumbold::Timing::Timer {

namespace {

double GetGameTime() {
  return engine::GetService<engine::FrameTime>().preciseTime;
}

}  // namespace

void BaseTimer::Start() {
  startTime_ = MonotonicTime::Now();
  SetExpiryTime(startTime_.Add(duration_));
}

void BaseTimer::StartNextPeriod() {
  startTime_ = expiryTime_;
  SetExpiryTime(startTime_.Add(duration_));
}

engine::TimeSpan BaseTimer::GetTimeRemaining() const {
  return GetExpiryTime() - MonotonicTime::Now();
}

float BaseTimer::GetNormalizedTime() const {
  const double elapsed = (GetDuration() - GetTimeRemaining()).GetTotalMilliseconds();
  return elapsed > 0 ? static_cast<float>(elapsed / GetDuration().GetTotalMilliseconds()) : 0;
}

std::string BaseTimer::ToString() const {
  return TypeHelper::GetStringForSerialisableData(*this);
}

TimerState InfiniteRepeatTimer::HandleExpiry() {
  CallbackTimer::HandleExpiry();
  StartNextPeriod();
  return TimerState::Restarting;
}

TimerState FiniteRepeatTimer::HandleExpiry() {
  CallbackTimer::HandleExpiry();
  // The first period isn't a repeat, so the timer expires once more than it repeats.
  if (repeatsRemaining_ <= 0) {
    GetCallbacks().onComplete_.Raise(*this);
    return TimerState::Finished;
  }
  --repeatsRemaining_;
  StartNextPeriod();
  return TimerState::Restarting;
}

UpdateDependentTimer::UpdateDependentTimer(engine::TimeSpan duration, Callbacks callbacks)
    : CallbackTimer(duration, std::move(callbacks)), timeStarted_(GetGameTime()) {
}

engine::TimeSpan UpdateDependentTimer::GetTimeRemaining() const {
  if (isPaused_) {
    return timeRemainingOnPause_;
  }
  const double expiryTime = timeStarted_ + totalTimePaused_ + GetDuration().GetTotalSeconds();
  return engine::TimeSpan::FromSeconds(expiryTime - GetGameTime());
}

MonotonicTime UpdateDependentTimer::GetExpiryTime() const {
  return MonotonicTime::Now().Add(GetTimeRemaining());
}

void UpdateDependentTimer::PauseTimer(bool pause) {
  if (pause == isPaused_) {
    return;
  }
  if (pause) {
    timeRemainingOnPause_ = GetTimeRemaining();
    timeOnPause_ = GetGameTime();
  } else {
    totalTimePaused_ += GetGameTime() - timeOnPause_;
  }
  isPaused_ = pause;
}

}  // namespace Brumbold::Timing::Timer
