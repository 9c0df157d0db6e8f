#pragma once

#include <array>

#include "game/idle/idle_controller.h"
#include "game/idle/scene_controllers.h"
#include "game/match/field_places.h"
#include "game/match/player_templates.h"
#include "game/match/team_manager.h"

namespace Game {

class Ball;
class BattingLineUp;
class ExitController;
class HomeTeamManager;
class OpponentTeamManager;
class Player;
class ResultBanner;
class Scoreboard;
class Umpire;

// Plays one match after another. A match has a single inning: the opponent bats until three outs,
// then the home team bats. The player is paid at the end.
//
// The match is paused (`IsPaused`) until both teams are in position.
class FieldManager final : public IdleController, public IFieldManager, public FieldPlaces {
 public:
  static void Describe(engine::TypeBuilder<FieldManager>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  // Called when the stadium is unloaded. The player's rating drops as if they had lost a match.
  void Shutdown() override;
  void Reset() override {}
  void Restart() override {}
  void RefreshData() override {}
  void OnFrame() override;

  // Starts a new match against the current opponent. Both teams enter the field again, with their
  // latest line-ups.
  void StartNewGame() override;
  void ChangeTeams() override;

  bool IsInGame() const override { return inGame_; }
  bool IsPaused() const { return paused_; }
  bool IsBallInPlay() const { return ballInPlay_; }
  // SetBallInPlay(false) ends the play. It also removes the effects of power-ups on the ball.
  void SetBallInPlay(bool inPlay);
  // Whether the ball in play has been hit over the fence, so that nobody can stop the runners.
  bool IsHomeRun() const;
  // True for some seconds after a foul hit.
  bool IsReplacingFoulBall() const { return isReplacingFoulBall_; }
  bool HasWonLastGame() const { return lastResult_.outcome == MatchOutcome::Won; }
  bool HasDrawnLastGame() const { return lastResult_.outcome == MatchOutcome::Drawn; }
  MatchResult GetLastResult() const override { return lastResult_; }
  engine::Event<const MatchResult&>& MatchHasEnded() override { return matchHasEnded_; }

  // The batter at the plate or on the way there; null between two batters. SetCurrentBatter always
  // raises CurrentBatterHasChanged, even if the batter stays the same.
  const engine::Ref<Player>& GetCurrentBatter() const { return currentBatter_; }
  void SetCurrentBatter(const engine::Ref<Player>& batter);
  engine::Event<>& CurrentBatterHasChanged() { return currentBatterHasChanged_; }
  void SetCurrentBatterValues();
  // The last batter who hit a fair ball or was walked. Null if there is none, such as after a
  // strikeout.
  const engine::Ref<Player>& GetLastBatter() const { return lastBatter_; }
  void SetLastBatter(const engine::Ref<Player>& batter) { lastBatter_ = batter; }

  // Counts a ball, that is a pitch outside the strike zone. Returns true for the fourth one, which
  // walks the batter.
  bool FoulThrow();
  void SetStrike(int strikes);
  void ResetFoulThrowCount();
  void FoulBall();
  void UpdateFieldScoreboard();
  void ShowScore(const TeamManager& team);

  void ProcessHitBonus();
  void ProcessCatchOutBonus();
  // What a match pays, without the bonus for a win.
  double GetTotalGameValue() const override;

  // Chooses the next opponent after a win.
  void CreateNewOpponent();
  TeamColours GetRandomColour() const override;

  void UpdatePlayerPositions() override;
  void UpdateBattingPosition() override;

  const engine::Ref<HomeTeamManager>& GetHomeTeam() const { return homeTeam_; }
  const engine::Ref<OpponentTeamManager>& GetAwayTeam() const { return awayTeam_; }
  TeamManager& GetFieldingTeam() const;
  TeamManager& GetBattingTeam() const;
  bool IsHomeTeamBatting() const { return GetBattingTeam().IsHome(); }
  // Returns a member of the fielding team.
  engine::Ref<Player> GetPlayer(FieldPosition position) const;
  bool TeamsInPosition() const;

  const engine::Ref<Ball>& GetBall() const { return ball_; }
  const engine::Ref<BattingLineUp>& GetHomeLineUp() const { return homeLineUp_; }
  const engine::Ref<BattingLineUp>& GetAwayLineUp() const { return awayLineUp_; }
  const engine::Ref<Umpire>& GetUmpire() const { return umpire_; }
  const engine::Ref<Scoreboard>& GetScoreboard() const { return scoreboard_; }
  const engine::Ref<ExitController>& GetExit() const { return exit_; }
  const engine::Ref<engine::Transform>& GetSpawnPoint() const { return spawnPos_; }
  const PlayerTemplates& GetPlayerTemplates() const { return templates_; }

  engine::Ref<engine::Transform> GetBallTransform() const override;
  void UpdatePlayerGameSpeed() override;
  void DismissCurrentBatter() override;
  void SetUmpireDebugState(bool enabled) override;

 private:
  // Picks the opponent's cards, which the saved game doesn't contain.
  void CompleteOpponent();
  void ListenToChanges();
  void StartGame();
  // Called when the player has moved to the next world (stadium). Starts a match against a new
  // opponent.
  void StartMatchInNewWorld();
  void EndGame();
  MatchOutcome GetCurrentOutcome() const;
  // Pays for the match, and counts it for the statistics and the league. `value` is the pay without
  // the bonus for a win.
  MatchResult RecordMatch(MatchOutcome outcome, double value);
  // Tells the analytics about a win in one of the first matches.
  void LogWin();
  // Ends the match early. Pays for the time until now, and counts the match only if the home team is
  // behind. But if the last out has fallen, pays and counts it like any other match.
  void BreakOffMatch();
  // Shows the crowds, resets the count of balls, and hides the buttons that start a match.
  void PrepareForMatch();
  void ShowScores();
  // Ends the current play, and pauses the match until both teams are in position.
  void StopPlay();
  // Gives the ball to the pitcher if the fielders can't get it, such as after a home run.
  void ReturnUnreachableBall();
  void GiveBallToPitcher();
  void ResetLineUps();
  bool IsChangingSides() const {
    return sideChangeRoutine_ != nullptr && sideChangeRoutine_->IsRunning();
  }
  std::array<TeamManager*, 2> GetTeams() const;
  // Updates the main screen's panel that describes the current batter.
  void UpdateBatterPanel();
  void HideBatterPanel();
  engine::Routine HideBatterPanelLater();
  engine::Routine ReplaceFoulBall();
  engine::Routine ChangeSides();

  // Set by the prefab.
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

  engine::Ref<Ball> ball_;
  engine::EventSource<> currentBatterHasChanged_;
  engine::Ref<Player> currentBatter_;
  engine::Ref<Player> lastBatter_;
  // The current inning, counted from 0.
  int inning_ = 0;
  bool ballInPlay_ = false;
  // For how many seconds the ball has been lying around while nobody runs.
  float looseBallTime_ = 0;
  bool paused_ = true;
  bool inGame_ = false;
  bool isReplacingFoulBall_ = false;
  // How many pitches to the current batter have missed the strike zone.
  int ballCount_ = 0;
  MatchResult lastResult_;
  // How long the match has lasted, in seconds.
  float matchTime_ = 0;
  // What the whole match would have paid at its start, without the bonus for a win. Used if
  // the match is broken off, because GetTotalGameValue then depends on the next opponent.
  double initialValue_ = 0;
  engine::EventSource<const MatchResult&> matchHasEnded_;
  engine::RoutineHandle batterPanelRoutine_;
  engine::RoutineHandle foulBallRoutine_;
  engine::RoutineHandle sideChangeRoutine_;
  engine::Subscription worldChanges_;
  engine::Subscription languageChanges_;
};

}  // namespace Game
