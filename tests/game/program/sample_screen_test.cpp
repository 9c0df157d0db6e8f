/*
 * Plays the sample's screens on the shipped data at 1080 by 1920 pixels. One test starts the whole
 * scene, lets its tour run by itself and checks the language, panels and numbers it ends with. The
 * other skips the tour, opens and closes one panel many times, and compares the number of objects
 * on the engine's heap before and after.
 */
#include "engine/base/object_heap.h"
#include "engine/platform/screen.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/files/cache_manager.h"
#include "game/sample/sample_menu.h"
#include "game/sample/sample_ui_manager.h"
#include "tests/framework/manager_fixture.h"

namespace Game::Sample {
namespace SampleScreenTests {

// On the game's own data.
class SampleScreenTest : public tests::ManagerFixture {
 protected:
  // The path is resolved against the working directory, so the tests must run from the folder that
  // contains "data".
  SampleScreenTest() {
    engine::GetService<engine::ApplicationFacts>().authoredDataFolder =
        std::filesystem::absolute("data");
    engine::Screen& screen = engine::GetService<engine::Screen>();
    screen.width = 1080;
    screen.height = 1920;
  }
};

TEST_F(SampleScreenTest, TheTourReachesItsEnd) {
  application_.Start("Screen");
  // 570 frames of 1/30 second each give the tour 19 seconds of game time.
  RunFrames(19 * 30, 1.0 / 30);
  const auto ui = engine::GetService<engine::Scenes>().FindComponent<SampleUiManager>();
  ASSERT_TRUE(ui);
  EXPECT_EQ(ui->GetLanguage(), "fr");
  EXPECT_FALSE(ui->TryGetPanelByName("ScreenOffer"));
  const auto data = ui->GetPanelByName("ScreenMenu")->GetPanelData<SampleMenuData>();
  // From the start, the gates and the offer; the popup kept the gates shut the second time.
  EXPECT_EQ(data->coins->GetNumber(), 500 + 1250 + 2000);
  EXPECT_EQ(data->players->GetNodeList().size(), 4u);
}

TEST_F(SampleScreenTest, AWholePanelLeavesNothingBehind) {
  StartScene<Brumbold::SceneManager, Brumbold::AssetManagement::AssetManager,
             Brumbold::Cache::CacheManager, SampleUiManager>();
  SampleUiManager& ui = Get<SampleUiManager>();
  ui.OnLoadSceneAssets(nullptr);
  RunFrames(3);
  const auto cycle = [&] {
    std::shared_ptr<SampleMenu> menu;
    ui.Load<SampleMenu>("ScreenMenu",
                        [&menu](const std::shared_ptr<SampleMenu>& opened) { menu = opened; });
    // The panel opens through a callback, possibly some frames later. The limit of 100 frames
    // turns a panel that never opens into a failure instead of an endless loop.
    for (int frame = 0; menu == nullptr && frame < 100; ++frame) {
      RunFrames(1);
    }
    ASSERT_NE(menu, nullptr);
    // Refused at once, so that nothing waits for a server.
    menu->Start("");
    RunFrames(1);
    menu->Close();
  };
  // Runs four frames first, so that what a closed panel releases a little later isn't counted.
  const auto count = [this] {
    RunFrames(4);
    return engine::GetService<engine::ObjectHeap>().GetObjectCount();
  };
  // The first round comes before the first count, so that whatever is loaded once and kept is in
  // both counts. An ASSERT inside the lambda leaves only the lambda, hence the macro around each
  // call.
  ASSERT_NO_FATAL_FAILURE(cycle());
  const std::size_t before = count();
  for (int round = 0; round < 50; ++round) {
    ASSERT_NO_FATAL_FAILURE(cycle());
  }
  EXPECT_EQ(count(), before);
  EXPECT_FALSE(ui.LanguageHasChanged().HasHandlers());
}

}  // namespace SampleScreenTests
}  // namespace Game::Sample
