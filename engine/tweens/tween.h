#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <vector>

#include "engine/animation/animation_curve.h"
#include "engine/base/ref.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/routine.h"

namespace engine {

// A value on its way to another one. Start one for the common properties by the functions of
// property_tweens.h, else by StartTween, and say what differs from a plain run in game time:
//
//   MoveTo(panel, {0, 0}, 0.3f).InRealTime().Then([this] { ShowPrice(); });
//   co_await FadeTo(group, 1, 0.5f);
//
// It belongs to an object, which need not be active, and ends with that one. It starts from the
// value that it finds at its first step, after the frame callbacks. The returned handle may be
// dropped.
class Tween {
 public:
  // Fast at first, slow at the end; unless On gives another curve, from 0 to 1 within 0 to 1. It
  // may overshoot.
  static const AnimationCurve& GetDefaultCurve();

  Tween& On(AnimationCurve curve);
  Tween& Evenly() { return On(AnimationCurve::Linear(0, 0, 1, 1)); }
  Tween& After(float delaySeconds);
  // Without the time scale, so also while the game stands still.
  Tween& InRealTime();
  // Any other clock: it tells how many seconds each frame takes.
  Tween& InTimeOf(std::function<float()> getFrameSeconds);
  // Called once, when the value has arrived; never after a Stop or once the object is gone.
  Tween& Then(std::function<void()> callback);

  bool IsRunning() const;
  // Leaves the value where it stands.
  void Stop() const;

  // Waits for the end, whatever it was. Write no Then with a capture within an awaited expression.
  RoutineWait operator co_await() const;

 private:
  friend class Tweens;

  struct State {
    Ref<Object> target;
    // With the share of the way, as the curve gives it.
    std::function<void(float)> apply;
    float seconds = 0;
    float delay = 0;
    float elapsed = 0;
    bool running = true;
    // By a call, which may come from within a step.
    bool stopped = false;
    std::optional<AnimationCurve> curve;
    std::function<float()> getFrameSeconds;
    std::function<void()> complete;
  };

  explicit Tween(std::shared_ptr<State> state) : state_(std::move(state)) {}

  std::shared_ptr<State> state_;
};

// Moves all tweens on, once in each frame, in the order of their starts. A service.
class Tweens {
 public:
  Tweens();

  Tween Start(const Ref<Object>& target, std::function<void(float)> apply, float seconds);
  void StopAll(const Ref<Object>& target);

 private:
  void Advance();
  static void Advance(Tween::State& tween);

  std::vector<std::shared_ptr<Tween::State>> running_;
};

// Ends all tweens of this very object (a component's are not those of its scene object), without
// their callbacks. The values stay where they stand.
void StopTweens(const Ref<Object>& target);

// For a value that the target has: `get` and `set` are members or functions that take the target.
template <typename Target, typename Get, typename Set, typename Value>
Tween StartTween(const Ref<Target>& target, Get get, Set set, const Value& to, float seconds);

// For a plain member.
template <typename Target, typename Owner, typename Value>
Tween StartTween(const Ref<Target>& target, Value Owner::*member, std::type_identity_t<Value> to,
                 float seconds) {
  return StartTween(
      target, member, [member](Target& owner, const Value& value) { owner.*member = value; }, to,
      seconds);
}

}  // namespace engine

#include "engine/base/services.h"

template <typename Target, typename Get, typename Set, typename Value>
engine::Tween engine::StartTween(const Ref<Target>& target, Get get, Set set, const Value& to,
                                 float seconds) {
  return GetService<Tweens>().Start(
      target,
      [target, get, set, to, from = std::optional<Value>()](float fraction) mutable {
        if (!from) {
          from = std::invoke(get, *target);
        }
        std::invoke(set, *target, LerpUnclamped(*from, to, fraction));
      },
      seconds);
}
