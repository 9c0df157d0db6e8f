#pragma once

#include <array>
#include <memory>

#include "game/idle/idle_controller.h"
#include "game/idle/scene_controllers.h"
#include "game/match/field_places.h"
#include "game/match/player_templates.h"
#include "game/match/team_manager.h"

namespace engine {
class Animator;
}

namespace Game {

class Ball;
class BattingLineUp;
class DeferredCurrencyChange;
class ExitController;
class HomeTeamManager;
class OpponentTeamManager;
class Player;
class ResultBanner;
class Scoreboard;
class Umpire;

// Plays one match after the other, each of one inning: the opponent bats first, three outs change
// the sides, and after the home side's three outs the match pays. A match begins by itself as soon
// as both sides are complete.
//
// Play is held (`paused`) until both sides are where they belong.
class FieldManager final : public IdleController, public IFieldManager, public FieldPlaces {
 public:
  static void Describe(engine::TypeBuilder<FieldManager>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  // Leaving the stadium costs what a lost match costs.
  void Shutdown() override;
  void Reset() override {}
  void Restart() override {}
  void RefreshData() override {}
  void OnFrame() override;

  // A match against the present opponent begins anew: both sides come on as they are now.
  void StartNewGame() override;
  void SettleMatch() override;
  void ChangeTeams() override;

  bool IsInGame() const override { return inGame_; }
  bool IsPaused() const { return paused_; }
  bool IsBallInPlay() const { return ballInPlay_; }
  // A dead ball has no power-ups.
  void SetBallInPlay(bool inPlay);
  // The ball in play has left the field, and nobody can keep the runners from coming home.
  bool IsHomeRun() const;
  // The present ball was hit foul, and is on its way back to the pitcher.
  bool IsCurrentBallFouled() const { return currentBallFouled_; }
  bool HasWonLastGame() const { return lastResult_.outcome == MatchOutcome::Won; }
  bool HasDrawnLastGame() const { return lastResult_.outcome == MatchOutcome::Drawn; }
  MatchResult GetLastResult() const override { return lastResult_; }
  engine::Event<const MatchResult&>& MatchHasEnded() override { return matchHasEnded_; }

  // The batter at the plate, or nobody. Each setting raises the event.
  const engine::Ref<Player>& GetCurrentBatter() const { return currentBatter_; }
  void SetCurrentBatter(const engine::Ref<Player>& batter);
  engine::Event<>& CurrentBatterHasChanged() { return currentBatterHasChanged_; }
  void SetCurrentBatterValues();
  // Who has hit the ball that is in play, or the last one.
  const engine::Ref<Player>& GetLastBatter() const { return lastBatter_; }
  void SetLastBatter(const engine::Ref<Player>& batter) { lastBatter_ = batter; }

  // It lies there until the next batter comes.
  void DropBat(const glm::vec3& place);
  void RemoveBat();

  // Counts a ball; true for the fourth, which walks the batter.
  bool FoulThrow();
  void SetStrike(int strikes);
  void ResetFoulThrowCount();
  void FoulBall();
  void UpdateFieldScoreboard();
  void ShowScore(const TeamManager& team);

  void ProcessHitBonus();
  void ProcessCatchOutBonus();
  // What a match pays that is not won.
  double GetTotalGameValue() const override;
  // What the last one has paid, with the factor for a win.
  double GetLastGamePay() const { return lastResult_.pay; }

  // After a win: whom the player has found, or somebody else. His strength follows the home side's;
  // one who was found may be stronger.
  void CreateNewOpponent();
  // For an opponent.
  TeamColours GetRandomColour() const override;

  void UpdatePlayerPositions() override;
  void UpdateBattingPosition() override;

  const engine::Ref<HomeTeamManager>& GetHomeTeam() const { return homeTeam_; }
  const engine::Ref<OpponentTeamManager>& GetAwayTeam() const { return awayTeam_; }
  TeamManager& GetFieldingTeam() const;
  TeamManager& GetBattingTeam() const;
  bool IsHomeTeamBatting() const { return GetBattingTeam().IsHome(); }
  // Of the fielding side.
  engine::Ref<Player> GetPlayer(FieldPosition position) const;
  bool TeamsInPosition() const;

  const engine::Ref<Ball>& GetBall() const { return ball_; }
  const engine::Ref<BattingLineUp>& GetHomeLineUp() const { return homeLineUp_; }
  const engine::Ref<BattingLineUp>& GetAwayLineUp() const { return awayLineUp_; }
  const engine::Ref<Umpire>& GetUmpire() const { return umpire_; }
  const engine::Ref<Scoreboard>& GetScoreboard() const { return scoreboard_; }
  const engine::Ref<ExitController>& GetExit() const { return exit_; }
  const engine::Ref<engine::Transform>& GetSpawnPlace() const { return spawnPos_; }
  const PlayerTemplates& GetPlayerTemplates() const { return templates_; }

  engine::Ref<engine::Transform> GetBallTransform() const override;
  void UpdatePlayerGameSpeed() override;
  void DismissCurrentBatter() override;
  void SetUmpireDebugState(bool enabled) override;

 private:
  void StartGame();
  // The old town's opponent stays behind.
  void MoveToNextWorld();
  void EndGame();
  MatchOutcome GetPresentOutcome() const;
  // Pays and counts it.
  MatchResult BookMatch(MatchOutcome outcome);
  // What the match has earned so far is paid if another one is begun, or by the next start.
  void NoteProgress();
  // It is paid.
  void ForgetProgress();
  void ClearField();
  // Their scores and colours.
  void ShowTeams();
  // No batter, no ball in play, until both sides are in position.
  void HoldPlay();
  void RecoverStuckBall();
  void GiveBallToPitcher();
  void ResetLineUps();
  bool IsChangingSides() const { return changeTeams_ != nullptr && changeTeams_->IsRunning(); }
  std::array<TeamManager*, 2> GetTeams() const;
  // On his card, which may be hidden.
  void WriteCurrentBatter();
  engine::Routine HideBatter();
  engine::Routine ReturnFoulBall();
  engine::Routine ChangeSides();

  // Authored.
  engine::Ref<HomeTeamManager> homeTeam_;
  engine::Ref<OpponentTeamManager> awayTeam_;
  PlayerTemplates templates_;
  engine::Ref<BattingLineUp> homeLineUp_;
  engine::Ref<BattingLineUp> awayLineUp_;
  engine::Ref<Umpire> umpire_;
  engine::Ref<Scoreboard> scoreboard_;
  engine::Ref<Ball> ballPrefab_;
  engine::Ref<ExitController> exit_;
  engine::Ref<engine::Transform> spawnPos_;
  engine::Ref<ResultBanner> resultBanner_;
  engine::Ref<engine::SceneObject> newGameButton_;
  engine::Ref<engine::SceneObject> droppedBat_;

  engine::Ref<Ball> ball_;
  engine::EventSource<> currentBatterHasChanged_;
  engine::Ref<Player> currentBatter_;
  engine::Ref<Player> lastBatter_;
  // The one under way counts from 0.
  int inning_ = 0;
  bool ballInPlay_ = false;
  // For how long the ball has waited for a fielder while nobody runs.
  float looseBallTime_ = 0;
  bool paused_ = true;
  bool inGame_ = false;
  bool currentBallFouled_ = false;
  // Against the present batter.
  int ballCount_ = 0;
  MatchResult lastResult_;
  // In seconds.
  float matchTime_ = 0;
  float notedTime_ = 0;
  std::shared_ptr<DeferredCurrencyChange> unfinished_;
  engine::EventSource<const MatchResult&> matchHasEnded_;
  engine::RoutineHandle batterHud_;
  engine::RoutineHandle foulBall_;
  engine::RoutineHandle changeTeams_;
  engine::Subscription worldChanges_;
  engine::Subscription languageChanges_;
};

}  // namespace Game
