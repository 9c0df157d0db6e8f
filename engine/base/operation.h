#pragma once

namespace engine {

// A task that may take several frames. Call IsDone in every frame, or wait for the operation in a
// routine (coroutine).
class Operation {
 public:
  virtual ~Operation() = default;

  bool IsDone() const { return done_; }

 protected:
  void Finish() { done_ = true; }

 private:
  bool done_ = false;
};

}  // namespace engine
