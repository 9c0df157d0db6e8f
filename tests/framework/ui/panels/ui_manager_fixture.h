#pragma once

#include "engine/platform/screen.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/files/cache_manager.h"
#include "framework/ui/panels/ui_manager.h"
#include "framework/ui/widgets/ui_sound_manager.h"
#include "tests/framework/manager_fixture.h"

namespace tests {

class TestUiManager final : public Brumbold::Ui::UiManager {
 public:
  ENGINE_BASES(TestUiManager, UiManager);

  engine::Ref<Brumbold::Ui::UiSoundManager> soundManager;

 protected:
  engine::Ref<Brumbold::Ui::UiSoundManager> GetSoundManager() const override {
    return soundManager;
  }
};

// A scene with a UI manager, and files for panels.
class UiManagerFixture : public ManagerFixture {
 protected:
  using UiManager = Brumbold::Ui::UiManager;

  // A frame length that adds up without rounding errors and is just below the maximum.
  static constexpr double frameSeconds = 1.0 / 16;

  UiManagerFixture() {
    engine::Screen& screen = engine::GetService<engine::Screen>();
    screen.width = 400;
    screen.height = 400;
  }

  void StartUi() {
    StartScene<Brumbold::SceneManager, Brumbold::AssetManagement::AssetManager,
               Brumbold::Cache::CacheManager, TestUiManager>();
  }
  TestUiManager& GetUi() const { return Get<TestUiManager>(); }
  // Runs enough frames to load a panel, or to fail to do so.
  void FinishLoading() { RunFrames(4); }

  // Writes the files of a panel with these nodes, further members of its UiPanel, and objects on
  // its canvas.
  void WritePanel(const std::string& name, const std::string& nodes,
                  const std::string& panelMembers = "", const std::string& children = "") {
    WriteData("resources/Ui/" + name + ".json",
              R"({ "type": "UiDataStorageAsset", "mapEntryList": [ )" + nodes + " ] }");
    WriteData("scenes/" + name + ".json", R"({ "objects": [
        { "name": "Root", "transform": { "type": "RectTransform" }, "components": [
            { "type": "Canvas" },
            { "type": "UiDataStorage", "asset": "Ui/)" +
                                              name + R"(" },
            { "type": "UiPanel", "dataStorage": "#Root", "eventSystem": "#Events",
              "canvases": [ "#Root" ] )" + panelMembers +
                                              R"( },
            { "type": "GraphicRaycaster", "uiPanel": "#Root" } ],
          "children": [ )" + children + R"( ] },
        { "name": "Events", "components": [ { "type": "EventSystem" } ] } ] })");
  }

  template <typename TPanel = UiManager::Panel>
  std::shared_ptr<TPanel> Open(const std::string& name, Brumbold::PersistDeactivate persist =
                                                            Brumbold::PersistDeactivate::No) {
    std::shared_ptr<TPanel> opened;
    GetUi().Load<TPanel>(
        name, [&opened](const std::shared_ptr<TPanel>& panel) { opened = panel; }, nullptr, nullptr,
        persist);
    for (int frame = 0; frame < 10 && opened == nullptr; ++frame) {
      RunFrames(1, frameSeconds);
    }
    if (opened == nullptr) {
      throw engine::InvalidOperationError(name + " does not open.");
    }
    // Input stays blocked until the frame after the load.
    RunFrames(1, frameSeconds);
    return opened;
  }
};

}  // namespace tests
