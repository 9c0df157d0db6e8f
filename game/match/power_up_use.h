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

// The power-up of a player's card: a few uses in each match, each of which lasts until the next
// batter comes up at the latest.
class PowerUpUse {
 public:
  explicit PowerUpUse(Player& player) : player_(player) {}

  void Setup();

  PowerUp GetPowerUp() const { return powerUp_; }
  void SetPowerUp(PowerUp powerUp) { powerUp_ = powerUp; }
  bool IsActive() const { return active_; }
  int GetUses() const { return uses_; }
  // For the bonus that the card adds to one skill while its power-up is active.
  float GetOwnBonus(Skill skill) const;
  bool CanOverrideCatch() const { return canOverrideCatch_; }

  // It would do something now.
  bool CanOfferPowerup() const;
  // The player has the role that it is for.
  bool ValidPowerup() const;
  bool IsBatterPowerup() const;

  void ActivatePowerUp();
  void DeactivatePowerUp();
  // A new batter comes up. A runner who is stealing a base gets there first.
  enum class Override { No, Yes };
  void ResetPowerUpEffects(Override overrides);
  // All uses are there again.
  void ResetPowerups();

  // Authored with the figure.
  engine::Ref<engine::ParticleSystem> smoke1;
  engine::Ref<engine::ParticleSystem> smoke2;

 private:
  void Apply();
  // What follows from whether it is active.
  void ShowEffect();
  void SetTeamBonus(Skill skill, float bonus, PlayerParameter::Id animation);
  void WeakenBatter(const engine::Ref<Player>& batter, float bonus);
  void StealBase();
  void Puff(const engine::Ref<engine::ParticleSystem>& smoke);
  void ReturnSmoke(const engine::Ref<engine::ParticleSystem>& smoke);
  engine::Routine TeleportToNextBase();

  Player& player_;
  engine::Ref<MetaDataStorageIdlePlayers> row_;
  PowerUp powerUp_ = PowerUp::Null;
  bool active_ = false;
  int uses_ = 1;
  // No base is being stolen.
  bool canTeleport_ = true;
  bool canOverrideCatch_ = false;
};

}  // namespace Game
