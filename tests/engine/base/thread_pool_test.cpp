#include "engine/base/thread_pool.h"

#include <gtest/gtest.h>

#include <atomic>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/platform_queue.h"
#include "engine/base/services.h"

namespace engine {
namespace ThreadPoolTests {

TEST(ThreadPool, FinishesAllJobsAndReportsExceptions) {
  std::atomic<int> done = 0;
  {
    Services services;
    const ServicesScope scope(services);
    GetService<Logger>().SetEnabled(false);
    ThreadPool& pool = GetService<ThreadPool>();
    pool.Post([] { throw FileError("full disk"); });
    pool.WaitUntilIdle();
    GetService<PlatformQueue>().Process(0);
    const std::vector<std::string> reports = GetService<Logger>().TakeReportedExceptions();
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_TRUE(reports[0].ends_with("full disk"));

    // Some of these jobs are posted while the pool is being destroyed.
    for (int job = 0; job < 500; ++job) {
      pool.Post([&done, &pool] { pool.Post([&done] { ++done; }); });
    }
  }
  EXPECT_EQ(done, 500);
}

TEST(ThreadPool, RunsJobsInOrderWithoutThreads) {
  std::string order;
  Services services;
  const ServicesScope scope(services);
  {
    ThreadPool pool(0);
    pool.Post([&order, &pool] {
      order += 'a';
      pool.Post([&order] { order += 'c'; });
    });
    pool.Post([&order] { order += 'b'; });
    EXPECT_EQ(order, "");
    pool.WaitUntilIdle();
    EXPECT_EQ(order, "abc");
    pool.Post([&order] { order += 'd'; });
  }
  EXPECT_EQ(order, "abcd");
}

}  // namespace ThreadPoolTests
}  // namespace engine
