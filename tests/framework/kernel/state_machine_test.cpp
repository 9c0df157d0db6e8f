#include "framework/kernel/state_machine.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <string>

#include "framework/kernel/notification.h"
#include "framework/kernel/notification_manager.h"
#include "tests/framework/manager_fixture.h"

namespace state_machine_test {

using namespace Brumbold::StateManagement;

struct Called : Brumbold::NotificationManagement::INotification {};

class StateMachineTest : public tests::ManagerFixture {
 protected:
  // Logs what happens to it: "+" when entered, "-" when left, "x" when disposed of.
  class Step final : public BaseState {
   public:
    Step(std::string name, std::string& log) : name_(std::move(name)), log_(log) {}

    bool CanBeInterruptedExternally() const override { return canBeInterrupted; }
    void Enter() override {
      BaseState::Enter();
      log_ += "+" + name_;
      if (onEnter) {
        onEnter();
      }
    }
    std::shared_ptr<IState> Update() override {
      if (onUpdate) {
        onUpdate();
      }
      return std::exchange(next, nullptr);
    }
    void RenderGui() override {}
    void Exit() override {
      log_ += "-" + name_;
      if (onExit) {
        onExit();
      }
    }
    void Dispose() override { log_ += "x" + name_; }

    bool canBeInterrupted = true;
    std::shared_ptr<IState> next;
    std::function<void()> onEnter;
    std::function<void()> onUpdate;
    std::function<void()> onExit;

   private:
    std::string name_;
    std::string& log_;
  };

  std::shared_ptr<Step> MakeStep(const std::string& name) {
    return std::make_shared<Step>(name, log_);
  }

  std::string TakeLog() { return std::exchange(log_, ""); }

  std::string log_;
};

TEST_F(StateMachineTest, EntersRequestedStatesInOrderAtTheNextUpdate) {
  const auto a = MakeStep("A"), b = MakeStep("B"), c = MakeStep("C"), d = MakeStep("D");
  const auto machine =
      ClassStateMachine::Create("Test", a, [this](const auto&, const auto&) { log_ += "!"; });
  EXPECT_EQ(machine->Update(), a);
  EXPECT_EQ(machine->Update(), a);
  EXPECT_EQ(machine->GetNumFramesInState(), 2);
  EXPECT_EQ(TakeLog(), "+A");

  machine->RequestState(b);
  machine->RequestState(c);
  // A state requested during a change waits for the next update.
  b->onEnter = [&] { machine->RequestState(d); };
  EXPECT_EQ(TakeLog(), "");
  EXPECT_EQ(machine->Update(), c);
  EXPECT_EQ(TakeLog(), "-A+B!xA-B+C!xB");
  EXPECT_EQ(machine->GetNumFramesInState(), 0);
  EXPECT_EQ(machine->Update(), d);
  EXPECT_EQ(TakeLog(), "-C+D!xC");

  machine->RequestState(a);
  machine->Dispose();
  machine->Dispose();
  EXPECT_EQ(TakeLog(), "xAxD");
  EXPECT_EQ(machine->Update(), nullptr);
}

TEST_F(StateMachineTest, DisposesEachStateOnce) {
  const auto a = MakeStep("A"), b = MakeStep("B"), c = MakeStep("C");
  const auto failing = ClassStateMachine::Create("Test", a);
  b->onEnter = [] { throw engine::InvalidOperationError("no"); };
  failing->RequestState(b);
  EXPECT_THROW(failing->Update(), engine::InvalidOperationError);
  // The machine stays in the state whose Enter threw.
  EXPECT_EQ(failing->Update(), b);
  failing->Dispose();
  EXPECT_EQ(TakeLog(), "+A-A+BxAxB");

  // Here the state that is being entered disposes of the machine.
  const auto ended = ClassStateMachine::Create("Test", a);
  b->onEnter = [&] { ended->Dispose(); };
  ended->RequestState(b);
  ended->RequestState(c);
  EXPECT_EQ(ended->Update(), nullptr);
  EXPECT_EQ(TakeLog(), "+A-A+BxBxCxA");
}

TEST_F(StateMachineTest, KeepsRunningAfterAStateThrows) {
  const auto a = MakeStep("A"), b = MakeStep("B"), c = MakeStep("C");
  const auto fail = [] { throw engine::InvalidOperationError("no"); };
  const auto machine =
      ClassStateMachine::Create("Test", a, [this](const auto&, const auto&) { log_ += "!"; });
  a->onUpdate = fail;
  EXPECT_THROW(machine->Update(), engine::InvalidOperationError);
  a->onUpdate = nullptr;
  EXPECT_EQ(machine->Update(), a);

  a->onExit = fail;
  machine->RequestState(b);
  machine->RequestState(c);
  EXPECT_THROW(machine->Update(), engine::InvalidOperationError);
  EXPECT_EQ(machine->GetCurrentState(), b);
  EXPECT_EQ(machine->Update(), c);
  EXPECT_EQ(TakeLog(), "+A-A+B!xA-B+C!xB");

  // A state that disposes of the machine also ends the change, even if it requests another state.
  c->onExit = [&] {
    machine->Dispose();
    machine->RequestState(b);
  };
  machine->RequestState(a);
  EXPECT_EQ(machine->Update(), nullptr);
  EXPECT_EQ(TakeLog(), "-CxAxC");
}

TEST_F(StateMachineTest, AnUninterruptibleStateChoosesItsSuccessor) {
  const auto a = MakeStep("A"), b = MakeStep("B"), c = MakeStep("C");
  a->canBeInterrupted = false;
  const auto machine = ClassStateMachine::Create("Test", a);
  machine->RequestState(b);
  EXPECT_FALSE(machine->HasPendingState());
  a->next = c;
  EXPECT_EQ(machine->Update(), a);
  // The next state may request another one while it is still being entered.
  c->onEnter = [&] { machine->RequestState(b); };
  EXPECT_EQ(machine->Update(), c);
  EXPECT_EQ(machine->Update(), b);
}

TEST_F(StateMachineTest, AnEnumMachineReportsItsStateOnUpdate) {
  enum class Door { Closed, Open };
  const auto machine = EnumStateMachine<Door>::Create("Test", Door::Closed);
  const auto subscription =
      machine->OnUpdate().Subscribe([this](Door door) { log_ += door == Door::Open ? "o" : "c"; });
  machine->Update();
  machine->RequestState(Door::Open);
  EXPECT_EQ(machine->Update(), Door::Open);
  EXPECT_EQ(log_, "co");
}

TEST_F(StateMachineTest, ANotificationStateStopsListeningWhenItIsLeft) {
  class Listener final : public BaseNotificationState {
   public:
    using BaseNotificationState::BaseNotificationState;
    void Enter() override {
      BaseNotificationState::Enter();
      Listen<Called>(*this, [this](const Called&) { ++calls; });
    }
    std::shared_ptr<IState> Update() override { return nullptr; }
    void RenderGui() override {}

    int calls = 0;
  };
  StartScene<>();
  const auto listener = std::make_shared<Listener>(initialiser_);
  const auto machine = ClassStateMachine::Create("Test", listener);
  listener->Trigger(Called());
  EXPECT_EQ(listener->calls, 1);
  machine->RequestState(MakeStep("A"));
  machine->Update();
  listener->Trigger(Called());
  EXPECT_EQ(listener->calls, 1);
}

}  // namespace state_machine_test
