#include "engine/base/thread_pool.h"

#include <exception>
#include <utility>

#include "engine/base/logger.h"
#include "engine/base/platform_queue.h"
#include "engine/base/services.h"

namespace engine {

// Get the PlatformQueue in the constructor, so that it is created before the pool and destroyed
// after the threads have ended.
ThreadPool::ThreadPool(int threadCount) : platformQueue_(GetService<PlatformQueue>()) {
  for (int index = 0; index < threadCount; ++index) {
    threads_.emplace_back([this] { Work(); });
  }
}

ThreadPool::~ThreadPool() {
  // Without threads, nothing else would run the remaining jobs.
  if (threads_.empty()) {
    WaitUntilIdle();
  }
  {
    const std::lock_guard lock(mutex_);
    ending_ = true;
  }
  wake_.notify_all();
  for (std::thread& thread : threads_) {
    thread.join();
  }
}

void ThreadPool::Post(std::function<void()> job) {
  {
    const std::lock_guard lock(mutex_);
    jobs_.push_back(std::move(job));
  }
  wake_.notify_one();
}

void ThreadPool::WaitUntilIdle() {
  std::unique_lock lock(mutex_);
  // Without threads, run the jobs here.
  while (threads_.empty() && !jobs_.empty()) {
    RunNextJob(lock);
  }
  idle_.wait(lock, [this] { return jobs_.empty() && running_ == 0; });
}

void ThreadPool::Work() {
  std::unique_lock lock(mutex_);
  while (true) {
    wake_.wait(lock, [this] { return ending_ || !jobs_.empty(); });
    if (jobs_.empty()) {
      return;  // The pool is ending, and no jobs are left.
    }
    RunNextJob(lock);
  }
}

void ThreadPool::RunNextJob(std::unique_lock<std::mutex>& lock) {
  std::function<void()> job = std::move(jobs_.front());
  jobs_.pop_front();
  ++running_;
  lock.unlock();
  try {
    job();
  } catch (...) {
    platformQueue_.Post(
        [exception = std::current_exception()] { GetService<Logger>().LogException(exception); });
  }
  // Destroy the job before it counts as done, so that nothing that it has captured is used after
  // WaitUntilIdle has returned.
  job = nullptr;
  lock.lock();
  if (--running_ == 0 && jobs_.empty()) {
    idle_.notify_all();
  }
}

}  // namespace engine
