#pragma once

#include <memory>
#include <optional>

#include "game/program/stepped_game.h"
#include "game/soak/pupil.h"
#include "game/soak/reward_taker.h"
#include "game/soak/stadium_owner.h"

namespace Game::Soak {

// Somebody who plays the whole game, popups and videos included, while its clock runs as fast as it
// can.
class GamePlayer {
 public:
  struct Habits {
    // Seconds between two rounds of taps.
    double taps = 90;
  };
  struct Events {
    StadiumOwner::OnBought onBought = [](const std::string&, double) {};
    RewardTaker::OnWon onWon = [](const std::string&) {};
    // After each frame in which the stadium is there.
    std::function<void()> onFrame = [] {};
    // The stadium opens, again after a restart.
    std::function<void()> onEntered = [] {};
  };

  GamePlayer(SteppedGame& stepped, Habits habits, Events events);

  // From the game's first frame until the stadium is there.
  void Enter();
  void Play(double seconds);
  // The same with hardly any frames, which takes no time: matches bring what they do on average.
  void PlayQuickly(double seconds);
  // Answers popups, and touches nothing else.
  void Watch(double seconds);
  // The daily wheel, as long as it turns for nothing.
  void SpinWheel();
  // All that can be had for a video as well.
  void TakeRewards();

  // In front of the game so far.
  double GetPlayedSeconds() const { return played_; }
  // The present one; a restart makes another.
  IdleGame& GetGame() const { return *game_; }
  const StadiumOwner& GetOwner() const { return *owner_; }

 private:
  void RunFrames(double seconds);
  void RunOneSecond();
  // Nothing while the tutorial has the word.
  std::optional<RewardTaker> MakeRewardTaker();
  // The tutorial has the word.
  bool IsLearning() const;
  // Does nothing of his own until it is clear that none follows.
  void WaitForLesson();
  // Presses what a popup asks for.
  void AnswerPopups();
  void UsePowerUps();
  double GetMatchPay() const;
  void EndQuickMatch();

  SteppedGame& stepped_;
  Habits habits_;
  Events events_;
  Pupil pupil_;
  engine::Ref<IdleGame> game_;
  std::unique_ptr<StadiumOwner> owner_;
  double played_ = 0;
  double nextTaps_ = 0;
  double nextThought_ = 0;
  double menuOpenSince_ = 0;
  double nextMatchEnd_ = 0;
};

}  // namespace Game::Soak
