#pragma once

#include <array>

#include "game/rules/enums.h"

namespace Game {

class Player;

// How good a team member is on the field. In the home team, this depends on the skill levels that
// the player has bought. Opponents have their own levels, which they get when they enter the field.
class PlayerStats {
 public:
  static constexpr int skillCount = 6;
  // Indexed by Skill.
  using SkillLevels = std::array<int, skillCount>;

  explicit PlayerStats(Player& player) : player_(player) {}

  void Setup();

  // Recalculates the skill, including all bonuses of power-ups.
  void UpdateSkill(Skill skill);
  // For opponents: SetSkillLevels sets their levels, and recalculates all skills from these.
  // SetOpponentData only recalculates the skills.
  void SetSkillLevels(const SkillLevels& levels);
  void SetOpponentData();
  // For opponents: recalculates the skill, with no bonus but the one from SetPowerUpModifier.
  void RefreshOppSkill(Skill skill);
  // Calls UpdateSkill for the home team, and RefreshOppSkill for opponents.
  void Refresh(Skill skill);
  void UpdateSpeed();

  // Only for opponents. Returns 0 for the home team.
  int GetSkillLevel(Skill skill) const { return skillLevels_[static_cast<std::size_t>(skill)]; }
  int GetTotalLevel() const;

  void SetPowerUpModifier(Skill skill, float bonus) {
    modifiers_[static_cast<std::size_t>(skill)] = bonus;
  }

  float GetSpeed() const { return speed_; }
  float GetHitAccuracy() const { return hitAccuracy_; }
  float GetHitPower() const { return hitPower_; }
  float GetPitching() const { return pitching_; }
  float GetCatching() const { return catching_; }
  // How far throws miss their target. The better the fielder, the smaller the value.
  float GetThrowing() const { return throwing_; }

 private:
  float PowerUpBonus(Skill skill) const;
  float GetOpponentModifier(Skill skill) const;
  // Returns the factor by which the team member's level in `skill` improves their play. Uses the
  // saved level for the home team, and GetSkillLevel for opponents.
  float GetModifier(Skill skill) const;
  void Set(Skill skill, float modifier, float bonus);

  Player& player_;
  SkillLevels skillLevels_{};
  std::array<float, skillCount> modifiers_{};
  float speed_ = 5;
  float hitAccuracy_ = 1;
  float hitPower_ = 1;
  float pitching_ = 1;
  float catching_ = 1;
  float throwing_ = 1;
};

}  // namespace Game
