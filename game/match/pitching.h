#pragma once

namespace Game {

class Player;

// The fielding side's pitcher. He pitches when everybody is in place, and a play is over when the
// ball has come back to him.
class Pitching {
 public:
  explicit Pitching(Player& player) : player_(player) {}

  void Update(float seconds);

  // The present pitch misses the strike zone: nobody swings at it.
  bool IsFoulThrow() const { return foulThrow_; }

  // His figure's movement has come so far.
  void ThrowPitchEvent();
  void ReleasePitchedBall();

 private:
  void PitchWhenReady();
  void Pitch();
  void FinishPlay();
  void WaitForBall();

  Player& player_;
  // Long enough for the first pitch.
  float timeSinceLastPitch_ = 7;
  bool foulThrow_ = false;
};

}  // namespace Game
