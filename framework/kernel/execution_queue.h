#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <unordered_set>
#include <vector>

namespace Brumbold::Execution {

class IExecutable {
 public:
  virtual ~IExecutable() = default;

  virtual void Execute() = 0;
};

class ExecutableAction final : public IExecutable {
 public:
  explicit ExecutableAction(std::function<void()> action) : action_(std::move(action)) {}

  void Execute() override { action_(); }

 private:
  std::function<void()> action_;
};

// Brings work onto the main thread. Everything but Process may be called from any thread.
class ExecutionQueue {
 public:
  // Raises an invalid-operation error after the shut-down.
  void Enqueue(std::shared_ptr<IExecutable> execution);
  // Withdraws an entry that has not been taken for running yet. The mark also holds for an entry
  // that is posted after it, in the same frame.
  void Remove(const std::shared_ptr<IExecutable>& execution);

  // Runs what was posted before, in order. What an entry throws is reported and does not stop the
  // others, and what the entries post waits for the next call.
  void Process();

  // Drops what has not run, for good.
  void Shutdown();

 private:
  std::mutex mutex_;
  std::vector<std::shared_ptr<IExecutable>> executionQueue_;
  std::unordered_set<std::shared_ptr<IExecutable>> removedSet_;
  bool isShutDown_ = false;
};

}  // namespace Brumbold::Execution
