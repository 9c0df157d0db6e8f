#pragma once

#include <array>

#include "game/rules/enums.h"

namespace Game {

class Player;

// What a player's skills come to on the field. Those of the home team follow the levels that the
// player of the game has bought; an opponent has levels of his own, which are dealt to him when his
// side comes on.
class PlayerStats {
 public:
  static constexpr int skillCount = 6;
  // By the values of Skill.
  using SkillLevels = std::array<int, skillCount>;

  explicit PlayerStats(Player& player) : player_(player) {}

  void Setup();

  // With what power-ups add.
  void UpdateSkill(Skill skill);
  // An opponent's own, and all that follows from them.
  void SetSkillLevels(const SkillLevels& levels);
  void SetOpponentData();
  // One of an opponent's, with the bonus that his card or a rival has given him.
  void RefreshOppSkill(Skill skill);
  // The same for either side.
  void Refresh(Skill skill);
  void UpdateSpeed();

  // An opponent's own; 0 at home.
  int GetSkillLevel(Skill skill) const { return points_[static_cast<std::size_t>(skill)]; }
  int GetTotalLevel() const;

  void SetPowerUpModifier(Skill skill, float bonus) {
    modifiers_[static_cast<std::size_t>(skill)] = bonus;
  }

  float GetSpeed() const { return speed_; }
  float GetHitAccuracy() const { return hitAccuracy_; }
  float GetHitPower() const { return hitPower_; }
  float GetPitching() const { return pitcher_; }
  float GetCatching() const { return catching_; }
  // The smaller, the more exact.
  float GetThrowing() const { return throwing_; }

 private:
  float PowerUpBonus(Skill skill) const;
  float GetOwnModifier(Skill skill) const;
  // Of the card's stored level at home, of his own level in the other team.
  float GetModifier(Skill skill) const;
  void Set(Skill skill, float modifier, float bonus);

  Player& player_;
  SkillLevels points_{};
  std::array<float, skillCount> modifiers_{};
  float speed_ = 5;
  float hitAccuracy_ = 1;
  float hitPower_ = 1;
  float pitcher_ = 1;
  float catching_ = 1;
  float throwing_ = 1;
};

}  // namespace Game
