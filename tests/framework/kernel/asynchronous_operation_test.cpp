/*
 * Checks an operation object through which asynchronous work reports that it completed, failed,
 * threw or was cancelled. A report goes to optional callbacks or is forwarded to another
 * operation, and a Recorder at the end of such a chain shows what arrived. The last tests cover
 * the log category of an error and the helpers that cancel or dispose an object held by a shared
 * pointer and clear that pointer.
 */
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

// Records the reports that it gets.
class Recorder final : public IAsynchronousOperation<int> {
 public:
  void OnComplete(const int& data) override {
    reports.push_back("complete " + std::to_string(data));
  }
  void OnFailed(const std::shared_ptr<Error::IError>& error) override {
    // The cast is to a reference, so an error of another class than LogError throws std::bad_cast
    // here.
    reports.push_back(dynamic_cast<const Error::LogError&>(*error).message);
  }
  // Rethrows instead of recording, so that a test can see the exception come back through the
  // operations that forward it.
  void OnException(const std::exception_ptr& exception) override {
    std::rethrow_exception(exception);
  }
  void OnCancel() override { reports.push_back("cancelled"); }

  Reports reports;
};

class CountingError final : public Error::IError {
 public:
  void Log() const override { ++logged; }
  mutable int logged = 0;
};

const std::exception_ptr exception = std::make_exception_ptr(engine::FormatError("broken"));

TEST(DefaultAsynchronousOperation, AllCallbacksAreOptional) {
  for (const DefaultAsynchronousOperation<int>& operation :
       {DefaultAsynchronousOperation<int>(), DefaultAsynchronousOperation<int>(nullptr)}) {
    EXPECT_NO_THROW(operation.OnComplete(5));
    EXPECT_NO_THROW(operation.OnFailed(std::make_shared<CountingError>()));
    EXPECT_NO_THROW(operation.OnException(exception));
    EXPECT_NO_THROW(operation.OnCancel());
  }
}

TEST(DefaultAsynchronousOperation, CallsASingleCallbackOnlyOnCompletion) {
  std::vector<int> completed;
  const DefaultAsynchronousOperation<int> operation(
      [&completed](int data) { completed.push_back(data); });
  operation.OnFailed(std::make_shared<CountingError>());
  operation.OnException(exception);
  operation.OnCancel();
  EXPECT_EQ(completed, std::vector<int>());
  operation.OnComplete(5);
  EXPECT_EQ(completed, std::vector<int>{5});
}

// Logging is only the fallback: the count rises while failedAction is empty, stays at 1 while it
// has a callback, and rises to 2 once the callback is removed.
TEST(DefaultAsynchronousOperation, LogsErrorsWithoutAFailureCallback) {
  const auto error = std::make_shared<CountingError>();
  DefaultAsynchronousOperation<> operation;
  operation.OnFailed(error);
  EXPECT_EQ(error->logged, 1);

  const auto token = operation.failedAction.Add([](const auto&) {});
  operation.OnFailed(error);
  EXPECT_EQ(error->logged, 1) << "The callback must get the error instead.";

  operation.failedAction.Remove(token);
  operation.OnFailed(error);
  EXPECT_EQ(error->logged, 2);
}

// Reports everything except completion.
template <typename TOperation>
void ReportFailures(const TOperation& operation) {
  operation.OnFailed(std::make_shared<Error::LogError>("category", "failed"));
  operation.OnCancel();
  // This holds for an operation that forwards to a Recorder. One without callbacks doesn't throw.
  EXPECT_THROW(operation.OnException(exception), engine::FormatError);
}

// Takes the operation by value, like all asynchronous calls.
void Complete(DefaultAsynchronousOperation<int> operation, int data) {
  // A lambda that has captured the operation can only use its const functions.
  const auto complete = [operation, data] { operation.OnComplete(data); };
  complete();
}

TEST(DefaultAsynchronousOperation, ForwardsAllReportsToAnotherOperation) {
  const auto recorder = std::make_shared<Recorder>();
  // The shared pointer converts to an operation that forwards to the recorder, so the report
  // arrives in this very recorder although Complete takes its operation by value.
  Complete(recorder, 7);
  ReportFailures(DefaultAsynchronousOperation<int>(recorder));
  EXPECT_EQ(recorder->reports, (Reports{"complete 7", "failed", "cancelled"}));
}

TEST(DefaultAsynchronousOperation, CanHandleCompletionItselfAndForwardTheRest) {
  const auto recorder = std::make_shared<Recorder>();
  const DefaultAsynchronousOperation<int> forwarding(recorder);
  std::string received;
  const DefaultAsynchronousOperation<std::string> operation(
      [&received](const std::string& data) { received = data; }, forwarding);
  operation.OnComplete("text");
  EXPECT_EQ(received, "text");
  EXPECT_EQ(recorder->reports, Reports()) << "The completion must not be forwarded.";
  // These reports pass through two operations before they reach the recorder. That one works with
  // strings and the other with int is no obstacle, as failures carry no data of that type.
  ReportFailures(operation);
  EXPECT_EQ(recorder->reports, (Reports{"failed", "cancelled"}));
}

TEST(DefaultAsynchronousOperation, CopiesAreIndependent) {
  Reports reports;
  const auto makeReporter = [&reports](const char* word) {
    return [&reports, word] { reports.push_back(word); };
  };
  DefaultAsynchronousOperation<> original = makeReporter("first");
  const auto second = original.completionAction.Add(makeReporter("second"));

  const DefaultAsynchronousOperation<> copy = original;
  // From here on the two lists of callbacks must differ: the copy keeps first and second, the
  // original ends up with first and third. If they shared one list, both would report the same
  // words.
  original.completionAction.Remove(second);
  original.completionAction.Add(makeReporter("third"));

  copy.OnComplete();
  EXPECT_EQ(reports, (Reports{"first", "second"}));
  reports.clear();
  original.OnComplete();
  EXPECT_EQ(reports, (Reports{"first", "third"}));
}

TEST(LogError, TakesTheCategoryFromTheObject) {
  struct Loader final : IDebugLogType {};
  EXPECT_EQ(Error::LogError(Loader(), "text").logCategory, DebugLogging::GetLogCategory(Loader()));
}

// Clears the variable that holds it while it is being cancelled or disposed.
struct SelfClearing final : IHandle {
  SelfClearing(std::shared_ptr<SelfClearing>& variable, int& calls)
      : variable(variable), calls(calls) {}
  bool Cancel() override {
    // This may drop the last shared pointer to this object. The helper must therefore hold one of
    // its own during the call, or the next line would use a destroyed object.
    variable.reset();
    ++calls;
    return true;
  }
  void Dispose() { Cancel(); }

  // Refers to the variable itself, because a copy of the pointer would make the object keep itself
  // alive.
  std::shared_ptr<SelfClearing>& variable;
  // The number of times that it was cancelled or disposed.
  int& calls;
};

TEST(HandleHelper, CancelsAHandleOnceAndClearsTheVariable) {
  int cancellations = 0;
  // While this handle is being cancelled, it clears the variable itself.
  std::shared_ptr<SelfClearing> handle;
  handle = std::make_shared<SelfClearing>(handle, cancellations);
  Helper::HandleHelper::CancelAndMakeDefault(handle);
  EXPECT_EQ(handle, nullptr);
  // The variable is empty by now, so this call must do nothing and leave the count at 1.
  Helper::HandleHelper::CancelAndMakeDefault(handle);
  EXPECT_EQ(cancellations, 1);
}

TEST(DisposableHelper, DisposesAnObjectOnceAndClearsTheVariable) {
  int disposals = 0;
  // While this object is being disposed, it clears the variable itself.
  std::shared_ptr<SelfClearing> disposable;
  disposable = std::make_shared<SelfClearing>(disposable, disposals);
  Helper::DisposableHelper::DisposeAndMakeDefault(disposable);
  EXPECT_EQ(disposable, nullptr);
  Helper::DisposableHelper::DisposeAndMakeDefault(disposable);
  EXPECT_EQ(disposals, 1);
}

}  // namespace AsynchronousOperationTests
}  // namespace Brumbold
