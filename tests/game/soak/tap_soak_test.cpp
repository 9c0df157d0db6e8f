#include "engine/base/random.h"
#include "engine/text/text.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace TapSoakTests {

class TapSoakTest : public tests::StadiumFixture {
 protected:
  // Uses the game's own data, but puts this object into a copy of the first scene.
  void AddToFirstScene(const std::string& object) {
    const std::filesystem::path data = folder_.GetPath() / "data";
    std::filesystem::create_directories(data);
    std::filesystem::create_directory_symlink(std::filesystem::absolute("data/resources"),
                                              data / "resources");
    std::filesystem::copy("data/scenes", data / "scenes");
    const std::filesystem::path scene = data / "scenes/First.json";
    const std::string start = R"("objects": [)";
    engine::WriteFile(
        scene, engine::Replace(engine::ReadFileText(scene), start, start + " " + object + ","));
    engine::GetService<engine::ApplicationFacts>().authoredDataFolder = data;
  }
};

// If one of TapSoak's checks fails, it throws an exception, which the fixture reports.
TEST_F(TapSoakTest, GameSurvivesRandomTouches) {
  // TapSoak touches the screen 60 times, and checks the game after every 20 touches.
  AddToFirstScene(R"({ "name": "Soak", "components": [
      { "type": "TapSoak", "count": 60, "touchesOfStage": 20, "touchesBetweenChecks": 20 } ] })");
  engine::GetService<engine::Random>().SetSeed(3);
  application_.Start("First");
  // TapSoak ends the game after the last touch.
  const engine::ApplicationFacts& facts = engine::GetService<engine::ApplicationFacts>();
  constexpr int maxSeconds = 300;
  for (int second = 0; second < maxSeconds && !facts.quitRequested; ++second) {
    RunSeconds(1);
  }
  EXPECT_TRUE(facts.quitRequested);
}

}  // namespace TapSoakTests
}  // namespace Game
