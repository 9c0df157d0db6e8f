#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/rules/enums.h"

namespace Game {

class Cards;
class EconomyHost;
class Skills;
class TeamSlots;
class Worlds;

// The home team's name, uniform and line-up in the current world.
class HomeTeam {
 public:
  HomeTeam(EconomyHost& host, const Worlds& worlds, const Cards& cards, TeamSlots& slots,
           const Skills& skills)
      : host_(host), worlds_(worlds), cards_(cards), slots_(slots), skills_(skills) {}
  HomeTeam(const HomeTeam&) = delete;
  HomeTeam& operator=(const HomeTeam&) = delete;

  // Whether the name has 2 to 39 characters, and no spaces around it.
  static bool IsValidTeamName(std::string_view name);
  // In a new world, the team keeps its name and its uniform until the player changes them.
  std::string GetHomeTeamName() const;
  void SetHomeTeamName(const std::string& name);
  // If the team has no name yet, gives it a name such as "guest_123456".
  void GenerateTeamName();

  // The uniform that the player has chosen, and the previous one, as values of TeamColours. The
  // team wears the previous uniform if the opponent has the same colours.
  int GetHomeCustomUniform() const;
  void SetHomeCustomUniform(int index);
  int GetHomePreviousCustomUniform() const;
  void SetHomePreviousCustomUniform(int index);

  // The card's field position, and its place in the batting order. By default, both are 0 to 8 for
  // the player's first nine cards, and -1 for the others.
  FieldPosition GetPlayerFieldingPosition(PlayerIndex player) const;
  void SetPlayerFieldingPosition(PlayerIndex player, FieldPosition position);
  int GetPlayerBattingPosition(PlayerIndex player) const;
  void SetPlayerBattingPosition(PlayerIndex player, int slot);
  // Returns a different field position for each of the nine `cards`, which needn't be the current
  // team.
  std::vector<FieldPosition> AssignFieldPositions(const std::vector<PlayerIndex>& cards) const;
  // Repairs the saved team, so that it has nine different cards that the player owns, each with its
  // own field position and its own place in the batting order.
  void RepairLineUp();
  // The team's first card in this position. Player_T1_AllRounder_1 if there is none.
  PlayerIndex GetPlayerAtFieldingPosition(FieldPosition position) const;
  PlayerIndex GetPlayerAtBattingPosition(int slot) const;
  // The owned card of this archetype that has the highest level in the skill. Player_T1_Pitcher_1
  // if there is none.
  PlayerIndex GetPlayerOfBest(PlayerArchetype archetype, Skill skill) const;

 private:
  std::string GetTeamKey(std::string_view purpose) const;
  // Returns a different place for each card. `purpose` selects the kind of place: a field position,
  // or a place in the batting order. If several cards have the same saved place, the first of them
  // keeps it.
  std::vector<int> AssignPlaces(std::string_view purpose,
                                const std::vector<PlayerIndex>& cards) const;
  std::string GetPositionKey(std::string_view purpose, PlayerIndex player) const;
  // Returns 0 to 8 for the player's first nine cards, and -1 for the others.
  int GetDefaultPosition(PlayerIndex player) const;
  int GetPosition(std::string_view purpose, PlayerIndex player) const;
  // Replaces cards that the player doesn't own, or that are in the team twice. Returns the team.
  std::vector<PlayerIndex> RepairTeam();
  template <typename Position, typename Getter>
  PlayerIndex FindInTeam(Position position, Getter getPosition) const;

  EconomyHost& host_;
  const Worlds& worlds_;
  const Cards& cards_;
  TeamSlots& slots_;
  const Skills& skills_;
};

}  // namespace Game
