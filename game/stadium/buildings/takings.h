#pragma once

#include <string>

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/world/particle_system.h"
#include "engine/world/renderer.h"

namespace Game {

class IdleGame;

// The money that a store or vendor has earned since the last collection, and its display on the
// building. It is saved with the game, but doesn't grow while the game is closed.
class Takings {
 public:
  static void Describe(engine::TypeBuilder<Takings>& type);

  // Seconds since the last collection.
  double GetSecondsSinceCollection() const { return secondsSinceCollection_; }
  // The minimum number of seconds between two collections.
  void SetMinimumTime(float seconds) { minimumTime_ = seconds; }
  void Advance(float seconds);
  bool IsAvailable() const { return available_; }
  // Makes the money unavailable until the next call of Advance.
  void MarkUnavailable() { available_ = false; }

  // Pays the player and starts again from zero. The coins fly up from `place`.
  void Collect(IdleGame& game, double amount, const char* type, const std::string& areaId,
               const engine::Ref<engine::Transform>& place);
  // Save and load the takings of the current world. Collect also calls Save, so that the player
  // can't get the same money twice by killing the game.
  void Save(IdleGame& game, const std::string& areaId) const;
  void Load(IdleGame& game, const std::string& areaId);

  const engine::Ref<engine::Animator>& GetAnimator() const { return anim_; }
  const engine::Ref<engine::ClipPlayer>& GetAmountAnimation() const { return textAnimation_; }

 private:
  void Reset();
  void ShowAmount(double amount) const;

  engine::Ref<engine::Animator> anim_;
  engine::Ref<engine::ClipPlayer> textAnimation_;
  engine::Ref<engine::TextRenderer> coins_;
  engine::Ref<engine::TextRenderer> coinsShadow_;
  engine::Ref<engine::ParticleSystem> moneyCollect_;

  // A double, because a float would stop growing after a few days: a frame's time would be lost in
  // rounding.
  double secondsSinceCollection_ = 0;
  float minimumTime_ = 0;
  bool available_ = false;
};

}  // namespace Game
