#pragma once

#include <optional>
#include <vector>

#include "engine/ui/controls/button.h"
#include "framework/ui/scrolling/progress_bar_scaler.h"
#include "game/menus/base/game_menu.h"
#include "game/menus/league/rank_cell.h"

namespace Game {

// The league menu: the player's rank, and all ranks with their ratings.
class RankingMenu final : public GameMenu {
 public:
  static void Describe(engine::TypeBuilder<RankingMenu>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  void OnMenuEnabled() override;
  void Refresh() override;
  void OpenMatchMaking();

 private:
  // Fills the carousel.
  void ShowAllRanks() const;

  engine::Ref<engine::TextGraphic> currentRank_;
  engine::Ref<engine::TextGraphic> currentRating_;
  engine::Ref<engine::TextGraphic> currLeagueTitle_;
  engine::Ref<engine::TextGraphic> rankMin_;
  engine::Ref<engine::TextGraphic> rankMax_;
  engine::Ref<Brumbold::Ui::BrumboldImage> currentRankImage_;
  engine::Ref<Brumbold::Ui::ProgressBarScaler> progressBar_;
  engine::Ref<RankCell> cellPrefab_;
  // The carousel that contains the rank cells.
  engine::Ref<TicketSwipe> ticketSwipe_;
  engine::Ref<engine::Button> matchMakingButton_;

  // Indexed by Rank.
  std::vector<engine::Ref<RankCell>> rankCells_;
  // The rank to which the carousel was last moved. Empty when the menu opens.
  std::optional<Rank> shownRank_;
};

}  // namespace Game
