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

// Runs work on the main thread. All functions except Process may be called from any thread.
class ExecutionQueue {
 public:
  // Throws InvalidOperationError after Shutdown.
  void Enqueue(std::shared_ptr<IExecutable> execution);
  // Removes the entry, unless a running call of Process has already taken it from the queue. Don't
  // add a removed entry again, because Process may then skip it.
  void Remove(const std::shared_ptr<IExecutable>& execution);

  // Runs the queued entries in order. Exceptions are reported and don't stop the other entries.
  // Entries that are added meanwhile wait for the next call.
  void Process();

  // Drops the remaining entries and accepts no new ones.
  void Shutdown();

 private:
  std::mutex mutex_;
  std::vector<std::shared_ptr<IExecutable>> executionQueue_;
  std::unordered_set<std::shared_ptr<IExecutable>> removedSet_;
  bool isShutDown_ = false;
};

}  // namespace Brumbold::Execution
