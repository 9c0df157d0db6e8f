/*
 * Turns skill levels and power-up bonuses into the numbers that play uses, such as the speed and
 * the spread of throws. Recalculations end in Set, which takes a factor and a bonus and overwrites
 * one result. Opponents get their factor from skillLevels_, so their levels must be stored first.
 * Results don't follow changes by themselves: SetPowerUpModifier, for example, only stores a
 * bonus, and the skill must be recalculated afterwards.
 */
#include "game/match/player_stats.h"

#include <numeric>

#include "game/club/cards.h"
#include "game/club/idle_economy.h"
#include "game/club/skills.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/match_switches.h"
#include "game/match/player.h"
#include "game/match/team_manager.h"

namespace Game {

namespace {

// The values of Skill must run from 0 to skillCount - 1, because they are made from the loop index
// here, and index skillLevels_ and modifiers_ elsewhere.
template <typename Function>
void ForEachSkill(const Function& function) {
  for (int index = 0; index < PlayerStats::skillCount; ++index) {
    function(static_cast<Skill>(index));
  }
}

}  // namespace

void PlayerStats::Setup() {
  if (player_.IsHomeTeam()) {
    ForEachSkill([this](Skill skill) { UpdateSkill(skill); });
    return;
  }
  // Opponents only get their starting levels here. Their results keep the defaults until a
  // recalculation, such as the one in SetSkillLevels.
  const auto row = player_.GetEconomy().cards->GetPlayer(player_.GetPlayerIndex());
  ForEachSkill([this, &row](Skill skill) {
    skillLevels_[static_cast<std::size_t>(skill)] = row->GetSkillStartingLevel(skill);
  });
}

float PlayerStats::PowerUpBonus(Skill skill) const {
  return player_.GetTeam().GetTeamPowerup(skill) + player_.powerUp.GetOwnBonus(skill) +
         modifiers_[static_cast<std::size_t>(skill)];
}

float PlayerStats::GetOpponentModifier(Skill skill) const {
  return static_cast<float>(player_.GetEconomy().skills->GetSkillModifierAtLevel(
      player_.GetPlayerIndex(), skill, GetSkillLevel(skill)));
}

float PlayerStats::GetModifier(Skill skill) const {
  if (!player_.IsHomeTeam()) {
    return GetOpponentModifier(skill);
  }
  return static_cast<float>(
      player_.GetEconomy().skills->GetSkillModifier(player_.GetPlayerIndex(), skill));
}

void PlayerStats::UpdateSkill(Skill skill) {
  Set(skill, GetModifier(skill), PowerUpBonus(skill));
}

void PlayerStats::SetSkillLevels(const SkillLevels& levels) {
  skillLevels_ = levels;
  SetOpponentData();
}

void PlayerStats::SetOpponentData() {
  ForEachSkill([this](Skill skill) { Set(skill, GetOpponentModifier(skill), 0); });
}

void PlayerStats::RefreshOppSkill(Skill skill) {
  Set(skill, GetOpponentModifier(skill), modifiers_[static_cast<std::size_t>(skill)]);
}

void PlayerStats::Refresh(Skill skill) {
  if (player_.IsHomeTeam()) {
    UpdateSkill(skill);
  } else {
    RefreshOppSkill(skill);
  }
}

void PlayerStats::Set(Skill skill, float modifier, float bonus) {
  const MetaDataStorageIdleGameGlobals& globals = *player_.GetEconomy().tuning->GetGameGlobals();
  switch (skill) {
    case Skill::Player_Skill_Pitching_01:
      pitching_ = modifier + bonus;
      break;
    case Skill::Player_Skill_Fielding_01:
      // This is how far throws miss their target, so better fielders have a smaller value.
      throwing_ = 1 / (modifier + bonus);
      break;
    case Skill::Player_Skill_Catching_01:
      catching_ = modifier + bonus;
      break;
    case Skill::Player_Skill_HitAccuracy_01:
      hitAccuracy_ = globals.hitAccuracyBaseMultiplier * modifier + bonus;
      break;
    case Skill::Player_Skill_HitPower_01:
      hitPower_ = globals.hitPowerBaseMultiplier * modifier + bonus;
      break;
    case Skill::Player_Skill_Running_01:
      // The bonus is added last, so the game speed doesn't scale it. With a base speed of 5, a
      // game speed of 2, a modifier of 1.5 and a bonus of 1, the result is 5 * 2 * 1.5 + 1 = 16.
      speed_ = globals.baseRunSpeed * player_.GetSwitches().GetGameSpeed() * modifier + bonus;
      break;
  }
}

// Set reads the game speed only when it runs, so a new game speed doesn't change speed_ until this
// or another recalculation of the running skill.
void PlayerStats::UpdateSpeed() {
  const Skill running = Skill::Player_Skill_Running_01;
  Set(running, GetModifier(running), 0);
}

int PlayerStats::GetTotalLevel() const {
  return std::accumulate(skillLevels_.begin(), skillLevels_.end(), 0);
}

}  // namespace Game
