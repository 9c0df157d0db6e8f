#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

class PlatformQueue;

// A few threads for work that would hold up the frame. A service.
//
// A job must not ask for services: they belong to the main thread. It works on what it was given,
// and hands its result back by the platform queue or a future. What it throws is reported to the log.
// When the service ends, it first finishes all jobs that were posted.
class ThreadPool {
 public:
  // Without threads, jobs run in order on the thread that waits for them: for runs that must repeat
  // exactly.
  explicit ThreadPool(int threadCount = 4);
  ~ThreadPool();
  ThreadPool(const ThreadPool&) = delete;
  ThreadPool& operator=(const ThreadPool&) = delete;

  // From any thread. Jobs start in the order of posting.
  void Post(std::function<void()> job);

  // Returns once no job waits or runs. Never to be called by a job.
  void WaitUntilIdle();

 private:
  void Work();
  void RunFirst(std::unique_lock<std::mutex>& lock);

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
