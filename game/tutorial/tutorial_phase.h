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
  // Whether the saved game has an entry for this phase, complete or not.
  bool IsSaved() const;
  // Marks the phase as complete if the player has already done what it teaches.
  void CompleteIfDone();
  bool GetConditionsMet();
  // Whether the phase could start now, and the player has not yet done what it teaches.
  bool IsReadyToTeach();
  bool HasConditions() const { return !phaseConditions_.empty(); }
  // The button that the main screen hides until this phase is complete.
  LessonButton GetNewButton() const { return newButton_; }
  // Whether the player has ignored the current step for too long.
  bool IsIgnored() const;
  // Keeps the phase from starting again for a while. The first pause is shorter than the later
  // ones.
  void Pause();
  // Whether the coach has already said something in this phase.
  bool HasSpoken() const { return hasSpoken_; }
  // Whether the phase may go on: its conditions still hold, or it has already begun to show
  // something.
  bool MayContinue();

  // Starts the next state that can start. Returns false if there is none.
  bool GetNextState();
  // Goes on to the next state if the current one is complete. Returns false after the last one.
  bool UpdatePhase();

  const engine::Ref<TutorialState>& GetCurrentState() const { return currentState_; }
  // Whether the current state waits for a touch of the screen.
  bool NeedsTap() const { return needsTap_; }

 private:
  std::string GetSaveKey() const;
  bool HasTask(TutorialTask task) const;
  // Called after the last state. Marks the phase as complete, unless the player hasn't done what it
  // teaches. In that case, the phase will be repeated.
  void CompleteOrRepeat();

  std::string name_;
  TutorialConditions phaseConditions_;
  std::vector<engine::Ref<TutorialState>> states_;
  LessonButton newButton_ = LessonButton::None;
  // How many seconds the coach waits on the main screen for the player to follow a step. If this is
  // 0, the coach waits as long as it takes.
  float patience_ = 0;

  engine::Ref<TutorialController> controller_;
  // The index of the next state. Only Setup resets it.
  std::size_t nextState_ = 0;
  engine::Ref<TutorialState> currentState_;
  bool needsTap_ = false;
  bool hasSpoken_ = false;
  // If the player ignores what the phase teaches, the phase is repeated after a pause. This is the
  // game time at which the pause ends.
  float pausedUntil_ = 0;
  // The length of the next pause, in seconds. The first pause is shorter than the later ones.
  float pauseLength_ = 60;
  // Whether the phase is repeated without a pause, because the player opened something else during
  // the last attempt.
  bool isRepeatedAtOnce_ = false;
};

}  // namespace Game
