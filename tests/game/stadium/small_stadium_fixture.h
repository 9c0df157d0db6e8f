#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/type/type_builder.h"
#include "game/idle/absence_tracker.h"
#include "game/idle/idle_game_manager.h"
#include "template/game/idle_template_initialiser.h"
#include "tests/game/game_time_fixture.h"

namespace tests {

// Starts the game without its main screen.
class StadiumInitialiser final : public Template::IdleTemplateInitialiser {
 public:
  static void Describe(engine::TypeBuilder<StadiumInitialiser>& type) {
    type.Base<IdleTemplateInitialiser>();
  }

 protected:
  engine::Ref<Template::BaseTemplateGameManager> AcquireGameManager() override {
    return AcquireManager<Game::IdleGameManager>();
  }
};

// The game with its own tuning data, but with a small stadium that the test describes.
class SmallStadiumFixture : public GameTimeFixture {
 protected:
  SmallStadiumFixture() {
    const std::filesystem::path data =
        engine::GetService<engine::ApplicationFacts>().authoredDataFolder;
    const std::filesystem::path real = std::filesystem::absolute("data");
    // Link to the game's own resources, and to the scenes that it loads before the stadium.
    std::filesystem::create_directories(data / "scenes");
    std::filesystem::create_directory_symlink(real / "resources", data / "resources");
    for (const char* panel : {"uiscene_busy", "uiscene_overlay", "uiscene_gdpr"}) {
      const std::string file = std::string("scenes/") + panel + ".json";
      std::filesystem::create_symlink(real / file, data / file);
    }
    WriteData("scenes/Assets.json", R"({ "objects": [ { "name": "Assets" } ] })");
    WriteData("scenes/Stadium.json", R"({ "objects": [ { "name": "Initialiser", "components": [
        { "type": "StadiumInitialiser", "assetSceneName": "Assets",
          "templateMetaData": "data_template_segments",
          "embeddedData": "configuration/experiments" } ] } ] })");
  }

  // Starts the game with these buildings and other objects in the stadium, given as JSON.
  void Start(const std::string& buildings, const std::string& others = {}) {
    WriteData("scenes/IdleGame_01.json", R"({ "objects": [
        { "name": "Ground", "components": [ { "type": "NavigationSurface", "size": [40, 40] } ] },
        { "name": "Buildings", "components": [ { "type": "BuildingsController",
            "buildingsUiData": "game/building_pictures",
            "customisationData": "game/customisation" } ], "children": [ )" +
                                             buildings + " ] }" + others + " ] }");
    StartWrittenStadium();
  }
  // Starts the game with the stadium that has been written already.
  void StartWrittenStadium() {
    application_.Start("Stadium");
    RunSeconds(6);
    ASSERT_TRUE(Find<Game::IdleGame>());
    ASSERT_TRUE(Find<Game::IdleGame>()->absenceTracker->HasComeOnline());
  }

  // The frame length for long waits. Few long frames take less time to run.
  static constexpr double longFrame = 1;
  void RunSeconds(double seconds, double frame = 0.1) {
    GameTimeFixture::RunSeconds(seconds, frame);
  }

  template <typename TComponent>
  static engine::Ref<TComponent> Find() {
    return engine::GetService<engine::Scenes>().FindComponent<TComponent>(
        engine::Inactive::Include);
  }
  static Game::IdleGame& GetGame() { return *Find<Game::IdleGame>(); }
  static bool IsShown(const std::string& name) {
    return static_cast<bool>(engine::GetService<engine::Scenes>().FindActiveObject(name));
  }
};

}  // namespace tests
