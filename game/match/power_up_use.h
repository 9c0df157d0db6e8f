#pragma once

#include "engine/scene/component.h"
#include "game/match/player_parameters.h"
#include "game/rules/enums.h"

namespace engine {
class ParticleSystem;
}

namespace Game {

class MetaDataStorageIdlePlayers;
class Player;

// The power-up of a team member. It can be used a limited number of times in each match. Its effect
// ends when the next batter comes to the plate, or earlier.
class PowerUpUse {
 public:
  explicit PowerUpUse(Player& player) : player_(player) {}

  void Setup();

  PowerUp GetPowerUp() const { return powerUp_; }
  void SetPowerUp(PowerUp powerUp) { powerUp_ = powerUp; }
  bool IsActive() const { return active_; }
  int GetRemainingUses() const { return remainingUses_; }
  // Returns the bonus that this team member's active power-up adds to `skill`, or 0.
  float GetOwnBonus(Skill skill) const;
  // Whether this fielder can catch even a hit with the fireball power-up.
  bool CanOverrideCatch() const { return canOverrideCatch_; }

  // Whether the power-up can be used now.
  bool CanOfferPowerup() const;
  // Whether this team member currently has the role that the power-up is for.
  bool ValidPowerup() const;
  bool IsBatterPowerup() const;

  void ActivatePowerUp();
  void DeactivatePowerUp();
  enum class Override { No, Yes };
  // Ends the power-up. With Override::No, a runner who is stealing a base finishes that first.
  void ResetPowerUpEffects(Override overrides);
  // Ends the power-up, and resets how often it can still be used.
  void ResetPowerups();

  // Set by the prefab.
  engine::Ref<engine::ParticleSystem> smoke1;
  engine::Ref<engine::ParticleSystem> smoke2;

 private:
  // Whether this runner stands on a base and can steal the next one.
  bool CanStealBase() const;
  void Apply();
  // Switches the effect on or off, depending on `active_`.
  void UpdateEffect();
  void SetTeamBonus(Skill skill, float bonus, PlayerParameter::Id animation);
  // Changes how hard the batter hits, or undoes that if `bonus` is 0.
  void SetHitPowerBonus(const engine::Ref<Player>& batter, float bonus);
  void StealBase();
  void PlaySmoke(const engine::Ref<engine::ParticleSystem>& smoke);
  void ReattachSmoke(const engine::Ref<engine::ParticleSystem>& smoke);
  engine::Routine TeleportToNextBase();

  Player& player_;
  engine::Ref<MetaDataStorageIdlePlayers> row_;
  PowerUp powerUp_ = PowerUp::Null;
  bool active_ = false;
  int remainingUses_ = 1;
  // False while the power-up is teleporting this runner to the next base.
  bool canTeleport_ = true;
  bool canOverrideCatch_ = false;
};

}  // namespace Game
