/*
 * Shows the player's rank with the progress to the next one, and a carousel with a cell for each
 * rank. Setup creates the cells once, and Refresh fills them again from the league's data. The
 * carousel moves only if the rank differs from shownRank_, which OnMenuEnabled clears.
 */
#include "game/menus/league/ranking_menu.h"

#include "engine/assets/instantiate.h"
#include "engine/type/type_builder.h"
#include "game/club/league.h"
#include "game/idle/idle_game.h"
#include "game/idle/menus.h"
#include "game/menus/cards/card_texts.h"
#include "game/rules/building_data_ui.h"

namespace Game {

void RankingMenu::Describe(engine::TypeBuilder<RankingMenu>& type) {
  using Class = RankingMenu;
  type.Base<GameMenu>();
  ENGINE_MEMBERS(Class, currentRank_, currentRating_, currLeagueTitle_, rankMin_, rankMax_,
                 currentRankImage_, progressBar_, cellPrefab_, ticketSwipe_, matchMakingButton_);
}
ENGINE_REGISTER_TYPE(RankingMenu);

void RankingMenu::Setup(const engine::Ref<IdleGame>& game) {
  GameMenu::Setup(game);
  matchMakingButton_->Clicked().Add(this, &RankingMenu::OpenMatchMaking);
  // ShowAllRanks uses a rank's value as its index in rankCells_, so the values of Rank must run
  // from 0 without gaps.
  const std::size_t rankCount = engine::GetEnumerationValues<Rank>().size();
  while (rankCells_.size() < rankCount) {
    rankCells_.push_back(
        engine::InstantiateAs<RankCell>(cellPrefab_, cellsParent_->GetSceneObject()));
  }
}

void RankingMenu::OpenMatchMaking() {
  GetGame()->menus->OpenMenu("MatchMaking");
}

void RankingMenu::OnMenuEnabled() {
  GameMenu::OnMenuEnabled();
  // Makes the next Refresh move the carousel to the player's rank, even if the rank is the same as
  // last time.
  shownRank_.reset();
}

void RankingMenu::Refresh() {
  GameMenu::Refresh();
  const IdleGame& game = *GetGame();
  titleText_->SetText(Localise("league_title", idleSheet));
  currLeagueTitle_->SetText(Localise("curr_league", idleSheet));
  ShowAllRanks();

  const Rank rank = game.league->GetUsersRank();
  currentRank_->SetText(GetRankTitle(game, rank));
  currentRating_->SetText(std::to_string(game.league->GetELORating()));
  currentRankImage_->SetSprite(GetBuildingPictures(game).GetSpriteForRank(rank));
  rankMin_->SetText(std::to_string(game.league->GetPointsRequired(rank)));
  // The text is empty if no higher rank exists.
  rankMax_->SetText(GetNextRankRating(game, rank));
  progressBar_->progress = game.league->GetRankProgress();
  // Don't move the carousel at every refresh, because the player may be looking at another rank.
  if (shownRank_ != rank) {
    shownRank_ = rank;
    // With inertia, the carousel jumps to the rank, and then the player can spin it.
    ticketSwipe_->SetUseIntertia(true);
    // The cells were created in the order of the ranks, so the rank's value is also the cell's
    // position.
    ticketSwipe_->ForceFocus(static_cast<int>(rank));
  }
}

void RankingMenu::ShowAllRanks() const {
  const IdleGame& game = *GetGame();
  for (const Rank rank : engine::GetEnumerationValues<Rank>()) {
    const std::string begin = std::to_string(game.league->GetPointsRequired(rank));
    const std::string end = GetNextRankRating(game, rank);
    // A rank from 400 with the next at 600 gives "400 - 600". Without a next rank, it gives
    // "400+".
    const std::string ratingRange = end.empty() ? begin + "+" : begin + " - " + end;
    rankCells_[static_cast<std::size_t>(rank)]->Show(
        GetBuildingPictures(game).GetSpriteForRank(rank), GetRankTitle(game, rank), ratingRange);
  }
}

}  // namespace Game
