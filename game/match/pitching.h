#pragma once

namespace Game {

class Player;

// The role of the pitcher, who pitches once everybody is in position. After a hit, the play usually
// ends when the pitcher has the ball again.
class Pitching {
 public:
  explicit Pitching(Player& player) : player_(player) {}

  void Update(float seconds);

  // Whether the current pitch misses the strike zone. The batter doesn't swing at such a pitch.
  bool MissesStrikeZone() const { return foulThrow_; }

  // Called by PlayerAnimationHelper at certain moments of the pitching animation.
  void ThrowPitchEvent();
  void ReleasePitchedBall();

 private:
  void PitchWhenReady();
  void Pitch();
  void FinishPlay();
  void WaitForBall();

  Player& player_;
  // Starts high enough to allow the first pitch without a wait.
  float timeSinceLastPitch_ = 7;
  bool foulThrow_ = false;
};

}  // namespace Game
