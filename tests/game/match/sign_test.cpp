#include "engine/ui/canvas.h"
#include "game/program/fingers.h"
#include "game/stadium/camera/drag_camera_controller.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace SignTests {

using SignTest = tests::StadiumFixture;

TEST_F(SignTest, AFingerUsesThePowerUpByATapAndMovesTheViewByADrag) {
  Boot();
  const auto field = GetGame().scene->GetFieldManager().As<FieldManager>();
  const auto camera = GetGame().scene->GetCameraController().As<DragCameraController>();
  field->ChangeTeams();
  ASSERT_TRUE(PassUntil(60, 0.05, [&field] {
    const engine::Ref<Player>& batter = field->GetCurrentBatter();
    return batter && batter->IsHomeTeam() && batter->powerUp.CanOfferPowerup();
  }));
  const engine::Ref<Player> batter = field->GetCurrentBatter();
  const auto findSign = [&batter] {
    return glm::vec2(engine::Camera::GetMain()->WorldToScreen(
        batter->icon.image->GetTransform()->GetPosition()));
  };
  const glm::vec3 before = camera->GetFollowPosition();
  Fingers fingers;
  fingers.Drag(findSign(), findSign() + glm::vec2(200, 0), 0.3);
  Pass(0.5);
  EXPECT_LT(camera->GetFollowPosition().x, before.x - 1);
  ASSERT_TRUE(batter->powerUp.CanOfferPowerup());
  fingers.Press(findSign(), 0.1);
  Pass(0.3);
  EXPECT_TRUE(batter->powerUp.IsActive());
}

}  // namespace SignTests
}  // namespace Game
