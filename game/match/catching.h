#pragma once

namespace Game {

class Player;

// The fielding side's catcher, behind the home plate. He calls balls and strikes by what he
// catches.
class Catching {
 public:
  explicit Catching(Player& player) : player_(player) {}

  void Update();

 private:
  void Crouch();
  void CallPlay();
  bool TagRunner();
  void ReturnBall();
  void GoBack();
  // Waits at the plate for a runner who comes home.
  bool CoverHome();
  // What lies behind him comes straight back into play.
  void TakePassedBall();

  Player& player_;
};

}  // namespace Game
