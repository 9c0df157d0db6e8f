#pragma once

namespace engine {

// A task that may take the engine several frames. Poll it, or wait for it in a routine.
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
