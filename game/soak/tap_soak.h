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

// Plays the whole game by touches at random, and now and then looks whether it can still be played:
// whether there is a way back to the stadium, menus open, the view moves and the match goes on.
// Ends the program after so many touches, with an error when something went wrong.
//
// It stands in the first scene, and lives through all others.
class TapSoak final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TapSoak>& type);

  void OnCreated() override;
  engine::Routine OnStartRoutine() override;

  int GetTouches() const { return touches_; }

 private:
  // What the player has, so that all of the game is reached. Each lasts for some touches.
  enum class Stage { AsItIs, Rich, AllBuilt, NextWorld };

  engine::Routine WaitForGame();
  engine::Routine ComeHome();
  engine::Routine CheckMenus();
  engine::Routine CheckView();
  engine::Routine Watch(double seconds);
  void BeginStage(Stage stage);
  void LeaveGame();

  void Subscribe();
  void CheckBalances();
  // What is shown is neither a key nor a text with a gap.
  void CheckTexts();
  void OnBalanceChanged(const char* balance, double former, double now);
  // The button for the building menu, if it can be pressed.
  std::optional<glm::vec2> FindHome() const;
  // Remembers the first fault: it is raised where the routine goes on.
  void Remember(const std::string& fault);
  [[noreturn]] void Fail(const std::string& what);

  // Authored.
  int count_ = 1000;
  int touchesOfStage_ = 1000;
  int touchesBetweenChecks_ = 150;

  engine::Ref<IdleGame> game_;
  std::optional<RandomHand> hand_;
  int touches_ = 0;
  double lastTouch_ = 0;
  engine::Ref<Ball> ball_;
  double lastPitch_ = 0;
  std::string fault_;
  engine::Subscription errors_;
  std::vector<engine::Subscription> balances_;
  engine::Subscription pitches_;
};

}  // namespace Game::Soak
