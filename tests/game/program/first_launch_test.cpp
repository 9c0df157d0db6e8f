#include "engine/platform/device_facts.h"
#include "template/game/logo_splash.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace FirstLaunchTests {

// The whole game, as a player with a finger meets it.
class FirstLaunchTest : public tests::StadiumFixture {
 protected:
  static bool IsCovered() {
    return static_cast<bool>(
        engine::GetService<engine::Scenes>().FindComponent<Template::LogoSplash>());
  }
};

TEST_F(FirstLaunchTest, ANewPlayerAgreesOnceAndForAll) {
  engine::GetService<engine::DeviceFacts>().values.country = "DE";
  Boot();
  EXPECT_TRUE(IsCovered());
  Tap("Yes, play ball!");
  Pass(2);
  EXPECT_FALSE(IsCovered());
  EXPECT_TRUE(GetGame().HasCompletedGdpr());

  GetGame().SetCurrency(1234567);
  GetGame().RestartTemplate();
  Pass(8);
  EXPECT_FALSE(IsCovered());
  EXPECT_TRUE(GetGame().HasCompletedGdpr());
  EXPECT_GE(GetGame().GetCurrency(), 1234567);
}

}  // namespace FirstLaunchTests
}  // namespace Game
