/*
 * Checks that an execution queue runs its entries once and in order, and that it copes with
 * exceptions, removals, a shutdown and posts from several threads. Most tests post named entries
 * and compare the names that one call of Process has run. The last test posts through the
 * execution manager of a scene and runs a frame instead.
 */
#include "framework/kernel/execution_queue.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/errors.h"
#include "framework/kernel/execution_manager.h"
#include "tests/application_fixture.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold::Execution {
namespace ExecutionQueueTests {

using Names = std::vector<std::string>;

class ExecutionQueueTest : public tests::ApplicationFixture {
 protected:
  // Queues an entry that records its name, and then runs the action.
  std::shared_ptr<IExecutable> Post(
      const std::string& name, const std::function<void()>& action = [] {}) {
    // Captures copies of the name and the action, because the entry runs long after the parameters
    // of Post are gone.
    const auto entry = std::make_shared<ExecutableAction>([this, name, action] {
      ran_.push_back(name);
      action();
    });
    queue_.Enqueue(entry);
    return entry;
  }
  // Returns the names of the entries that have run.
  Names Process() {
    // Forgets earlier calls, so the result shows what this call alone has run.
    ran_.clear();
    queue_.Process();
    return ran_;
  }

  ExecutionQueue queue_;
  Names ran_;
};

TEST_F(ExecutionQueueTest, RunsEntriesOnceInOrder) {
  Post("first");
  Post("second");
  EXPECT_EQ(Process(), (Names{"first", "second"}));
  EXPECT_EQ(Process(), Names());
}

TEST_F(ExecutionQueueTest, AnEntryPostedByAnotherOneWaitsForTheNextCall) {
  // If Process also ran entries added meanwhile, an entry that posts itself again would keep it
  // from ever returning.
  Post("outer", [this] { Post("inner"); });
  EXPECT_EQ(Process(), Names{"outer"});
  EXPECT_EQ(Process(), Names{"inner"});
}

TEST_F(ExecutionQueueTest, ContinuesAfterAnException) {
  Post("broken", [] { throw engine::FormatError("broken"); });
  Post("next");
  EXPECT_EQ(Process(), (Names{"broken", "next"}));
  // The exception is reported instead of reaching the caller of Process, so the second entry still
  // runs.
  EXPECT_EQ(TakeExceptions(), std::vector<std::string>{"engine::FormatError: broken"});
}

TEST_F(ExecutionQueueTest, CanRemoveAnEntryUntilProcessTakesIt) {
  std::shared_ptr<IExecutable> last;
  // Captures last by reference, because it is assigned only after this entry has been posted.
  Post("first", [&] { queue_.Remove(last); });
  queue_.Remove(Post("removed"));
  last = Post("last");
  EXPECT_EQ(Process(), (Names{"first", "last"}))
      << "When the first entry runs, it is too late to remove the last one.";
}

TEST_F(ExecutionQueueTest, RefusesWorkAfterTheShutdown) {
  Post("dropped");
  queue_.Shutdown();
  EXPECT_EQ(Process(), Names());
  EXPECT_THROW(Post("late"), engine::InvalidOperationError);
}

TEST_F(ExecutionQueueTest, RunsEverythingPostedByTwoThreads) {
  constexpr int entriesPerThread = 2000;
  // Needs no lock, because only this thread runs the entries.
  int runs = 0;
  const auto postEntries = [&] {
    for (int index = 0; index < entriesPerThread; ++index) {
      queue_.Enqueue(std::make_shared<ExecutableAction>([&runs] { ++runs; }));
    }
  };
  std::thread first(postEntries);
  std::thread second(postEntries);
  // Run some entries while the threads are still adding others.
  for (int call = 0; call < 100; ++call) {
    queue_.Process();
  }
  first.join();
  second.join();
  // Both threads have finished, so this call runs whatever the loop missed. The total is 2 * 2000
  // = 4000 runs, and a lost or repeated entry would change it.
  queue_.Process();
  EXPECT_EQ(runs, 2 * entriesPerThread);
}

using ExecutionManagerTest = tests::ManagerFixture;

TEST_F(ExecutionManagerTest, CopiesTheArgumentsWhenPosting) {
  StartScene<ExecutionManager>();
  std::string received;
  std::string name = "first";
  Get<ExecutionManager>().EnqueueExecution(
      name, [&received](const std::string& value) { received += value; });
  name = "second";
  Get<ExecutionManager>().EnqueueExecution(
      name, 3, [&received](const std::string& value, int number) {
        received += ", " + value + " " + std::to_string(number);
      });
  name = "changed";
  RunFrames(1);
  // Had the arguments been kept by reference, this would be "changed, changed 3".
  EXPECT_EQ(received, "first, second 3");
}

}  // namespace ExecutionQueueTests
}  // namespace Brumbold::Execution
