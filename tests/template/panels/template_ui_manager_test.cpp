/*
 * Drives the panel manager through preloading, showing, closing and reloading a panel called Kept.
 * The panel's Setup, the load callback and a close subscription all append to one shared list, so
 * the order of its entries shows what the manager did. Frames are run after each preload so that
 * the next step meets a panel that is already there.
 */
#include "template/panels/template_ui_manager.h"

#include "engine/ui/canvas.h"
#include "tests/framework/ui/panels/ui_manager_fixture.h"

namespace Template {
namespace TemplateUiManagerTests {

using Recycled = TemplateUiManager::Recycled;

using Words = std::vector<std::string>;

// What has happened to the panels of the current test.
Words events;

class KeptPanel final : public TemplateUiManager::DataPanel<int> {
 public:
  using DataPanel::DataPanel;
  void Setup(Recycled recycled, const TemplateUiManager::GameManager&, const int& data) override {
    events.push_back((recycled == Recycled::Yes ? "reused for " : "new for ") +
                     std::to_string(data));
  }
};
class OtherPanel final : public TemplateUiManager::Panel {
 public:
  using Panel::Panel;
  void Setup(Recycled, const TemplateUiManager::GameManager&) override {}
};

class TemplateUiManagerTest : public tests::UiManagerFixture {
 protected:
  TemplateUiManagerTest() {
    // The list is a namespace variable and outlives a test, while GoogleTest builds a new fixture
    // for each one, so clearing it here keeps old entries out of the next comparison.
    events.clear();
    WritePanel("Kept", "", R"(, "secondaryDataStorageList": [])", R"({ "name": "Part" })");
    StartScene<Brumbold::SceneManager, Brumbold::AssetManagement::AssetManager,
               Brumbold::Cache::CacheManager, TemplateUiManager>();
  }

  void LoadKeptPanel(int data) const {
    Get<TemplateUiManager>().Load<KeptPanel>(
        "Kept", {}, data,
        TemplateUiManager::Operation<KeptPanel>([](const auto&) { events.push_back("loaded"); }));
  }
  static bool IsShown() {
    const auto root = engine::GetService<engine::Scenes>().FindComponent<engine::Canvas>();
    // Without a canvas the answer is false, and the null check stops the call chain from using an
    // empty result.
    return root && root->GetSceneObject()->IsActiveInHierarchy();
  }
};

TEST_F(TemplateUiManagerTest, ReusesPreloadedAndClosedPanels) {
  TemplateUiManager& ui = Get<TemplateUiManager>();
  ui.Preload<KeptPanel>("Kept");
  RunFrames(3);
  EXPECT_FALSE(IsShown());
  EXPECT_EQ(events, Words()) << "A preloaded panel has no data yet, so it must not be set up.";

  LoadKeptPanel(1);
  RunFrames(3);
  EXPECT_TRUE(IsShown());
  // The static cast checks nothing at run time. It is valid because Kept was loaded as a
  // KeptPanel.
  const auto panel = std::static_pointer_cast<KeptPanel>(ui.GetPanelByName("Kept"));
  const engine::Subscription closed =
      panel->HasClosed().Subscribe([] { events.push_back("closed"); });
  panel->Close();
  EXPECT_FALSE(IsShown());

  LoadKeptPanel(2);
  RunFrames(3);
  EXPECT_TRUE(IsShown());
  // The first entry says reused, not new, because the preload had already created the object.
  EXPECT_EQ(events, (Words{"reused for 1", "loaded", "closed", "reused for 2", "loaded"}));
  // The test still owns the first object, so equal pointers cannot come from a new panel at a
  // freed address.
  EXPECT_EQ(ui.GetPanelByName("Kept"), panel);
}

TEST_F(TemplateUiManagerTest, RejectsAnotherClassForALoadedPanel) {
  TemplateUiManager& ui = Get<TemplateUiManager>();
  ui.Preload<KeptPanel>("Kept");
  RunFrames(3);
  EXPECT_THROW(ui.Load<OtherPanel>("Kept", TemplateUiManager::GameManager()),
               engine::InvalidOperationError);
}

}  // namespace TemplateUiManagerTests
}  // namespace Template
