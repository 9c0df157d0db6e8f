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

// Changes a value gradually to another one. Start tweens with the functions in property_tweens.h,
// or with StartTween for other values. The methods below change how the tween runs:
//
//   MoveTo(panel, {0, 0}, 0.3f).InRealTime().Then([this] { ShowPrice(); });
//   co_await FadeTo(group, 1, 0.5f);
//
// A tween ends when its object is destroyed, but also runs while the object is inactive. It reads
// the start value after the delay. You don't have to keep the returned Tween.
class Tween {
 public:
  // The default curve: fast at first, slow at the end. Other curves must also lead from (0, 0) to
  // (1, 1), and may overshoot in between.
  static const AnimationCurve& GetDefaultCurve();

  Tween& WithCurve(AnimationCurve curve);
  Tween& Linearly() { return WithCurve(AnimationCurve::Linear(0, 0, 1, 1)); }
  Tween& WithDelay(float delaySeconds);
  // Ignores the time scale, so the tween also runs while the game is paused.
  Tween& InRealTime();
  // Measures the tween's time with another clock. `getFrameSeconds` returns how many seconds pass
  // on that clock in the current frame.
  Tween& WithClock(std::function<float()> getFrameSeconds);
  // Called once, when the value has reached its end. Not called if the tween was stopped or its
  // object was destroyed.
  Tween& Then(std::function<void()> callback);

  bool IsRunning() const;
  // Ends the tween without changing its value any further.
  void Stop() const;

  // Waits until the tween has ended for any reason. Don't write
  // `co_await FadeTo(...).Then([text] {...})`, because g++ 12 would destroy the captures twice.
  RoutineWait operator co_await() const;

 private:
  friend class Tweens;

  struct State {
    Ref<Object> target;
    // Sets the value. The argument is the progress after applying the curve: 0 at the start, 1 at
    // the end.
    std::function<void(float)> apply;
    float seconds = 0;
    float delay = 0;
    float elapsed = 0;
    bool running = true;
    // Whether Stop was called, for example by `apply`.
    bool stopped = false;
    std::optional<AnimationCurve> curve;
    std::function<float()> getFrameSeconds;
    std::function<void()> complete;
  };

  explicit Tween(std::shared_ptr<State> state) : state_(std::move(state)) {}

  std::shared_ptr<State> state_;
};

// Advances all tweens once per frame, in the order in which they started. Get it with
// GetService<Tweens>().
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

// Stops the tweens that belong to this object, without calling their callbacks. The values stay as
// they are. A component's tweens belong to the component, not to its scene object.
void StopTweens(const Ref<Object>& target);

// Starts a tween for any value of the target. `get` and `set` are members of the target, or
// functions that take the target as the first argument.
template <typename Target, typename Get, typename Set, typename Value>
Tween StartTween(const Ref<Target>& target, Get get, Set set, const Value& to, float seconds);

// Starts a tween for a data member of the target.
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
