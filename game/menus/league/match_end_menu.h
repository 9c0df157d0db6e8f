#pragma once

#include "engine/tweens/tween.h"
#include "framework/ui/scrolling/progress_bar_scaler.h"
#include "game/menus/base/game_menu.h"

namespace Game {

// Shows the result of the last match: the money earned, and the change of the player's rating. The
// game has already applied both.
class MatchEndMenu final : public GameMenu {
 public:
  static void Describe(engine::TypeBuilder<MatchEndMenu>& type);

  void OnMenuEnabled() override;
  void Refresh() override;
  void OnFrame() override;

 private:
  // Shows the rating that the player had before the match.
  void ShowRating();
  void ShowRatingChange();
  void UpdateProgressBar();
  // If the match has changed the player's rank, shows the new one.
  void CheckForNewRank();
  engine::Tween FillBar(float progress, float seconds) const;

  engine::Ref<engine::TextGraphic> desc_;
  engine::Ref<engine::TextGraphic> currentRank_;
  engine::Ref<engine::TextGraphic> lowerScore_;
  engine::Ref<engine::TextGraphic> upperScore_;
  engine::Ref<engine::TextGraphic> additionalScore_;
  engine::Ref<Brumbold::Ui::BrumboldImage> rankIcon_;
  engine::Ref<Brumbold::Ui::ProgressBarScaler> rankProgress_;

  MatchResult result_;
  // The player's rating after the match.
  int endScore_ = 0;
  // The seconds since the shown rating started to count to the new one. Negative before that.
  float timer_ = 0;
  // The player's rank before the match.
  Rank previousRank_ = Rank::Bronze3;
  // The rank that the menu shows. It stays at the rank from before the match until the progress bar
  // has reached its end.
  Rank shownRank_ = Rank::Bronze3;
};

}  // namespace Game
