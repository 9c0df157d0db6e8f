/*
 * Measures how long the first pitch of a half inning is held back while a menu is open. Each test
 * starts a match with all menus closed, opens a panel, and then steps game time in frames of 0.05
 * seconds. BeginMatch must run first, because it sets the field that the other helpers query.
 */
#include <gtest/gtest.h>

#include "game/idle/game_scene.h"
#include "game/idle/menus.h"
#include "game/match/field_manager.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace MenuWaitTests {

// Matches that are played while the player is in a menu.
class MenuWaitTest : public tests::StadiumFixture {
 protected:
  void BeginMatch() {
    Boot();
    field_ = GetGame().scene->GetFieldManager().As<FieldManager>();
    GetGame().menus->CloseAllMenus();
    ASSERT_TRUE(RunUntil(60, frameTime, [this] { return field_->IsInGame(); }));
  }
  void LetHomeTeamBat() {
    field_->ChangeTeams();
    ASSERT_TRUE(RunUntil(10, frameTime, [this] { return field_->IsHomeTeamBatting(); }));
  }
  void OpenMenu() { ASSERT_TRUE(GetGame().menus->OpenPanel("Management")); }
  void WaitForTeams() {
    ASSERT_TRUE(RunUntil(60, frameTime, [this] { return !field_->IsPaused(); }));
  }
  // Returns at the first frame with the ball in play, so false means that all these seconds have
  // passed. Consecutive calls add up.
  bool IsPitchThrownWithin(double seconds) {
    return RunUntil(seconds, frameTime, [this] { return field_->IsBallInPlay(); });
  }

  static constexpr double frameTime = 0.05;
  engine::Ref<FieldManager> field_;
};

TEST_F(MenuWaitTest, TheHomeTeamsTurnAtBatWaitsUntilTheMenuIsClosed) {
  BeginMatch();
  LetHomeTeamBat();
  OpenMenu();
  WaitForTeams();
  EXPECT_FALSE(IsPitchThrownWithin(20));
  GetGame().menus->CloseAllMenus();
  // The player has a moment to look at the field.
  EXPECT_FALSE(IsPitchThrownWithin(1));
  EXPECT_TRUE(IsPitchThrownWithin(10));
}

TEST_F(MenuWaitTest, EachHalfInningWaitsForHalfAMinuteAtMost) {
  BeginMatch();
  OpenMenu();
  for (const char* const half : {"The opponents bat.", "The home team bats."}) {
    WaitForTeams();
    EXPECT_FALSE(IsPitchThrownWithin(25)) << half;
    // The first pitch must therefore come 25 to 40 seconds after the teams are ready.
    EXPECT_TRUE(IsPitchThrownWithin(15)) << half;
    // The pitcher doesn't wait again before the next pitch.
    ASSERT_TRUE(RunUntil(60, frameTime, [this] { return !field_->IsBallInPlay(); })) << half;
    // A second wait of over 25 seconds would exceed this limit.
    EXPECT_TRUE(IsPitchThrownWithin(20)) << half;
    if (!field_->IsHomeTeamBatting()) {
      LetHomeTeamBat();
    }
  }
}

}  // namespace MenuWaitTests
}  // namespace Game
