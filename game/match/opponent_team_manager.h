#pragma once

#include "engine/base/event.h"
#include "game/idle/opponents.h"
#include "game/match/team_manager.h"

namespace Game {

// The current opponent's team. The same team also plays the next match, unless it has lost.
class OpponentTeamManager final : public TeamManager {
 public:
  ENGINE_BASES(OpponentTeamManager, TeamManager);

  int CurrentTeamSkillLevel() const;
  bool ContainsArchetype(PlayerArchetype archetype) const;

  void Setup(const engine::Ref<FieldManager>& field, TeamColours colours) override;
  void SpawnPlayers() override;
  void SendToExit(bool won) override;
  void ExitPlayer(const PlayerReference& player) override;
  bool IsHome() const override { return false; }
  BattingLineUp& GetLineUp() const override;
  void OnFrame() override;

 protected:
  void SpawnPlayer(int index) override;
  bool CanNotUsePosition(FieldPosition position) const override;

 private:
  // Uses the team's own power-ups against a new batter.
  void UsePowerUpsAgainstBatter();
  // If the batter has a power-up, the pitcher may answer by using their own one. Returns whether
  // they did.
  bool CounterWithPitcher(const Player& batter);
  // Activates the power-up after `delay` seconds, if it can still be used.
  static engine::Routine WhenToActivate(float delay, PlayerReference player);

  bool staysForNextMatch_ = false;
  // The opponent, and the skill levels of each of their cards. Both are set just before the team
  // comes onto the field.
  Opponent opponent_;
  std::vector<PlayerStats::SkillLevels> levels_;
  engine::Subscription batterChanges_;
};

}  // namespace Game
