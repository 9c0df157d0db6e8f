#pragma once

#include <map>

#include "game/match/team_manager.h"

namespace Game {

// The player's own team, with the cards, the batting order and the positions from the TEAM menu.
class HomeTeamManager final : public TeamManager {
 public:
  ENGINE_BASES(HomeTeamManager, TeamManager);

  using TeamManager::GetPlayer;
  PlayerReference GetPlayer(PlayerIndex card) const;
  // Returns the card (the baseball player) at this position.
  PlayerIndex GetPlayerAtField(FieldPosition position) const;

  // The following functions apply changes from the TEAM menu. A new batting order takes effect the
  // next time that the team bats. New team members and fielding positions take effect before the
  // next pitch, or in the next match if the team is batting.
  void UpdateBattingPosition();
  bool HasPositionsToUpdate() const { return updatePlayerPositions_; }
  void SetUpdatePlayerPositions(bool update);
  // Replaces the team members who have left the player's team, and sends everybody to their new
  // position. The pitcher gets the ball.
  void UpdateFielderPositions();
  // Calls for an update if the player has replaced somebody on the field. Not every menu that
  // changes the team reports it.
  void CheckForSubstitutes();

  void Setup(const engine::Ref<FieldManager>& field, TeamColours colours) override;
  void SpawnPlayers() override;
  void StartGame(TurnState turn) override;
  void SendToExit(bool won) override;
  void ExitPlayer(const PlayerReference& player) override;
  bool IsHome() const override { return true; }
  BattingLineUp& GetLineUp() const override;
  void OnFrame() override;

 protected:
  void SpawnPlayer(int battingPlace) override;
  bool PlayersContainPosition(FieldPosition position) const override;
  bool CanNotUsePosition(FieldPosition position) const override;
  std::vector<PlayerReference> GetBattingOrder() const override { return battingOrder_; }

 private:
  void AssignFirstPositions();
  // Reads the cards, the batting order and the positions that the player has chosen.
  void ReadTeam();
  void BringOnSubstitutes();
  // Removes `leaving` from the field. The new team member appears at their own position.
  PlayerReference Substitute(const PlayerReference& leaving, PlayerIndex card);
  void SortBattingOrder();

  bool updatePlayerPositions_ = false;
  std::vector<PlayerReference> battingOrder_;
  // The cards in batting order, and the field position of each card. Both are set just before the
  // team comes onto the field.
  std::vector<PlayerIndex> battingOrderCards_;
  std::vector<FieldPosition> fieldPositions_;
  // The positions that AssignFirstPositions has given out so far.
  std::vector<FieldPosition> assignedPositions_;
  // How often the cards that were replaced during this match could still use their power-up. So
  // they don't get more uses if they come back.
  std::map<PlayerIndex, int> remainingPowerUps_;
};

}  // namespace Game
