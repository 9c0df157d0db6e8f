#pragma once

#include "game/rules/enums.h"

namespace Game {

class Player;

// A player of the batting side away from the plate: in the line, on the bases, and out.
class BaseRunning {
 public:
  explicit BaseRunning(Player& player) : player_(player) {}

  void Update();

  BatterPosition GetPosition() const { return position_; }
  void SetPosition(BatterPosition position);
  // He heads for the base of that name.
  void RunTo(BatterPosition position);
  void QueueJoined() { SetPosition(BatterPosition::Waiting); }

  // He has put the ball in play, or was walked, and is on his way round.
  bool HasHitBall() const { return hitBall_; }
  void SetHitBall(bool hit) { hitBall_ = hit; }
  // Walked, and not yet at first base.
  bool IsOnWalk() const { return onWalk_; }
  void Walk();

  bool IsOut() const { return outed_; }
  // On a base or on his way.
  bool IsRunner() const { return hitBall_ && !outed_; }
  // Only the first time counts.
  void SetOut();
  void Reset();

 private:
  void SitOnBench();
  void GoToBench(int place);
  void Arrive();
  void Score();
  bool IsOnWayToFirstBase() const;
  // It may still be caught.
  bool IsFlyOpen() const;
  // No run counts when its hitter is the third out before he has reached first base.
  bool IsRunOpen() const;
  void Advance();
  void SlideWhenClose();
  void MoveUpToWalk();

  Player& player_;
  BatterPosition position_ = BatterPosition::Waiting;
  bool hitBall_ = false;
  bool onWalk_ = false;
  bool outed_ = false;
};

}  // namespace Game
