#include "engine/platform/input.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace GameMenuControllerTests {

class GameMenuControllerTest : public tests::StadiumFixture {
 protected:
  void PressBack() {
    engine::Input& input = engine::GetService<engine::Input>();
    input.Queue(engine::ButtonEvent{engine::InputButton::Back, true});
    input.Queue(engine::ButtonEvent{engine::InputButton::Back, false}, 0.1);
    Pass(1);
  }
};

TEST_F(GameMenuControllerTest, TheBackKeyClosesWhatLiesOnTop) {
  Boot();
  Press(GetScreen().settingsButton);
  GetGame().OpenMenu("Info");
  Pass(1);
  PressBack();
  EXPECT_FALSE(GetGame().GetGameMenuController()->IsMenuOpen());
  EXPECT_EQ(GetGame().GetMainScreen()->GetCurrentMenuState(), MenuState::Settings);
  PressBack();
  EXPECT_EQ(GetGame().GetMainScreen()->GetCurrentMenuState(), MenuState::None);
}

}  // namespace GameMenuControllerTests
}  // namespace Game
