#include "template/panels/template_ui_manager.h"

#include "engine/ui/canvas.h"
#include "tests/framework/ui/panels/ui_manager_fixture.h"

namespace Template {
namespace TemplateUiManagerTests {

using Recycled = TemplateUiManager::Recycled;

std::string log;

class KeptPanel final : public TemplateUiManager::DataPanel<int> {
 public:
  using DataPanel::DataPanel;
  void Setup(Recycled recycled, const TemplateUiManager::GameManager&, const int& data) override {
    log += (recycled == Recycled::Yes ? "again " : "first ") + std::to_string(data) + " ";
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
    log.clear();
    WritePanel("Kept", "", R"(, "secondaryDataStorageList": [])", R"({ "name": "Part" })");
    StartScene<Brumbold::SceneManager, Brumbold::AssetManagement::AssetManager,
               Brumbold::Cache::CacheManager, TemplateUiManager>();
  }

  static TemplateUiManager::Operation<KeptPanel> Report() {
    return [](const std::shared_ptr<KeptPanel>&) { log += "there "; };
  }
  static bool IsShown() {
    const auto root = engine::GetService<engine::Scenes>().FindComponent<engine::Canvas>();
    return root && root->GetSceneObject()->IsActiveInHierarchy();
  }
};

TEST_F(TemplateUiManagerTest, ReusesAClosedPanel) {
  TemplateUiManager& ui = Get<TemplateUiManager>();
  ui.Preload<KeptPanel>("Kept");
  RunFrames(3);
  EXPECT_FALSE(IsShown());
  EXPECT_EQ(log, "");

  ui.Load<KeptPanel>("Kept", {}, 1, Report());
  RunFrames(3);
  EXPECT_TRUE(IsShown());
  const auto panel = std::static_pointer_cast<KeptPanel>(ui.GetPanelByName("Kept"));
  const engine::Subscription closed = panel->HasClosed().Subscribe([] { log += "closed "; });
  panel->Close();
  EXPECT_FALSE(IsShown());
  ui.Load<KeptPanel>("Kept", {}, 2, Report());
  RunFrames(3);
  EXPECT_TRUE(IsShown());
  EXPECT_EQ(log, "again 1 there closed again 2 there ");
  EXPECT_EQ(ui.GetPanelByName("Kept"), panel);

  EXPECT_THROW(ui.Load<OtherPanel>("Kept", TemplateUiManager::GameManager()),
               engine::InvalidOperationError);
}

}  // namespace TemplateUiManagerTests
}  // namespace Template
