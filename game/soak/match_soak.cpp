/*
 * Plays matches by random actions and compares the game's own results with an independent count.
 * OnLateFrame drives everything: it waits for the field, notices the start and end of a match by
 * comparing IsInGame with the previous frame, updates the statistics, runs the checks, and now and
 * then acts like a player. The statistics must be updated before the checks, which rely on their
 * runs. The first failed check throws and requests the end of the program, and so the summary
 * appears only if all the matches were right.
 */
#include "game/soak/match_soak.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/base/errors.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "game/club/cards.h"
#include "game/club/packs.h"
#include "game/club/skills.h"
#include "game/club/team_slots.h"
#include "game/economy/income.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/home_team.h"
#include "game/idle/idle_game.h"
#include "game/idle/opponents.h"
#include "game/idle/world_input.h"
#include "game/match/ball.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"
#include "game/match/random_opponent.h"
#include "game/match/scoreboard.h"
#include "game/soak/field_description.h"

namespace Game::Soak {

namespace {

// Has to be longer than the longest quiet time in normal play, including the wait between two
// matches.
constexpr double maxStandstillSeconds = 120;
// The wait before each action is random between 0 and this, so about 3 seconds on average.
constexpr float maxActionInterval = 6;
// While a runner is stealing a base, the lamps that show the occupied bases may be wrong for this
// long.
constexpr double maxStealSeconds = 0.6;

// Callers use the result as an index, so they rely on a range from 0 to count - 1.
int GetRandom(int count) {
  return engine::GetService<engine::Random>().Range(0, count);
}

}  // namespace

void MatchSoak::Describe(engine::TypeBuilder<MatchSoak>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(MatchSoak, count_, manner_);
}
ENGINE_REGISTER_TYPE(MatchSoak);

void MatchSoak::Begin() {
  const auto field = engine::GetService<engine::Scenes>().FindComponent<FieldManager>();
  const bool isReady = field && field->GetBall();
  if (!isReady) {
    return;
  }
  // Set only once the ball exists, because OnLateFrame takes a field here as the sign that
  // everything is ready, and later code uses the ball without a check.
  field_ = field;
  game_ = field->GetGame();
  statistics_.Begin(field);
  owner_.emplace(game_, [](const StadiumOwner::Purchase&) {});
  // A match also pays for hits and outs while it is played.
  // Count the pay in multiples of the expected pay, so that different matches can be compared.
  paymentSubscription_ = game_->income->ProductHasProcessed().Subscribe(
      [this](int, double amount, const auto&) { matchPay_ += amount / expectedPay_; });
  progressTime_ = engine::GetService<engine::FrameTime>().preciseTime;
}

void MatchSoak::BeginMatch() {
  statistics_.StartMatch();
  matchPay_ = 0;
  matchStart_ = engine::GetService<engine::FrameTime>().preciseTime;
}

void MatchSoak::OnLateFrame() {
  // Quitting is only a request, so more frames may follow a failure or the last match. They must
  // not check or count anything.
  if (failed_ || matches_ >= count_) {
    return;
  }
  if (!field_) {
    Begin();
    return;
  }
  // Comes before the update, because the reset would otherwise erase what the first frame has
  // counted.
  if (field_->IsInGame() && !wasInGame_) {
    BeginMatch();
  }
  statistics_.Update();
  CheckTeams();
  CheckLamps();
  // Comes after the update, so that a run scored in the last frame still counts for the result.
  if (!field_->IsInGame() && wasInGame_) {
    FinishMatch();
  }
  wasInGame_ = field_->IsInGame();
  CheckProgress();
  const double now = engine::GetService<engine::FrameTime>().preciseTime;
  if (now >= nextActionTime_) {
    nextActionTime_ = now + engine::GetService<engine::Random>().Range(0.0f, maxActionInterval);
    ActLikePlayer();
  }
  // Remember the pay now, because it depends on the opponent, and the next opponent is chosen as
  // soon as the match ends.
  expectedPay_ = field_->GetTotalGameValue();
}

void MatchSoak::ActLikePlayer() {
  switch (manner_) {
    case MatchManner::Impatient:
      PressAnything();
      break;
    case MatchManner::Sensible:
      UsePowerUp();
      owner_->TrainTeam();
      break;
    case MatchManner::Watching:
      break;
  }
}

void MatchSoak::PressAnything() {
  // Do this rarely, because PressStart ends the current match.
  if (GetRandom(200) == 0) {
    // One action in 200, so about every ten minutes of play. The switch below still acts
    // afterwards.
    PressStart();
  }
  // Most of the 15 cases use a power-up.
  switch (GetRandom(15)) {
    case 0:
    case 1:
      ChangeLineUp();
      break;
    case 2:
    case 3:
      TrainOrUnlockCard();
      break;
    case 4:
      PauseAndResume();
      break;
    case 5:
      TapAnywhere();
      break;
    // Cases 6 to 14, so 9 of 15.
    default:
      UsePowerUp();
  }
}

void MatchSoak::UsePowerUp() {
  // The fielders' power-ups end when the next batter comes to the plate.
  const bool wouldEndSoon = field_->GetHomeTeam()->IsFielding() && !field_->GetCurrentBatter();
  if (manner_ != MatchManner::Impatient && wouldEndSoon) {
    return;
  }
  for (const engine::Ref<Player>& player : field_->GetHomeTeam()->GetPlayers()) {
    // An impatient player activates the power-up of every team member, even when no button offers
    // it. This also tries the calls at moments when they don't fit.
    if (manner_ == MatchManner::Impatient || player->icon.IsButton()) {
      player->powerUp.ActivatePowerUp();
    }
  }
}

// Called after OnLateFrame has stored wasInGame_, so the false set here survives until the next
// frame, where the new match looks like a fresh start. The empty lastMatchEnd_ makes FinishMatch
// skip the next interval, which would include the abandoned match.
void MatchSoak::PressStart() {
  game_->opponents->SetOpponent(CreateRandomOpponent(*game_));
  field_->StartNewGame();
  // Don't count the match that StartNewGame has ended early.
  wasInGame_ = false;
  lastMatchEnd_.reset();
}

void MatchSoak::TapAnywhere() {
  constexpr int screenWidth = 1080;
  constexpr int screenHeight = 1920;
  game_->worldInput->Tap({GetRandom(screenWidth), GetRandom(screenHeight)});
}

void MatchSoak::ChangeLineUp() {
  const int slots = TeamSlots::slotCount;
  const PlayerIndex first = game_->teamSlots->GetPlayerInTeam(GetRandom(slots));
  const PlayerIndex second = game_->teamSlots->GetPlayerInTeam(GetRandom(slots));
  // Both can be the same card, in which case the swap changes nothing.
  SwapPositions(first, second);

  const PlayerIndex card =
      game_->cards->GetUnlockedPlayer(GetRandom(game_->cards->GetUnlockedPlayersCount()));
  const int slot = GetRandom(slots);
  // A card that is already in the team would otherwise take up two slots.
  if (!game_->teamSlots->PlayerInCurrentTeam(card)) {
    Substitute(card, slot);
  }
  // Like the team menu, tell the current match about the changes.
  field_->GetHomeTeam()->UpdateBattingPosition();
  field_->GetHomeTeam()->SetUpdatePlayerPositions(true);
}

// Exchanging positions, instead of choosing new ones, keeps each position filled as often as
// before. The old values of the first card must be saved before they are overwritten.
void MatchSoak::SwapPositions(PlayerIndex first, PlayerIndex second) {
  HomeTeam& team = *game_->homeTeam;
  const int batting = team.GetPlayerBattingPosition(first);
  team.SetPlayerBattingPosition(first, team.GetPlayerBattingPosition(second));
  team.SetPlayerBattingPosition(second, batting);
  const FieldPosition fielding = team.GetPlayerFieldingPosition(first);
  team.SetPlayerFieldingPosition(first, team.GetPlayerFieldingPosition(second));
  team.SetPlayerFieldingPosition(second, fielding);
}

void MatchSoak::Substitute(PlayerIndex card, int slot) {
  HomeTeam& team = *game_->homeTeam;
  // Must be looked up before the slot is overwritten, because the new card takes over the
  // positions of the one that leaves.
  const PlayerIndex leaving = game_->teamSlots->GetPlayerInTeam(slot);
  team.SetPlayerBattingPosition(card, team.GetPlayerBattingPosition(leaving));
  team.SetPlayerFieldingPosition(card, team.GetPlayerFieldingPosition(leaving));
  game_->teamSlots->SetPlayerInTeam(card, slot);
}

void MatchSoak::TrainOrUnlockCard() {
  const PlayerIndex card = game_->teamSlots->GetPlayerInTeam(GetRandom(TeamSlots::slotCount));
  // The cast relies on skills that are numbered from 0 without gaps.
  const Skill skill = static_cast<Skill>(GetRandom(PlayerStats::skillCount));
  if (!game_->skills->IsUpgradeSkillMaxed(card, skill) &&
      game_->skills->CanAffordUpgrade(card, skill)) {
    game_->skills->Upgrade(card, skill);
  } else if (GetRandom(20) == 0) {
    game_->cards->UnlockPlayer(game_->packs->GetRandomPlayerRarity(Rarity::Common));
  }
}

// Both calls happen within one frame, so the match should simply go on afterwards. CheckProgress
// notices if it stops.
void MatchSoak::PauseAndResume() {
  game_->OnPause(true);
  game_->OnPause(false);
}

// For example, after 3 matches, in a match with 57 pitches, 2 outs and batter 812, the text is
// "3+57/2812". A new pitch, out or batter changes it, and so does the start or end of a match. It
// is only compared, so the numbers may run together.
std::string MatchSoak::DescribeProgress() const {
  const auto& batter = field_->GetCurrentBatter();
  return std::to_string(matches_) + (field_->IsInGame() ? "+" : "-") +
         std::to_string(statistics_.GetCount(MatchStatistics::Event::Pitch)) + "/" +
         std::to_string(field_->GetBattingTeam().GetOuted()) +
         (batter ? std::to_string(batter->GetInstanceId()) : "");
}

void MatchSoak::CheckProgress() {
  std::string progress = DescribeProgress();
  const double now = engine::GetService<engine::FrameTime>().preciseTime;
  if (progress != progress_) {
    progress_ = std::move(progress);
    progressTime_ = now;
  } else if (now - progressTime_ > maxStandstillSeconds) {
    Fail("Nothing has happened for two minutes.");
  }
}

void MatchSoak::CheckTeams() {
  if (!field_->IsInGame()) {
    return;
  }
  // Home comes first, in the same order as the runs in the statistics.
  const TeamManager* teams[] = {field_->GetHomeTeam().Get(), field_->GetAwayTeam().Get()};
  for (std::size_t side = 0; side < std::size(teams); ++side) {
    if (teams[side]->GetPlayers().size() != TeamManager::TeamCount) {
      Fail("A team doesn't have nine players.");
    }
    if (teams[side]->GetScore() != statistics_.GetRuns()[side]) {
      Fail("The score is wrong: " + std::to_string(teams[side]->GetScore()) + " for " +
           std::to_string(statistics_.GetRuns()[side]) + " runs.");
    }
  }
  // Exactly one team may be in the field, so equal answers are wrong either way.
  if (teams[0]->IsFielding() == teams[1]->IsFielding()) {
    Fail("Both teams are batting or both are fielding.");
  }
}

bool MatchSoak::DoLampsMatchBases() const {
  const ScoreLamps& lamps = field_->GetScoreboard()->GetLamps();
  // The order matters, because the index of a base is also the index of its lamp.
  constexpr BatterPosition bases[] = {Base::first, Base::second, Base::third};
  for (std::size_t base = 0; base < std::size(bases); ++base) {
    const bool isOccupied = static_cast<bool>(
        field_->GetBattingTeam().GetPlayer(bases[base], TeamManager::Runner::Any));
    if (lamps.ShowsRunner(base) != isOccupied) {
      return false;
    }
  }
  return true;
}

void MatchSoak::CheckLamps() {
  const double now = engine::GetService<engine::FrameTime>().preciseTime;
  // During a play, and after the third out, the lamps show where the runners were when the play
  // began.
  if (!field_->IsInGame() || field_->IsBallInPlay() || DoLampsMatchBases()) {
    // Renewed in each frame that is right or excused, so the time measures one unbroken error.
    // Lamps that are wrong from 50.0 s on fail the test after 50.6 s.
    lampsCorrectTime_ = now;
  } else if (now - lampsCorrectTime_ > maxStealSeconds) {
    // This takes too long for a runner who is stealing a base.
    Fail("The lamps do not match the occupied bases.");
  }
}

// The runs stay readable after statistics_.FinishMatch, which only adds up the event counts. They
// are cleared when the next match starts, so CheckResult can still use them.
void MatchSoak::FinishMatch() {
  const int home = statistics_.GetRuns()[0];
  const int away = statistics_.GetRuns()[1];
  ++matches_;
  statistics_.FinishMatch();
  wins_ += home > away ? 1 : 0;
  draws_ += home == away ? 1 : 0;
  homeRuns_ += home;
  awayRuns_ += away;
  matchesWithTwoScorers_ += home > 0 && away > 0 ? 1 : 0;
  scorelessMatches_ += home + away == 0 ? 1 : 0;
  const double now = engine::GetService<engine::FrameTime>().preciseTime;
  playedSeconds_ += now - matchStart_;
  // The first match only sets the starting point. Without early ends, 20 matches give 19 rounds.
  if (lastMatchEnd_) {
    ++rounds_;
    roundSeconds_ += now - *lastMatchEnd_;
  }
  lastMatchEnd_ = now;
  totalPay_ += matchPay_;
  // Throws if the result is wrong, so it has to come before the summary.
  CheckResult();
  if (matches_ >= count_) {
    PrintSummary();
    engine::GetService<engine::ApplicationFacts>().quitRequested = true;
  }
}

void MatchSoak::CheckResult() {
  const int home = statistics_.GetRuns()[0];
  const int away = statistics_.GetRuns()[1];
  const bool hasWon = home > away;
  const bool hasDrawn = home == away;
  if (field_->HasWonLastGame() != hasWon || field_->HasDrawnLastGame() != hasDrawn) {
    Fail("The result is wrong.");
  }
  // A draw or defeat pays the plain value, and a win multiplies it. With a value of 200 and a
  // modifier of 1.5, a win should pay 300.
  const double pay =
      hasWon ? expectedPay_ * game_->tuning->GetGameGlobals()->gameWinModifier : expectedPay_;
  // Relative, because the pay can have very different sizes: 300 may be off by 0.3.
  const double tolerance = pay / 1000;
  if (std::abs(field_->GetLastResult().pay - pay) > tolerance) {
    Fail("The match has paid " + std::to_string(field_->GetLastResult().pay) + " for " +
         std::to_string(pay) + ".");
  }
}

// Needs at least one finished match, because it divides by their number. A single match has no
// round, so the divisor is raised to 1 and the interval prints as 0.
void MatchSoak::PrintSummary() const {
  std::printf(
      "%d matches of %.0f s, one every %.0f s: %.0f%% won, %.0f%% drawn, %.1f : %.1f runs, both "
      "teams "
      "score in %.0f%%, none in %.0f%%, paid %.2f times their value; a match has%s\n",
      matches_, playedSeconds_ / matches_, roundSeconds_ / std::max(rounds_, 1),
      100.0 * wins_ / matches_, 100.0 * draws_ / matches_, 1.0 * homeRuns_ / matches_,
      1.0 * awayRuns_ / matches_, 100.0 * matchesWithTwoScorers_ / matches_,
      100.0 * scorelessMatches_ / matches_, totalPay_ / matches_, statistics_.Describe().c_str());
}

// Sets the flags before it throws, because nothing after the throw would run. Needs field_ for the
// description, so it can't be used before Begin has found the field.
void MatchSoak::Fail(const std::string& what) {
  failed_ = true;
  engine::GetService<engine::ApplicationFacts>().quitRequested = true;
  throw engine::InvalidOperationError("Match " + std::to_string(matches_ + 1) + " at " +
                                      std::to_string(engine::GetService<engine::FrameTime>().time) +
                                      " s: " + what + "\n" + DescribeField(*field_));
}

}  // namespace Game::Soak
