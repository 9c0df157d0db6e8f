#include <algorithm>
#include <array>
#include <cmath>
#include <glm/geometric.hpp>
#include <set>

#include "engine/assets/authored_reader.h"
#include "engine/pictures/material.h"
#include "engine/text/text.h"
#include "engine/type/json.h"
#include "engine/world/particle_system.h"
#include "engine/world/renderer.h"
#include "game/club/cards.h"
#include "game/club/league.h"
#include "game/club/team_slots.h"
#include "game/economy/ticket_price.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/boosts.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/home_team.h"
#include "game/idle/match_switches.h"
#include "game/idle/opponents.h"
#include "game/idle/pending_rewards.h"
#include "game/idle/played_matches.h"
#include "game/match/ball.h"
#include "game/match/base_play.h"
#include "game/match/batting_line_up.h"
#include "game/match/exit_controller.h"
#include "game/match/home_team_manager.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"
#include "game/match/random_opponent.h"
#include "game/match/scoreboard.h"
#include "game/rules/player_index.h"
#include "tests/game/match/match_fixture.h"

namespace Game {
namespace MatchTests {

class MatchTest : public tests::MatchFixture {
 protected:
  // Starts a match and waits until the batter has hit a home run.
  void BeginWithHomeRun() {
    StartMatch();
    game_->matchSwitches->SetBatterHit100(true);
    game_->matchSwitches->SetBallChance0(true);
    game_->matchSwitches->SetBatterHomeRun(true);
    ASSERT_TRUE(RunUntil(30, [this] { return field_->IsHomeRun(); }));
  }
};

TEST_F(MatchTest, DrawsPayNoBonusAndKeepTheOpponent) {
  StartMatch();
  game_->matchSwitches->SetBatterHit0(true);
  game_->matchSwitches->SetBallChance0(true);
  const auto opponents = field_->GetAwayTeam()->GetPlayers();
  const double money = game_->wallet->GetCurrency();
  ASSERT_TRUE(RunUntil(400, [this] { return !field_->IsInGame(); }));
  EXPECT_TRUE(field_->HasDrawnLastGame());
  // The stadium has 400 seats, and a draw pays no bonus.
  EXPECT_DOUBLE_EQ(field_->GetLastGamePay(), game_->ticketPrice->GetGameValue() * 400);
  EXPECT_DOUBLE_EQ(game_->wallet->GetCurrency(), money + field_->GetLastGamePay());
  ASSERT_TRUE(RunUntil(90, [this] { return field_->IsInGame(); }));
  EXPECT_EQ(field_->GetAwayTeam()->GetPlayers(), opponents);
  EXPECT_EQ(opponents.front()->batting.GetStrikes(), 0)
      << "A new match must start without strikes.";
  EXPECT_EQ(game_->playedMatches->GetMatchCount(), 1);
}

TEST_F(MatchTest, WalksFillTheBasesAndThenScore) {
  StartMatch();
  game_->matchSwitches->SetBallChance100(true);
  const auto isOnBase = [this](BatterPosition position) {
    return static_cast<bool>(
        field_->GetBattingTeam().GetPlayer(position, TeamManager::Runner::HasHit));
  };
  const auto isAtBat = [this](int place) {
    const engine::Ref<Player> batter = field_->GetCurrentBatter();
    return batter && batter->GetBattingLineUpPosition() == place;
  };
  EXPECT_TRUE(isAtBat(0));
  ASSERT_TRUE(RunUntil(60, [&] { return isOnBase(BatterPosition::SecondBase); }));
  EXPECT_TRUE(RunUntil(20, [&] { return isAtBat(1); }));
  EXPECT_EQ(field_->GetAwayTeam()->GetScore(), 0);
  ASSERT_TRUE(RunUntil(200, [this] { return field_->GetAwayTeam()->GetScore() == 1; }));
  EXPECT_TRUE(isOnBase(BatterPosition::SecondBase) && isOnBase(BatterPosition::ThirdBase) &&
              isOnBase(BatterPosition::FourthBase));
  // A runner cannot steal a base that is taken.
  const TeamManager& batting = field_->GetBattingTeam();
  EXPECT_FALSE(batting.IsNextBaseEmpty(
      *batting.GetPlayer(BatterPosition::SecondBase, TeamManager::Runner::HasHit)));
}

TEST_F(MatchTest, ScoreboardLampsFollowAStolenBase) {
  StartMatch();
  const auto steals = [this](PlayerIndex card) {
    return game_->cards->GetPlayer(card)->powerUp == PowerUp::StealBase1;
  };
  Opponent opponent = game_->opponents->GetOpponent();
  if (std::ranges::none_of(opponent.cards, steals)) {
    opponent.cards.front() = PlayerIndex::Player_T3_Event_Reaper;
  }
  game_->opponents->SetOpponent(opponent);
  field_->StartNewGame();
  ASSERT_TRUE(RunUntil(40, [this] { return field_->IsInGame() && !field_->IsPaused(); }));
  const auto& players = field_->GetAwayTeam()->GetPlayers();
  const auto found = std::ranges::find_if(
      players, [&](const auto& player) { return steals(player->GetPlayerIndex()); });
  ASSERT_NE(found, players.end());
  const engine::Ref<Player> thief = *found;
  field_->GetAwayLineUp()->Reset();
  thief->running.RunTo(BatterPosition::SecondBase);
  field_->UpdateFieldScoreboard();
  // The opponent uses all its power-ups, so this runner steals second base.
  ASSERT_TRUE(
      RunUntil(20, [&] { return thief->running.GetPosition() == BatterPosition::ThirdBase; }));
  const ScoreLamps& lamps = field_->GetScoreboard()->GetLamps();
  EXPECT_TRUE(lamps.ShowsRunner(0));
  EXPECT_TRUE(RunUntil(0.6, [&] { return lamps.ShowsRunner(1) && !lamps.ShowsRunner(0); }));
}

TEST_F(MatchTest, SwitchingOpponentsPaysTheAbortedMatch) {
  StartMatch();
  game_->matchSwitches->SetBatterHit0(true);
  RunUntil(20, [] { return false; });
  const int matches = game_->playedMatches->GetMatchCount();
  const double money = game_->wallet->GetCurrency();
  const double promised = game_->wallet->GetDeferredCurrency();
  EXPECT_GT(promised, 0);
  const std::vector<engine::Ref<Player>> former = field_->GetAwayTeam()->GetPlayers();
  // At this rating, the opponent's power is lower than the sum of its cards' initial skill levels,
  // so the game has to lower these levels.
  constexpr int rating = 100;
  game_->league->SetELORating(rating);
  game_->opponents->SetFoundOpponent(CreateRandomOpponent(*game_));
  const Opponent found = *game_->opponents->GetFoundOpponent();
  game_->opponents->UseFoundOpponent();
  field_->GetAwayTeam()->AddScore();
  field_->StartNewGame();
  EXPECT_FALSE(field_->IsInGame());
  EXPECT_LT(game_->league->GetELORating(), rating);
  ASSERT_TRUE(RunUntil(40, [this] { return field_->IsInGame() && !field_->IsPaused(); }));
  std::set<PlayerIndex> cards;
  for (const engine::Ref<Player>& player : field_->GetAwayTeam()->GetPlayers()) {
    cards.insert(player->GetPlayerIndex());
  }
  EXPECT_EQ(cards, std::set<PlayerIndex>(found.cards.begin(), found.cards.end()));
  EXPECT_EQ(field_->GetAwayTeam()->CurrentTeamSkillLevel(), found.power);
  EXPECT_TRUE(
      std::ranges::none_of(former, [](const auto& player) { return static_cast<bool>(player); }));
  EXPECT_EQ(game_->playedMatches->GetMatchCount(), matches);
  EXPECT_EQ(game_->wallet->GetCurrency(), money + promised);
}

TEST_F(MatchTest, OpponentsHaveNoCardsOfTheHomeTeam) {
  StartMatch();
  const std::vector<PlayerIndex> former = game_->opponents->GetOpponent().cards;
  game_->cards->UnlockPlayer(former.front());
  game_->teamSlots->SetPlayerInTeam(former.front(), 0);
  // After a draw, the same opponent comes back.
  field_->ChangeTeams();
  ASSERT_TRUE(RunUntil(10, [this] { return field_->IsHomeTeamBatting(); }));
  field_->ChangeTeams();
  ASSERT_TRUE(RunUntil(10, [this] { return !field_->IsInGame(); }));
  ASSERT_TRUE(RunUntil(60, [this] { return field_->IsInGame(); }));
  std::set<PlayerIndex> cards;
  for (const engine::Ref<Player>& player : field_->GetAwayTeam()->GetPlayers()) {
    cards.insert(player->GetPlayerIndex());
  }
  EXPECT_FALSE(cards.contains(former.front()));
  // The rest of the opponent's team stays the same.
  EXPECT_TRUE(std::all_of(former.begin() + 1, former.end(),
                          [&cards](PlayerIndex card) { return cards.contains(card); }));
}

TEST_F(MatchTest, OpponentAvoidsTheHomeTeamsUniform) {
  StartMatch();
  const TeamManager& home = *field_->GetHomeTeam();
  const TeamManager& away = *field_->GetAwayTeam();
  const TeamColours chosen = away.GetTeamColours();
  game_->customisation->SetCustomUniform(static_cast<int>(chosen));
  EXPECT_NE(home.GetTeamColours(), chosen) << "No team may change its uniform during a match.";
  // After a draw, the same opponent comes back.
  field_->ChangeTeams();
  ASSERT_TRUE(RunUntil(10, [this] { return field_->IsHomeTeamBatting(); }));
  field_->ChangeTeams();
  ASSERT_TRUE(RunUntil(10, [this] { return !field_->IsInGame(); }));
  ASSERT_TRUE(RunUntil(60, [this] { return field_->IsInGame(); }));
  const auto getUniformColour = [](const TeamManager& team) {
    return team.GetPlayers().front()->outfit.uniformChanges.front()->GetMaterial()->GetColour();
  };
  const auto getColour = [this](TeamColours team) {
    return field_->GetPlayerTemplates().GetTeamMaterial(team, PlayerGender::Male1)->GetColour();
  };
  EXPECT_EQ(getUniformColour(home), getColour(chosen));
  EXPECT_NE(getUniformColour(away), getColour(chosen));

  // All uniforms must differ clearly, otherwise changing to another one would not help.
  const auto& teams = engine::GetEnumerationTable<TeamColours>().GetValues();
  for (const std::int64_t one : teams) {
    for (const std::int64_t other : teams) {
      const engine::Colour first = getColour(static_cast<TeamColours>(one));
      const engine::Colour second = getColour(static_cast<TeamColours>(other));
      EXPECT_TRUE(one == other || std::hypot(first.red - second.red, first.green - second.green,
                                             first.blue - second.blue) > 0.25f)
          << one << " and " << other;
    }
  }
}

TEST_F(MatchTest, SettledMatchesPayButCostNoLeaguePoints) {
  StartMatch();
  const int matches = game_->playedMatches->GetMatchCount();
  const int rating = game_->league->GetELORating();
  const double money = game_->wallet->GetCurrency();
  const double value = field_->GetTotalGameValue();
  game_->boosts->ActivateRVPowerup({.type = RewardedVideoType::EarningsBoostMatch, .multiplier = 2},
                                   0);
  EXPECT_EQ(field_->GetTotalGameValue(), 2 * value);
  game_->pendingRewards->SetGiveExtraSkillPoint(true);
  field_->GetAwayTeam()->AddScore();
  field_->SettleMatch();
  EXPECT_FALSE(game_->pendingRewards->GetGiveExtraSkillPoint())
      << "The extra skill point must be given only once.";
  EXPECT_EQ(game_->playedMatches->GetMatchCount(), matches + 1);
  EXPECT_EQ(game_->wallet->GetCurrency(), money + field_->GetTotalGameValue());
  EXPECT_EQ(game_->league->GetELORating(), rating);

  // Between two matches there is nothing to pay.
  field_->StartNewGame();
  field_->SettleMatch();
  EXPECT_EQ(game_->playedMatches->GetMatchCount(), matches + 1);
}

TEST_F(MatchTest, MatchesContinueAfterARestartWhileTeamsLeave) {
  StartMatch();
  const auto playToItsEnd = [this] {
    field_->ChangeTeams();
    ASSERT_TRUE(RunUntil(10, [this] { return field_->IsHomeTeamBatting(); }));
    field_->ChangeTeams();
    ASSERT_TRUE(RunUntil(10, [this] { return !field_->IsInGame(); }));
  };
  playToItsEnd();
  // Wait until somebody has just reached the exit.
  const glm::vec3 exit = field_->GetExit()->GetTransform()->GetPosition();
  ASSERT_TRUE(RunUntil(20, [&] {
    const auto& players = field_->GetHomeTeam()->GetPlayers();
    return std::any_of(players.begin(), players.end(), [&](const engine::Ref<Player>& player) {
      return glm::distance(player->GetPosition(), exit) <= 1;
    });
  }));
  field_->StartNewGame();
  ASSERT_TRUE(RunUntil(40, [this] { return field_->IsInGame(); }));
  const std::vector<PlayerIndex> beaten = game_->opponents->GetOpponent().cards;
  field_->GetHomeTeam()->AddScore();
  playToItsEnd();
  EXPECT_NE(game_->opponents->GetOpponent().cards, beaten);
  EXPECT_TRUE(RunUntil(60, [this] { return field_->IsInGame(); }));
}

TEST_F(MatchTest, TeamsEnterTheFieldSideBySide) {
  application_.Start("First");
  ASSERT_TRUE(RunUntil(90, [this] {
    field_ = engine::GetService<engine::Scenes>().FindComponent<FieldManager>();
    return field_ && field_->GetAwayTeam() && !field_->GetAwayTeam()->GetPlayers().empty();
  }));
  EXPECT_GT(glm::distance(field_->GetHomeTeam()->GetPlayers().front()->GetPosition(),
                          field_->GetAwayTeam()->GetPlayers().front()->GetPosition()),
            0.6f);
}

TEST_F(MatchTest, ChangingStadiumsBringsANewTeam) {
  StartMatch();
  game_->ticketPrice->SetOpponentPower(900);
  game_->opponents->SetFoundOpponent(CreateRandomOpponent(*game_));
  game_->homeTeam->SetHomeTeamName("Larks");
  // Play up to the seconds between the last out and the end of the match.
  field_->ChangeTeams();
  ASSERT_TRUE(RunUntil(10, [this] { return field_->IsHomeTeamBatting(); }));
  field_->ChangeTeams();
  const int matches = game_->playedMatches->GetMatchCount();
  game_->worlds->SelectWorld(1);
  EXPECT_FALSE(game_->opponents->GetFoundOpponent());
  EXPECT_EQ(game_->homeTeam->GetHomeTeamName(), "Larks");

  // A new card joins the team before the team has come onto the field.
  const PlayerIndex card = PlayerIndex::Player_T4_Pitcher_1;
  game_->cards->UnlockPlayer(card);
  game_->teamSlots->SetPlayerInTeam(card, 3);
  EXPECT_EQ(static_cast<int>(game_->homeTeam->GetPlayerFieldingPosition(card)), -1);
  ASSERT_TRUE(RunUntil(40, [this] { return field_->IsInGame() && !field_->IsPaused(); }));
  EXPECT_EQ(game_->playedMatches->GetMatchCount(), matches)
      << "The interrupted match must not count for any stadium.";
  field_->GetHomeTeam()->UpdateFielderPositions();
  const PlayerIndex pitcher = field_->GetHomeTeam()->GetPlayerAtField(FieldPosition::Pitcher);
  EXPECT_EQ(game_->cards->GetPlayer(pitcher)->playerArchetype, PlayerArchetype::Pitcher);
  EXPECT_LT(field_->GetAwayTeam()->CurrentTeamSkillLevel(), 400);
  const engine::Ref<Ball> ball = field_->GetBall();
  EXPECT_TRUE(RunUntil(60, [&] { return ball->HasBeenPitched(); }));
}

TEST_F(MatchTest, PlayPausesAfterTheThirdOut) {
  StartMatch();
  const std::vector<engine::Ref<Player>> players = field_->GetAwayTeam()->GetPlayers();
  for (const engine::Ref<Player>& player : {players[0], players[1], players[2]}) {
    player->running.SetOut();
  }
  // Play pauses for three seconds, although everybody is in position.
  EXPECT_FALSE(RunUntil(2.9, [this] { return !field_->IsPaused(); }));
  EXPECT_TRUE(RunUntil(1, [this] { return field_->IsHomeTeamBatting(); }));
}

TEST_F(MatchTest, CatcherFinishesTheCatchAfterTheThirdOut) {
  StartMatch();
  game_->matchSwitches->SetBatterHit0(true);
  game_->matchSwitches->SetBallChance0(true);
  const std::vector<engine::Ref<Player>> players = field_->GetAwayTeam()->GetPlayers();
  players[7]->running.SetOut();
  players[8]->running.SetOut();
  ASSERT_TRUE(RunUntil(60, [this] { return field_->IsPaused(); }));
  EXPECT_TRUE(RunUntil(0.6, [this] { return field_->GetBall()->GetHolder(); }));
}

TEST_F(MatchTest, NewMatchCanStartDuringACatch) {
  StartMatch();
  game_->matchSwitches->SetBatterHit0(true);
  const engine::Ref<Ball> ball = field_->GetBall();
  ASSERT_TRUE(RunUntil(30, [&] { return ball->IsHeld() && !ball->GetHolder(); }));
  field_->StartNewGame();
  ASSERT_TRUE(RunUntil(40, [this] { return field_->IsInGame() && !field_->IsPaused(); }));
  EXPECT_TRUE(RunUntil(5, [&] { return static_cast<bool>(ball->GetHolder()); }));
}

TEST_F(MatchTest, RunsWithTwoOutsNeedASafeBatter) {
  StartMatch();
  game_->matchSwitches->SetBatterHit0(true);
  field_->GetAwayLineUp()->Reset();
  const std::vector<engine::Ref<Player>> players = field_->GetAwayTeam()->GetPlayers();
  players[7]->running.SetOut();
  players[8]->running.SetOut();
  const auto run = [this](const engine::Ref<Player>& hitter, const engine::Ref<Player>& runner) {
    field_->SetLastBatter(hitter);
    hitter->running.SetHitBall(true);
    hitter->running.RunTo(BatterPosition::SecondBase);
    runner->running.SetHitBall(true);
    runner->movement.Teleport(field_->GetBase(BatterPosition::FirstBase)->GetPosition());
    runner->running.RunTo(BatterPosition::FirstBase);
  };
  const auto hasScored = [this](int runs) { return field_->GetAwayTeam()->GetScore() == runs; };
  run(players[1], players[2]);
  EXPECT_FALSE(RunUntil(0.5, [&] { return hasScored(1); }));
  EXPECT_TRUE(RunUntil(10, [&] { return hasScored(1); }));
  EXPECT_TRUE(players[1]->IsTouchingBase());
  EXPECT_FALSE(CheckForOut(*field_, FieldPosition::FirstBase))
      << "A runner on a base must be safe.";
  run(players[3], players[4]);
  EXPECT_FALSE(RunUntil(0.5, [&] { return hasScored(2); }));
  players[3]->running.SetOut();
  EXPECT_FALSE(RunUntil(4, [&] { return hasScored(2); }));
}

TEST_F(MatchTest, HomeRunsScoreAndTheBallReturns) {
  BeginWithHomeRun();
  EXPECT_TRUE(RunUntil(20, [this] { return field_->GetAwayTeam()->GetScore() == 1; }));
  EXPECT_TRUE(RunUntil(5, [this] { return field_->GetBall()->IsHeld(); }));
}

TEST_F(MatchTest, HomeRunEndsDespiteAStationaryRunner) {
  BeginWithHomeRun();
  const engine::Ref<Player> hitter = field_->GetLastBatter();
  const engine::Ref<Player> runner = field_->GetAwayTeam()->GetPlayers()[8];
  ASSERT_NE(hitter, runner);
  runner->movement.Teleport(field_->GetBase(BatterPosition::SecondBase)->GetPosition());
  runner->running.SetHitBall(true);
  runner->running.RunTo(BatterPosition::SecondBase);
  // With the hitter out, nobody behind the runner forces them to leave the base.
  hitter->running.SetOut();
  EXPECT_TRUE(RunUntil(15, [this] { return field_->GetBall()->IsHeld(); }));
  EXPECT_EQ(runner->running.GetPosition(), BatterPosition::SecondBase);
}

TEST_F(MatchTest, CatcherThrowsANewBallAfterAFoul) {
  StartMatch();
  game_->matchSwitches->SetBatterHit100(true);
  game_->matchSwitches->SetBallChance0(true);
  game_->matchSwitches->SetBatterFould(true);
  const engine::Ref<Ball> ball = field_->GetBall();
  ASSERT_TRUE(RunUntil(30, [this] { return field_->IsReplacingFoulBall(); }));
  ASSERT_TRUE(RunUntil(10, [&] { return static_cast<bool>(ball->GetHolder()); }));
  EXPECT_EQ(ball->GetHolder()->GetFieldPosition(), FieldPosition::Catcher);
  EXPECT_TRUE(
      RunUntil(5, [&] { return ball->GetHolder() == field_->GetPlayer(FieldPosition::Pitcher); }));
}

TEST_F(MatchTest, ThrowsReachTheirTarget) {
  StartMatch();
  const engine::Ref<Ball> ball = field_->GetBall();
  ASSERT_TRUE(RunUntil(5, [&] { return static_cast<bool>(ball->GetHolder()); }));
  const glm::vec3 from(0, 2, 0);
  for (const glm::vec3 to : {glm::vec3(5, 1, 4), glm::vec3(-3, 1.5f, -5)}) {
    ball->Throw(from, to, {});
    EXPECT_TRUE(RunUntil(2, [&] { return ball->InRange(to, 0.4f); }));
  }
}

TEST_F(MatchTest, TheBallMovesSmoothlyFromHandToHand) {
  StartMatch();
  const engine::Ref<Ball> ball = field_->GetBall();
  const engine::Ref<Player> player = field_->GetPlayer(FieldPosition::Catcher);
  const engine::Ref<engine::Transform>& hand = player->GetThrowHand();
  ball->Hold(player, player->GetGloveHand());
  // A second call for the same hand must not make the ball jump.
  ball->Hold(player, hand);
  ball->Hold(player, hand);
  RunFrames(1, 1.0 / 60);
  EXPECT_FALSE(ball->InRange(hand->GetPosition(), 0.05f));
  RunSeconds(0.2, 1.0 / 60);
  EXPECT_TRUE(ball->InRange(hand->GetPosition(), 0.05f));
}

TEST_F(MatchTest, FieldersReachTheBallBeforePickingItUp) {
  StartMatch();
  const engine::Ref<Ball> ball = field_->GetBall();
  ASSERT_TRUE(RunUntil(5, [&] { return static_cast<bool>(ball->GetHolder()); }));
  const engine::Ref<Player> player = field_->GetPlayer(FieldPosition::LeftField);
  const glm::vec3 away = field_->GetForward() * 0.9f;
  // The play is over, so the fielder wants to return to their position. The ball lies in the
  // opposite direction.
  player->movement.Teleport(player->GetPosition() + away);
  const glm::vec3 place = player->GetPosition() + away;
  ball->Drop();
  ball->GetTransform()->SetPosition(place);
  player->hands.PickupBall();
  ASSERT_TRUE(RunUntil(1, [&] { return player->hands.HasBall(); }));
  EXPECT_LT(glm::distance(player->GetPosition(), place), 0.5f);
}

TEST_F(MatchTest, CatchesTakeEquallyLongAtAnyFrameRate) {
  StartMatch();
  const engine::Ref<Ball> ball = field_->GetBall();
  const engine::Ref<Player> catcher = field_->GetPlayer(FieldPosition::Catcher);
  for (const double framesPerSecond : {30, 60, 144}) {
    const double frame = 1 / framesPerSecond;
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
    EXPECT_NEAR(seconds, 0.19, 0.025) << framesPerSecond;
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

TEST_F(MatchTest, EachBounceLastsForAtLeastOneFrame) {
  StartMatch();
  const auto onlooker = engine::GetService<engine::Scenes>()
                            .CreateObject("BallObserver")
                            ->AddComponent<BallObserver>();
  onlooker->ball = field_->GetBall();
  onlooker->ball->Throw({0, 2, 0}, {3, 0, 3}, {});
  // The ball touches the ground for less time than one of these frames takes.
  ASSERT_TRUE(GameTimeFixture::RunUntil(3, 0.1, [&] { return onlooker->ball->HasBounced(); }));
  EXPECT_TRUE(onlooker->hasSeenBallOnGround);
}

TEST_F(MatchTest, OpponentsKeepTheirSkillsWhenPowerUpsEnd) {
  StartMatch();
  TeamManager& team = *field_->GetAwayTeam();
  std::vector<float> learnt;
  for (const engine::Ref<Player>& player : team.GetPlayers()) {
    player->stats.SetSkillLevels({9, 9, 9, 9, 9, 9});
    learnt.push_back(player->stats.GetThrowing());
  }
  team.SetTeamPowerup(Skill::Player_Skill_Fielding_01, 1);
  team.SetTeamPowerup(Skill::Player_Skill_Fielding_01, 0);
  for (std::size_t index = 0; index < learnt.size(); ++index) {
    EXPECT_EQ(team.GetPlayers()[index]->stats.GetThrowing(), learnt[index]) << index;
  }
}

TEST_F(MatchTest, PowerUpsShowStarsUntilTheyEnd) {
  StartMatch();
  using enum PlayerIndex;
  // These cards have no power-ups.
  Opponent opponent = game_->opponents->GetOpponent();
  opponent.cards = {Player_T1_AllRounder_1,     Player_T1_AllRounder_2, Player_T1_Fielder_1,
                    Player_T1_Fielder_2,        Player_T1_Catcher_1,    Player_T1_PowerHitter_1,
                    Player_T1_AccurateHitter_1, Player_T1_Pitcher_1,    Player_T2_AllRounder_3};
  game_->opponents->SetOpponent(opponent);
  // In batting order.
  const std::array<std::pair<PlayerIndex, FieldPosition>, 9> team{
      {{Player_T2_AccurateHitter_1, FieldPosition::FirstBase},
       {Player_T3_AccurateHitter_1, FieldPosition::SecondBase},
       {Player_T2_PowerHitter_1, FieldPosition::ThirdBase},
       {Player_T2_Fielder_1, FieldPosition::ShortStop},
       {Player_T4_AllRounder_1, FieldPosition::LeftField},
       {Player_T2_Catcher_1, FieldPosition::Catcher},
       {Player_T3_Fielder_1, FieldPosition::CentreField},
       {Player_T2_Pitcher_1, FieldPosition::Pitcher},
       {Player_T2_Fielder_2, FieldPosition::RightField}}};
  for (int place = 0; const auto& [card, position] : team) {
    game_->cards->UnlockPlayer(card);
    game_->teamSlots->SetPlayerInTeam(card, place);
    game_->homeTeam->SetPlayerFieldingPosition(card, position);
    game_->homeTeam->SetPlayerBattingPosition(card, place++);
  }
  const auto isReady = [this] {
    return field_->IsInGame() && !field_->IsPaused() && field_->GetCurrentBatter();
  };
  const auto findStars = [](const engine::Ref<Player>& player) {
    return engine::FindDescendant(*player->GetSceneObject(), "Model/Aura")
        ->GetComponent<engine::ParticleSystem>();
  };
  const auto countStars = [&] {
    RunSeconds(0.2);
    const auto players = engine::GetService<engine::Scenes>().FindComponents<Player>();
    return std::ranges::count_if(players, [&](const engine::Ref<Player>& player) {
      return findStars(player)->IsActiveAndEnabled();
    });
  };
  const auto getColour = [&](FieldPosition position) {
    return findStars(field_->GetPlayer(position))->startColour;
  };
  const auto use = [this](PowerUp kind) {
    for (const engine::Ref<Player>& player : field_->GetHomeTeam()->GetPlayers()) {
      if (player->powerUp.GetPowerUp() == kind) {
        player->powerUp.ActivatePowerUp();
      }
    }
  };
  field_->StartNewGame();
  ASSERT_TRUE(RunUntil(40, isReady));
  EXPECT_EQ(countStars(), 0);
  use(PowerUp::Catching2);
  EXPECT_EQ(countStars(), 1);
  use(PowerUp::Catching1);
  EXPECT_EQ(countStars(), 9);
  // Everybody has stars already. Those of the pitcher change to the colour of their own power-up.
  use(PowerUp::Pitching1);
  EXPECT_EQ(countStars(), 9);
  EXPECT_NE(getColour(FieldPosition::Pitcher), getColour(FieldPosition::Catcher));
  field_->UpdateBattingPosition();
  field_->ChangeTeams();
  ASSERT_TRUE(RunUntil(10, [this] { return field_->IsHomeTeamBatting(); }));
  EXPECT_EQ(countStars(), 0);

  game_->matchSwitches->SetBallChance100(true);
  ASSERT_TRUE(RunUntil(40, isReady));
  const engine::Ref<Player> first = field_->GetCurrentBatter();
  EXPECT_EQ(first->GetPlayerIndex(), team.front().first);
  use(PowerUp::Hitting1);
  EXPECT_EQ(countStars(), 1);
  ASSERT_TRUE(RunUntil(60, [&] { return isReady() && field_->GetCurrentBatter() != first; }));
  EXPECT_EQ(countStars(), 0);
  use(PowerUp::Bunt1);
  EXPECT_EQ(countStars(), 1);
  field_->SetCurrentBatter(first);
  use(PowerUp::Hitting1);
  EXPECT_EQ(countStars(), 1) << "This batter has already used their power-up.";
  // A new match ends all power-ups.
  field_->StartNewGame();
  EXPECT_EQ(countStars(), 0);
}

TEST_F(MatchTest, AFireballBurnsUntilItLands) {
  StartMatch();
  const engine::Ref<Ball> ball = field_->GetBall();
  const auto flames = ball->GetSceneObject()->GetComponentInChildren<engine::ParticleSystem>();
  ASSERT_TRUE(flames);
  ball->Throw({0, 2, 0}, {5, 0, 5}, {});
  RunSeconds(0.1, 1.0 / 60);
  EXPECT_TRUE(flames->GetParticles().empty());
  ball->SetOnFire(true);
  RunSeconds(0.2, 1.0 / 60);
  EXPECT_FALSE(flames->GetParticles().empty());
  ASSERT_TRUE(RunUntil(3, [&] { return ball->IsOnFloor(); }));
  RunSeconds(0.6, 1.0 / 60);
  EXPECT_TRUE(flames->GetParticles().empty());
}

TEST_F(MatchTest, TeamsAreCompleteAndFillAllPositions) {
  StartMatch();
  for (const int rating : {0, 300, 700, 2000}) {
    game_->league->SetELORating(rating);
    const std::vector<PlayerIndex> team = PickOpponentCards(*game_);
    EXPECT_EQ(std::set<PlayerIndex>(team.begin(), team.end()).size(), 9u);
    EXPECT_TRUE(std::ranges::none_of(
        team, [this](PlayerIndex card) { return game_->teamSlots->PlayerInCurrentTeam(card); }));
    EXPECT_TRUE(std::any_of(team.begin(), team.end(), [this](PlayerIndex card) {
      return game_->cards->GetPlayer(card)->playerArchetype == PlayerArchetype::Pitcher;
    }));
  }

  // If everybody wants the same position, each position is still filled.
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    game_->homeTeam->SetPlayerFieldingPosition(game_->teamSlots->GetPlayerInTeam(slot),
                                               FieldPosition::Catcher);
  }
  field_->GetHomeTeam()->UpdateFielderPositions();
  for (const TeamManager* team :
       std::array<TeamManager*, 2>{field_->GetHomeTeam().Get(), field_->GetAwayTeam().Get()}) {
    for (const std::int64_t value : engine::GetEnumerationTable<FieldPosition>().GetValues()) {
      EXPECT_TRUE(team->GetPlayer(static_cast<FieldPosition>(value))) << value;
    }
  }
}

TEST_F(MatchTest, MatchesStartWithDamagedTeamData) {
  // The whole team is the same card, everybody has a position that does not exist, and the opponent
  // is stronger than any team can be.
  engine::Json document{{"IdleGameManager_CurrentOppponentTotalPower", 2147483647},
                        {"IdleGameManager_CurrentOppponentTeamCards", "Nobody"},
                        {"SetFirstPlayerPositions", true}};
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    document["IdleGameManager_IdleGameManager_TeamPlayerAtIndex_index__" + std::to_string(slot) +
             "_0"] = "Player_T1_Pitcher_1";
  }
  for (const std::string_view card : engine::GetEnumerationNames<PlayerIndex>()) {
    document["IdleGameManager_HomeTeamPlayerPositionFielding_0_" + std::string(card)] = 9;
    document["IdleGameManager_HomeTeamPlayerPositionBatting_0_" + std::string(card)] = "text";
  }
  const std::filesystem::path folder =
      engine::GetService<engine::ApplicationFacts>().persistentDataFolder;
  std::filesystem::create_directories(folder);
  engine::WriteFile(folder / "preferences.json",
                    engine::Json{{"TemplateSaveGameManager_Contents", document.dump()}}.dump());
  StartMatch();
  std::set<PlayerIndex> cards;
  std::set<FieldPosition> positions;
  for (const engine::Ref<Player>& player : field_->GetHomeTeam()->GetPlayers()) {
    cards.insert(player->GetPlayerIndex());
    positions.insert(player->GetFieldPosition());
  }
  EXPECT_EQ(cards.size(), 9u);
  EXPECT_EQ(positions.size(), 9u);
  EXPECT_EQ(game_->ticketPrice->GetOpponentPower(), TicketPrice::maxOpponentPower);
}

TEST_F(MatchTest, ABallBehindTheWallIsReturned) {
  StartMatch();
  const Ball& ball = *field_->GetBall();
  ASSERT_TRUE(RunUntil(120, [&] { return ball.HasBeenHit() && field_->GetLastBatter(); }));
  const glm::vec3 corner(-9, 0.25f, 11);
  field_->GetBall()->Drop();
  field_->GetBall()->Stop();
  field_->GetBall()->GetTransform()->SetPosition(corner);
  EXPECT_TRUE(field_->GetFieldingTeam().IsBallInZones());
  EXPECT_TRUE(RunUntil(60, [&] { return ball.IsHeld(); }));
}

TEST_F(MatchTest, RandomActionsNeverStopAMatch) {
  const std::filesystem::path scene =
      engine::GetService<engine::ApplicationFacts>().authoredDataFolder / "scenes/IdleGame_01.json";
  const std::string text = engine::ReadFileText(scene);
  engine::WriteFile(scene, engine::Replace(text, R"("MatchSoak")", R"("MatchSoak", "count": 1)"));
  application_.Start("First");
  EXPECT_TRUE(
      RunUntil(2000, [] { return engine::GetService<engine::ApplicationFacts>().quitRequested; }));
}

}  // namespace MatchTests
}  // namespace Game
