#pragma once

#include <string>

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/base/function_ref.h"
#include "engine/world/particle_system.h"
#include "engine/world/renderer.h"

namespace Game {

class IdleGame;

// Money that a store or vendor has made and that waits for a tap, and how it is shown. It outlives
// the run of the game; what is earned while that is closed is paid another way.
class Takings {
 public:
  static void Describe(engine::TypeBuilder<Takings>& type);

  // Seconds since the last collection.
  double GetTime() const { return time_; }
  // Ready from then on, if there is a coin to take.
  void SetMinimumTime(float seconds) { minimumTime_ = seconds; }
  void Advance(float seconds, engine::FunctionRef<double()> getAmount);
  bool IsAvailable() const { return available_; }
  // Until the next frame finds that the time is up still.
  void Withhold() { available_ = false; }

  // Pays the player and begins anew. The money flies up from the place.
  void Collect(IdleGame& game, double amount, const char* type, const std::string& areaId,
               const engine::Ref<engine::Transform>& place);
  // Each world has its own. What is collected is forgotten at once, so that nothing is paid twice.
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

  // A float would stop growing within two days.
  double time_ = 0;
  float minimumTime_ = 0;
  bool available_ = false;
};

}  // namespace Game
