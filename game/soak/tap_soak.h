#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "game/soak/random_hand.h"

namespace Game {
class Ball;
class IdleGame;
}  // namespace Game

namespace Game::Soak {

// Plays the whole game with random touches. Now and then, it checks that the game can still be
// played: there is a way back to the stadium, menus open, the view moves and the match goes on.
// Ends the program after a number of touches, with an error if something went wrong.
//
// Belongs in the first scene, and survives all scene changes.
class TapSoak final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TapSoak>& type);

  void OnCreated() override;
  engine::Routine OnStartRoutine() override;

  int GetTouches() const { return touches_; }

 private:
  // What the player gets at the beginning of a stage, so that the random touches reach all of the
  // game. Each stage lasts for touchesOfStage_ touches.
  enum class Stage { Unchanged, Rich, AllBuilt, NextWorld };

  engine::Routine WaitForGame();
  engine::Routine ReturnToStadium();
  engine::Routine CheckMenus();
  engine::Routine CheckView();
  engine::Routine WaitAndCheck(double seconds);
  void BeginStage(Stage stage);
  void LeaveGame();

  void Subscribe();
  void CheckBalances();
  // Checks that no text shows a localisation key or an unfilled placeholder.
  void CheckTexts();
  void OnBalanceChanged(const char* balance, double former, double now);
  // The position of the button for the building menu. Empty if it can't be pressed.
  std::optional<glm::vec2> FindBuildButton() const;
  // Stores the first fault until WaitAndCheck throws it, because an event handler can't end the
  // routine.
  void SaveFault(const std::string& fault);
  [[noreturn]] void Fail(const std::string& what);

  // Set in data files.
  int count_ = 1000;
  int touchesOfStage_ = 1000;
  int touchesBetweenChecks_ = 150;

  engine::Ref<IdleGame> game_;
  std::optional<RandomHand> hand_;
  int touches_ = 0;
  double lastTouchTime_ = 0;
  engine::Ref<Ball> ball_;
  double lastPitchTime_ = 0;
  std::string fault_;
  engine::Subscription errors_;
  std::vector<engine::Subscription> balances_;
  engine::Subscription pitches_;
};

}  // namespace Game::Soak
