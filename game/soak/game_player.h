#pragma once

#include <memory>
#include <optional>

#include "game/program/headless_game.h"
#include "game/soak/reward_taker.h"
#include "game/soak/stadium_owner.h"
#include "game/soak/tutorial_player.h"

namespace Game::Soak {

// Plays the whole game like a person, including popups and videos, but as fast as the computer can.
class GamePlayer {
 public:
  struct Habits {
    // How often the player collects the vendors' takings and uses power-ups, in seconds.
    double tapInterval = 90;
  };
  struct Events {
    StadiumOwner::OnBought onBought = [](const StadiumOwner::Purchase&) {};
    RewardTaker::OnWon onWon = [](const std::string&) {};
    // Called after each frame in which the stadium exists.
    std::function<void()> onFrame = [] {};
    // Called when the stadium opens, also after a restart.
    std::function<void()> onStadiumOpened = [] {};
  };

  GamePlayer(HeadlessGame& headlessGame, Habits habits, Events events);

  // Runs the game until the stadium opens.
  void EnterStadium();
  void Play(double seconds);
  // Like Play, but takes almost no real time, because it runs few frames. Pays the average income
  // of matches instead of playing them.
  void PlayQuickly(double seconds);
  // Only answers popups and does what the tutorial asks for.
  void PlayPassively(double seconds);
  // Uses the free spins of the daily wheel.
  void SpinWheel();
  bool CanAffordSomething() const { return owner_->CanAffordSomething(); }
  // Takes all available rewards, including those for videos.
  void TakeRewards();

  // How long the game has been played. Doesn't include the time while the player is away.
  double GetPlayedSeconds() const { return playedSeconds_; }
  // The current game. A restart replaces it.
  IdleGame& GetGame() const { return *game_; }
  const StadiumOwner& GetOwner() const { return *owner_; }
  // The sum of the levels of all cards in the team.
  int GetTeamPower() const;

 private:
  void RunFrames(double seconds);
  void RunOneSecond();
  // Runs the game for a moment first. Returns nullopt while the tutorial is running.
  std::optional<RewardTaker> PrepareRewardTaker();
  bool IsInTutorial() const;
  // Stops buying and tapping for a few seconds, in case another lesson of the tutorial follows.
  void PauseForTutorial();
  void CloseMenuAfterReading();
  // Closes the main screen's popup, and collects what it offers.
  void AnswerPopup();
  void UsePowerUps();
  // Pays what vendors and stores have earned since the last tap.
  void CollectQuickTakings();
  double GetMatchPay() const;
  // Picks a random result for a match that isn't played.
  void EndQuickMatch();

  HeadlessGame& headlessGame_;
  Habits habits_;
  Events events_;
  TutorialPlayer tutorialPlayer_;
  engine::Ref<IdleGame> game_;
  std::unique_ptr<StadiumOwner> owner_;
  double playedSeconds_ = 0;
  double nextTapTime_ = 0;
  double nextSpendTime_ = 0;
  double menuOpenSince_ = 0;
  double nextMatchEnd_ = 0;
};

}  // namespace Game::Soak
