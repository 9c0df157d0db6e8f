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
  constexpr int secondsPerPoint = 600;
  constexpr int capacity = 10;
  struct Case {
    const char* name;
    int points;
    int sinceLastPoint;
    int away;
    int pointsAfter;
    int sinceLastPointAfter;
  };
  const Case cases[] = {
      // The first point takes 600 of the 2500 seconds. The other 1900 seconds are enough for three
      // more points, and 100 seconds remain.
      {"one was due", 3, 3500, 2500, 3 + 1 + 3, 100},
      {"more than the area holds", 12, 3500, 2500, 12, 100},
      {"up to what it holds", 9, 3500, 2500, capacity, 100},
      {"too short", 3, 400, 300, 3, 400},
      {"due on a short absence", 3, 650, 100, 3 + 1, 0},
      {"clock set back", 3, 400, -5000, 3, 400},
  };
  const std::int64_t now = 5'000'000'000;
  for (const Case& test : cases) {
    const SkillPoints::Progress before{test.points, now - test.sinceLastPoint};
    const SkillPoints::Progress after =
        SkillPoints::CatchUp(before, now, test.away, secondsPerPoint, capacity);
    EXPECT_EQ(after.points, test.pointsAfter) << test.name;
    EXPECT_EQ(now - after.timeOfLastPoint, test.sinceLastPointAfter) << test.name;
  }
}

TEST(SkillPointsTest, ZeroSecondsPerPointDoNotCauseADivisionByZero) {
  constexpr int secondsAway = 100;
  constexpr int secondsPerPoint = 0;
  constexpr int capacity = 10;
  const std::int64_t now = 5'000'000'000;
  // Only the point that was being produced is finished.
  EXPECT_EQ(SkillPoints::CatchUp({3, now}, now, secondsAway, secondsPerPoint, capacity).points,
            3 + 1);
}

TEST_F(SkillsTest, SavesTheTimeOfTheLastSkillPoint) {
  // The second time does not fit into a signed 32-bit integer.
  for (const std::int64_t now : {1'000'000'000L, 3'000'000'000L}) {
    clock_.SetUtcNow(engine::DateTime::FromUnixSeconds(static_cast<double>(now)));
    economy_->skillPoints->SetTimeOfLastSkillPoint(now - 3500);
    economy_->skillPoints->SetSkillPoints(3);
    economy_->skillPoints->CatchUpSkillPoints(2500);
    // This absence is the first case of EarnsSkillPointsWhileAway.
    EXPECT_EQ(economy_->skillPoints->GetSkillPoints(), 3 + 1 + 3);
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

TEST_F(SkillsTest, UpgradesASkillUpToTheCardsMaximum) {
  // The next three levels cost 1, 2 and 3 skill points.
  economy_->skillPoints->SetSkillPoints(1 + 2 + 3);
  // After a change of the tuning data, a stored level can be lower than the card's starting level,
  // which is 2. The starting level counts then.
  economy_->skills->SetSkillLevel(pitching, Player_T1_Pitcher_1, 0);
  EXPECT_EQ(economy_->skills->GetSkillLevel(Player_T1_Pitcher_1, pitching), 2);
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
  // The card also has one level of running.
  EXPECT_EQ(economy_->skills->GetPlayerLevel(Player_T1_Pitcher_1), 5 + 1);
  // Each level makes the pitcher 50 % better.
  EXPECT_EQ(economy_->skills->GetSkillModifier(Player_T1_Pitcher_1, pitching), 1 + 5 * 0.5);
  // Another star raises the maximum.
  economy_->cards->UnlockPlayer(Player_T1_Pitcher_1);
  EXPECT_FALSE(economy_->skills->IsUpgradeSkillMaxed(Player_T1_Pitcher_1, pitching));
}

TEST_F(SkillsTest, RarityAndStarsLimitTheLevelsForSale) {
  struct Case {
    PlayerIndex player;
    int stars;
    int levelsForSale;
  };
  // The player can buy three levels, and one more for each star. But only five levels have a price
  // for rare cards, and only four for legendary ones.
  const Case cases[] = {{Player_T2_AllRounder_2, 2, 5},
                        {Player_T2_AllRounder_2, 5, 5},
                        {Player_T4_Pitcher_1, 0, 3},
                        {Player_T4_Pitcher_1, 5, 4},
                        {Player_T4_Pitcher_1, -7, 3}};
  for (const Case& test : cases) {
    economy_->cards->SetPlayerStarRank(test.player, test.stars);
    EXPECT_EQ(economy_->skills->GetMaxSkillDiffLevel(test.player), test.levelsForSale);
  }
  // Even with all stars, a legendary card can't buy a fifth level above its starting level, which
  // is 2.
  economy_->cards->SetPlayerStarRank(Player_T4_Pitcher_1, 5);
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
