#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

class PlatformQueue;

// Runs slow jobs on a few other threads, so that the frame does not have to wait. Get it with
// GetService<ThreadPool>().
//
// A job must not call GetService, because services belong to the main thread. Pass it all data that
// it needs, and return the result through the platform queue or a future. Exceptions are logged.
class ThreadPool {
 public:
  // If `threadCount` is 0, jobs run in order on the thread that waits for them, so that every run
  // gives exactly the same result.
  explicit ThreadPool(int threadCount = 4);
  // Finishes all jobs first.
  ~ThreadPool();
  ThreadPool(const ThreadPool&) = delete;
  ThreadPool& operator=(const ThreadPool&) = delete;

  // Can be called from any thread. Jobs start in the order in which they were posted.
  void Post(std::function<void()> job);

  // Waits until all jobs are done. Must not be called from a job.
  void WaitUntilIdle();

 private:
  void Work();
  void RunNextJob(std::unique_lock<std::mutex>& lock);

  PlatformQueue& platformQueue_;
  std::mutex mutex_;
  std::condition_variable wake_;
  std::condition_variable idle_;
  std::deque<std::function<void()>> jobs_;
  int running_ = 0;
  bool ending_ = false;
  std::vector<std::thread> threads_;
};

}  // namespace engine
