#pragma once

#include <optional>

#include "game/rules/enums.h"

namespace Game {

class Player;

// The role of the pitcher, who pitches once everybody is in position. After a hit, the play usually
// ends when the pitcher has the ball again.
class Pitching {
 public:
  explicit Pitching(Player& player) : player_(player) {}

  void Update(float seconds);

  // Whether the current pitch misses the strike zone. The batter doesn't swing at such a pitch.
  bool MissesStrikeZone() const { return missesStrikeZone_; }

  // Called by PlayerAnimationHelper at certain moments of the pitching animation.
  void ThrowPitchEvent();
  void ReleasePitchedBall();

 private:
  void PitchWhenReady();
  void Pitch();
  // Returns the chance that a pitch misses the strike zone.
  float GetMissChance() const;
  void FinishPlay();
  // Returns the fielder who can put out a runner if the pitcher throws them the ball.
  std::optional<FieldPosition> FindThrowTarget() const;
  void WaitForBall();
  // Whether a team member is throwing the ball to the pitcher.
  bool IsReceivingThrow() const;
  // Whether the play is over, but the ball still lies on the ground.
  bool IsBallLeftBehind() const;

  Player& player_;
  // Starts high enough to allow the first pitch without a wait.
  float timeSinceLastPitch_ = 7;
  bool missesStrikeZone_ = false;
};

}  // namespace Game
