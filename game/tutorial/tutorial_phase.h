#pragma once

#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "game/tutorial/tutorial_state.h"

namespace Game {

// One lesson of the tutorial: a sequence of states. The game only saves whether the phase is
// complete. If it isn't, the phase starts again from its first state at the next launch.
class TutorialPhase final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TutorialPhase>& type);

  void SetTutorialController(const engine::Ref<TutorialController>& controller) {
    controller_ = controller;
  }
  // Connects the phase with its controller, and makes it start again from its first state.
  void Setup(const engine::Ref<TutorialController>& controller);

  const std::string& GetPhaseName() const { return name_; }
  bool IsComplete() const;
  // Also saves the game, in the background.
  void SetComplete(bool complete);
  bool GetConditionsMet();

  // Starts the next state that can start. Returns false if there is none.
  bool GetNextState();
  // Goes on to the next state if the current one is complete. Returns false after the last one.
  bool UpdatePhase();

  const engine::Ref<TutorialState>& GetCurrentState() const { return currentState_; }
  // Whether the current state waits for a touch of the screen.
  bool NeedsTap() const { return needsTap_; }

 private:
  std::string GetSaveKey() const;

  std::string name_;
  TutorialConditions phaseConditions_;
  std::vector<engine::Ref<TutorialState>> states_;

  engine::Ref<TutorialController> controller_;
  // The index of the next state. Only Setup resets it.
  std::size_t nextState_ = 0;
  engine::Ref<TutorialState> currentState_;
  bool needsTap_ = false;
};

}  // namespace Game
