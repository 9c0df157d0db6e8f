#include "game/match/field_manager.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/animator.h"
#include "engine/assets/instantiate.h"
#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/text/culture.h"
#include "engine/type/type_builder.h"
#include "game/club/league.h"
#include "game/club/skill_points.h"
#include "game/club/skills.h"
#include "game/economy/income.h"
#include "game/economy/ticket_price.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/boosts.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/idle/match_hud.h"
#include "game/idle/opponents.h"
#include "game/idle/pending_rewards.h"
#include "game/idle/played_matches.h"
#include "game/idle/settings.h"
#include "game/match/ball.h"
#include "game/match/batting_line_up.h"
#include "game/match/exit_controller.h"
#include "game/match/home_team_manager.h"
#include "game/match/match_rules.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"
#include "game/match/player_parameters.h"
#include "game/match/random_opponent.h"
#include "game/match/result_banner.h"
#include "game/match/scoreboard.h"
#include "game/match/umpire.h"

namespace Game {

namespace {

// All times are in seconds.
constexpr float batterHudTime = 5;
constexpr float foulBallTime = 3;
constexpr float sideChangeTime = 3;
constexpr float maxLooseBallTime = 6;
// Analytics only hear of wins in the first matches.
constexpr int lastMatchToLog = 10;

}  // namespace

void FieldManager::Describe(engine::TypeBuilder<FieldManager>& type) {
  type.Base<IdleController>();
  type.Base<IFieldManager>();
  type.Base<FieldPlaces>();
  ENGINE_MEMBERS(FieldManager, homeTeam_, awayTeam_);
  type.Member("players", &FieldManager::templates_);
  ENGINE_MEMBERS(FieldManager, homeLineUp_, awayLineUp_, umpire_, scoreboard_, ballPrefab_, exit_,
                 spawnPos_, resultBanner_, newGameButton_);
}
ENGINE_REGISTER_TYPE(FieldManager);

void FieldManager::Setup(const engine::Ref<IdleGame>& game) {
  IdleController::Setup(game);
  const engine::Ref<FieldManager> self(this);
  SetupPlaces();
  // Set up the ball and the line-ups first, because the team members use them as soon as they are
  // created.
  ball_ = engine::InstantiateAs<Ball>(ballPrefab_, GetSceneObject());
  ball_->Setup(*this);
  homeLineUp_->Setup(self);
  awayLineUp_->Setup(self);
  scoreboard_->Setup(game);
  umpire_->Setup(game, self, *ball_);
  CompleteOpponent();
  homeTeam_->Setup(self, game->customisation->GetCustomColours());
  awayTeam_->Setup(self, game->opponents->GetOpponentColours());
  ShowScores();
  ResetFoulThrowCount();
  ListenToChanges();
}

void FieldManager::CompleteOpponent() {
  const IdleGame& game = *GetGame();
  Opponent opponent = game.opponents->GetOpponent();
  opponent.cards = PickOpponentCards(game);
  game.opponents->SetOpponent(opponent);
}

void FieldManager::ListenToChanges() {
  const IdleGame& game = *GetGame();
  worldChanges_ = game.worlds->WorldHasChanged().Subscribe([this](int former, int world) {
    if (world != former) {
      StartMatchInNewWorld();
    }
  });
  languageChanges_ = game.settings->LanguageHasChanged().Subscribe([this] { UpdateBatterPanel(); });
}

void FieldManager::Shutdown() {
  IdleController::Shutdown();
  worldChanges_.End();
  languageChanges_.End();
  const IdleGame& game = *GetGame();
  // Leaving the stadium always counts as a defeat, even between two matches.
  const auto rank = game.tuning->GetEloRankData(game.league->GetUsersRank());
  // pointsLost is negative.
  game.league->SetELORating(game.league->GetELORating() + rank->pointsLost);
}

void FieldManager::OnFrame() {
  ReturnUnreachableBall();
  if (inGame_) {
    matchTime_ += engine::GetService<engine::FrameTime>().deltaTime;
  }
  // Stay paused while the teams change sides, so that nobody scores after the third out.
  if (paused_ && inGame_ && !IsChangingSides() && TeamsInPosition() && awayTeam_->HasAllPlayers()) {
    paused_ = false;
  }
  if (!inGame_ && homeTeam_->HasAllPlayers() && awayTeam_->HasAllPlayers()) {
    StartGame();
  }
}

bool FieldManager::IsHomeRun() const {
  return ballInPlay_ && ball_->HasBeenHit() && !ball_->IsHeld() &&
         IsBeyondFence(ball_->GetPosition());
}

void FieldManager::ReturnUnreachableBall() {
  const bool isHomeRun = IsHomeRun();
  if (isHomeRun && !GetBattingTeam().HasRunners()) {
    // All runners have come home, so the next play can begin.
    GiveBallToPitcher();
    return;
  }
  const bool isLoose = ballInPlay_ && !ball_->IsHeld() && lastBatter_ &&
                       (!ball_->GetTravellingTo() || ball_->IsOnFloor()) &&
                       GetBattingTeam().InPosition();
  if (!isLoose) {
    looseBallTime_ = 0;
    return;
  }
  looseBallTime_ += engine::GetService<engine::FrameTime>().deltaTime;
  // Nobody runs for a ball outside of the fielders' zones. But after a home run, let the runners
  // come home first.
  const bool isOutOfReach = !isHomeRun && !GetFieldingTeam().IsBallInZones();
  // The ball may be stuck behind a wall.
  const bool isStuck = looseBallTime_ > maxLooseBallTime;
  if (isOutOfReach || isStuck) {
    GiveBallToPitcher();
  }
}

void FieldManager::GiveBallToPitcher() {
  if (const engine::Ref<Player> pitcher = GetPlayer(FieldPosition::Pitcher)) {
    pitcher->hands.GiveBall();
  }
}

void FieldManager::StartNewGame() {
  StopRoutine(sideChangeRoutine_);
  sideChangeRoutine_ = nullptr;
  StopPlay();
  if (inGame_) {
    BreakOffMatch();
    GetGame()->SaveProgress();
  }
  // Remove both teams before the new ones enter the field.
  for (TeamManager* team : GetTeams()) {
    team->Dismiss();
  }
  for (TeamManager* team : GetTeams()) {
    team->SpawnPlayers();
  }
  PrepareForMatch();
  ShowScores();
}

void FieldManager::BreakOffMatch() {
  inGame_ = false;
  const MatchOutcome outcome = GetCurrentOutcome();
  // The match goes on for a moment after the home team's last out, but its result is certain.
  const bool isDecided = inning_ == maxInnings - 1 && homeTeam_->GetOuted() == outsForChange;
  if (isDecided) {
    RecordMatch(outcome, initialValue_);
    return;
  }
  // The pay grows evenly, until the match has taken as long as an average one.
  IdleGame& game = *GetGame();
  const double playedFraction =
      std::min<double>(matchTime_ / game.tuning->GetGameGlobals()->averageMatchTime, 1);
  game.wallet->SetCurrency(game.wallet->GetCurrency() + initialValue_ * playedFraction);
  if (outcome == MatchOutcome::Lost) {
    // Otherwise, players would restart every match that they are about to lose.
    game.league->RecordMatch(outcome);
  }
}

void FieldManager::StartMatchInNewWorld() {
  IdleGame& game = *GetGame();
  Opponent opponent = CreateRandomOpponent(game);
  // The home team of a new world (stadium) is weak, so its opponent must be, too.
  opponent.power = game.ticketPrice->GetOpponentPower();
  game.opponents->SetOpponent(opponent);
  // The match was played in the old world (stadium). Don't let StartNewGame pay for it in the new
  // world, or count it as a defeat in the new world's league.
  inGame_ = false;
  StartNewGame();
}

void FieldManager::PrepareForMatch() {
  if (const auto& buildings = GetGame()->scene->GetBuildingsController()) {
    buildings->ShowCrowds(true);
  }
  ResetFoulThrowCount();
  if (newGameButton_) {
    newGameButton_->SetActive(false);
  }
  GetGame()->matchHud->ShowStartGameButton(false);
}

void FieldManager::StopPlay() {
  ResetLineUps();
  scoreboard_->ResetFieldValues();
  StopRoutine(foulBallRoutine_);
  foulBallRoutine_ = nullptr;
  isReplacingFoulBall_ = false;
  SetCurrentBatter(nullptr);
  lastBatter_ = nullptr;
  if (ball_->IsHeld() && !ball_->GetHolder()) {
    // Somebody was about to catch the ball, but the play is over.
    ball_->Drop();
  }
  SetBallInPlay(false);
  paused_ = true;
}

void FieldManager::StartGame() {
  // The chosen opponent is playing now, so the next one hasn't been chosen yet.
  GetGame()->opponents->SetChoosenOpponent(false);
  StopPlay();
  PrepareForMatch();
  inning_ = 0;
  matchTime_ = 0;
  initialValue_ = GetTotalGameValue();
  inGame_ = true;
  homeTeam_->StartGame(TurnState::Fielding);
  awayTeam_->StartGame(TurnState::Batting);
  ShowScores();
  GiveBallToPitcher();
}

void FieldManager::ShowScores() {
  for (const TeamManager* team : GetTeams()) {
    ShowScore(*team);
  }
}

void FieldManager::ChangeTeams() {
  if (!inGame_) {
    return;
  }
  paused_ = true;
  ResetLineUps();
  StopRoutine(sideChangeRoutine_);
  sideChangeRoutine_ = StartRoutine(ChangeSides());
}

engine::Routine FieldManager::ChangeSides() {
  co_await engine::Seconds(sideChangeTime);
  sideChangeRoutine_ = nullptr;
  StopPlay();
  if (homeTeam_->GetTurn() == TurnState::Batting) {
    // The home team always bats second, so both teams have batted now.
    ++inning_;
  }
  if (inning_ >= maxInnings) {
    EndGame();
    co_return;
  }
  umpire_->ChangeTeams();
  for (TeamManager* team : GetTeams()) {
    team->ChangeTeam();
  }
  GiveBallToPitcher();
}

MatchOutcome FieldManager::GetCurrentOutcome() const {
  if (homeTeam_->GetScore() == awayTeam_->GetScore()) {
    return MatchOutcome::Drawn;
  }
  return homeTeam_->GetScore() > awayTeam_->GetScore() ? MatchOutcome::Won : MatchOutcome::Lost;
}

MatchResult FieldManager::RecordMatch(MatchOutcome outcome, double value) {
  IdleGame& game = *GetGame();
  MatchResult result;
  result.outcome = outcome;
  result.pay = value;
  if (result.outcome == MatchOutcome::Won) {
    result.pay *= game.tuning->GetGameGlobals()->gameWinModifier;
  }
  game.playedMatches->AddToMatchCount();
  game.income->ProcessProduct(result.pay);
  result.formerRating = game.league->GetELORating();
  result.ratingChange = game.league->RecordMatch(result.outcome);
  if (game.pendingRewards->GetGiveExtraSkillPoint()) {
    game.skillPoints->SetSkillPoints(game.skillPoints->GetSkillPoints() + 1);
    game.pendingRewards->SetGiveExtraSkillPoint(false);
  }
  if (result.outcome == MatchOutcome::Won) {
    LogWin();
  }
  return result;
}

void FieldManager::EndGame() {
  IdleGame& game = *GetGame();
  paused_ = true;
  lastResult_ = RecordMatch(GetCurrentOutcome(), GetTotalGameValue());
  if (resultBanner_) {
    resultBanner_->Show(lastResult_.outcome, game);
  }
  if (HasWonLastGame()) {
    CreateNewOpponent();
  }
  game.SaveProgress();
  if (game.scene->GetBuildingsController()) {
    game.scene->GetBuildingsController()->ShowCrowds(false);
  }
  // After a draw, the same opponent plays again, as if it had won.
  awayTeam_->SendToExit(!HasWonLastGame());
  homeTeam_->SendToExit(HasWonLastGame());
  inGame_ = false;
  matchHasEnded_.Raise(lastResult_);
}

void FieldManager::LogWin() {
  const int matchCount = GetGame()->playedMatches->GetMatchCount();
  if (matchCount <= lastMatchToLog) {
    const std::string number =
        engine::Culture::GetInvariant().FormatNumber(static_cast<double>(matchCount), "0000");
    GetGame()->LogDesignEvent({"Matches Won", "Match" + number});
  }
}

void FieldManager::UpdatePlayerPositions() {
  homeTeam_->SetUpdatePlayerPositions(true);
}

void FieldManager::UpdateBattingPosition() {
  homeTeam_->UpdateBattingPosition();
}

void FieldManager::CreateNewOpponent() {
  IdleGame& game = *GetGame();
  Opponent opponent = CreateRandomOpponent(game);
  const float powerRatio = game.tuning->GetGameGlobals()->oppPercentageBoost + 1;
  opponent.power =
      static_cast<int>(std::nearbyint(powerRatio * static_cast<float>(homeTeam_->PowerLevel())));
  game.opponents->SetOpponent(opponent);
  game.opponents->SetChoosenOpponent(true);
}

TeamColours FieldManager::GetRandomColour() const {
  // Exclude the home team's uniform. Otherwise, the home team would have to wear another one, and
  // the player would take the opponents for their own team.
  return templates_.GetRandomColour(
      static_cast<TeamColours>(GetGame()->customisation->GetCustomChosenUniform()));
}

void FieldManager::SetBallInPlay(bool inPlay) {
  ballInPlay_ = inPlay;
  if (!inPlay) {
    ball_->ResetPowerUps();
  }
}

void FieldManager::SetCurrentBatter(const engine::Ref<Player>& batter) {
  currentBatter_ = batter;
  currentBatterHasChanged_.Raise();
  SetCurrentBatterValues();
}

void FieldManager::SetCurrentBatterValues() {
  IdleGame& game = *GetGame();
  StopRoutine(batterPanelRoutine_);
  batterPanelRoutine_ = nullptr;
  if (!currentBatter_) {
    HideBatterPanel();
    return;
  }
  const bool showHomeBatter = currentBatter_->IsHomeTeam();
  const bool showAwayBatter = !showHomeBatter;
  game.matchHud->ShowCurrentBatter(showHomeBatter, showAwayBatter);
  UpdateBatterPanel();
  batterPanelRoutine_ = StartRoutine(HideBatterPanelLater());
}

void FieldManager::UpdateBatterPanel() {
  if (!currentBatter_) {
    return;
  }
  IdleGame& game = *GetGame();
  const bool isHome = currentBatter_->IsHomeTeam();
  const PlayerIndex card = currentBatter_->GetPlayerIndex();
  const auto getLevel = [&](Skill skill) {
    // PlayerStats only knows the levels of opponents.
    return isHome ? game.skills->GetSkillLevel(card, skill)
                  : currentBatter_->stats.GetSkillLevel(skill);
  };
  const int battingPlace = currentBatter_->GetBattingLineUpPosition() + 1;
  game.matchHud->SetCurrentBatter(card, currentBatter_->GetFieldPosition(), battingPlace,
                                  getLevel(Skill::Player_Skill_HitAccuracy_01),
                                  getLevel(Skill::Player_Skill_HitPower_01));
}

engine::Routine FieldManager::HideBatterPanelLater() {
  co_await engine::Seconds(batterHudTime);
  HideBatterPanel();
  batterPanelRoutine_ = nullptr;
}

void FieldManager::HideBatterPanel() {
  constexpr bool showHomeBatter = false;
  constexpr bool showAwayBatter = false;
  GetGame()->matchHud->ShowCurrentBatter(showHomeBatter, showAwayBatter);
}

bool FieldManager::FoulThrow() {
  // A pitch outside the strike zone is called a ball. After four of them, the batter is walked.
  ++ballCount_;
  const bool isWalk = ballCount_ >= ballsForWalk;
  if (isWalk) {
    umpire_->Announce(Umpire::Call::Walk, IsHomeTeamBatting());
    ballCount_ = 0;
  } else {
    umpire_->Announce(Umpire::Call::Ball, IsHomeTeamBatting());
    scoreboard_->SetBalls(ballCount_, currentBatter_ ? currentBatter_->batting.GetStrikes() : 0);
  }
  return isWalk;
}

void FieldManager::SetStrike(int strikes) {
  scoreboard_->SetBalls(ballCount_, strikes);
}

void FieldManager::ResetFoulThrowCount() {
  ballCount_ = 0;
  scoreboard_->SetBalls(0, 0);
}

void FieldManager::FoulBall() {
  StopRoutine(foulBallRoutine_);
  isReplacingFoulBall_ = true;
  umpire_->Announce(Umpire::Call::FoulBall, IsHomeTeamBatting());
  foulBallRoutine_ = StartRoutine(ReplaceFoulBall());
}

engine::Routine FieldManager::ReplaceFoulBall() {
  co_await engine::Seconds(foulBallTime);
  foulBallRoutine_ = nullptr;
  isReplacingFoulBall_ = false;
  GiveBallToPitcher();
}

void FieldManager::UpdateFieldScoreboard() {
  const auto isOccupied = [this](BatterPosition base) {
    return static_cast<bool>(GetBattingTeam().GetPlayer(base, TeamManager::Runner::Any));
  };
  scoreboard_->SetFieldValues(isOccupied(Base::first), isOccupied(Base::second),
                              isOccupied(Base::third));
}

void FieldManager::ShowScore(const TeamManager& team) {
  scoreboard_->SetScore(team.IsHome() ? Scoreboard::Side::Home : Scoreboard::Side::Opponent,
                        std::to_string(team.GetScore()));
}

void FieldManager::ProcessHitBonus() {
  GetGame()->income->ProcessProduct(GetTotalGameValue() *
                                    GetGame()->tuning->GetGameGlobals()->ballHitBonusPerc);
}

void FieldManager::ProcessCatchOutBonus() {
  GetGame()->income->ProcessProduct(GetTotalGameValue() *
                                    GetGame()->tuning->GetGameGlobals()->outPlayerBonusPerc);
}

double FieldManager::GetTotalGameValue() const {
  const IdleGame& game = *GetGame();
  const auto& buildings = game.scene->GetBuildingsController();
  return game.ticketPrice->GetGameValue() * (buildings ? buildings->TotalSeats() : 0) *
         game.boosts->GetMatchBoost();
}

std::array<TeamManager*, 2> FieldManager::GetTeams() const {
  return {homeTeam_.Get(), awayTeam_.Get()};
}

TeamManager& FieldManager::GetFieldingTeam() const {
  if (homeTeam_->IsFielding()) {
    return *homeTeam_;
  }
  return *awayTeam_;
}

TeamManager& FieldManager::GetBattingTeam() const {
  if (homeTeam_->IsFielding()) {
    return *awayTeam_;
  }
  return *homeTeam_;
}

engine::Ref<Player> FieldManager::GetPlayer(FieldPosition position) const {
  return GetFieldingTeam().GetPlayer(position);
}

bool FieldManager::TeamsInPosition() const {
  return homeTeam_->InPosition() && awayTeam_->InPosition();
}

void FieldManager::ResetLineUps() {
  homeLineUp_->Reset();
  awayLineUp_->Reset();
}

engine::Ref<engine::Transform> FieldManager::GetBallTransform() const {
  return ball_ ? ball_->GetTransform() : engine::Ref<engine::Transform>();
}

void FieldManager::UpdatePlayerGameSpeed() {
  homeTeam_->UpdatePlayerGameSpeed();
  awayTeam_->UpdatePlayerGameSpeed();
}

void FieldManager::DismissCurrentBatter() {
  if (currentBatter_) {
    currentBatter_->GetAnimator().SetBool(PlayerParameter::batting, false);
    SetCurrentBatter(nullptr);
  }
}

void FieldManager::SetUmpireDebugState(bool enabled) {
  umpire_->SetDebugState(enabled);
}

}  // namespace Game
