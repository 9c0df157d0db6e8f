/*
 * Checks that a thread pool runs all posted jobs and reports their exceptions, with threads of its
 * own and without any. Jobs are completed by WaitUntilIdle or by the pool's destructor, and some
 * of them post further jobs.
 */
#include "engine/base/thread_pool.h"

#include <gtest/gtest.h>

#include <atomic>
#include <string>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/platform_queue.h"
#include "engine/base/services.h"

namespace engine {
namespace ThreadPoolTests {

TEST(ThreadPool, ReportsExceptionsOfJobs) {
  Services services;
  const ServicesScope scope(services);
  GetService<Logger>().SetEnabled(false);
  ThreadPool& pool = GetService<ThreadPool>();
  // An exception that leaves a thread's function would end the whole program, so the pool has to
  // catch it.
  pool.Post([] { throw FileError("full disk"); });
  // Without this wait, the queue could be processed before the job has failed, and the report
  // would be missed.
  pool.WaitUntilIdle();
  // The report arrives on the main thread through the platform queue.
  GetService<PlatformQueue>().Process(0);
  const std::vector<std::string> reports = GetService<Logger>().TakeReportedExceptions();
  ASSERT_EQ(reports.size(), 1u);
  EXPECT_TRUE(reports[0].ends_with("full disk")) << reports[0];
}

TEST(ThreadPool, FinishesAllJobsBeforeItIsDestroyed) {
  constexpr int jobCount = 500;
  // Atomic, because jobs may count on several threads at once. It is declared outside the block,
  // so it outlives the pool.
  std::atomic<int> doneCount = 0;
  {
    Services services;
    const ServicesScope scope(services);
    ThreadPool& pool = GetService<ThreadPool>();
    // Each job posts another one. Some of these are posted while the pool is being destroyed.
    for (int job = 0; job < jobCount; ++job) {
      pool.Post([&doneCount, &pool] { pool.Post([&doneCount] { ++doneCount; }); });
    }
  }
  EXPECT_EQ(doneCount, jobCount);
}

TEST(ThreadPool, RunsJobsInOrderWithoutThreads) {
  std::vector<std::string> done;
  Services services;
  const ServicesScope scope(services);
  constexpr int threadCount = 0;
  ThreadPool pool(threadCount);
  pool.Post([&done, &pool] {
    done.push_back("first");
    pool.Post([&done] { done.push_back("posted by the first"); });
  });
  // This job is already waiting when the first one runs and posts another, so the new job comes
  // last.
  pool.Post([&done] { done.push_back("second"); });
  EXPECT_TRUE(done.empty()) << "Jobs must not run before WaitUntilIdle.";
  pool.WaitUntilIdle();
  EXPECT_EQ(done, (std::vector<std::string>{"first", "second", "posted by the first"}));
}

TEST(ThreadPool, DestructorFinishesAllJobsWithoutThreads) {
  bool isDone = false;
  Services services;
  const ServicesScope scope(services);
  {
    constexpr int threadCount = 0;
    ThreadPool pool(threadCount);
    pool.Post([&isDone] { isDone = true; });
    EXPECT_FALSE(isDone);
  }
  // Nothing called WaitUntilIdle, so only the destructor at the end of the block can have run the
  // job.
  EXPECT_TRUE(isDone);
}

}  // namespace ThreadPoolTests
}  // namespace engine
