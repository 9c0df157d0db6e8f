#include "framework/kernel/execution_queue.h"

#include <gtest/gtest.h>

#include <string>
#include <thread>

#include "engine/base/errors.h"
#include "framework/kernel/execution_manager.h"
#include "tests/application_fixture.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold::Execution {
namespace ExecutionQueueTests {

class ExecutionQueueTest : public tests::ApplicationFixture {
 protected:
  std::shared_ptr<IExecutable> Post(
      char name, std::function<void()> action = [] {}) {
    const auto entry = std::make_shared<ExecutableAction>([this, name, action] {
      ran_ += name;
      action();
    });
    queue_.Enqueue(entry);
    return entry;
  }
  std::string Process() {
    ran_.clear();
    queue_.Process();
    return ran_;
  }

  ExecutionQueue queue_;
  std::string ran_;
};

TEST_F(ExecutionQueueTest, RunsEntriesInOrderOfPosting) {
  std::shared_ptr<IExecutable> last;
  Post('a', [&] {
    Post('x');
    // Has no effect, because this pass has already taken its entries.
    queue_.Remove(last);
  });
  Post('b', [] { throw engine::FormatError("broken"); });
  queue_.Remove(Post('c'));
  last = Post('d');
  EXPECT_EQ(Process(), "abd");
  EXPECT_EQ(TakeExceptions(), std::vector<std::string>{"engine::FormatError: broken"});
  EXPECT_EQ(Process(), "x");
  EXPECT_EQ(Process(), "");
}

TEST_F(ExecutionQueueTest, RefusesWorkAfterTheShutdown) {
  Post('a');
  queue_.Shutdown();
  EXPECT_EQ(Process(), "");
  EXPECT_THROW(Post('b'), engine::InvalidOperationError);
}

TEST_F(ExecutionQueueTest, RunsEverythingPostedByTwoThreads) {
  constexpr int perThread = 2000;
  // Needs no lock, because only this thread runs the entries.
  int runs = 0;
  const auto post = [&] {
    for (int index = 0; index < perThread; ++index) {
      queue_.Enqueue(std::make_shared<ExecutableAction>([&runs] { ++runs; }));
    }
  };
  std::thread first(post);
  std::thread second(post);
  for (int pass = 0; pass < 100; ++pass) {
    queue_.Process();
  }
  first.join();
  second.join();
  queue_.Process();
  EXPECT_EQ(runs, 2 * perThread);
}

using ExecutionManagerTest = tests::ManagerFixture;

TEST_F(ExecutionManagerTest, CopiesTheArgumentsWhenPosting) {
  StartScene<ExecutionManager>();
  std::string ran;
  std::string name = "first";
  Get<ExecutionManager>().EnqueueExecution(name, [&](const std::string& value) { ran += value; });
  name = " second ";
  Get<ExecutionManager>().EnqueueExecution(name, 3, [&](const std::string& value, int number) {
    ran += value + std::to_string(number);
  });
  name = "third";
  RunFrames(1);
  EXPECT_EQ(ran, "first second 3");
}

}  // namespace ExecutionQueueTests
}  // namespace Brumbold::Execution
