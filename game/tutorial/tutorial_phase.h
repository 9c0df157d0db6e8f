#pragma once

#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "game/tutorial/tutorial_state.h"

namespace Game {

// One lesson: states that follow each other. Only whether it is complete is saved; a lesson that
// was broken off begins with its first state at the next launch.
class TutorialPhase final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TutorialPhase>& type);

  void SetTutorialController(const engine::Ref<TutorialController>& controller) {
    controller_ = controller;
  }
  // From here on it begins with its first state.
  void Setup(const engine::Ref<TutorialController>& controller);

  const std::string& GetPhaseName() const { return name_; }
  bool IsComplete() const;
  // Saved in the background.
  void SetComplete(bool complete);
  // For a player who has done by himself what it is about.
  void CompleteIfDone();
  bool GetConditionsMet();
  // It could begin, and the player has not yet done what it is about.
  bool WantsDeed();
  bool HasConditions() const { return !phaseConditions_.empty(); }
  // The coach has said something.
  bool HasSpoken() const { return hasSpoken_; }
  // Until the coach speaks the conditions must go on holding: the player may do by himself what he
  // is to learn, or begin another match.
  bool IsStillDue() { return hasSpoken_ || GetConditionsMet(); }

  // Starts the next state that can start. False when there is none.
  bool GetNextState();
  // Goes on to the next state if the present one is complete. False when the last one was.
  bool UpdatePhase();

  const engine::Ref<TutorialState>& GetCurrentState() const { return currentState_; }
  // The current state waits for a touch of the screen.
  bool NeedsTap() const { return needsTap_; }

 private:
  std::string GetSaveKey() const;
  bool HasDeed(TutorialDeed deed) const;

  std::string name_;
  TutorialConditions phaseConditions_;
  std::vector<engine::Ref<TutorialState>> states_;

  engine::Ref<TutorialController> controller_;
  // The state that comes next. Never goes back but in the set-up.
  std::size_t nextState_ = 0;
  engine::Ref<TutorialState> currentState_;
  bool needsTap_ = false;
  bool hasSpoken_ = false;
  // The game time until which it leaves a player alone who did not do what it is about, and for how
  // long it does so the next time.
  float restsUntil_ = 0;
  float rest_ = 60;
  // It did not rest the last time.
  bool isBrokenOff_ = false;
};

}  // namespace Game
