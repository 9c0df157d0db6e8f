#pragma once

#include <concepts>
#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/base/ref.h"

namespace engine {

class Component;
class Operation;
class RoutineExecution;

// Work that can take several frames, written as a coroutine:
//
//   Routine Door::Open() {
//     co_await Seconds(0.5f);
//     while (angle < 90) { angle += 1; co_await NextFrame(); }
//   }
//
// Component::StartRoutine starts the routine and runs it up to its first wait. A routine can
// co_await another one, and continues in the same frame in which the other one ends.
//
// Pass arguments by value, and don't write a routine as a lambda with captures. Otherwise, the
// arguments or captures may no longer exist when the routine continues after a wait.
class [[nodiscard]] Routine {
 public:
  struct promise_type {
    Routine get_return_object() {
      return Routine(std::coroutine_handle<promise_type>::from_promise(*this));
    }
    std::suspend_always initial_suspend() noexcept { return {}; }

    struct FinalAwaiter {
      bool await_ready() noexcept { return false; }
      std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> ended) noexcept;
      void await_resume() noexcept {}
    };
    FinalAwaiter final_suspend() noexcept { return {}; }

    void return_void() {}
    void unhandled_exception() { exception = std::current_exception(); }

    RoutineExecution* execution = nullptr;
    std::coroutine_handle<promise_type> caller;
    std::exception_ptr exception;
  };
  using Handle = std::coroutine_handle<promise_type>;

  Routine() = default;
  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
  }
  ~Routine() {
    if (handle_) {
      handle_.destroy();
    }
  }

  explicit operator bool() const { return handle_ != nullptr; }

  // Lets another routine run this one with co_await.
  struct NestedAwaiter;
  NestedAwaiter operator co_await() &&;

 private:
  friend class RoutineExecution;
  explicit Routine(Handle handle) : handle_(handle) {}

  Handle handle_;
};

// What a routine waits for. Waiting for 0 seconds still takes until the next frame. If a condition
// is already true, or an operation already done, the routine continues at once.
struct RoutineWait {
  enum class Kind : std::uint8_t { NextFrame, EndOfFrame, Seconds, RealSeconds, Condition };

  Kind kind = Kind::NextFrame;
  double seconds = 0;
  std::function<bool()> condition;

  bool await_ready() const { return kind == Kind::Condition && condition(); }
  void await_suspend(Routine::Handle waiting);
  void await_resume() const {}
};

RoutineWait NextFrame();
// Waits until everything else in this frame is done, except for the destruction of objects.
RoutineWait EndOfFrame();
// Seconds waits in game time, which the time scale slows down or stops. RealSeconds ignores the
// time scale.
RoutineWait Seconds(float seconds);
RoutineWait RealSeconds(float seconds);
// Checks the condition once a frame. Capture the routine's variables by reference, which is safe
// because they exist until the wait ends. Captured copies of strings and other objects don't
// compile, because g++ 12 would destroy them twice.
template <std::predicate Condition>
RoutineWait Until(Condition condition) {
  static_assert(std::is_trivially_destructible_v<Condition>,
                "Capture by reference in the condition of a wait.");
  return {.kind = RoutineWait::Kind::Condition, .condition = condition};
}
RoutineWait Until(std::shared_ptr<const Operation> operation);

// A started routine.
class RoutineExecution {
 public:
  RoutineExecution(Routine routine, const Ref<Component>& owner);
  RoutineExecution(const RoutineExecution&) = delete;
  RoutineExecution& operator=(const RoutineExecution&) = delete;

  bool IsRunning() const { return !ended_; }

  // Ends the routine and destroys its local variables. If the routine stops itself, it still runs
  // up to its next wait, and the variables are destroyed then.
  void Stop();

 private:
  friend class RoutineScheduler;
  friend struct Routine::promise_type;
  friend struct Routine::NestedAwaiter;
  friend struct RoutineWait;

  // Runs the routine until its next wait or its end.
  void Step();
  // If the routine has ended, destroys it and its local variables.
  void ReleaseIfEnded();

  Routine routine_;
  Ref<Component> owner_;
  // The routine that is waiting: `routine_`, or one that it waits for with co_await.
  Routine::Handle innermost_;
  RoutineWait wait_;
  // Routines are numbered in the order in which they were started.
  std::int64_t number_ = 0;
  // When the wait ends, in game time or real time. Only for waits that have a length.
  double dueTime_ = 0;
  std::int64_t waitStartFrame_ = 0;
  bool stepping_ = false;
  bool ended_ = false;
};

using RoutineHandle = std::shared_ptr<RoutineExecution>;

struct Routine::NestedAwaiter {
  Routine nested;

  bool await_ready() const { return !nested; }
  std::coroutine_handle<> await_suspend(Handle caller);
  void await_resume() const;
};

inline Routine::NestedAwaiter Routine::operator co_await() && {
  return {std::move(*this)};
}

}  // namespace engine
