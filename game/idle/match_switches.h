#pragma once

namespace Game {

// Switches that let the tutorial and debug tools control the match. At first, all are off.
class MatchSwitches {
 public:
  // BatterHit100 and BatterHit0 share a switch, so setting or clearing one also changes the other.
  bool GetBatterHit100() const { return usingBatterHitChance_ && batterHitChance_ > 0; }
  // The chance is greater than 1, because random numbers can be 1 and must be below the chance.
  void SetBatterHit100(bool on) { SetBatterHitChance(on, 1.1f); }
  bool GetBatterHit0() const { return usingBatterHitChance_ && batterHitChance_ == 0; }
  void SetBatterHit0(bool on) { SetBatterHitChance(on, 0); }
  bool IsUsingDebugBatterHitChance() const { return usingBatterHitChance_; }
  float GetDebugBatterHitChance() const { return batterHitChance_; }

  bool GetBallChance100() const { return usingBallChance_ && ballChance_ > 0; }
  void SetBallChance100(bool on) { SetBallChance(on, 1); }
  bool GetBallChance0() const { return usingBallChance_ && ballChance_ == 0; }
  void SetBallChance0(bool on) { SetBallChance(on, 0); }
  bool IsUsingDebugBallChance() const { return usingBallChance_; }
  float GetDebugBallChance() const { return ballChance_; }

  // Clears the switches for hits, balls and home runs.
  void ResetChances() {
    usingBatterHitChance_ = false;
    usingBallChance_ = false;
    batterHomeRun_ = false;
  }

  bool GetBatterHomeRun() const { return batterHomeRun_; }
  void SetBatterHomeRun(bool on) { batterHomeRun_ = on; }
  // Misspelt like the debug menu's property "BatterFould".
  bool GetBatterFould() const { return batterFoul_; }
  // A foul ball can't be a home run, so setting this switch clears the one for home runs.
  void SetBatterFould(bool on) {
    batterFoul_ = on;
    if (on) {
      batterHomeRun_ = false;
    }
  }
  bool GetBatterPowerHit() const { return batterPowerHit_; }
  void SetBatterPowerHit(bool on) { batterPowerHit_ = on; }
  bool GetFielderCatch() const { return fielderCatch_; }
  void SetFielderCatch(bool on) { fielderCatch_ = on; }
  float GetGameSpeed() const { return gameSpeed_; }
  void SetGameSpeed(float speed) { gameSpeed_ = speed; }

 private:
  void SetBatterHitChance(bool use, float chance) {
    usingBatterHitChance_ = use;
    batterHitChance_ = chance;
  }
  void SetBallChance(bool use, float chance) {
    usingBallChance_ = use;
    ballChance_ = chance;
  }

  bool usingBatterHitChance_ = false;
  float batterHitChance_ = 0;
  bool usingBallChance_ = false;
  float ballChance_ = 0;
  bool batterHomeRun_ = false;
  bool batterFoul_ = false;
  bool batterPowerHit_ = false;
  bool fielderCatch_ = false;
  float gameSpeed_ = 1;
};

}  // namespace Game
