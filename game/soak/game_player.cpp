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
#include "game/economy/ticket_price.h"
#include "game/economy/tuning_tables.h"
#include "game/hud/main_menu_panel.h"
#include "game/idle/absence_tracker.h"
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

constexpr double spendInterval = 15;
// The longest pause between two lessons of the tutorial.
constexpr double maxTutorialPause = 5;
constexpr double maxStartSeconds = 60;
// PlayQuickly doesn't simulate matches, but picks a random result: a win, a defeat or a draw. The
// probabilities are based on real matches.
constexpr float winProbability = 0.68f;
constexpr float lossProbability = 0.22f;
// How long the player reads the result of a match.
constexpr double menuReadSeconds = 4;

template <typename Wanted>
engine::Ref<Wanted> Find() {
  return engine::GetService<engine::Scenes>().FindComponent<Wanted>();
}

}  // namespace

GamePlayer::GamePlayer(HeadlessGame& headlessGame, Habits habits, Events events)
    : headlessGame_(headlessGame),
      habits_(habits),
      events_(std::move(events)),
      tutorialPlayer_([this](double seconds) { RunFrames(seconds); }) {
}

void GamePlayer::EnterStadium() {
  owner_ = nullptr;
  game_ = nullptr;
  for (double time = 0; !game_; time += headlessGame_.GetFrameSeconds()) {
    if (time > maxStartSeconds) {
      throw engine::InvalidOperationError("The stadium does not open.");
    }
    headlessGame_.RunFrame();
    const auto game = Find<IdleGame>();
    if (game && game->absenceTracker->HasComeOnline()) {
      game_ = game;
    }
  }
  owner_ = std::make_unique<StadiumOwner>(game_, events_.onBought);
  events_.onStadiumOpened();
  PauseForTutorial();
}

void GamePlayer::RunOneSecond() {
  RunFrames(1);
  const bool hasRestarted = !game_;
  if (hasRestarted) {
    EnterStadium();
  }
  if (const auto video = Find<Template::StandInScreen>()) {
    video->Close();
  }
  // The tutorial doesn't continue while a popup is open.
  const bool isPopupOpen = game_->hud->GetMainScreen()->GetCurrentMenuState() != MenuState::None;
  if (IsInTutorial() && !isPopupOpen) {
    const auto tutorial = game_->scene->GetTutorialController().As<TutorialController>();
    const bool hasDoneStep = tutorialPlayer_.DoCurrentStep(*tutorial);
    if (hasDoneStep) {
      // The step may have opened a menu that the next step needs, so don't close it.
      return;
    }
  }
  CloseMenuAfterReading();
  AnswerPopup();
}

void GamePlayer::PauseForTutorial() {
  const double end = playedSeconds_ + maxTutorialPause;
  nextTapTime_ = end;
  nextSpendTime_ = end;
}

bool GamePlayer::IsInTutorial() const {
  return game_->scene->GetTutorialController() &&
         game_->scene->GetTutorialController()->IsRunning();
}

void GamePlayer::CloseMenuAfterReading() {
  const engine::Ref<IGameMenuController> menus = game_->scene->GetGameMenuController();
  if (!menus->IsMenuOpen()) {
    menuOpenSince_ = playedSeconds_;
  } else if (playedSeconds_ - menuOpenSince_ > menuReadSeconds) {
    menus->CloseMenu();
  }
}

void GamePlayer::AnswerPopup() {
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

void GamePlayer::PlayPassively(double seconds) {
  const double end = playedSeconds_ + seconds;
  while (playedSeconds_ < end) {
    RunOneSecond();
  }
}

void GamePlayer::Play(double seconds) {
  const double end = playedSeconds_ + seconds;
  while (playedSeconds_ < end) {
    RunOneSecond();
    if (IsInTutorial()) {
      // RunOneSecond does what the tutorial asks for. Don't do anything else.
      PauseForTutorial();
      continue;
    }
    if (playedSeconds_ >= nextTapTime_) {
      nextTapTime_ = playedSeconds_ + habits_.tapInterval;
      owner_->CollectTakings();
      UsePowerUps();
    }
    if (playedSeconds_ >= nextSpendTime_) {
      nextSpendTime_ = playedSeconds_ + spendInterval;
      owner_->Spend();
    }
  }
}

void GamePlayer::PlayQuickly(double seconds) {
  const double matchTime = game_->tuning->GetGameGlobals()->averageMatchTime;
  if (nextMatchEnd_ < playedSeconds_) {
    // Since the last call, Play has simulated real matches.
    nextMatchEnd_ = playedSeconds_ + matchTime;
  }
  const double end = playedSeconds_ + seconds;
  while (playedSeconds_ < end) {
    // Run a frame after each interval. After more than a minute without a frame, the game would
    // assume that the player has been away.
    headlessGame_.SkipTime(engine::TimeSpan::FromSeconds(spendInterval));
    headlessGame_.RunFrame();
    playedSeconds_ += spendInterval;
    // Add a skill point if one is due. The player has not been away.
    constexpr int secondsAway = 0;
    game_->skillPoints->CatchUpSkillPoints(secondsAway);
    if (playedSeconds_ >= nextMatchEnd_) {
      nextMatchEnd_ += matchTime;
      EndQuickMatch();
    }
    if (playedSeconds_ >= nextTapTime_) {
      CollectQuickTakings();
    }
    owner_->Spend();
  }
}

void GamePlayer::CollectQuickTakings() {
  // This tap was due one interval after the last one. Since then, some more time may have passed.
  const double delay = playedSeconds_ - nextTapTime_;
  const int secondsSinceTap = static_cast<int>(habits_.tapInterval + delay);
  nextTapTime_ = playedSeconds_ + habits_.tapInterval;
  // The estimate includes matches, which EndQuickMatch pays.
  const double payOfMatches =
      GetMatchPay() * secondsSinceTap / game_->tuning->GetGameGlobals()->averageMatchTime;
  game_->income->ProcessProduct(game_->earningRates->GetEstimatedEarnings(secondsSinceTap) -
                                payOfMatches);
}

double GamePlayer::GetMatchPay() const {
  return game_->earningRates->GetSeatRate() * game_->tuning->GetGameGlobals()->averageMatchTime *
         game_->scene->GetBuildingsController()->TotalSeats();
}

void GamePlayer::EndQuickMatch() {
  game_->income->ProcessProduct(GetMatchPay());
  game_->playedMatches->AddToMatchCount();
  const float luck = engine::GetService<engine::Random>().GetValue();
  if (luck < winProbability) {
    game_->league->RecordMatch(MatchOutcome::Won);
    // The opponent's power determines the pay for the next matches.
    const float boost = game_->tuning->GetGameGlobals()->oppPercentageBoost;
    game_->ticketPrice->SetOpponentPower(static_cast<int>((1 + boost) * GetTeamPower()));
  } else if (luck > 1 - lossProbability) {
    game_->league->RecordMatch(MatchOutcome::Lost);
  }
}

int GamePlayer::GetTeamPower() const {
  int power = 0;
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    power += game_->skills->GetPlayerLevel(game_->teamSlots->GetPlayerInTeam(slot));
  }
  return power;
}

std::optional<RewardTaker> GamePlayer::PrepareRewardTaker() {
  // Run the game for a moment, so that the last button press takes effect.
  PlayPassively(2);
  if (IsInTutorial()) {
    return std::nullopt;
  }
  return RewardTaker(
      game_, [this](double seconds) { RunFrames(seconds); }, events_.onWon);
}

void GamePlayer::SpinWheel() {
  if (auto taker = PrepareRewardTaker()) {
    taker->SpinWheel(RewardTaker::Prizes::Normal);
  }
}

void GamePlayer::TakeRewards() {
  if (auto taker = PrepareRewardTaker()) {
    taker->SpinWheel(RewardTaker::Prizes::Multiplied);
    taker->ExtendCampaign();
    taker->WinSkillPoint();
    taker->TakeBoosts();
  }
}

void GamePlayer::RunFrames(double seconds) {
  for (double time = 0; time < seconds; time += headlessGame_.GetFrameSeconds()) {
    headlessGame_.RunFrame();
    if (game_) {
      events_.onFrame();
    }
  }
  playedSeconds_ += seconds;
}

}  // namespace Game::Soak
