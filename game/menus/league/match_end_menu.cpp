#include "game/menus/league/match_end_menu.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/maths/damping.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/text/culture.h"
#include "engine/tweens/property_tweens.h"
#include "engine/type/type_builder.h"
#include "game/club/league.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/idle/played_matches.h"
#include "game/menus/cards/card_texts.h"
#include "game/rules/building_data_ui.h"

namespace Game {

namespace {

// How long the menu shows the old rating before it counts to the new one, in seconds.
constexpr float countDelay = 1;
constexpr float countDamping = 0.39f;

// The text of the rating change is transparent at first, because it fades in.
constexpr engine::Colour transparentGreen{0, 0.7264151f, 0, 0};
constexpr engine::Colour transparentRed{0.8396226f, 0, 0, 0};

const char* GetTitleKey(MatchOutcome outcome) {
  switch (outcome) {
    case MatchOutcome::Won:
      return "you_won";
    case MatchOutcome::Drawn:
      return "you_drew";
    case MatchOutcome::Lost:
      break;
  }
  return "you_lost";
}

std::string FormatWhole(double value, const char* format) {
  return engine::Culture::GetInvariant().FormatNumber(value, format);
}

}  // namespace

void MatchEndMenu::Describe(engine::TypeBuilder<MatchEndMenu>& type) {
  using Class = MatchEndMenu;
  type.Base<GameMenu>();
  ENGINE_MEMBERS(Class, desc_, currentRank_, lowerScore_, upperScore_, additionalScore_, rankIcon_,
                 rankProgress_);
}
ENGINE_REGISTER_TYPE(MatchEndMenu);

void MatchEndMenu::OnMenuEnabled() {
  GameMenu::OnMenuEnabled();
  // Stop the animations of the last result, which may still be running.
  engine::StopTweens(additionalScore_);
  engine::StopTweens(additionalScore_->GetTransform());
  engine::StopTweens(rankIcon_->GetTransform());
  engine::StopTweens(rankProgress_);

  result_ = GetGame()->scene->GetFieldManager()->GetLastResult();
  ShowRating();
  // Hide the change of the last result.
  additionalScore_->SetColour(transparentGreen);
  if (result_.outcome != MatchOutcome::Drawn) {
    ShowRatingChange();
  }
}

void MatchEndMenu::Refresh() {
  GameMenu::Refresh();
  const IdleGame& game = *GetGame();
  titleText_->SetText(Localise(GetTitleKey(result_.outcome), idleSheet));
  desc_->SetText(Localise("you_earned", idleSheet, FormatCurrency(result_.pay)));
  rankIcon_->SetSprite(GetBuildingPictures(game).GetSpriteForRank(shownRank_));
  lowerScore_->SetText(std::to_string(game.league->GetPointsRequired(shownRank_)));
  upperScore_->SetText(GetNextRankRating(game, shownRank_));
}

void MatchEndMenu::ShowRating() {
  const IdleGame& game = *GetGame();
  // OnFrame starts to count to the new rating when the timer reaches 0.
  timer_ = -countDelay;
  endScore_ = result_.formerRating + result_.ratingChange;
  previousRank_ = game.league->GetRankAtRating(result_.formerRating);
  shownRank_ = previousRank_;
  currentRank_->SetText(std::to_string(result_.formerRating));
  rankProgress_->progress = game.league->GetProgress(previousRank_, result_.formerRating);
}

void MatchEndMenu::ShowRatingChange() {
  constexpr float initialScale = 2.2f;
  constexpr float seconds = 1;
  const bool isWon = result_.outcome == MatchOutcome::Won;
  // After a defeat, the change is negative and already has its own sign.
  additionalScore_->SetText((isWon ? "+" : "") + std::to_string(result_.ratingChange));
  additionalScore_->SetColour(isWon ? transparentGreen : transparentRed);
  additionalScore_->GetTransform()->SetLocalScale(glm::vec3(initialScale));
  engine::FadeTo(additionalScore_, 1, seconds);
  engine::ScaleTo(additionalScore_->GetTransform(), glm::vec3(1), seconds).Then([this] {
    UpdateProgressBar();
  });
}

void MatchEndMenu::UpdateProgressBar() {
  const IdleGame& game = *GetGame();
  const bool isSameRank = game.league->GetRankAtRating(endScore_) == previousRank_;
  // If the rank changes, the bar moves twice, so each movement is shorter: here to the limit of the
  // old rank, and then, in CheckForNewRank, within the new rank.
  const float seconds = isSameRank ? 2.5f : 1;
  FillBar(game.league->GetProgress(previousRank_, endScore_), seconds).Then([this] {
    CheckForNewRank();
  });
}

engine::Tween MatchEndMenu::FillBar(float progress, float seconds) const {
  return engine::StartTween(rankProgress_, &Brumbold::Ui::ProgressBarScaler::progress,
                            std::clamp(progress, 0.0f, 1.0f), seconds);
}

void MatchEndMenu::CheckForNewRank() {
  IdleGame& game = *GetGame();
  const Rank newRank = game.league->GetRankAtRating(endScore_);
  if (newRank == previousRank_) {
    return;
  }
  shownRank_ = newRank;
  Refresh();
  rankIcon_->GetTransform()->SetLocalScale(glm::vec3(2));
  engine::ScaleTo(rankIcon_->GetTransform(), glm::vec3(1), 0.8f);
  // After a promotion, the bar fills from its start. After a demotion, it shrinks from its end.
  rankProgress_->progress = previousRank_ < newRank ? 0 : 1;
  // Report how many matches it took to reach this rank.
  game.LogDesignEvent({"League", "Matches Played", engine::GetEnumerationName(newRank),
                       "Match" + FormatWhole(game.playedMatches->GetMatchCount(), "0000")});
  FillBar(game.league->GetProgress(newRank, endScore_), 1);
}

void MatchEndMenu::OnFrame() {
  timer_ += engine::GetService<engine::FrameTime>().deltaTime;
  constexpr float countStart = 0;
  const float remainingFraction =
      engine::GetRemainingFraction(countDamping, countStart, std::max(timer_, countStart));
  const float shownRating =
      engine::Lerp(static_cast<float>(endScore_), static_cast<float>(result_.formerRating),
                   remainingFraction);
  currentRank_->SetText(FormatWhole(static_cast<double>(shownRating), "0"));
}

}  // namespace Game
