#include "framework/kernel/asynchronous_operation.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "engine/base/errors.h"
#include "framework/kernel/debug_logging.h"
#include "framework/kernel/handle.h"

namespace Brumbold {
namespace AsynchronousOperationTests {

using Reports = std::vector<std::string>;

// Records the calls that it gets.
class Recorder final : public IAsynchronousOperation<int> {
 public:
  void OnComplete(const int& data) override { reports.push_back(std::to_string(data)); }
  void OnFailed(const std::shared_ptr<Error::IError>& error) override {
    reports.push_back(dynamic_cast<const Error::LogError&>(*error).message);
  }
  void OnException(const std::exception_ptr& exception) override {
    std::rethrow_exception(exception);
  }
  void OnCancel() override { reports.push_back("cancel"); }

  Reports reports;
};

class CountingError final : public Error::IError {
 public:
  void Log() const override { ++logged; }
  mutable int logged = 0;
};

const std::exception_ptr failure = std::make_exception_ptr(engine::FormatError("text"));

// Takes the operation by value, like all asynchronous calls.
void Produce(DefaultAsynchronousOperation<int> operation) {
  [operation] { operation.OnComplete(7); }();
}

TEST(DefaultAsynchronousOperation, IgnoresMissingCallbacksButLogsErrors) {
  const auto error = std::make_shared<CountingError>();
  int completed = 0;
  for (const DefaultAsynchronousOperation<int>& operation :
       {DefaultAsynchronousOperation<int>(), DefaultAsynchronousOperation<int>(nullptr),
        DefaultAsynchronousOperation<int>([&](int data) { completed += data; })}) {
    operation.OnFailed(error);
    operation.OnException(failure);
    operation.OnCancel();
    operation.OnComplete(5);
  }
  EXPECT_EQ(error->logged, 3);
  EXPECT_EQ(completed, 5);
}

TEST(DefaultAsynchronousOperation, ForwardsToAnotherOperation) {
  const auto recorder = std::make_shared<Recorder>();
  const auto report = [](const auto& operation) {
    operation.OnFailed(std::make_shared<Error::LogError>("category", "failed"));
    operation.OnCancel();
    EXPECT_THROW(operation.OnException(failure), engine::FormatError);
  };

  Produce(recorder);
  report(DefaultAsynchronousOperation<int>(recorder));
  EXPECT_EQ(recorder->reports, (Reports{"7", "failed", "cancel"}));

  recorder->reports.clear();
  const DefaultAsynchronousOperation<int> callers(recorder);
  std::string own;
  const DefaultAsynchronousOperation<std::string> layered([&](const auto& data) { own = data; },
                                                          callers);
  report(layered);
  layered.OnComplete("own");
  EXPECT_EQ(own, "own");
  EXPECT_EQ(recorder->reports, (Reports{"failed", "cancel"}));
}

TEST(DefaultAsynchronousOperation, CopiesAreIndependent) {
  Reports reports;
  const auto say = [&](const char* word) { return [&reports, word] { reports.push_back(word); }; };
  DefaultAsynchronousOperation<> callers = say("first");
  callers.completionAction.Add(say("second"));
  const auto again = callers.completionAction.Add(say("first"));

  const DefaultAsynchronousOperation<> producers = callers;
  callers.completionAction.Add(say("late"));
  callers.completionAction.Remove(again);

  producers.OnComplete();
  EXPECT_EQ(reports, (Reports{"first", "second", "first"}));
  reports.clear();
  callers.OnComplete();
  EXPECT_EQ(reports, (Reports{"first", "second", "late"}));
}

TEST(DefaultAsynchronousOperation, LogsErrorsOnceTheFailureCallbackIsRemoved) {
  const auto error = std::make_shared<CountingError>();
  DefaultAsynchronousOperation<> operation;
  operation.failedAction.Remove(operation.failedAction.Add([](const auto&) { FAIL(); }));
  operation.OnFailed(error);
  EXPECT_EQ(error->logged, 1);
}

TEST(LogError, TakesTheCategoryFromTheObject) {
  struct Loader final : IDebugLogType {};
  EXPECT_EQ(Error::LogError(Loader(), "text").logCategory, DebugLogging::GetLogCategory(Loader()));
}

// Clears the variable that holds it while it is being cancelled or disposed of.
struct SelfClearing final : IHandle {
  SelfClearing(std::shared_ptr<SelfClearing>& variable, int& ends)
      : variable(variable), ends(ends) {}
  bool Cancel() override {
    variable.reset();
    ++ends;
    return true;
  }
  void Dispose() { Cancel(); }

  std::shared_ptr<SelfClearing>& variable;
  int& ends;
};

TEST(HandleHelper, EndsAHandleOnceAndClearsTheVariable) {
  std::shared_ptr<SelfClearing> handle;
  int ends = 0;
  for (int round = 1; round <= 2; ++round) {
    handle = std::make_shared<SelfClearing>(handle, ends);
    for (int call = 0; call < 2; ++call) {
      if (round == 1) {
        Helper::HandleHelper::CancelAndMakeDefault(handle);
      } else {
        Helper::DisposableHelper::DisposeAndMakeDefault(handle);
      }
      EXPECT_EQ(handle, nullptr);
      EXPECT_EQ(ends, round);
    }
  }
}

}  // namespace AsynchronousOperationTests
}  // namespace Brumbold
