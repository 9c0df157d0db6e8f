#pragma once

#include "engine/base/event.h"
#include "game/rules/enums.h"

namespace Game {

class Player;

// The role of the batter at the plate: the swing, and where the ball goes.
class Batting {
 public:
  explicit Batting(Player& player) : player_(player) {}

  // Call this in each frame for the current batter.
  void Update();

  // Called when the batter leaves the line-up. Sends them to the plate.
  void EndOfLineup();
  void Strike();
  int GetStrikes() const { return strikes_; }
  bool HasSwung() const { return swung_; }
  void SetSwung(bool swung) { swung_ = swung; }
  // Whether the next hit is a bunt: a short ground ball that is never foul.
  bool IsBunting() const { return bunting_; }
  void SetBunting(bool bunting) { bunting_ = bunting; }
  void Reset();

  void ListenToPitches();
  void IgnorePitches() { ballPitched_.End(); }

 private:
  struct Direction {
    // The angle between the hit and the line from the home plate to second base. Never negative,
    // because GetLandingPosition chooses the left or the right side at random.
    float degrees;
    bool isFoul;
  };

  void OnBallPitched();
  // Whether the bat can reach the pitched ball now.
  bool IsPitchAtPlate() const;
  bool HitsFireball() const;
  // Decides at random whether the batter hits the ball. The pitcher's skill counts, too.
  bool RollForHit() const;
  // Hits or misses the ball, as decided when it was pitched.
  void Swing();
  void CountFoul();
  // Makes the batter leave the plate, and pays the home team for the hit.
  void HandleFairHit();
  // `roll` is a random number from 0 to 1, like in GetHitDistance.
  Direction GetHitDirection(float roll) const;
  float GetHitDistance(float roll) const;

  Player& player_;
  int strikes_ = 0;
  bool swung_ = false;
  // Whether the batter will hit the current pitch.
  bool willHit_ = false;
  bool bunting_ = false;
  engine::Subscription ballPitched_;
};

}  // namespace Game
