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
  bool TagRunner();
  void ReturnBall();
  void ReturnToPosition();
  // Goes to the plate if a runner is coming home. Returns false if there is none, or if the catcher
  // is busy.
  bool CoverHome();
  // Puts a ball that lies behind the catcher straight into their hand, so that play can go on.
  void TakePassedBall();

  Player& player_;
};

}  // namespace Game
