#pragma once

namespace engine {

// Something that the engine does over one or more frames, to be polled or awaited by a routine.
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
