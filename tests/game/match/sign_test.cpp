#include "engine/ui/canvas.h"
#include "game/program/fingers.h"
#include "game/stadium/camera/drag_camera_controller.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace SignTests {

using SignTest = tests::StadiumFixture;

TEST_F(SignTest, SignReactsToTapsAndLetsDragsThrough) {
  Boot();
  const auto field = GetGame().scene->GetFieldManager().As<FieldManager>();
  const auto camera = GetGame().scene->GetCameraController().As<DragCameraController>();
  field->ChangeTeams();
  const auto waitForBatter = [&](const auto& condition) {
    return RunUntil(60, 0.05, [&field, &condition] {
      const engine::Ref<Player>& batter = field->GetCurrentBatter();
      return batter && batter->IsHomeTeam() && condition(*batter);
    });
  };
  ASSERT_TRUE(waitForBatter([](const Player& batter) { return !batter.IsInPosition(); }));
  const engine::Ref<Player> batter = field->GetCurrentBatter();
  const auto findSign = [&batter](float height = 0) {
    return glm::vec2(engine::Camera::GetMain()->WorldToScreen(
        batter->icon.image->GetTransform()->ToWorld({0, height, 0})));
  };
  Fingers fingers;
  // The batter is still on the way to the plate. A tap that comes too early must not open their
  // menu.
  RunSeconds(0.1);
  // Tap the sign's lower edge, which is in front of the batter's head.
  fingers.Press(findSign(-60), 0.1);
  RunSeconds(0.5);
  EXPECT_FALSE(GetGame().scene->GetGameMenuController()->IsMenuOpen());
  ASSERT_TRUE(waitForBatter([](const Player& player) { return player.powerUp.CanOfferPowerup(); }));

  const glm::vec3 before = camera->GetFollowPosition();
  fingers.Drag(findSign(), findSign() + glm::vec2(200, 0), 0.3);
  RunSeconds(0.5);
  EXPECT_LT(camera->GetFollowPosition().x, before.x - 1);
  ASSERT_TRUE(batter->powerUp.CanOfferPowerup());
  // The mouse wheel also zooms while the pointer is over the sign.
  const float size = engine::Camera::GetMain()->orthographicSize;
  engine::Input& input = engine::GetService<engine::Input>();
  input.Queue(engine::MouseMoveEvent{findSign()});
  input.Queue(engine::MouseScrollEvent{{0, 5}});
  RunSeconds(0.5);
  EXPECT_LT(engine::Camera::GetMain()->orthographicSize, size - 1);
  fingers.Press(findSign(), 0.1);
  RunSeconds(0.3);
  EXPECT_TRUE(batter->powerUp.IsActive());
}

}  // namespace SignTests
}  // namespace Game
