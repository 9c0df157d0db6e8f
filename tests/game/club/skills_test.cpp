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

TEST_F(SkillsTest, EarnsSkillPointsWhileAway) {
  struct Case {
    const char* name;
    int points;
    int sinceLastPoint;
    int away;
    int pointsAfter;
    int sinceLastPointAfter;
  };
  const Case cases[] = {{"one was due", 3, 3500, 2500, 7, 100},
                        {"more than the area holds", 12, 3500, 2500, 12, 100},
                        {"up to what it holds", 9, 3500, 2500, 10, 100},
                        {"too short", 3, 400, 300, 3, 400},
                        {"due on a short absence", 3, 650, 100, 4, 0},
                        {"clock set back", 3, 400, -5000, 3, 400}};
  const std::int64_t now = 5'000'000'000;
  for (const Case& test : cases) {
    const SkillPoints::Progress after =
        SkillPoints::CatchUp({test.points, now - test.sinceLastPoint}, now, test.away, 600, 10);
    EXPECT_EQ(after.points, test.pointsAfter) << test.name;
    EXPECT_EQ(now - after.timeOfLastPoint, test.sinceLastPointAfter) << test.name;
  }
  EXPECT_EQ(SkillPoints::CatchUp({3, now}, now, 100, 0, 10).points, 4);

  // The second time does not fit into a signed 32-bit integer.
  for (const std::int64_t moment : {1'000'000'000L, 3'000'000'000L}) {
    clock_.SetUtcNow(engine::DateTime::FromUnixSeconds(static_cast<double>(moment)));
    economy_->skillPoints->SetTimeOfLastSkillPoint(moment - 3500);
    economy_->skillPoints->SetSkillPoints(3);
    economy_->skillPoints->CatchUpSkillPoints(2500);
    EXPECT_EQ(economy_->skillPoints->GetSkillPoints(), 7);
    EXPECT_EQ(economy_->skillPoints->GetTimeOfLastSkillPoint(), moment - 100);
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
  economy_->skillPoints->SetSkillPoints(6);
  // After a change of the tuning data, a stored level can be lower than the card's initial level.
  // The initial level counts then.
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
  EXPECT_EQ(economy_->skills->GetPlayerLevel(Player_T1_Pitcher_1), 6);
  EXPECT_EQ(economy_->skills->GetSkillModifier(Player_T1_Pitcher_1, pitching), 3.5);
  // Another star raises the maximum.
  economy_->cards->UnlockPlayer(Player_T1_Pitcher_1);
  EXPECT_FALSE(economy_->skills->IsUpgradeSkillMaxed(Player_T1_Pitcher_1, pitching));
}

TEST_F(SkillsTest, RarityAndStarsLimitSkillLevels) {
  struct Case {
    PlayerIndex player;
    int stars;
    int maximum;
  };
  const Case cases[] = {{Player_T2_AllRounder_2, 2, 5},
                        {Player_T2_AllRounder_2, 5, 5},
                        {Player_T4_Pitcher_1, 0, 3},
                        {Player_T4_Pitcher_1, 5, 4},
                        {Player_T4_Pitcher_1, -7, 3}};
  for (const Case& test : cases) {
    economy_->cards->SetPlayerStarRank(test.player, test.stars);
    EXPECT_EQ(economy_->skills->GetMaxSkillDiffLevel(test.player), test.maximum);
  }
  economy_->skills->SetSkillLevel(pitching, Player_T4_Pitcher_1, 99);
  EXPECT_EQ(economy_->skills->GetSkillLevel(Player_T4_Pitcher_1, pitching), 5);
  EXPECT_EQ(economy_->skills->GetSkillModifierAtLevel(Player_T4_Pitcher_1, pitching, 99), 3.5);
  // A level without a price cannot be bought.
  economy_->cards->SetPlayerStarRank(Player_T4_Pitcher_1, 5);
  economy_->skillPoints->SetSkillPoints(1000);
  EXPECT_FALSE(economy_->skills->CanAffordUpgrade(Player_T4_Pitcher_1, pitching));
  EXPECT_THROW(economy_->skills->Upgrade(Player_T4_Pitcher_1, pitching), engine::KeyNotFoundError);
  EXPECT_EQ(economy_->skillPoints->GetSkillPoints(), 1000);
}

}  // namespace SkillsTests
}  // namespace Game
