#include <limits>

#include "game/club/cards.h"
#include "game/club/skill_points.h"
#include "game/club/skills.h"
#include "game/economy/idle_keys.h"
#include "game/rules/player_index.h"
#include "tests/game/economy/economy_fixture.h"

namespace Game {
namespace SkillsTests {

using SkillsTest = tests::EconomyFixture;
using enum PlayerIndex;
constexpr Skill pitching = Skill::Player_Skill_Pitching_01;

TEST(SkillPointsTest, EarnsSkillPointsWhileAway) {
  constexpr int capacity = 10;
  constexpr SkillPoints::Production production{.secondsPerPoint = 600, .capacity = capacity};
  // All times are in seconds.
  struct Case {
    const char* name;
    int points;
    int sinceLastPoint;
    int away;
    int pointsAfter;
    int sinceLastPointAfter;
  };
  // If the current point began to be produced at least 600 seconds ago, it is finished. It uses up
  // the first 600 seconds of the absence. The rest of the absence produces further points.
  const Case cases[] = {
      // 2500 seconds are enough for four points, and 100 seconds remain.
      {"earns points", 3, 3500, 2500, 3 + 4, 100},
      {"keeps points above the capacity", 12, 3500, 2500, 12, 100},
      {"stops at the capacity", 9, 3500, 2500, capacity, 100},
      {"earns nothing in too short a time", 3, 400, 300, 3, 400},
      // This point is finished, although the absence was shorter than 600 seconds.
      {"finishes a point in a short absence", 3, 650, 100, 3 + 1, 0},
      {"earns nothing if the clock was set back", 3, 400, -5000, 3, 400},
  };
  const std::int64_t now = 5'000'000'000;
  for (const Case& test : cases) {
    const SkillPoints::Progress before{test.points, now - test.sinceLastPoint};
    const SkillPoints::Progress after = SkillPoints::CatchUp(before, now, test.away, production);
    EXPECT_EQ(after.points, test.pointsAfter) << test.name;
    EXPECT_EQ(now - after.timeOfLastPoint, test.sinceLastPointAfter) << test.name;
  }
}

TEST(SkillPointsTest, ZeroSecondsPerPointDoNotCauseADivisionByZero) {
  constexpr int secondsAway = 100;
  const std::int64_t now = 5'000'000'000;
  // Only the point that was being produced is finished.
  const SkillPoints::Progress after =
      SkillPoints::CatchUp({.points = 3, .timeOfLastPoint = now}, now, secondsAway,
                           {.secondsPerPoint = 0, .capacity = 10});
  EXPECT_EQ(after.points, 3 + 1);
}

TEST_F(SkillsTest, SavesSkillPointsAndTheirTimeEvenAfter2038) {
  // The second time does not fit into a signed 32-bit integer.
  for (const std::int64_t now : {1'000'000'000L, 3'000'000'000L}) {
    clock_.SetUtcNow(engine::DateTime::FromUnixSeconds(static_cast<double>(now)));
    // The last skill point was produced 1000 seconds before the player left.
    constexpr int secondsAway = 2500;
    economy_->skillPoints->SetTimeOfLastSkillPoint(now - secondsAway - 1000);
    economy_->skillPoints->SetSkillPoints(3);
    // A skill point takes 600 seconds. So the absence is enough for four points, and 100 seconds
    // remain.
    economy_->skillPoints->CatchUpSkillPoints(secondsAway);
    EXPECT_EQ(economy_->skillPoints->GetSkillPoints(), 3 + 4);
    EXPECT_EQ(economy_->skillPoints->GetTimeOfLastSkillPoint(), now - 100);
  }
}

TEST_F(SkillsTest, PointsAreNeverNegative) {
  GetSave().SetInt(economy_->keys->GetSkillPointsKey(0), -9);
  EXPECT_EQ(economy_->skillPoints->GetSkillPoints(), 0);
  economy_->skillPoints->SetSkillPoints(2);
  economy_->skillPoints->SetSkillPoints(-5);
  EXPECT_EQ(economy_->skillPoints->GetSkillPoints(), 0);
  EXPECT_EQ(host_.TakeLog(),
            std::vector<std::string>{"Skillpoints went negative. Current Skillpoints = -5 "
                                     "Previous Skillpoints =  2"});
}

TEST_F(SkillsTest, SkillsHaveAtLeastTheCardsStartingLevel) {
  // After a change of the tuning data, a stored level can be lower than the card's starting level,
  // which is 2.
  economy_->skills->SetSkillLevel(pitching, Player_T1_Pitcher_1, 0);
  EXPECT_EQ(economy_->skills->GetSkillLevel(Player_T1_Pitcher_1, pitching), 2);
  economy_->skillPoints->SetSkillPoints(1);
  economy_->skills->Upgrade(Player_T1_Pitcher_1, pitching);
  EXPECT_EQ(economy_->skills->GetSkillLevel(Player_T1_Pitcher_1, pitching), 3);
}

TEST_F(SkillsTest, UpgradesASkillUpToAMaximumThatStarsRaise) {
  // The card starts at level 2. The next three levels cost 1, 2 and 3 skill points.
  economy_->skillPoints->SetSkillPoints(1 + 2 + 3);
  for (int level = 3; level <= 5; ++level) {
    EXPECT_FALSE(economy_->skills->IsUpgradeSkillMaxed(Player_T1_Pitcher_1, pitching));
    EXPECT_TRUE(economy_->skills->CanAffordUpgrade(Player_T1_Pitcher_1, pitching));
    economy_->skills->Upgrade(Player_T1_Pitcher_1, pitching);
    EXPECT_EQ(economy_->skills->GetSkillLevel(Player_T1_Pitcher_1, pitching), level);
  }
  EXPECT_EQ(economy_->skillPoints->GetSkillPoints(), 0);
  EXPECT_TRUE(economy_->skills->IsUpgradeSkillMaxed(Player_T1_Pitcher_1, pitching));
  EXPECT_EQ(GetError([&] { economy_->skills->Upgrade(Player_T1_Pitcher_1, pitching); }),
            "Insufficient skillpoints to upgrade: Player_Skill_Pitching_01: have: 0: require: 4");
  // Winning the card again gives it a star, which raises the maximum.
  economy_->cards->UnlockPlayer(Player_T1_Pitcher_1);
  EXPECT_FALSE(economy_->skills->IsUpgradeSkillMaxed(Player_T1_Pitcher_1, pitching));
}

TEST_F(SkillsTest, SkillLevelsMakeACardBetter) {
  economy_->skills->SetSkillLevel(pitching, Player_T1_Pitcher_1, 5);
  // Each level makes the pitcher 50 % better.
  EXPECT_EQ(economy_->skills->GetSkillModifier(Player_T1_Pitcher_1, pitching), 1 + 5 * 0.5);
  // The card's level is the sum of its skill levels. It also has one level of running.
  EXPECT_EQ(economy_->skills->GetPlayerLevel(Player_T1_Pitcher_1), 5 + 1);
}

TEST_F(SkillsTest, RarityAndStarsLimitTheLevelsForSale) {
  struct Case {
    PlayerIndex player;
    int stars;
    int levelsForSale;
  };
  // The player can buy three levels, and one more for each star. But only five levels have a price
  // for rare cards, and only four for legendary ones. An invalid number of stars counts as 0.
  const Case cases[] = {{Player_T2_AllRounder_2, 2, 5},
                        {Player_T2_AllRounder_2, 5, 5},
                        {Player_T4_Pitcher_1, 0, 3},
                        {Player_T4_Pitcher_1, 5, 4},
                        {Player_T4_Pitcher_1, -7, 3}};
  for (const Case& test : cases) {
    economy_->cards->SetPlayerStarRank(test.player, test.stars);
    EXPECT_EQ(economy_->skills->GetMaxSkillDiffLevel(test.player), test.levelsForSale);
  }
}

TEST_F(SkillsTest, CannotBuyALevelWithoutAPrice) {
  // The card starts at level 2. Only the next four levels have a price for legendary cards, even if
  // the card has all stars.
  economy_->cards->SetPlayerStarRank(Player_T4_Pitcher_1, Cards::maxRankPerStar);
  economy_->skills->SetSkillLevel(pitching, Player_T4_Pitcher_1, 2 + 4);
  economy_->skillPoints->SetSkillPoints(1000);
  EXPECT_FALSE(economy_->skills->CanAffordUpgrade(Player_T4_Pitcher_1, pitching));
  EXPECT_THROW(economy_->skills->Upgrade(Player_T4_Pitcher_1, pitching), engine::KeyNotFoundError);
  EXPECT_EQ(economy_->skillPoints->GetSkillPoints(), 1000);
}

TEST_F(SkillsTest, LimitsSkillLevelsToThoseThatTheCardCanReach) {
  economy_->skills->SetSkillLevel(pitching, Player_T4_Pitcher_1, 99);
  // The card starts at level 2, and can rise by three levels while it has no stars.
  EXPECT_EQ(economy_->skills->GetSkillLevel(Player_T4_Pitcher_1, pitching), 2 + 3);
  EXPECT_EQ(economy_->skills->GetSkillModifierAtLevel(Player_T4_Pitcher_1, pitching, 99),
            1 + 5 * 0.5);
}

}  // namespace SkillsTests
}  // namespace Game
