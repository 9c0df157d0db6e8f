#include <algorithm>
#include <array>
#include <glm/geometric.hpp>

#include "engine/assets/authored_reader.h"
#include "engine/world/particle_system.h"
#include "game/club/cards.h"
#include "game/club/team_slots.h"
#include "game/idle/home_team.h"
#include "game/idle/match_switches.h"
#include "game/idle/opponents.h"
#include "game/match/ball.h"
#include "game/match/base_play.h"
#include "game/match/batting_line_up.h"
#include "game/match/home_team_manager.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"
#include "game/match/scoreboard.h"
#include "game/rules/player_index.h"
#include "tests/game/match/match_fixture.h"

namespace Game {
namespace PlayTests {

using namespace std::chrono_literals;

using PlayerReference = engine::Ref<Player>;

// Tests of single plays: pitches, hits, throws, runs and power-ups.
class PlayTest : public tests::MatchFixture {
 protected:
  // For movements that are over after a few frames.
  static constexpr double shortFrame = 1.0 / 60;

  // Starts a match and waits until the batter has hit a home run.
  void BeginWithHomeRun() {
    StartMatch();
    game_->matchSwitches->SetBatterHit100(true);
    game_->matchSwitches->SetBallChance0(true);
    game_->matchSwitches->SetBatterHomeRun(true);
    ASSERT_TRUE(RunUntil(30s, [this] { return field_->IsHomeRun(); }));
  }

  // Starts a match and waits until somebody holds the ball.
  void BeginWithBallInHand() {
    StartMatch();
    ASSERT_TRUE(RunUntil(5s, [this] { return field_->GetBall()->GetHolder(); }));
  }

  // Puts a member of the batting team on the base.
  void PlaceRunner(const PlayerReference& runner, BatterPosition base) {
    runner->movement.Teleport(field_->GetBase(base)->GetPosition());
    runner->running.SetHitBall(true);
    runner->running.RunTo(base);
  }

  // Ends the current match. Starts another one, in which this card plays for the opponent.
  PlayerReference RestartWithOpponent(PlayerIndex card) {
    Opponent opponent = game_->opponents->GetOpponent();
    // All cards must differ, so if the team already has this card, exchange the two.
    std::ranges::replace(opponent.cards, card, opponent.cards.front());
    opponent.cards.front() = card;
    game_->opponents->SetOpponent(opponent);
    field_->StartNewGame();
    WaitForMatch();
    const auto& players = field_->GetAwayTeam()->GetPlayers();
    const auto found = std::ranges::find(players, card, &Player::GetPlayerIndex);
    return found != players.end() ? *found : PlayerReference();
  }

  // Returns the runs of the opponent, who bats first.
  int GetRuns() const { return field_->GetAwayTeam()->GetScore(); }
};

TEST_F(PlayTest, WalksFillTheBasesAndThenScore) {
  StartMatch();
  // Play the next match without power-ups, so that nobody steals a base.
  for (const PlayerIndex card : engine::GetEnumerationValues<PlayerIndex>()) {
    game_->cards->GetPlayer(card)->powerUses = 0;
  }
  field_->StartNewGame();
  WaitForMatch();
  // All pitches miss the strike zone, so each batter is walked.
  game_->matchSwitches->SetBallChance100(true);
  const auto isOnBase = [this](BatterPosition base) {
    return static_cast<bool>(field_->GetBattingTeam().GetPlayer(base, TeamManager::Runner::HasHit));
  };
  ASSERT_TRUE(RunUntil(60s, [&] { return isOnBase(Base::first); }));
  EXPECT_EQ(GetRuns(), 0);
  ASSERT_TRUE(RunUntil(200s, [this] { return GetRuns() == 1; }));
  EXPECT_TRUE(isOnBase(Base::first));
  EXPECT_TRUE(isOnBase(Base::second));
  EXPECT_TRUE(isOnBase(Base::third));
}

TEST_F(PlayTest, BattersFollowTheBattingOrder) {
  StartMatch();
  // Each batter is walked, which makes room for the next one.
  game_->matchSwitches->SetBallChance100(true);
  const auto isAtBat = [this](int place) {
    const PlayerReference& batter = field_->GetCurrentBatter();
    return batter && batter->GetBattingLineUpPosition() == place;
  };
  EXPECT_TRUE(isAtBat(0));
  EXPECT_TRUE(RunUntil(80s, [&] { return isAtBat(1); }));
}

TEST_F(PlayTest, NextBaseIsTakenWhileARunnerIsThere) {
  StartMatch();
  const TeamManager& team = field_->GetBattingTeam();
  // The last two in the batting order are still far from the plate.
  const PlayerReference runner = team.GetPlayers()[7];
  PlaceRunner(runner, Base::first);
  EXPECT_TRUE(team.IsNextBaseEmpty(*runner));
  PlaceRunner(team.GetPlayers()[8], Base::second);
  EXPECT_FALSE(team.IsNextBaseEmpty(*runner));
}

TEST_F(PlayTest, ScoreboardLampsFollowAStolenBase) {
  StartMatch();
  constexpr PlayerIndex thiefCard = PlayerIndex::Player_T2_AllRounder_1;
  ASSERT_EQ(game_->cards->GetPlayer(thiefCard)->powerUp, PowerUp::StealBase1);
  const PlayerReference thief = RestartWithOpponent(thiefCard);
  ASSERT_TRUE(thief);
  // Take the runner out of the queue of batters.
  field_->GetAwayLineUp()->Reset();
  thief->running.RunTo(Base::first);
  field_->UpdateFieldScoreboard();
  // The opponent uses all its power-ups, so this runner steals second base. Without a hit, they
  // have no other reason to run.
  game_->matchSwitches->SetBatterHit0(true);
  ASSERT_TRUE(RunUntil(20s, [&] { return thief->running.GetPosition() == Base::second; }));
  const ScoreLamps& lamps = field_->GetScoreboard()->GetLamps();
  constexpr std::size_t firstLamp = 0;
  constexpr std::size_t secondLamp = 1;
  // The runner disappears, and reaches second base 0.4 seconds later.
  EXPECT_TRUE(lamps.ShowsRunner(firstLamp)) << "The lamps must wait until the runner arrives.";
  EXPECT_TRUE(RunUntil(
      0.6s, [&] { return lamps.ShowsRunner(secondLamp) && !lamps.ShowsRunner(firstLamp); }));
}

TEST_F(PlayTest, PlayPausesAfterTheThirdOut) {
  StartMatch();
  const std::vector<PlayerReference> players = field_->GetAwayTeam()->GetPlayers();
  for (std::size_t out = 0; out < 3; ++out) {
    players[out]->running.SetOut();
  }
  // Play pauses for three seconds, although everybody is in position.
  EXPECT_FALSE(RunUntil(2.9s, [this] { return !field_->IsPaused(); }));
  EXPECT_TRUE(RunUntil(1s, [this] { return field_->IsHomeTeamBatting(); }));
}

TEST_F(PlayTest, CatcherFinishesTheCatchAfterTheThirdOut) {
  StartMatch();
  // The next batter strikes out. The play is over while the third strike is still in the air.
  game_->matchSwitches->SetBatterHit0(true);
  game_->matchSwitches->SetBallChance0(true);
  const std::vector<PlayerReference> players = field_->GetAwayTeam()->GetPlayers();
  // Two of the others are out already.
  players[7]->running.SetOut();
  players[8]->running.SetOut();
  ASSERT_TRUE(RunUntil(60s, [this] { return field_->IsPaused(); }));
  EXPECT_TRUE(RunUntil(0.6s, [this] { return field_->GetBall()->GetHolder(); }));
}

TEST_F(PlayTest, ANewMatchCanStartDuringACatch) {
  StartMatch();
  // The batter misses the ball, so the catcher catches it.
  game_->matchSwitches->SetBatterHit0(true);
  const engine::Ref<Ball> ball = field_->GetBall();
  // While the ball glides into the glove, it is held but has no holder yet.
  ASSERT_TRUE(RunUntil(30s, [&] { return ball->IsHeld() && !ball->GetHolder(); }));
  field_->StartNewGame();
  WaitForMatch();
  EXPECT_TRUE(RunUntil(5s, [&] { return ball->GetHolder(); }));
}

TEST_F(PlayTest, RunnersAreSafeOnABase) {
  StartMatch();
  const PlayerReference runner = field_->GetAwayTeam()->GetPlayers()[8];
  // Take the runner out of the queue of batters.
  field_->GetAwayLineUp()->Reset();
  runner->running.RunTo(Base::first);
  ASSERT_TRUE(RunUntil(10s, [&] { return runner->IsTouchingBase(); }));
  EXPECT_FALSE(CheckForOut(*field_, FieldPosition::FirstBase));
  runner->running.RunTo(Base::second);
  ASSERT_TRUE(RunUntil(10s, [&] { return !runner->IsTouchingBase(); }));
  EXPECT_TRUE(CheckForOut(*field_, FieldPosition::SecondBase));
}

TEST_F(PlayTest, TheCatcherRunsToThePlateWithTheBallToStopARunner) {
  // Any hit will do, as long as it is fair.
  BeginWithHomeRun();
  const PlayerReference runner = field_->GetAwayTeam()->GetPlayers()[8];
  PlaceRunner(runner, Base::third);
  RunFrames(1, frameTime);
  runner->running.RunTo(Base::home);
  ASSERT_TRUE(RunUntil(2s, [&] { return !runner->IsTouchingBase(); }));
  // The catcher gets the ball in their place behind the plate, too far away to touch it.
  const PlayerReference catcher = field_->GetPlayer(FieldPosition::Catcher);
  catcher->movement.Teleport(catcher->GetBasePosition()->GetPosition());
  catcher->hands.GiveBall();
  // The runner needs longer than this to reach the plate.
  EXPECT_TRUE(RunUntil(0.8s, [&] { return runner->running.IsOut(); }));
}

TEST_F(PlayTest, HomeRunsScore) {
  BeginWithHomeRun();
  EXPECT_TRUE(RunUntil(20s, [this] { return GetRuns() == 1; }));
}

TEST_F(PlayTest, TheBallReturnsAfterAHomeRun) {
  BeginWithHomeRun();
  EXPECT_TRUE(RunUntil(25s, [this] { return field_->GetBall()->IsHeld(); }));
}

TEST_F(PlayTest, ThePitcherGetsANewBallAfterAFoul) {
  StartMatch();
  // The batter hits the first pitch foul.
  game_->matchSwitches->SetBatterHit100(true);
  game_->matchSwitches->SetBallChance0(true);
  game_->matchSwitches->SetBatterFould(true);
  const engine::Ref<Ball> ball = field_->GetBall();
  ASSERT_TRUE(RunUntil(30s, [this] { return field_->IsReplacingFoulBall(); }));
  ASSERT_TRUE(RunUntil(10s, [&] { return ball->GetHolder(); }));
  EXPECT_EQ(ball->GetHolder()->GetFieldPosition(), FieldPosition::Pitcher);
}

TEST_F(PlayTest, ThrowsReachTheirTarget) {
  BeginWithBallInHand();
  const engine::Ref<Ball> ball = field_->GetBall();
  const PlayerReference noReceiver;
  constexpr float tolerance = 0.4f;
  const glm::vec3 from(0, 2, 0);
  for (const glm::vec3 target : {glm::vec3(5, 1, 4), glm::vec3(-3, 1.5f, -5)}) {
    ball->Throw(from, target, noReceiver);
    EXPECT_TRUE(RunUntil(2s, [&] { return ball->InRange(target, tolerance); }));
  }
}

TEST_F(PlayTest, TheBallMovesSmoothlyFromHandToHand) {
  StartMatch();
  const engine::Ref<Ball> ball = field_->GetBall();
  const PlayerReference player = field_->GetPlayer(FieldPosition::Catcher);
  const engine::Ref<engine::Transform>& hand = player->GetThrowHand();
  ball->Hold(player, player->GetGloveHand());
  // A second call for the same hand must not make the ball jump.
  ball->Hold(player, hand);
  ball->Hold(player, hand);
  constexpr float tolerance = 0.05f;
  RunFrames(1, shortFrame);
  EXPECT_FALSE(ball->InRange(hand->GetPosition(), tolerance)) << "The ball must not jump.";
  RunSeconds(0.2, shortFrame);
  EXPECT_TRUE(ball->InRange(hand->GetPosition(), tolerance));
}

TEST_F(PlayTest, FieldersReachTheBallBeforePickingItUp) {
  BeginWithBallInHand();
  const engine::Ref<Ball> ball = field_->GetBall();
  const PlayerReference player = field_->GetPlayer(FieldPosition::LeftField);
  const glm::vec3 oneStepBack = field_->GetForward() * 0.9f;
  // The play is over, so the fielder wants to return to their position. The ball lies in the
  // opposite direction.
  player->movement.Teleport(player->GetPosition() + oneStepBack);
  const glm::vec3 ballPosition = player->GetPosition() + oneStepBack;
  ball->Drop();
  ball->GetTransform()->SetPosition(ballPosition);
  player->hands.PickupBall();
  ASSERT_TRUE(RunUntil(1s, [&] { return player->hands.HasBall(); }));
  constexpr float reach = 0.5f;
  EXPECT_LT(glm::distance(player->GetPosition(), ballPosition), reach);
}

TEST_F(PlayTest, CatchesTakeEquallyLongAtAnyFrameRate) {
  StartMatch();
  const engine::Ref<Ball> ball = field_->GetBall();
  const PlayerReference catcher = field_->GetPlayer(FieldPosition::Catcher);
  for (const double framesPerSecond : {30, 60, 144}) {
    const double frame = 1 / framesPerSecond;
    // The catcher can only catch again after somebody has held the ball for a frame.
    ball->Hold(catcher, catcher->GetGloveHand());
    RunFrames(1, frame);
    ball->Drop();
    ball->GetTransform()->SetPosition(catcher->GetGloveHand()->GetPosition() +
                                      glm::vec3(0.9f, 0, 0));
    ASSERT_TRUE(catcher->hands.CatchBall());
    double seconds = 0;
    for (; !catcher->hands.HasBall() && seconds < 1; seconds += frame) {
      RunFrames(1, frame);
    }
    // The ball needs 0.18 seconds to the glove. The catch ends in the next frame, which is up to
    // 0.03 seconds later.
    EXPECT_NEAR(seconds, 0.19, 0.025) << framesPerSecond << " frames per second";
  }
}

// Looks at the ball once per frame, as the fielders do.
class BallObserver final : public engine::Component {
 public:
  ENGINE_BASES(BallObserver, engine::Component);

  void OnFrame() override { hasSeenBallOnGround |= ball && ball->IsOnFloor(); }

  engine::Ref<Ball> ball;
  bool hasSeenBallOnGround = false;
};

TEST_F(PlayTest, EachBounceLastsForAtLeastOneFrame) {
  StartMatch();
  const auto observer = engine::GetService<engine::Scenes>()
                            .CreateObject("BallObserver")
                            ->AddComponent<BallObserver>();
  observer->ball = field_->GetBall();
  const PlayerReference noReceiver;
  observer->ball->Throw({0, 2, 0}, {3, 0, 3}, noReceiver);
  // The ball touches the ground for less time than one of these frames takes.
  constexpr double longFrame = 0.1;
  ASSERT_TRUE(
      GameTimeFixture::RunUntil(3, longFrame, [&] { return observer->ball->HasBounced(); }));
  EXPECT_TRUE(observer->hasSeenBallOnGround);
}

TEST_F(PlayTest, ABallThatNobodyCanReachIsReturned) {
  StartMatch();
  const engine::Ref<Ball> ball = field_->GetBall();
  // Fielders only run for the ball after a hit.
  ASSERT_TRUE(RunUntil(120s, [&] { return ball->HasBeenHit() && field_->GetLastBatter(); }));
  // The ball is stuck high above the place of a fielder.
  const glm::vec3 fielder = field_->GetFieldPosition(FieldPosition::LeftField)->GetPosition();
  ball->Drop();
  ball->Stop();
  ball->GetTransform()->SetPosition(fielder + glm::vec3(0, 5, 0));
  EXPECT_TRUE(field_->GetFieldingTeam().IsBallInZones());
  EXPECT_TRUE(RunUntil(60s, [&] { return ball->IsHeld(); }));
}

TEST_F(PlayTest, AFireballBurnsUntilItLands) {
  StartMatch();
  const engine::Ref<Ball> ball = field_->GetBall();
  const auto flames = ball->GetSceneObject()->GetComponentInChildren<engine::ParticleSystem>();
  ASSERT_TRUE(flames);
  const PlayerReference noReceiver;
  ball->Throw({0, 2, 0}, {5, 0, 5}, noReceiver);
  RunSeconds(0.1, shortFrame);
  EXPECT_TRUE(flames->GetParticles().empty()) << "An ordinary ball must not burn.";
  ball->SetOnFire(true);
  RunSeconds(0.2, shortFrame);
  EXPECT_FALSE(flames->GetParticles().empty());
  ASSERT_TRUE(RunUntil(3s, [&] { return ball->IsOnFloor(); }));
  // Wait until the last flames have disappeared.
  RunSeconds(0.6, shortFrame);
  EXPECT_TRUE(flames->GetParticles().empty());
}

TEST_F(PlayTest, OpponentsKeepTheirSkillsWhenPowerUpsEnd) {
  StartMatch();
  TeamManager& team = *field_->GetAwayTeam();
  const auto getThrowScatter = [&team] {
    std::vector<float> values;
    for (const PlayerReference& player : team.GetPlayers()) {
      values.push_back(player->stats.GetThrowing());
    }
    return values;
  };
  // These levels differ from the ones that the opponents' cards start with.
  for (const PlayerReference& player : team.GetPlayers()) {
    player->stats.SetSkillLevels({9, 9, 9, 9, 9, 9});
  }
  const std::vector<float> before = getThrowScatter();
  constexpr float bonus = 1;
  constexpr float noBonus = 0;
  team.SetTeamPowerup(Skill::Player_Skill_Fielding_01, bonus);
  EXPECT_NE(getThrowScatter(), before);
  team.SetTeamPowerup(Skill::Player_Skill_Fielding_01, noBonus);
  EXPECT_EQ(getThrowScatter(), before);
}

// Members of the home team show stars while a power-up makes them better. The opponent has no
// power-ups.
class StarsTest : public PlayTest {
 protected:
  // Starts a match in which the home team fields.
  void BeginFielding() {
    StartMatch();
    using enum PlayerIndex;
    Opponent opponent = game_->opponents->GetOpponent();
    opponent.cards = {Player_T1_AllRounder_1,     Player_T1_AllRounder_2, Player_T1_Fielder_1,
                      Player_T1_Fielder_2,        Player_T1_Catcher_1,    Player_T1_PowerHitter_1,
                      Player_T1_AccurateHitter_1, Player_T1_Pitcher_1,    Player_T2_AllRounder_3};
    game_->opponents->SetOpponent(opponent);
    for (const PlayerIndex card : opponent.cards) {
      game_->cards->GetPlayer(card)->powerUp = PowerUp::Null;
    }
    for (int place = 0; const auto& [card, position] : team) {
      game_->cards->UnlockPlayer(card);
      game_->cards->GetPlayer(card)->powerUses = 1;
      game_->teamSlots->SetPlayerInTeam(card, place);
      game_->homeTeam->SetPlayerFieldingPosition(card, position);
      game_->homeTeam->SetPlayerBattingPosition(card, place);
      ++place;
    }
    // No card has this power-up now, but cards of a later version may.
    game_->cards->GetPlayer(Player_T3_AccurateHitter_1)->powerUp = PowerUp::Bunt1;
    field_->StartNewGame();
    ASSERT_TRUE(RunUntil(40s, [this] { return IsBatterReady(); }));
  }

  // Starts a match in which the home team bats. All batters are walked.
  void BeginBatting() {
    BeginFielding();
    game_->matchSwitches->SetBallChance100(true);
    field_->UpdateBattingPosition();
    LetHomeTeamBat();
    ASSERT_TRUE(RunUntil(40s, [this] { return IsBatterReady(); }));
  }

  void WaitForNextBatter() {
    const PlayerReference former = field_->GetCurrentBatter();
    ASSERT_TRUE(
        RunUntil(60s, [&] { return IsBatterReady() && field_->GetCurrentBatter() != former; }));
  }

  bool IsBatterReady() const { return IsPlaying() && field_->GetCurrentBatter(); }

  void Use(PowerUp powerUp) {
    for (const PlayerReference& player : field_->GetHomeTeam()->GetPlayers()) {
      if (player->powerUp.GetPowerUp() == powerUp) {
        player->powerUp.ActivatePowerUp();
      }
    }
  }

  static engine::Ref<engine::ParticleSystem> GetStars(const PlayerReference& player) {
    return engine::FindDescendant(*player->GetSceneObject(), "Model/Aura")
        ->GetComponent<engine::ParticleSystem>();
  }

  // Gives the stars time to appear or disappear. Returns how many members of both teams have them.
  std::ptrdiff_t WaitAndCountStars() {
    RunSeconds(0.2);
    return std::ranges::count_if(
        engine::GetService<engine::Scenes>().FindComponents<Player>(),
        [](const PlayerReference& player) { return GetStars(player)->IsActiveAndEnabled(); });
  }

  // The home team, in batting order.
  static constexpr std::array<std::pair<PlayerIndex, FieldPosition>, 9> team{
      {{PlayerIndex::Player_T2_AccurateHitter_1, FieldPosition::FirstBase},
       {PlayerIndex::Player_T3_AccurateHitter_1, FieldPosition::SecondBase},
       {PlayerIndex::Player_T2_PowerHitter_1, FieldPosition::ThirdBase},
       {PlayerIndex::Player_T2_Fielder_1, FieldPosition::ShortStop},
       {PlayerIndex::Player_T4_AllRounder_1, FieldPosition::LeftField},
       {PlayerIndex::Player_T2_Catcher_1, FieldPosition::Catcher},
       {PlayerIndex::Player_T3_Fielder_1, FieldPosition::CentreField},
       {PlayerIndex::Player_T4_Pitcher_1, FieldPosition::Pitcher},
       {PlayerIndex::Player_T2_Fielder_2, FieldPosition::RightField}}};
};

TEST_F(StarsTest, APowerUpShowsStarsOnItsUser) {
  BeginFielding();
  EXPECT_EQ(WaitAndCountStars(), 0);
  Use(PowerUp::Pitching1);
  EXPECT_EQ(WaitAndCountStars(), 1);
}

TEST_F(StarsTest, ATeamPowerUpShowsStarsOnEverybody) {
  BeginFielding();
  Use(PowerUp::Catching1);
  EXPECT_EQ(WaitAndCountStars(), TeamManager::TeamCount);
}

TEST_F(StarsTest, APitchersOwnPowerUpChangesTheColourOfTheirStars) {
  BeginFielding();
  const auto getColour = [this](FieldPosition position) {
    return GetStars(field_->GetPlayer(position))->startColour;
  };
  // Catching1 makes the whole team better, so everybody has the same stars.
  Use(PowerUp::Catching1);
  EXPECT_EQ(WaitAndCountStars(), TeamManager::TeamCount);
  EXPECT_EQ(getColour(FieldPosition::Pitcher), getColour(FieldPosition::Catcher));
  Use(PowerUp::Pitching1);
  EXPECT_EQ(WaitAndCountStars(), TeamManager::TeamCount);
  EXPECT_NE(getColour(FieldPosition::Pitcher), getColour(FieldPosition::Catcher));
}

TEST_F(StarsTest, PowerUpsEndWhenTheTeamsChangeSides) {
  BeginFielding();
  Use(PowerUp::Catching1);
  EXPECT_EQ(WaitAndCountStars(), TeamManager::TeamCount);
  LetHomeTeamBat();
  EXPECT_EQ(WaitAndCountStars(), 0);
}

TEST_F(StarsTest, PowerUpsEndWithANewMatch) {
  BeginFielding();
  Use(PowerUp::Catching1);
  EXPECT_EQ(WaitAndCountStars(), TeamManager::TeamCount);
  field_->StartNewGame();
  EXPECT_EQ(WaitAndCountStars(), 0);
}

TEST_F(StarsTest, ABattersPowerUpEndsWithTheNextBatter) {
  BeginBatting();
  // Fireball1 belongs to the first batter of the team, and Bunt1 to the second one.
  ASSERT_EQ(field_->GetCurrentBatter()->GetPlayerIndex(), team.front().first);
  Use(PowerUp::Fireball1);
  EXPECT_EQ(WaitAndCountStars(), 1);
  WaitForNextBatter();
  EXPECT_EQ(WaitAndCountStars(), 0);
  Use(PowerUp::Bunt1);
  EXPECT_EQ(WaitAndCountStars(), 1);
}

TEST_F(StarsTest, ABatterCanUseTheirPowerUpOnce) {
  BeginBatting();
  const PlayerReference batter = field_->GetCurrentBatter();
  Use(PowerUp::Fireball1);
  EXPECT_EQ(WaitAndCountStars(), 1);
  WaitForNextBatter();
  // Send the first batter to the plate again.
  field_->SetCurrentBatter(batter);
  Use(PowerUp::Fireball1);
  EXPECT_EQ(WaitAndCountStars(), 0);
}

}  // namespace PlayTests
}  // namespace Game
