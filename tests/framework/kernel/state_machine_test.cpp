/*
 * Checks how a state machine queues requests, changes its state and disposes states, by comparing
 * exact lists of events. The test states and the machine's change callback write to one list owned
 * by the fixture. RequestState just queues a state, and Update carries out the change: it leaves
 * the old state, enters the new one, reports the change and disposes the old state. Hooks in the
 * test states let a test throw, make a request or dispose the machine in the middle of this
 * sequence. The last tests cover a machine for enum values and a state that listens to
 * notifications.
 */
#include "framework/kernel/state_machine.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "framework/kernel/notification.h"
#include "framework/kernel/notification_manager.h"
#include "tests/framework/manager_fixture.h"

namespace state_machine_test {

using namespace Brumbold::StateManagement;

using Events = std::vector<std::string>;

// Matches the type of the hooks in TestState, so a test can assign it directly to make a step
// fail.
void Throw() {
  throw engine::InvalidOperationError("broken");
}

// The machine starts in the first of three states.
class StateMachineTest : public tests::ManagerFixture {
 protected:
  // Records what happens to it, such as "enter first".
  class TestState final : public BaseState {
   public:
    // Keeps a reference to the list, not a copy, so the list must outlive the state.
    TestState(std::string name, Events& events) : name_(std::move(name)), events_(events) {}

    bool CanBeInterruptedExternally() const override { return canBeInterrupted; }
    // The event is recorded before the hook runs, so it is in the list even if the hook throws or
    // disposes the machine. Exit follows the same order.
    void Enter() override {
      BaseState::Enter();
      events_.push_back("enter " + name_);
      if (onEnter) {
        onEnter();
      }
    }
    std::shared_ptr<IState> Update() override {
      if (onUpdate) {
        onUpdate();
      }
      // Null, the default, names no successor, so the machine stays in this state.
      return next;
    }
    void RenderGui() override {}
    void Exit() override {
      events_.push_back("leave " + name_);
      if (onExit) {
        onExit();
      }
    }
    void Dispose() override { events_.push_back("dispose " + name_); }

    bool canBeInterrupted = true;
    std::shared_ptr<IState> next;
    std::function<void()> onEnter;
    std::function<void()> onUpdate;
    std::function<void()> onExit;

   private:
    std::string name_;
    Events& events_;
  };

  // Creating machine_ has already entered the first state. That event is dropped here, so the
  // tests see just what happens afterwards.
  StateMachineTest() { events_.clear(); }

  // The callback ignores which states are involved and records "changed". Entering the initial
  // state does not count as a change.
  std::unique_ptr<ClassStateMachine> CreateMachine(const std::shared_ptr<IState>& initialState) {
    return ClassStateMachine::Create(
        "Test", initialState, [this](const auto&, const auto&) { events_.push_back("changed"); });
  }

  Events TakeEvents() { return std::exchange(events_, {}); }

  // Declared before the states and the machine, because they write to it. Members are destroyed in
  // reverse order, so the list goes last.
  Events events_;
  const std::shared_ptr<TestState> first_ = std::make_shared<TestState>("first", events_);
  const std::shared_ptr<TestState> second_ = std::make_shared<TestState>("second", events_);
  const std::shared_ptr<TestState> third_ = std::make_shared<TestState>("third", events_);
  const std::unique_ptr<ClassStateMachine> machine_ = CreateMachine(first_);
};

TEST_F(StateMachineTest, EntersItsInitialStateAndStaysThere) {
  const std::unique_ptr<ClassStateMachine> machine = CreateMachine(second_);
  EXPECT_EQ(machine->Update(), second_);
  EXPECT_EQ(machine->Update(), second_);
  // Neither update changed the state, so both count.
  EXPECT_EQ(machine->GetNumFramesInState(), 2);
  EXPECT_EQ(TakeEvents(), Events{"enter second"});
}

TEST_F(StateMachineTest, EntersRequestedStatesInOrderAtTheNextUpdate) {
  machine_->RequestState(second_);
  machine_->RequestState(third_);
  EXPECT_EQ(TakeEvents(), Events())
      << "Until the update, the machine must stay in the first state.";
  // One update works through the whole queue. The second request does not replace the first:
  // second_ is entered and left again on the way to third_.
  EXPECT_EQ(machine_->Update(), third_);
  EXPECT_EQ(TakeEvents(), (Events{"leave first", "enter second", "changed", "dispose first",
                                  "leave second", "enter third", "changed", "dispose second"}));
  // A change resets the counter, and the update that enters the state is not counted, so the
  // result is 0 and not 1.
  EXPECT_EQ(machine_->GetNumFramesInState(), 0);
}

TEST_F(StateMachineTest, AStateRequestedDuringAChangeWaitsForTheNextUpdate) {
  second_->onEnter = [this] { machine_->RequestState(third_); };
  machine_->RequestState(second_);
  // The request made while second_ is entered is kept, but it must not be carried out in the same
  // update. Otherwise, states that request each other could keep one update running forever.
  EXPECT_EQ(machine_->Update(), second_);
  EXPECT_EQ(machine_->Update(), third_);
}

TEST_F(StateMachineTest, DisposesPendingStatesAndTheCurrentOneOnce) {
  machine_->RequestState(second_);
  machine_->Dispose();
  machine_->Dispose();
  // The waiting state is disposed before the current one, although it was never entered. The
  // second call of Dispose adds no events.
  EXPECT_EQ(TakeEvents(), (Events{"dispose second", "dispose first"}));
  EXPECT_EQ(machine_->Update(), nullptr);
}

TEST_F(StateMachineTest, CanBeDisposedByTheStateThatItEnters) {
  second_->onEnter = [this] { machine_->Dispose(); };
  machine_->RequestState(second_);
  machine_->RequestState(third_);
  // The machine no longer has a state when the update ends, so the result is null. The change is
  // not reported either: "changed" is missing from the list below.
  EXPECT_EQ(machine_->Update(), nullptr);
  // The machine disposes its current and its pending state. The first state is disposed last,
  // because a change of state always ends with the disposal of the previous state.
  EXPECT_EQ(TakeEvents(), (Events{"leave first", "enter second", "dispose second", "dispose third",
                                  "dispose first"}));
}

TEST_F(StateMachineTest, EndsTheChangeIfTheStateThatItLeavesDisposesIt) {
  first_->onExit = [this] {
    machine_->Dispose();
    // Even with this request, the machine must not continue the change.
    machine_->RequestState(third_);
  };
  machine_->RequestState(second_);
  EXPECT_EQ(machine_->Update(), nullptr);
  // second_ was requested but never entered, and still has to be disposed. The request for third_
  // came after the disposal, so the machine neither enters nor disposes that state.
  EXPECT_EQ(TakeEvents(), (Events{"leave first", "dispose second", "dispose first"}));
}

TEST_F(StateMachineTest, StaysInAStateWhoseUpdateThrows) {
  first_->onUpdate = Throw;
  // The exception reaches the caller of Update, and the machine can be updated again afterwards.
  EXPECT_THROW(machine_->Update(), engine::InvalidOperationError);
  first_->onUpdate = nullptr;
  EXPECT_EQ(machine_->Update(), first_);
}

TEST_F(StateMachineTest, ChangesToAStateEvenIfEnteringItThrows) {
  second_->onEnter = Throw;
  machine_->RequestState(second_);
  EXPECT_THROW(machine_->Update(), engine::InvalidOperationError);
  // second_ is the current state although its Enter threw. The change is still reported and the
  // previous state disposed, so no state is lost or disposed twice.
  EXPECT_EQ(machine_->Update(), second_);
  machine_->Dispose();
  EXPECT_EQ(TakeEvents(),
            (Events{"leave first", "enter second", "changed", "dispose first", "dispose second"}));
}

TEST_F(StateMachineTest, AnExceptionDelaysTheRemainingChangesToTheNextUpdate) {
  first_->onExit = Throw;
  machine_->RequestState(second_);
  machine_->RequestState(third_);
  // The exception from leaving first_ does not undo the change to second_, but it ends this
  // update, so third_ stays in the queue.
  EXPECT_THROW(machine_->Update(), engine::InvalidOperationError);
  EXPECT_EQ(machine_->GetCurrentState(), second_);
  EXPECT_EQ(TakeEvents(), (Events{"leave first", "enter second", "changed", "dispose first"}));
  EXPECT_EQ(machine_->Update(), third_);
  EXPECT_EQ(TakeEvents(), (Events{"leave second", "enter third", "changed", "dispose second"}));
}

TEST_F(StateMachineTest, AnUninterruptibleStateChoosesItsSuccessor) {
  first_->canBeInterrupted = false;
  machine_->RequestState(second_);
  EXPECT_FALSE(machine_->HasPendingState()) << "The request must be ignored.";
  // The flag bars requests from outside, while a successor returned by the state's own Update is
  // still accepted.
  first_->next = third_;
  // In this update, the first state is still active and chooses its successor. The machine enters
  // the successor in the next update.
  EXPECT_EQ(machine_->Update(), first_);
  EXPECT_EQ(machine_->Update(), third_);
}

TEST_F(StateMachineTest, AStateCanRequestItsSuccessorWhileItIsEntered) {
  // Until second_ has been entered, the current state is still first_, which can't be interrupted.
  first_->canBeInterrupted = false;
  first_->next = second_;
  // The request has to be judged by second_, which can be interrupted. If first_ were still asked,
  // the request would be ignored and the machine would stay in second_.
  second_->onEnter = [this] { machine_->RequestState(third_); };
  EXPECT_EQ(machine_->Update(), first_);
  EXPECT_EQ(machine_->Update(), second_);
  EXPECT_EQ(machine_->Update(), third_);
}

TEST_F(StateMachineTest, AnEnumMachineReportsItsStateOnUpdate) {
  enum class Door { Closed, Open };
  std::vector<Door> reported;
  const auto machine = EnumStateMachine<Door>::Create("Test", Door::Closed);
  const auto subscription =
      machine->OnUpdate().Subscribe([&reported](Door door) { reported.push_back(door); });
  machine->Update();
  machine->RequestState(Door::Open);
  EXPECT_EQ(machine->Update(), Door::Open);
  // RequestState itself reports nothing. Each update reports once, even without a change, and the
  // second one already reports the new state.
  EXPECT_EQ(reported, (std::vector<Door>{Door::Closed, Door::Open}));
}

// Carries no data, since the listener just counts the calls.
struct Called : Brumbold::NotificationManagement::INotification {};

class ListeningState final : public BaseNotificationState {
 public:
  using BaseNotificationState::BaseNotificationState;

  void Enter() override {
    BaseNotificationState::Enter();
    // Listens with the state itself as the owner. Nothing in this class ends the listening, so the
    // base class has to do it when the state is left.
    Listen<Called>(*this, [this](const Called&) { ++calls; });
  }
  std::shared_ptr<IState> Update() override { return nullptr; }
  void RenderGui() override {}

  int calls = 0;
};

TEST_F(StateMachineTest, ANotificationStateStopsListeningWhenItIsLeft) {
  // The state gets its notifications through the initialiser of a scene.
  StartScene<>();
  const auto listening = std::make_shared<ListeningState>(initialiser_);
  // Creating the machine enters the state, so it is already listening at the first Trigger.
  const std::unique_ptr<ClassStateMachine> machine = CreateMachine(listening);
  listening->Trigger(Called());
  EXPECT_EQ(listening->calls, 1);
  machine->RequestState(second_);
  // The request alone does not leave the state; this update does.
  machine->Update();
  listening->Trigger(Called());
  EXPECT_EQ(listening->calls, 1) << "The state was left, so it must not get the notification.";
}

}  // namespace state_machine_test
