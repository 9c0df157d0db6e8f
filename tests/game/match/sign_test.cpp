#include "engine/ui/canvas.h"
#include "game/idle/match_switches.h"
#include "game/program/fingers.h"
#include "game/stadium/camera/drag_camera_controller.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace SignTests {

// The sign above a batter offers the batter's power-up.
class SignTest : public tests::StadiumFixture {
 protected:
  // Starts the game, and waits until a batter of the home team is on the way to the plate.
  void WaitForBatter() {
    Boot();
    const auto field = GetGame().scene->GetFieldManager().As<FieldManager>();
    field->ChangeTeams();
    ASSERT_TRUE(RunUntil(60, 0.05, [this, &field] {
      batter_ = field->GetCurrentBatter();
      return batter_ && batter_->IsHomeTeam() && !batter_->IsInPosition();
    }));
  }
  void WaitForSign() {
    WaitForBatter();
    ASSERT_TRUE(RunUntil(60, 0.05, [this] { return batter_->powerUp.CanOfferPowerup(); }));
  }

  // Returns where the sign is on the screen, or a point at this height above its middle.
  glm::vec2 GetSignPosition(float height = 0) const {
    return engine::Camera::GetMain()->WorldToScreen(
        batter_->icon.image->GetTransform()->ToWorld({0, height, 0}));
  }

  engine::Ref<Player> batter_;
  Fingers fingers_;
};

TEST_F(SignTest, EarlyTapOpensNoMenu) {
  WaitForBatter();
  RunSeconds(0.1);
  // The power-up can't be used yet. But the sign must catch the tap, so that it doesn't open the
  // menu of something behind the sign.
  constexpr float lowerEdge = -60;
  fingers_.Press(GetSignPosition(lowerEdge), 0.1);
  RunSeconds(0.5);
  EXPECT_FALSE(GetGame().scene->GetGameMenuController()->IsMenuOpen());
}

TEST_F(SignTest, TapBesideTheSignOpensNoMenu) {
  WaitForSign();
  // Slow the match down, so that the batter stays at the plate.
  constexpr float slow = 0.1f;
  GetGame().matchSwitches->SetGameSpeed(slow);
  const auto tapOnBatter = [this] {
    fingers_.Press(engine::Camera::GetMain()->WorldToScreen(batter_->GetPosition()), 0.1);
    RunSeconds(0.5);
  };
  tapOnBatter();
  EXPECT_FALSE(GetGame().scene->GetGameMenuController()->IsMenuOpen());
  // Without a sign, the same tap opens the menu of the team member. But it must not come too soon,
  // because it could still be meant for the sign.
  batter_->powerUp.SetPowerUp(PowerUp::Null);
  tapOnBatter();
  EXPECT_FALSE(GetGame().scene->GetGameMenuController()->IsMenuOpen());
  RunSeconds(2);
  tapOnBatter();
  EXPECT_TRUE(GetGame().scene->GetGameMenuController()->IsMenuOpen());
}

TEST_F(SignTest, TapUsesThePowerUp) {
  WaitForSign();
  fingers_.Press(GetSignPosition(), 0.1);
  RunSeconds(0.3);
  EXPECT_TRUE(batter_->powerUp.IsActive());
}

TEST_F(SignTest, DragsAndTheMouseWheelMoveTheCamera) {
  WaitForSign();
  const auto camera = GetGame().scene->GetCameraController().As<DragCameraController>();
  const glm::vec3 before = camera->GetFollowPosition();
  const glm::vec2 sign = GetSignPosition();
  fingers_.Drag(sign, sign + glm::vec2(200, 0), 0.3);
  RunSeconds(0.5);
  EXPECT_LT(camera->GetFollowPosition().x, before.x - 1);
  EXPECT_TRUE(batter_->powerUp.CanOfferPowerup()) << "The drag must not use the power-up.";

  const float size = engine::Camera::GetMain()->orthographicSize;
  engine::Input& input = engine::GetService<engine::Input>();
  input.Queue(engine::MouseMoveEvent{GetSignPosition()});
  input.Queue(engine::MouseScrollEvent{{0, 5}});
  RunSeconds(0.5);
  EXPECT_LT(engine::Camera::GetMain()->orthographicSize, size - 1);
}

}  // namespace SignTests
}  // namespace Game
