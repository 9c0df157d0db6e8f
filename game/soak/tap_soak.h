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

// Tests the game with random touches. Regularly checks that the menus, the view and the match still
// work. Ends the program after a number of touches, or at the first error.
//
// Put this into the first scene. It survives all scene changes.
class TapSoak final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TapSoak>& type);

  void OnCreated() override;
  engine::Routine OnStartRoutine() override;

 private:
  // How the test helps the player at the beginning of a stage, for example with money, so that
  // random touches also reach later parts of the game. A stage lasts for touchesOfStage_ touches.
  enum class Stage { Unchanged, Rich, AllBuilt, NextWorld };
  static constexpr int stageCount = 4;

  engine::Routine WaitForGame();
  // Begins the next stage if this is the first check after touchesOfStage_ touches.
  engine::Routine BeginStageIfDue();
  engine::Routine TouchAndPause();
  engine::Routine CheckStadium();
  engine::Routine ReturnToStadium();
  engine::Routine CheckMenus();
  engine::Routine CheckView();
  engine::Routine WaitAndCheck(double seconds);
  // Whether the tutorial moves the view, or forbids the player to do so.
  bool IsTutorialControllingView() const;
  void BeginStage(Stage stage);
  // Puts the game into the background for a random time.
  void LeaveGame();

  void Subscribe();
  void CheckBalances();
  // Checks the errors that the game reports to its analytics.
  void CheckReportedErrors();
  void CheckPitches();
  // Checks that no text shows a localisation key or an unfilled placeholder.
  void CheckTexts();
  void OnBalanceChanged(const char* balance, double former, double now);
  // The position of the button for the building menu. Empty if it can't be pressed.
  std::optional<glm::vec2> FindBuildButton() const;
  // Stores a fault, so that the next WaitAndCheck fails with it. Only the first fault is kept.
  // Event handlers can't call Fail, because its exception would go to the game's code.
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
