#pragma once

#include <functional>
#include <string>

#include "game/idle/scene_controllers.h"

namespace Brumbold::Ui {
class UiDataStorageNodeButton;
}
namespace Game {
class UiDataPanelIdleMainMenuSpin;
}

namespace Game::Soak {

// Takes the rewards from the wheel of fortune and from videos. Throws an error if a payment differs
// from what the screen promised.
class RewardTaker {
 public:
  // Runs the game for the given number of seconds.
  using Wait = std::function<void(double seconds)>;
  // Called for each reward, so that the caller can check that the game saves it.
  using OnWon = std::function<void(const std::string& what)>;

  RewardTaker(const engine::Ref<IdleGame>& game, Wait wait, OnWon onWon)
      : game_(game), wait_(std::move(wait)), onWon_(std::move(onWon)) {}

  enum class Prizes { Normal, Multiplied };
  // Uses all free spins of the wheel of fortune.
  void SpinWheel(Prizes prizes);
  void ExtendCampaign();
  void WinSkillPoint();
  // Takes the boosts that are on offer. If a boost is already running, declines its offer and
  // checks that the boost continues.
  void TakeBoosts();

 private:
  void PressAndWait(Brumbold::Ui::UiDataStorageNodeButton& button, double seconds);
  // Returns false if no video has started.
  bool WatchVideo(const std::string& reward);
  // Turns the wheel of fortune once, and waits until it stops.
  void TurnWheel(const UiDataPanelIdleMainMenuSpin& wheel);
  void CollectPrize(const UiDataPanelIdleMainMenuSpin& wheel);
  // Opens the offer for this boost, if there is one, and takes or declines it.
  void AnswerBoostOffer(RewardedVideoType type);
  // Call these while the popup with the boost's offer is open.
  void DeclineRunningBoost(RewardedVideoType type);
  void TakeMoney(double promised);
  void TakeBoost(RewardedVideoType type);

  engine::Ref<IdleGame> game_;
  Wait wait_;
  OnWon onWon_;
};

}  // namespace Game::Soak
