#pragma once

#include <memory>

#include "engine/base/thread_pool.h"
#include "engine/platform/clock.h"
#include "engine/platform/screen.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "game/hud/nodes/main_menu_nodes.h"
#include "game/idle/idle_game_manager.h"
#include "game/tutorial/tutorial_controller.h"
#include "tests/application_fixture.h"

namespace tests {

// The authored data on a phone, at a date of the test's choice.
class StadiumFixture : public ApplicationFixture {
 protected:
  StadiumFixture() {
    engine::GetService<engine::ApplicationFacts>().authoredDataFolder = "data";
    engine::Screen& screen = engine::GetService<engine::Screen>();
    screen.width = 1080;
    screen.height = 1920;
    auto clock = std::make_unique<engine::SimulatedClock>(engine::DateTime::FromUnixSeconds(2e9));
    clock_ = clock.get();
    engine::Services::Current().Replace<engine::Clock>(std::move(clock));
  }

  void Pass(double seconds) {
    constexpr double frame = 0.05;
    for (double time = 0; time < seconds; time += frame) {
      clock_->Advance(engine::TimeSpan::FromSeconds(frame));
      RunFrames(1, frame);
      engine::GetService<engine::ThreadPool>().WaitUntilIdle();
    }
  }
  // Without the tutorial, which has tests of its own.
  void Boot() {
    engine::GetService<Game::TutorialChoice>().isWanted = false;
    application_.Start("First");
    Pass(8);
  }
  // The player leaves the game for this time.
  void Leave(double seconds) {
    application_.SetPaused(true);
    clock_->Advance(engine::TimeSpan::FromSeconds(seconds));
    application_.SetPaused(false);
    Pass(1);
  }

  static Game::IdleGameManager& GetGame() {
    return *engine::GetService<engine::Scenes>().FindComponent<Game::IdleGameManager>();
  }
  static const Game::UiDataPanelIdleMainMenu& GetScreen() {
    return *GetGame().GetMainScreen()->GetData();
  }
  void Press(const engine::Ref<Brumbold::Ui::UiDataStorageNodeButton>& button) {
    button->OnPressed(nullptr);
    Pass(1.5);
  }

  engine::SimulatedClock* clock_ = nullptr;
};

}  // namespace tests
