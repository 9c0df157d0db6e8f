#include "engine/base/random.h"
#include "engine/text/text.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace TapSoakTests {

class TapSoakTest : public tests::StadiumFixture {
 protected:
  // Uses the game's own scenes, and adds a component that touches the screen at random.
  TapSoakTest() {
    const std::filesystem::path data = folder_.GetPath() / "data";
    std::filesystem::create_directories(data);
    std::filesystem::create_directory_symlink(std::filesystem::absolute("data/resources"),
                                              data / "resources");
    std::filesystem::copy("data/scenes", data / "scenes");
    const std::filesystem::path first = data / "scenes/First.json";
    engine::WriteFile(first, engine::Replace(engine::ReadFileText(first), R"("objects": [)",
                                             R"("objects": [ { "name": "Soak", "components": [
        { "type": "TapSoak", "count": 60, "touchesOfStage": 20, "touchesBetweenChecks": 20 } ] },)"));
    engine::GetService<engine::ApplicationFacts>().authoredDataFolder = data;
    engine::GetService<engine::Random>().SetSeed(3);
  }
};

TEST_F(TapSoakTest, GameSurvivesRandomTouches) {
  application_.Start("First");
  const bool& isOver = engine::GetService<engine::ApplicationFacts>().quitRequested;
  for (int second = 0; second < 300 && !isOver; ++second) {
    RunSeconds(1);
  }
  EXPECT_TRUE(isOver);
}

}  // namespace TapSoakTests
}  // namespace Game
