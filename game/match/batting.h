#pragma once

#include "engine/base/event.h"
#include "engine/scene/routine.h"
#include "game/rules/enums.h"

namespace Game {

class Player;
enum class HitKind;

// A player at the plate: the swing, and what becomes of it.
class Batting {
 public:
  explicit Batting(Player& player) : player_(player) {}

  // While he is the current batter.
  void Update();

  // He comes from the line-up to the plate.
  void EndOfLineup();
  void Strike();
  int GetStrikes() const { return strikes_; }
  bool HasSwung() const { return swung_; }
  void SetSwung(bool swung) { swung_ = swung; }
  // His next hit rolls straight ahead and not far.
  bool IsBunting() const { return bunting_; }
  void SetBunting(bool bunting) { bunting_ = bunting; }
  void Reset();

  void ListenToPitches();
  void IgnorePitches() { ballPitched_.End(); }

  // He lets go of the bat, if he has it, and runs.
  engine::Routine DropBat();

 private:
  struct Direction {
    // From straight ahead, to either side.
    float degrees;
    bool isFoul;
  };

  struct Flight {
    float degrees;
    float distance;
    HitKind kind;
  };

  void OnBallPitched();
  bool HitSuccessfully() const;
  void Hit();
  Direction GetHitDirection(float roll) const;
  float GetHitDistance(float roll) const;
  Flight DrawFlight() const;

  Player& player_;
  int strikes_ = 0;
  bool swung_ = false;
  bool hitSuccessfully_ = false;
  bool bunting_ = false;
  engine::Subscription ballPitched_;
};

}  // namespace Game
