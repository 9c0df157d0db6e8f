#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <limits>
#include <set>

#include "engine/pictures/material.h"
#include "engine/text/text.h"
#include "engine/type/json.h"
#include "engine/world/renderer.h"
#include "game/club/cards.h"
#include "game/club/league.h"
#include "game/club/skill_points.h"
#include "game/club/team_slots.h"
#include "game/economy/ticket_price.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/boosts.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/game_scene.h"
#include "game/idle/home_team.h"
#include "game/idle/match_switches.h"
#include "game/idle/opponents.h"
#include "game/idle/pending_rewards.h"
#include "game/idle/played_matches.h"
#include "game/match/ball.h"
#include "game/match/exit_controller.h"
#include "game/match/home_team_manager.h"
#include "game/match/match_rules.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"
#include "game/match/random_opponent.h"
#include "game/rules/player_index.h"
#include "tests/game/match/match_fixture.h"

namespace Game {
namespace MatchTests {

using namespace std::chrono_literals;

std::set<PlayerIndex> GetCards(const TeamManager& team) {
  std::set<PlayerIndex> cards;
  for (const engine::Ref<Player>& player : team.GetPlayers()) {
    cards.insert(player->GetPlayerIndex());
  }
  return cards;
}

// Tests of whole matches: their teams, their pay, and how one match follows another.
class MatchTest : public tests::MatchFixture {
 protected:
  // Ends the match early. It is a draw, unless the test has added a run.
  void EndMatch() {
    LetHomeTeamBat();
    field_->ChangeTeams();
    ASSERT_TRUE(RunUntil(10s, [this] { return !field_->IsInGame(); }));
  }

  // Moves to the next stadium during the seconds between the last out and the end of the match.
  void ChangeStadiumAfterTheLastOut() {
    LetHomeTeamBat();
    field_->ChangeTeams();
    game_->worlds->SelectWorld(1);
  }
};

TEST_F(MatchTest, DrawsPayNoBonus) {
  StartMatch();
  const double money = game_->wallet->GetCurrency();
  // Nobody has scored, so the match is a draw.
  EndMatch();
  ASSERT_TRUE(field_->HasDrawnLastGame());
  // The value of one seat, for all seats.
  const double value =
      game_->ticketPrice->GetGameValue() * game_->scene->GetBuildingsController()->TotalSeats();
  EXPECT_DOUBLE_EQ(field_->GetLastResult().pay, value);
  EXPECT_DOUBLE_EQ(game_->wallet->GetCurrency(), money + value);
}

TEST_F(MatchTest, EachFinishedMatchCounts) {
  StartMatch();
  EXPECT_EQ(game_->playedMatches->GetMatchCount(), 0);
  EndMatch();
  EXPECT_EQ(game_->playedMatches->GetMatchCount(), 1);
}

TEST_F(MatchTest, OpponentStaysAfterADraw) {
  StartMatch();
  const std::vector<engine::Ref<Player>> opponents = field_->GetAwayTeam()->GetPlayers();
  EndMatch();
  WaitForMatch();
  EXPECT_EQ(field_->GetAwayTeam()->GetPlayers(), opponents);
}

TEST_F(MatchTest, ANewMatchStartsWithoutStrikes) {
  StartMatch();
  // Everybody strikes out. So the match is a draw, and the same opponent plays the next one.
  game_->matchSwitches->SetBatterHit0(true);
  game_->matchSwitches->SetBallChance0(true);
  const engine::Ref<Player> batter = field_->GetCurrentBatter();
  ASSERT_TRUE(RunUntil(60s, [&] { return batter->batting.GetStrikes() > 0; }));
  ASSERT_TRUE(RunUntil(400s, [this] { return !field_->IsInGame(); }));
  EXPECT_TRUE(field_->HasDrawnLastGame());
  WaitForMatch();
  EXPECT_EQ(batter->batting.GetStrikes(), 0);
}

TEST_F(MatchTest, AWinBringsANewOpponent) {
  StartMatch();
  const std::vector<PlayerIndex> beaten = game_->opponents->GetOpponent().cards;
  field_->GetHomeTeam()->AddScore();
  EndMatch();
  EXPECT_NE(game_->opponents->GetOpponent().cards, beaten);
}

TEST_F(MatchTest, ARestartPaysForTheTimePlayed) {
  StartMatch();
  field_->StartNewGame();
  ASSERT_TRUE(RunUntil(90s, [this] { return field_->IsInGame(); }));
  // Without hits, there are no bonuses.
  game_->matchSwitches->SetBatterHit0(true);
  const double money = game_->wallet->GetCurrency();
  constexpr double playedSeconds = 20;
  RunSeconds(playedSeconds, frameTime);
  field_->StartNewGame();
  EXPECT_FALSE(field_->IsInGame());
  const double payPerSecond =
      field_->GetTotalGameValue() / game_->tuning->GetGameGlobals()->averageMatchTime;
  EXPECT_NEAR(game_->wallet->GetCurrency(), money + playedSeconds * payPerSecond,
              frameTime * payPerSecond);
  EXPECT_EQ(game_->playedMatches->GetMatchCount(), 0) << "An interrupted match must not count.";
}

TEST_F(MatchTest, RestartingALosingMatchCostsLeaguePoints) {
  StartMatch();
  constexpr int rating = 100;
  game_->league->SetELORating(rating);
  // The opponent leads.
  field_->GetAwayTeam()->AddScore();
  field_->StartNewGame();
  EXPECT_LT(game_->league->GetELORating(), rating);
}

TEST_F(MatchTest, AWinCountsEvenIfTheNextMatchStartsRightAfterTheLastOut) {
  StartMatch();
  field_->GetHomeTeam()->AddScore();
  LetHomeTeamBat();
  const int rating = game_->league->GetELORating();
  const double money = game_->wallet->GetCurrency();
  const double pay = field_->GetTotalGameValue() * game_->tuning->GetGameGlobals()->gameWinModifier;
  for (int out = 0; out < outsForChange; ++out) {
    field_->GetHomeTeam()->AddOuted();
  }
  field_->StartNewGame();
  EXPECT_DOUBLE_EQ(game_->wallet->GetCurrency(), money + pay);
  EXPECT_GT(game_->league->GetELORating(), rating);
}

TEST_F(MatchTest, FoundOpponentPlaysTheNextMatch) {
  StartMatch();
  const std::vector<engine::Ref<Player>> former = field_->GetAwayTeam()->GetPlayers();
  const Opponent found = CreateRandomOpponent(*game_);
  game_->opponents->SetOpponent(found);
  field_->StartNewGame();
  WaitForMatch();
  EXPECT_EQ(GetCards(*field_->GetAwayTeam()),
            std::set<PlayerIndex>(found.cards.begin(), found.cards.end()));
  EXPECT_TRUE(std::ranges::none_of(former, [](const auto& player) { return player.Get(); }))
      << "The former opponent must leave the field.";
}

TEST_F(MatchTest, WeakOpponentsPlayWithTheirCardsInitialLevels) {
  StartMatch();
  // A player with so few points gets a weak opponent.
  game_->league->SetELORating(100);
  const Opponent opponent = CreateRandomOpponent(*game_);
  int initialLevels = 0;
  for (const PlayerIndex card : opponent.cards) {
    for (const Skill skill : engine::GetEnumerationValues<Skill>()) {
      initialLevels += game_->cards->GetPlayer(card)->GetSkillStartingLevel(skill);
    }
  }
  ASSERT_LT(opponent.power, initialLevels) << "The cards must be too good for this opponent.";
  game_->opponents->SetOpponent(opponent);
  field_->StartNewGame();
  WaitForMatch();
  EXPECT_EQ(field_->GetAwayTeam()->CurrentTeamSkillLevel(), initialLevels);
}

class UniformTest : public MatchTest {
 protected:
  engine::Colour GetColour(TeamColours team) const {
    return field_->GetPlayerTemplates().GetTeamMaterial(team, PlayerGender::Male1)->GetColour();
  }

  // Returns the colour of the clothes that the team wears on the field.
  static engine::Colour GetWornColour(const TeamManager& team) {
    const PlayerOutfit& outfit = team.GetPlayers().front()->outfit;
    return outfit.uniformChanges.front()->GetMaterial()->GetColour();
  }

  // Returns how much the colours differ, in hue and in brightness. Black and white differ by 1.
  static float GetDifference(const engine::Colour& first, const engine::Colour& second) {
    const glm::vec3 difference(first.red - second.red, first.green - second.green,
                               first.blue - second.blue);
    // How bright red, green and blue look.
    constexpr glm::vec3 weights(0.299f, 0.587f, 0.114f);
    const float brightness = glm::dot(difference, weights);
    return std::hypot(glm::length(difference - brightness), brightness);
  }

  // Returns a uniform that neither team wears.
  TeamColours FindUnusedUniform() const {
    const std::vector<TeamColours> uniforms = engine::GetEnumerationValues<TeamColours>();
    return *std::ranges::find_if(uniforms, [this](TeamColours uniform) {
      return uniform != field_->GetHomeTeam()->GetTeamColours() &&
             uniform != field_->GetAwayTeam()->GetTeamColours();
    });
  }
};

TEST_F(UniformTest, ChosenUniformIsWornFromTheNextMatch) {
  StartMatch();
  const TeamManager& home = *field_->GetHomeTeam();
  const TeamColours chosen = FindUnusedUniform();
  game_->customisation->SetCustomUniform(static_cast<int>(chosen));
  EXPECT_NE(home.GetTeamColours(), chosen) << "No team may change its uniform during a match.";
  EndMatch();
  WaitForMatch();
  EXPECT_EQ(GetWornColour(home), GetColour(chosen));
}

TEST_F(UniformTest, OpponentsDoNotComeInThePlayersUniform) {
  StartMatch();
  const auto chosen = static_cast<TeamColours>(game_->customisation->GetCustomChosenUniform());
  // There are 16 uniforms, so random ones would hardly all differ from the chosen one.
  for (int draw = 0; draw < 200; ++draw) {
    ASSERT_NE(field_->GetRandomColour(), chosen);
  }
}

TEST_F(UniformTest, UniformsDifferClearly) {
  StartMatch();
  // Players confused two uniforms with a difference of 0.38, which were red and dark red.
  constexpr float minDifference = 0.4f;
  for (const TeamColours one : engine::GetEnumerationValues<TeamColours>()) {
    for (const TeamColours other : engine::GetEnumerationValues<TeamColours>()) {
      if (one != other) {
        EXPECT_GT(GetDifference(GetColour(one), GetColour(other)), minDifference)
            << engine::GetEnumerationName(one) << " and " << engine::GetEnumerationName(other);
      }
    }
  }
}

TEST_F(MatchTest, BoostDoublesTheValueOfTheMatch) {
  StartMatch();
  const double value = field_->GetTotalGameValue();
  game_->boosts->ActivateRVPowerup({.type = RewardedVideoType::EarningsBoostMatch, .multiplier = 2},
                                   0);
  EXPECT_EQ(field_->GetTotalGameValue(), 2 * value);
}

TEST_F(MatchTest, TheEndOfAMatchGivesThePendingSkillPoint) {
  StartMatch();
  const int points = game_->skillPoints->GetSkillPoints();
  game_->pendingRewards->SetGiveExtraSkillPoint(true);
  EndMatch();
  EXPECT_EQ(game_->skillPoints->GetSkillPoints(), points + 1);
  EXPECT_FALSE(game_->pendingRewards->GetGiveExtraSkillPoint());
}

TEST_F(MatchTest, NothingIsPaidBetweenTwoMatches) {
  StartMatch();
  field_->StartNewGame();
  ASSERT_FALSE(field_->IsInGame());
  const double money = game_->wallet->GetCurrency();
  field_->StartNewGame();
  EXPECT_EQ(game_->wallet->GetCurrency(), money);
  EXPECT_EQ(game_->playedMatches->GetMatchCount(), 0);
}

TEST_F(MatchTest, MatchesContinueAfterARestartWhileTeamsLeave) {
  StartMatch();
  EndMatch();
  // Restart when somebody has just reached the exit. They must not count as a member of the new
  // team who has left.
  constexpr float arrivalDistance = 1;
  const glm::vec3 exit = field_->GetExit()->GetTransform()->GetPosition();
  ASSERT_TRUE(RunUntil(20s, [&] {
    return std::ranges::any_of(
        field_->GetHomeTeam()->GetPlayers(), [&exit](const engine::Ref<Player>& player) {
          return glm::distance(player->GetPosition(), exit) <= arrivalDistance;
        });
  }));
  field_->StartNewGame();
  WaitForMatch();
  // The new match must end normally, too. After a win, all opponents leave and others come.
  // WaitForMatch fails if no match begins.
  field_->GetHomeTeam()->AddScore();
  EndMatch();
  WaitForMatch();
}

TEST_F(MatchTest, TeamsEnterTheFieldSideBySide) {
  // Stop when the first members of both teams are at the entrance. StartMatch would run longer.
  application_.Start("First");
  ASSERT_TRUE(RunUntil(90s, [this] {
    field_ = engine::GetService<engine::Scenes>().FindComponent<FieldManager>();
    return field_ && field_->GetAwayTeam() && !field_->GetAwayTeam()->GetPlayers().empty();
  }));
  constexpr float bodyWidth = 0.6f;
  EXPECT_GT(glm::distance(field_->GetHomeTeam()->GetPlayers().front()->GetPosition(),
                          field_->GetAwayTeam()->GetPlayers().front()->GetPosition()),
            bodyWidth);
}

TEST_F(MatchTest, ANewStadiumForgetsTheFoundOpponent) {
  StartMatch();
  game_->opponents->SetChoosenOpponent(true);
  ChangeStadiumAfterTheLastOut();
  WaitForMatch();
  EXPECT_FALSE(game_->opponents->IsChoosenOpponent());
}

TEST_F(MatchTest, TeamKeepsItsNameInANewStadium) {
  StartMatch();
  game_->homeTeam->SetHomeTeamName("Larks");
  ChangeStadiumAfterTheLastOut();
  EXPECT_EQ(game_->homeTeam->GetHomeTeamName(), "Larks");
}

TEST_F(MatchTest, MatchInterruptedByANewStadiumDoesNotCount) {
  StartMatch();
  ChangeStadiumAfterTheLastOut();
  WaitForMatch();
  EXPECT_EQ(game_->playedMatches->GetMatchCount(), 0);
}

TEST_F(MatchTest, ANewStadiumStartsWithAWeakOpponent) {
  StartMatch();
  constexpr int strongOpponent = 900;
  // The strong opponent stays behind in the old stadium.
  game_->ticketPrice->SetOpponentPower(strongOpponent);
  ChangeStadiumAfterTheLastOut();
  WaitForMatch();
  EXPECT_EQ(game_->ticketPrice->GetOpponentPower(),
            game_->tuning->GetGameGlobals()->oppPowerBaseline);
}

TEST_F(MatchTest, ANewCardWithoutAPositionDoesNotStopTheNextMatch) {
  StartMatch();
  ChangeStadiumAfterTheLastOut();
  const PlayerIndex card = PlayerIndex::Player_T4_Pitcher_1;
  constexpr int anySlot = 3;
  game_->cards->UnlockPlayer(card);
  game_->teamSlots->SetPlayerInTeam(card, anySlot);
  constexpr FieldPosition noPosition{-1};
  ASSERT_EQ(game_->homeTeam->GetPlayerFieldingPosition(card), noPosition);
  WaitForMatch();
  // The team must still have a pitcher who can play.
  field_->GetHomeTeam()->UpdateFielderPositions();
  const PlayerIndex pitcher = field_->GetHomeTeam()->GetPlayerAtField(FieldPosition::Pitcher);
  EXPECT_EQ(game_->cards->GetPlayer(pitcher)->playerArchetype, PlayerArchetype::Pitcher);
  const engine::Ref<Ball> ball = field_->GetBall();
  EXPECT_TRUE(RunUntil(60s, [&] { return ball->HasBeenPitched(); }));
}

TEST_F(MatchTest, RandomOpponentsHaveNineDifferentCardsAndAPitcher) {
  StartMatch();
  // The rarity of the cards depends on the player's rating.
  for (const int rating : {0, 300, 700, 2000}) {
    SCOPED_TRACE("Rating " + std::to_string(rating));
    game_->league->SetELORating(rating);
    const std::vector<PlayerIndex> team = PickOpponentCards(*game_);
    EXPECT_EQ(std::set<PlayerIndex>(team.begin(), team.end()).size(), 9u);
    EXPECT_TRUE(std::ranges::any_of(team, [this](PlayerIndex card) {
      return game_->cards->GetPlayer(card)->playerArchetype == PlayerArchetype::Pitcher;
    })) << "There is no pitcher.";
  }
}

TEST_F(MatchTest, EachPositionIsFilledEvenIfEverybodyWantsTheSame) {
  StartMatch();
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    game_->homeTeam->SetPlayerFieldingPosition(game_->teamSlots->GetPlayerInTeam(slot),
                                               FieldPosition::Catcher);
  }
  field_->GetHomeTeam()->UpdateFielderPositions();
  for (const FieldPosition position : engine::GetEnumerationValues<FieldPosition>()) {
    EXPECT_TRUE(field_->GetHomeTeam()->GetPlayer(position)) << engine::GetEnumerationName(position);
    EXPECT_TRUE(field_->GetAwayTeam()->GetPlayer(position)) << engine::GetEnumerationName(position);
  }
}

// Saves a game in which the whole team is the same card, everybody has a position that doesn't
// exist, and the opponent is stronger than any team can be.
void SaveDamagedTeams() {
  constexpr int positionCount = 9;
  engine::Json document{
      {"IdleGameManager_CurrentOppponentTotalPower", std::numeric_limits<int>::max()},
      {"SetFirstPlayerPositions", true}};
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    document["IdleGameManager_IdleGameManager_TeamPlayerAtIndex_index__" + std::to_string(slot) +
             "_0"] = "Player_T1_Pitcher_1";
  }
  for (const std::string_view card : engine::GetEnumerationNames<PlayerIndex>()) {
    document["IdleGameManager_HomeTeamPlayerPositionFielding_0_" + std::string(card)] =
        positionCount;
    document["IdleGameManager_HomeTeamPlayerPositionBatting_0_" + std::string(card)] = "text";
  }
  const std::filesystem::path folder =
      engine::GetService<engine::ApplicationFacts>().persistentDataFolder;
  std::filesystem::create_directories(folder);
  engine::WriteFile(folder / "preferences.json",
                    engine::Json{{"TemplateSaveGameManager_Contents", document.dump()}}.dump());
}

TEST_F(MatchTest, MatchesStartWithDamagedTeamData) {
  // In this save, all team members are the same card and have an invalid position.
  SaveDamagedTeams();
  StartMatch();
  std::set<FieldPosition> positions;
  for (const engine::Ref<Player>& player : field_->GetHomeTeam()->GetPlayers()) {
    positions.insert(player->GetFieldPosition());
  }
  EXPECT_EQ(positions.size(), 9u) << "Two team members have the same position.";
  EXPECT_EQ(GetCards(*field_->GetHomeTeam()).size(), 9u) << "Two team members are the same card.";
  EXPECT_EQ(game_->ticketPrice->GetOpponentPower(), TicketPrice::maxOpponentPower)
      << "The saved power is too high, and must be reduced to the maximum.";
}

// Tests of changes that the player makes to the team during a match.
class LineUpChangeTest : public MatchTest {
 protected:
  PlayerIndex GetPitcher() const {
    return field_->GetHomeTeam()->GetPlayerAtField(FieldPosition::Pitcher);
  }

  // Waits until the current play has ended, and the next pitch has left the pitcher's hand.
  void WaitForNextPlay() {
    const engine::Ref<Ball> ball = field_->GetBall();
    ASSERT_TRUE(RunUntil(60s, [&] { return !field_->IsBallInPlay(); }));
    ASSERT_TRUE(RunUntil(60s, [&] { return field_->IsBallInPlay() && !ball->IsHeld(); }));
  }

  void WaitForHomeBatter() {
    LetHomeTeamBat();
    ASSERT_TRUE(RunUntil(60s, [this] { return static_cast<bool>(field_->GetCurrentBatter()); }));
  }

  void SwapFirstTwoBatters() {
    HomeTeam& team = *game_->homeTeam;
    const PlayerIndex first = team.GetPlayerAtBattingPosition(0);
    const PlayerIndex second = team.GetPlayerAtBattingPosition(1);
    team.SetPlayerBattingPosition(first, 1);
    team.SetPlayerBattingPosition(second, 0);
    field_->UpdateBattingPosition();
  }
};

TEST_F(LineUpChangeTest, ANewPitcherThrowsTheNextPitch) {
  StartMatch();
  const PlayerIndex oldPitcher = GetPitcher();
  const PlayerIndex newPitcher = field_->GetHomeTeam()->GetPlayerAtField(FieldPosition::LeftField);
  game_->homeTeam->SetPlayerFieldingPosition(oldPitcher, FieldPosition::LeftField);
  game_->homeTeam->SetPlayerFieldingPosition(newPitcher, FieldPosition::Pitcher);
  field_->UpdatePlayerPositions();
  WaitForNextPlay();
  EXPECT_EQ(field_->GetPlayer(FieldPosition::Pitcher)->GetPlayerIndex(), newPitcher);
  EXPECT_EQ(field_->GetPlayer(FieldPosition::LeftField)->GetPlayerIndex(), oldPitcher);
}

TEST_F(LineUpChangeTest, TheBattingOrderCanChangeWhileTheTeamEntersTheField) {
  StartMatch();
  field_->StartNewGame();
  const PlayerIndex second = game_->homeTeam->GetPlayerAtBattingPosition(1);
  SwapFirstTwoBatters();
  WaitForMatch();
  WaitForHomeBatter();
  EXPECT_EQ(field_->GetCurrentBatter()->GetPlayerIndex(), second);
}

TEST_F(LineUpChangeTest, BattersKeepTheirNumbersWhileTheTeamBats) {
  StartMatch();
  WaitForHomeBatter();
  SwapFirstTwoBatters();
  EXPECT_EQ(field_->GetCurrentBatter()->GetBattingLineUpPosition(), 0);
}

TEST_F(LineUpChangeTest, NewTeamMembersComeWithTheNextMatch) {
  StartMatch();
  // Nobody in the tests' first team has this card.
  constexpr PlayerIndex newCard = PlayerIndex::Player_T4_Pitcher_1;
  const PlayerIndex oldCard = GetPitcher();
  HomeTeam& team = *game_->homeTeam;
  game_->cards->UnlockPlayer(newCard);
  team.SetPlayerFieldingPosition(newCard, team.GetPlayerFieldingPosition(oldCard));
  team.SetPlayerBattingPosition(newCard, team.GetPlayerBattingPosition(oldCard));
  int slot = 0;
  while (game_->teamSlots->GetPlayerInTeam(slot) != oldCard) {
    ++slot;
  }
  game_->teamSlots->SetPlayerInTeam(newCard, slot);
  field_->UpdatePlayerPositions();
  WaitForNextPlay();
  WaitForNextPlay();
  EXPECT_FALSE(field_->GetHomeTeam()->GetPlayer(newCard)) << "The team is fielding.";
  LetHomeTeamBat();
  WaitForNextPlay();
  EXPECT_FALSE(field_->GetHomeTeam()->GetPlayer(newCard)) << "The team is batting.";
  field_->ChangeTeams();
  ASSERT_TRUE(RunUntil(10s, [this] { return !field_->IsInGame(); }));
  WaitForMatch();
  EXPECT_TRUE(field_->GetHomeTeam()->GetPlayer(newCard));
}

TEST_F(MatchTest, RandomActionsNeverStopAMatch) {
  // The scene contains a MatchSoak, which presses buttons at random. StartMatch would remove it, so
  // this test starts the game itself. With "count": 1, MatchSoak ends the program after one match.
  const std::filesystem::path scene =
      engine::GetService<engine::ApplicationFacts>().authoredDataFolder / "scenes/IdleGame_01.json";
  const std::string text = engine::ReadFileText(scene);
  engine::WriteFile(scene, engine::Replace(text, R"("MatchSoak")", R"("MatchSoak", "count": 1)"));
  application_.Start("First");
  EXPECT_TRUE(
      RunUntil(2000s, [] { return engine::GetService<engine::ApplicationFacts>().quitRequested; }));
}

}  // namespace MatchTests
}  // namespace Game
