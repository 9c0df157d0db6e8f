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

  // Two to 39 characters, without space around them.
  static bool IsTeamName(std::string_view name);
  // The club takes its name and its uniform along to the next world.
  std::string GetHomeTeamName() const;
  void SetHomeTeamName(const std::string& name);
  // "guest_" and six digits, for a player who has not chosen yet. Once, unless the name was lost.
  void GiveFirstTeamName();
  // Whether it still has that name.
  bool HasGivenTeamName() const;

  // As numbers of TeamColours.
  int GetHomeCustomUniform() const;
  void SetHomeCustomUniform(int index);
  int GetHomePreviousCustomUniform() const;
  void SetHomePreviousCustomUniform(int index);

  // Where a card plays and bats. Until it was told, the first nine owned cards follow their order,
  // and all others have no place: -1.
  FieldPosition GetPlayerFieldingPosition(PlayerIndex player) const;
  void SetPlayerFieldingPosition(PlayerIndex player, FieldPosition position);
  int GetPlayerBattingPosition(PlayerIndex player) const;
  void SetPlayerBattingPosition(PlayerIndex player, int slot);
  // Where nine cards play who may not all be in the team any more: each position once.
  std::vector<FieldPosition> ShareOutPositions(const std::vector<PlayerIndex>& cards) const;
  // Makes the team nine different cards of the player's own, who hold each position and each place
  // at bat once, whatever is stored.
  void CompleteLineUp();
  // The first card of the team there; Player_T1_AllRounder_1 when there is none.
  PlayerIndex GetPlayerAtFieldingPosition(FieldPosition position) const;
  PlayerIndex GetPlayerAtBattingPosition(int slot) const;
  // The owned card of the archetype that is best in the skill; Player_T1_Pitcher_1 without one.
  PlayerIndex GetPlayerOfBest(PlayerArchetype archetype, Skill skill) const;

 private:
  std::string GetTeamKey(std::string_view purpose) const;
  // Of the cards together: whoever comes first keeps a place that several want.
  std::vector<int> ShareOut(std::string_view purpose, const std::vector<PlayerIndex>& cards) const;
  std::string GetPositionKey(std::string_view purpose, PlayerIndex player) const;
  int GetPosition(std::string_view purpose, PlayerIndex player) const;
  template <typename Position, typename Getter>
  PlayerIndex FindInTeam(Position position, Getter getPosition) const;

  EconomyHost& host_;
  const Worlds& worlds_;
  const Cards& cards_;
  TeamSlots& slots_;
  const Skills& skills_;
};

}  // namespace Game
