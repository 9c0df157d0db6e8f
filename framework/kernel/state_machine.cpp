#include "framework/kernel/state_machine.h"

namespace Brumbold::StateManagement {

std::unique_ptr<ClassStateMachine> ClassStateMachine::Create(OwnerLogCategories ownerLogCategories,
                                                             std::shared_ptr<IState> initialState,
                                                             StateChanged onStateChanged) {
  std::unique_ptr<ClassStateMachine> machine(new ClassStateMachine(std::move(ownerLogCategories)));
  machine->Setup(std::move(initialState), std::move(onStateChanged));
  return machine;
}

void ClassStateMachine::RequestState(std::shared_ptr<IState> newState) {
  const std::shared_ptr<IState>& current = GetCurrentState();
  // During a change, the machine is already leaving the current state.
  const bool canLeaveCurrentState =
      current == nullptr || IsChanging() || current->CanBeInterruptedExternally();
  if (!canLeaveCurrentState) {
    return;
  }
  const bool canLeaveLastPendingState =
      !HasPendingState() || GetLastPendingState()->CanBeInterruptedExternally();
  if (canLeaveLastPendingState) {
    BaseStateMachine::RequestState(std::move(newState));
  }
}

const std::shared_ptr<IState>& ClassStateMachine::Update() {
  ApplyPendingStates();
  // Keep the state alive, because its Update may dispose this state machine.
  const std::shared_ptr<IState> current = GetCurrentState();
  std::shared_ptr<IState> successor = current != nullptr ? current->Update() : nullptr;
  if (successor != nullptr) {
    // Call the base class's function, because a state may always choose its own successor, even if
    // other code can't interrupt it.
    BaseStateMachine::RequestState(std::move(successor));
  }
  return GetCurrentState();
}

void ClassStateMachine::RenderGui() {
  if (const std::shared_ptr<IState> current = GetCurrentState()) {
    current->RenderGui();
  }
}

void ClassStateMachine::EnterState(const std::shared_ptr<IState>& stateToEnter) {
  BaseStateMachine::EnterState(stateToEnter);
  stateToEnter->Enter();
}

void ClassStateMachine::ExitState(const std::shared_ptr<IState>& stateToExit) {
  if (stateToExit != nullptr) {
    stateToExit->Exit();
  }
}

void ClassStateMachine::DisposeOfState(const std::shared_ptr<IState>& state) {
  if (state != nullptr) {
    state->Dispose();
  }
}

}  // namespace Brumbold::StateManagement
