#include "engine/tweens/tween.h"

#include <utility>

#include "engine/base/logger.h"
#include "engine/scene/frame_steps.h"
#include "engine/scene/frame_time.h"

namespace engine {

const AnimationCurve& Tween::GetDefaultCurve() {
  static const AnimationCurve curve({{0, 0, 2, 2}, {1, 1, 0, 0}});
  return curve;
}

Tween& Tween::WithCurve(AnimationCurve curve) {
  state_->curve = std::move(curve);
  return *this;
}

Tween& Tween::WithDelay(float delaySeconds) {
  state_->delay = delaySeconds;
  return *this;
}

Tween& Tween::InRealTime() {
  return WithClock([] { return GetService<FrameTime>().unscaledDeltaTime; });
}

Tween& Tween::WithClock(std::function<float()> getFrameSeconds) {
  state_->getFrameSeconds = std::move(getFrameSeconds);
  return *this;
}

Tween& Tween::Then(std::function<void()> callback) {
  state_->complete = std::move(callback);
  return *this;
}

bool Tween::IsRunning() const {
  return state_->running && state_->target;
}

void Tween::Stop() const {
  state_->running = false;
  state_->stopped = true;
}

RoutineWait Tween::operator co_await() const {
  return {.kind = RoutineWait::Kind::Condition,
          .condition = [tween = *this] { return !tween.IsRunning(); }};
}

Tweens::Tweens() {
  GetService<FrameSteps>().Add(FrameStep::Timers, [this] { Advance(); });
}

Tween Tweens::Start(const Ref<Object>& target, std::function<void(float)> apply, float seconds) {
  auto state = std::make_shared<Tween::State>();
  state->target = target;
  state->apply = std::move(apply);
  state->seconds = seconds;
  running_.push_back(state);
  return Tween(std::move(state));
}

void Tweens::StopAll(const Ref<Object>& target) {
  for (const std::shared_ptr<Tween::State>& tween : running_) {
    if (tween->target == target) {
      Tween(tween).Stop();
    }
  }
}

void Tweens::Advance() {
  // Tweens that start during this loop wait for the next frame.
  const std::size_t count = running_.size();
  for (std::size_t index = 0; index < count; ++index) {
    const std::shared_ptr<Tween::State> tween = running_[index];
    if (tween->running && tween->target) {
      CatchAndLog(tween->target, [&tween] { Advance(*tween); });
    } else {
      tween->running = false;
    }
  }
  std::erase_if(running_,
                [](const std::shared_ptr<Tween::State>& tween) { return !tween->running; });
}

void Tweens::Advance(Tween::State& tween) {
  tween.elapsed +=
      tween.getFrameSeconds ? tween.getFrameSeconds() : GetService<FrameTime>().deltaTime;
  const float moved = tween.elapsed - tween.delay;
  if (moved < 0) {
    return;
  }
  // If a time is NaN, this also ends the tween.
  const bool isFinished = !(moved < tween.seconds);
  // Mark the tween as ended before calling `apply`, so that it isn't called again if it throws an
  // exception.
  tween.running = false;
  const AnimationCurve& curve = tween.curve ? *tween.curve : Tween::GetDefaultCurve();
  tween.apply(curve.Evaluate(isFinished ? 1 : moved / tween.seconds));
  // `apply` may have stopped the tween or destroyed its target.
  if (tween.stopped || !tween.target) {
    return;
  }
  if (!isFinished) {
    tween.running = true;
    return;
  }
  if (tween.complete) {
    // Take the callback out of the tween, so that its captures are freed after the call even if
    // somebody keeps the tween.
    const std::function<void()> callback = std::move(tween.complete);
    tween.complete = nullptr;
    callback();
  }
}

void StopTweens(const Ref<Object>& target) {
  GetService<Tweens>().StopAll(target);
}

}  // namespace engine
