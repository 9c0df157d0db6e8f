#include "game/menus/league/match_end_menu.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/text/culture.h"
#include "engine/tweens/property_tweens.h"
#include "engine/type/type_builder.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/menus/cards/card_texts.h"
#include "game/menus/league/match_end_opener.h"

namespace Game {

namespace {

// They fade in.
constexpr engine::Colour green{0, 0.7264151f, 0, 0};
constexpr engine::Colour red{0.8396226f, 0, 0, 0};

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

MatchResult MatchEndMenu::FindResult() const {
  const auto opener = GetController()->GetComponent<MatchEndOpener>();
  return opener ? opener->GetResult() : GetGameManager()->GetFieldManager()->GetLastResult();
}

void MatchEndMenu::OnMenuEnabled() {
  GameMenu::OnMenuEnabled();
  // Of the last opening.
  engine::StopTweens(additionalScore_);
  engine::StopTweens(additionalScore_->GetTransform());
  engine::StopTweens(rankIcon_->GetTransform());
  engine::StopTweens(rankProgress_);
  rankIcon_->GetTransform()->SetLocalScale(glm::vec3(1));

  const MatchResult result = FindResult();
  titleText_->SetText(Localise(GetTitleKey(result.outcome), idleSheet));
  desc_->SetText(Localise("you_earned", idleSheet, FormatCurrency(result.pay)));
  ShowRating();
  additionalScore_->SetColour(green);
  if (result.outcome != MatchOutcome::Drawn) {
    BookChange(result.outcome);
  }
}

void MatchEndMenu::ShowRating() {
  const IdleGameManager& game = *GetGameManager();
  timer_ = -1;
  previousScore_ = game.GetELORating();
  score_ = static_cast<float>(previousScore_);
  endScore_ = previousScore_;
  previousRank_ = game.GetUsersRank();
  ShowRankIcon();
  currentRank_->SetText(std::to_string(previousScore_));
  lowerScore_->SetText(std::to_string(game.GetPointsRequired(previousRank_)));
  upperScore_->SetText(std::to_string(game.GetPointsRequired(game.GetNextRank())));
  rankProgress_->progress = game.GetRankProgress();
}

int MatchEndMenu::GetRatingChange(const IdleGameManager& game, MatchOutcome outcome) {
  if (outcome == MatchOutcome::Drawn) {
    return 0;
  }
  const auto& rank = game.GetEloRankData(game.GetUsersRank());
  // The rating never falls below 0.
  return std::max(outcome == MatchOutcome::Won ? rank->pointsGain : rank->pointsLost,
                  -game.GetELORating());
}

void MatchEndMenu::BookChange(MatchOutcome outcome) {
  IdleGameManager& game = *GetGameManager();
  const bool isWon = outcome == MatchOutcome::Won;
  scoreToAdd_ = GetRatingChange(game, outcome);
  endScore_ = previousScore_ + scoreToAdd_;
  newRankProgress_ = NewRankProgress();
  additionalScore_->SetText((isWon ? "+" : "") + std::to_string(scoreToAdd_));
  additionalScore_->SetColour(isWon ? green : red);
  additionalScore_->GetTransform()->SetLocalScale(glm::vec3(2.2f));
  engine::FadeTo(additionalScore_, 1, 1);
  engine::ScaleTo(additionalScore_->GetTransform(), glm::vec3(1), 1).Then([this] {
    UpdateProgressBar();
  });
  game.SetELORating(endScore_);
}

float MatchEndMenu::NewRankProgress() const {
  const IdleGameManager& game = *GetGameManager();
  const int begin = game.GetPointsRequired(game.GetUsersRank());
  const int width = game.GetPointsRequired(game.GetNextRank()) - begin;
  // The last rank has no end.
  return width > 0 ? static_cast<float>(endScore_ - begin) / static_cast<float>(width) : 1;
}

void MatchEndMenu::UpdateProgressBar() {
  const bool isSameRank = GetGameManager()->GetUsersRank() == previousRank_;
  FillBar(newRankProgress_, isSameRank ? 2.5f : 1).Then([this] { CheckForNewRank(); });
}

engine::Tween MatchEndMenu::FillBar(float progress, float seconds) const {
  return engine::StartTween(rankProgress_, &Brumbold::Ui::ProgressBarScaler::progress,
                            std::clamp(progress, 0.0f, 1.0f), seconds);
}

void MatchEndMenu::CheckForNewRank() {
  IdleGameManager& game = *GetGameManager();
  const Rank rank = game.GetUsersRank();
  if (rank == previousRank_) {
    return;
  }
  ShowRankIcon();
  rankIcon_->GetTransform()->SetLocalScale(glm::vec3(2));
  engine::ScaleTo(rankIcon_->GetTransform(), glm::vec3(1), 0.8f);
  rankProgress_->progress = previousRank_ < rank ? 0 : 1;
  game.LogDesignEvent({"League", "Matches Played", engine::GetEnumerationName(rank),
                       "Match" + FormatWhole(game.GetMatchCount(), "0000")});
  FillBar(NewRankProgress(), 1);
}

void MatchEndMenu::ShowRankIcon() const {
  const IdleGameManager& game = *GetGameManager();
  rankIcon_->SetSprite(GetBuildingPictures(game).GetSpriteForRank(game.GetUsersRank()));
}

void MatchEndMenu::OnFrame() {
  timer_ += engine::GetService<engine::FrameTime>().deltaTime;
  score_ = engine::Lerp(score_, static_cast<float>(endScore_), std::clamp(timer_, 0.0f, 1.0f));
  currentRank_->SetText(FormatWhole(static_cast<double>(score_), "0"));
}

}  // namespace Game
