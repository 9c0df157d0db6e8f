/*
 * Runs a match and checks how taps, drags and wheel steps around a batter's sign are told apart.
 * Each test first calls WaitForSign, which fills batter_. GetSignPosition and the tests read
 * batter_, so they must come after it. The tests then send input at screen positions and let game
 * time run before they look at the result.
 */
#include "engine/ui/canvas.h"
#include "game/program/fingers.h"
#include "game/stadium/camera/drag_camera_controller.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace SignTests {

// The sign above a batter offers the batter's power-up.
class SignTest : public tests::StadiumFixture {
 protected:
  // Starts the game, and waits until a batter of the home team can use a power-up.
  void WaitForSign() {
    Boot();
    const auto field = GetGame().scene->GetFieldManager().As<FieldManager>();
    field->ChangeTeams();
    // The condition stores the batter at each poll, so batter_ ends up as the one that passed the
    // check.
    ASSERT_TRUE(RunUntil(60, 0.05, [this, &field] {
      batter_ = field->GetCurrentBatter();
      return batter_ && batter_->IsHomeTeam() && batter_->powerUp.CanOfferPowerup();
    }));
  }

  // Returns where the sign is on the screen.
  glm::vec2 GetSignPosition() const {
    return engine::Camera::GetMain()->WorldToScreen(
        batter_->icon.image->GetTransform()->GetPosition());
  }

  engine::Ref<Player> batter_;
  Fingers fingers_;
};

TEST_F(SignTest, TapBesideTheSignOpensTheMenuOfTheBatter) {
  WaitForSign();
  fingers_.Press(engine::Camera::GetMain()->WorldToScreen(batter_->GetPosition()), 0.1);
  RunSeconds(0.5);
  EXPECT_TRUE(GetGame().scene->GetGameMenuController()->IsMenuOpen());
}

TEST_F(SignTest, TapUsesThePowerUp) {
  WaitForSign();
  fingers_.Press(GetSignPosition(), 0.1);
  RunSeconds(0.3);
  EXPECT_TRUE(batter_->powerUp.IsActive());
}

TEST_F(SignTest, OnlyTheMouseWheelMovesTheCamera) {
  WaitForSign();
  const auto camera = GetGame().scene->GetCameraController().As<DragCameraController>();
  const glm::vec3 before = camera->GetFollowPosition();
  const glm::vec2 sign = GetSignPosition();
  // The drag starts on the sign itself, where a press could also count as a tap.
  fingers_.Drag(sign, sign + glm::vec2(200, 0), 0.3);
  RunSeconds(0.5);
  EXPECT_EQ(camera->GetFollowPosition(), before);
  EXPECT_TRUE(batter_->powerUp.CanOfferPowerup()) << "The drag must not use the power-up.";

  const float size = engine::Camera::GetMain()->orthographicSize;
  engine::Input& input = engine::GetService<engine::Input>();
  // The scroll event carries no position, so the pointer must be on the sign first.
  input.Queue(engine::MouseMoveEvent{GetSignPosition()});
  input.Queue(engine::MouseScrollEvent{{0, 5}});
  RunSeconds(0.5);
  EXPECT_LT(engine::Camera::GetMain()->orthographicSize, size - 1);
}

}  // namespace SignTests
}  // namespace Game
