#include "game/soak/game_player.h"

#include <algorithm>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/random.h"
#include "engine/scene/scenes.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "game/club/league.h"
#include "game/club/skill_points.h"
#include "game/club/skills.h"
#include "game/club/team_slots.h"
#include "game/economy/earning_rates.h"
#include "game/economy/income.h"
#include "game/economy/match_value.h"
#include "game/economy/tuning_tables.h"
#include "game/hud/main_menu_panel.h"
#include "game/idle/attendance.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/idle_game.h"
#include "game/idle/played_matches.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/player.h"
#include "game/nodes/main_menu_nodes.h"
#include "template/adverts/stand_in_screen.h"

namespace Game::Soak {

namespace {

constexpr double betweenThoughts = 15;
// The longest pause between two lessons of the tutorial.
constexpr double longestBreak = 5;
constexpr double longestStart = 60;
// How often PlayQuickly wins and loses, based on real matches.
constexpr float shareOfWins = 0.5f;
constexpr float shareOfLosses = 0.25f;
// Enough to read the result of a match.
constexpr double menuTime = 4;

template <typename Wanted>
engine::Ref<Wanted> Find() {
  return engine::GetService<engine::Scenes>().FindComponent<Wanted>();
}

}  // namespace

GamePlayer::GamePlayer(SteppedGame& stepped, Habits habits, Events events)
    : stepped_(stepped),
      habits_(habits),
      events_(std::move(events)),
      pupil_([this](double seconds) { RunFrames(seconds); }) {
}

void GamePlayer::Enter() {
  owner_ = nullptr;
  game_ = nullptr;
  for (double time = 0; !game_; time += stepped_.GetFrameSeconds()) {
    if (time > longestStart) {
      throw engine::InvalidOperationError("The stadium does not open.");
    }
    stepped_.RunFrame();
    const auto game = Find<IdleGame>();
    if (game && game->attendance->HasComeOnline()) {
      game_ = game;
    }
  }
  owner_ = std::make_unique<StadiumOwner>(game_, events_.onBought);
  events_.onEntered();
  WaitForLesson();
}

void GamePlayer::RunOneSecond() {
  RunFrames(1);
  if (!game_) {
    Enter();
  }
  if (const auto video = Find<Template::StandInScreen>()) {
    video->Close();
  }
  // The tutorial doesn't continue while a popup is open.
  const bool isTaught =
      IsLearning() && game_->hud->GetMainScreen()->GetCurrentMenuState() == MenuState::None &&
      pupil_.Obey(*game_->scene->GetTutorialController().As<TutorialController>());
  if (!isTaught) {
    AnswerPopups();
  }
}

void GamePlayer::WaitForLesson() {
  nextTaps_ = nextThought_ = played_ + longestBreak;
}

bool GamePlayer::IsLearning() const {
  return game_->scene->GetTutorialController() &&
         game_->scene->GetTutorialController()->IsRunning();
}

void GamePlayer::AnswerPopups() {
  if (!game_->scene->GetGameMenuController()->IsMenuOpen()) {
    menuOpenSince_ = played_;
  } else if (played_ - menuOpenSince_ > menuTime) {
    game_->scene->GetGameMenuController()->CloseMenu();
  }
  IMainScreen& screen = *game_->hud->GetMainScreen();
  switch (screen.GetCurrentMenuState()) {
    case MenuState::None:
      break;
    case MenuState::OfflineRewards1:
    case MenuState::OfflineRewards2:
      screen.GetData()->offlineReward.collectButton->OnPressed(nullptr);
      break;
    case MenuState::LoadGame:
      screen.GetData()->loadGameYesButton->OnPressed(nullptr);
      break;
    default:
      screen.CloseAll();
  }
}

void GamePlayer::UsePowerUps() {
  if (const auto field = game_->scene->GetFieldManager().As<FieldManager>()) {
    for (const engine::Ref<Player>& player : field->GetHomeTeam()->GetPlayers()) {
      if (player->powerUp.CanOfferPowerup()) {
        player->powerUp.ActivatePowerUp();
      }
    }
  }
}

void GamePlayer::Watch(double seconds) {
  for (const double end = played_ + seconds; played_ < end;) {
    RunOneSecond();
  }
}

void GamePlayer::Play(double seconds) {
  const double end = played_ + seconds;
  while (played_ < end) {
    RunOneSecond();
    if (IsLearning()) {
      WaitForLesson();
      continue;
    }
    if (played_ >= nextTaps_) {
      nextTaps_ = played_ + habits_.taps;
      owner_->CollectTakings();
      UsePowerUps();
    }
    if (played_ >= nextThought_) {
      nextThought_ = played_ + betweenThoughts;
      owner_->Spend();
    }
  }
}

void GamePlayer::PlayQuickly(double seconds) {
  const double matchTime = game_->tuning->GetGameGlobals()->averageMatchTime;
  if (nextMatchEnd_ < played_) {
    nextMatchEnd_ = played_ + matchTime;
  }
  for (const double end = played_ + seconds; played_ < end;) {
    // If there were no frame for longer than this, the game would treat the time as an absence.
    stepped_.SkipTime(engine::TimeSpan::FromSeconds(betweenThoughts));
    stepped_.RunFrame();
    played_ += betweenThoughts;
    game_->skillPoints->CatchUpSkillPoints(0);
    if (played_ >= nextMatchEnd_) {
      nextMatchEnd_ += matchTime;
      EndQuickMatch();
    }
    if (played_ >= nextTaps_) {
      const int time = static_cast<int>(played_ - nextTaps_ + habits_.taps);
      nextTaps_ = played_ + habits_.taps;
      game_->income->ProcessProduct(game_->earningRates->GetEstimatedEarnings(time) -
                                    GetMatchPay() * time / matchTime);
    }
    owner_->Spend();
  }
}

double GamePlayer::GetMatchPay() const {
  return game_->earningRates->GetSeatRate() * game_->tuning->GetGameGlobals()->averageMatchTime *
         game_->scene->GetBuildingsController()->TotalSeats();
}

void GamePlayer::EndQuickMatch() {
  game_->income->ProcessProduct(GetMatchPay());
  game_->playedMatches->AddToMatchCount();
  const auto& rank = game_->tuning->GetEloRankData(game_->league->GetUsersRank());
  const float luck = engine::GetService<engine::Random>().GetValue();
  if (luck < shareOfWins) {
    game_->league->SetELORating(game_->league->GetELORating() + rank->pointsGain);
    int power = 0;
    for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
      power += game_->skills->GetPlayerLevel(game_->teamSlots->GetPlayerInTeam(slot));
    }
    game_->matchValue->SetOpponentPower(
        static_cast<int>((1 + game_->tuning->GetGameGlobals()->oppPercentageBoost) * power));
  } else if (luck > 1 - shareOfLosses) {
    game_->league->SetELORating(std::max(0, game_->league->GetELORating() + rank->pointsLost));
  }
}

std::optional<RewardTaker> GamePlayer::MakeRewardTaker() {
  // Let the last press take effect first.
  Watch(2);
  if (IsLearning()) {
    return std::nullopt;
  }
  return RewardTaker(
      game_, [this](double seconds) { RunFrames(seconds); }, events_.onWon);
}

void GamePlayer::SpinWheel() {
  if (auto taker = MakeRewardTaker()) {
    taker->SpinWheel(RewardTaker::Prizes::AsTheyAre);
  }
}

void GamePlayer::TakeRewards() {
  if (auto taker = MakeRewardTaker()) {
    taker->SpinWheel(RewardTaker::Prizes::Multiplied);
    taker->ExtendCampaign();
    taker->WinSkillPoint();
    taker->TakeBoosts();
  }
}

void GamePlayer::RunFrames(double seconds) {
  for (double time = 0; time < seconds; time += stepped_.GetFrameSeconds()) {
    stepped_.RunFrame();
    if (game_) {
      events_.onFrame();
    }
  }
  played_ += seconds;
}

}  // namespace Game::Soak
