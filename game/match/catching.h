#pragma once

namespace Game {

class Player;

// The role of the catcher, behind the home plate. A pitch is called a ball or a strike when the
// catcher catches it.
class Catching {
 public:
  explicit Catching(Player& player) : player_(player) {}

  void Update();

 private:
  void Crouch();
  void HandleCaughtBall();
  // Counts the pitch that the catcher has just caught as a strike or a ball.
  void CountPitch();
  void TagRunner();
  // Throws the ball to first base to put out the hitter, or else to the pitcher.
  void PlayHeldBall();
  void ReturnToPosition();
  // Whether a runner is coming home, and the catcher can run to the plate.
  bool MustCoverHome() const;
  void CoverHome();
  // Puts a ball that lies behind the catcher straight into their hand, so that play can go on.
  void TakePassedBall();

  Player& player_;
};

}  // namespace Game
