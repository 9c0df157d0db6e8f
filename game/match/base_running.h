#pragma once

#include "game/rules/enums.h"

namespace Game {

class Player;

// The role of a member of the batting team who isn't at the plate: waiting in line, running from
// base to base, or out.
class BaseRunning {
 public:
  explicit BaseRunning(Player& player) : player_(player) {}

  void Update();

  BatterPosition GetPosition() const { return position_; }
  void SetPosition(BatterPosition position);
  // Runs to this base, such as Base::first.
  void RunTo(BatterPosition position);
  void QueueJoined() { SetPosition(BatterPosition::Waiting); }

  // True from a fair hit or a walk until the runner has scored.
  bool HasHitBall() const { return hitBall_; }
  void SetHitBall(bool hit) { hitBall_ = hit; }
  // Whether the runner was walked, and hasn't reached first base yet.
  bool IsOnWalk() const { return onWalk_; }
  void Walk();

  bool IsOut() const { return outed_; }
  // Whether the runner is on a base, or on the way to one.
  bool IsRunner() const { return hitBall_ && !outed_; }
  // Puts the runner or batter out. Does nothing if they are out already.
  void SetOut();
  // Remembers that this runner's hit was caught in the air.
  void SetCaught() { caught_ = true; }
  void Reset();

 private:
  void SitOnBench();
  void GoToBench(int seat);
  void OnBaseReached();
  void Score();
  // Whether the hit may still be caught in the air.
  bool CanHitBeCaught() const;
  void Advance();
  void SlideWhenClose();
  // Makes room on first base for this batter, who has been walked.
  void MoveUpToWalk();

  Player& player_;
  BatterPosition position_ = BatterPosition::Waiting;
  bool hitBall_ = false;
  bool onWalk_ = false;
  bool outed_ = false;
  bool caught_ = false;
};

}  // namespace Game
