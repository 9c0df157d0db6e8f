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

// A resumable piece of work, written as a coroutine:
//
//   Routine Door::Open() {
//     co_await Seconds(0.5f);
//     while (angle < 90) { angle += 1; co_await NextFrame(); }
//   }
//
// It does nothing until a component starts it; the first step runs inside that call. Awaiting
// another routine runs it to its end, without a wait of its own. Pass arguments by value, and write
// no routine as a lambda that captures: both may be gone at the next step.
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

  // Runs the routine inside the one that awaits it.
  struct NestedAwaiter;
  NestedAwaiter operator co_await() &&;

 private:
  friend class RoutineExecution;
  explicit Routine(Handle handle) : handle_(handle) {}

  Handle handle_;
};

// What a routine waits for. Every wait ends in a later frame, even one of 0 seconds; only a
// condition or an operation that is met already does not wait at all.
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
// After everything else of this frame but the destruction of objects.
RoutineWait EndOfFrame();
// Game time, which the time scale slows or stops.
RoutineWait Seconds(float seconds);
RoutineWait RealSeconds(float seconds);
// Asked once a frame. The condition captures the routine's variables by reference: they live as
// long as the wait does. (g++ 12 destroys twice what a function object inside an awaited expression
// holds.)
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

  // Ends the routine; its local variables go at once, or after its present step when it stops
  // itself.
  void Stop();

 private:
  friend class RoutineScheduler;
  friend struct Routine::promise_type;
  friend struct Routine::NestedAwaiter;
  friend struct RoutineWait;

  void Step();
  void ReleaseWhenIdle();

  Routine routine_;
  Ref<Component> owner_;
  Routine::Handle innermost_;
  RoutineWait wait_;
  // Counts the starts.
  std::int64_t number_ = 0;
  double dueTime_ = 0;
  std::int64_t waitingSince_ = 0;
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
