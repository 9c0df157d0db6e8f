#pragma once

#include <string>

#include "engine/platform/input.h"
#include "engine/platform/screen.h"
#include "engine/ui/text_graphic.h"
#include "engine/world/camera.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/idle_game.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/player.h"
#include "game/nodes/main_menu_nodes.h"
#include "game/stadium/boosts/ads_controller.h"
#include "game/tutorial/tutorial_controller.h"
#include "template/adverts/stand_in_screen.h"
#include "tests/game/game_time_fixture.h"

namespace tests {

// Runs the real game, with its own data, on the screen of a phone.
class StadiumFixture : public GameTimeFixture {
 protected:
  StadiumFixture() { engine::GetService<engine::ApplicationFacts>().authoredDataFolder = "data"; }

  // Starts the game without the tutorial, which has tests of its own.
  void Boot() {
    engine::Screen& screen = engine::GetService<engine::Screen>();
    screen.width = 1080;
    screen.height = 1920;
    engine::GetService<Game::TutorialOptions>().isEnabled = false;
    application_.Start("First");
    RunSeconds(8);
  }
  // Puts the game into the background for this time.
  void LeaveGameFor(double seconds) {
    application_.SetPaused(true);
    clock_->Advance(engine::TimeSpan::FromSeconds(seconds));
    application_.SetPaused(false);
    RunSeconds(1);
  }

  static Game::IdleGame& GetGame() {
    return *engine::GetService<engine::Scenes>().FindComponent<Game::IdleGame>();
  }
  static const Game::UiDataPanelIdleMainMenu& GetScreen() {
    return *GetGame().hud->GetMainScreen()->GetData();
  }
  void Press(const engine::Ref<Brumbold::Ui::UiDataStorageNodeButton>& button) {
    button->OnPressed(nullptr);
    RunSeconds(1.5);
  }

  // Kills the game at once and starts it again.
  void KillAndBoot(double secondsOff = 0) {
    KillApplication(secondsOff);
    Boot();
  }
  void WatchVideo() {
    const auto video =
        engine::GetService<engine::Scenes>().FindComponent<Template::StandInScreen>();
    ASSERT_TRUE(video);
    video->Close();
    RunSeconds(0.1);
  }

  void Touch(const glm::vec2& place) {
    engine::TouchEvent touch;
    touch.contact.position = place;
    engine::Input& input = engine::GetService<engine::Input>();
    input.Queue(touch);
    touch.action = engine::TouchAction::Up;
    input.Queue(touch, 0.1);
    RunSeconds(1);
  }
  // Touches a member of the home team.
  void TouchPlayer() {
    const auto field = GetGame().scene->GetFieldManager().As<Game::FieldManager>();
    for (const engine::Ref<Game::Player>& player : field->GetHomeTeam()->GetPlayers()) {
      // The large icon of a power-up would catch the touch.
      if (!player->icon.IsButton()) {
        // Aim at the body, because the team member's own position is on the ground.
        const glm::vec3 body = player->GetBallCatchTarget()->GetPosition();
        Touch(engine::Camera::GetMain()->WorldToScreen(body));
        return;
      }
    }
    FAIL() << "All team members have large icons.";
  }
  // Returns the car that offers a reward for watching a video.
  static engine::Ref<Game::RVSceneObject> GetInvestorCar() {
    return GetGame()
        .scene->GetAdsController()
        .As<Game::AdsController>()
        ->GetPowerUpByType(Game::RewardedVideoType::GoldReward, Game::AdPowerUpButton::Mode::Offer)
        ->GetRVSceneObject();
  }
  // Returns an empty reference if no label has this text.
  static engine::Ref<engine::TextGraphic> FindLabel(const std::string& text) {
    for (const auto& label :
         engine::GetService<engine::Scenes>().FindComponents<engine::TextGraphic>()) {
      if (label->GetText() == text) {
        return label;
      }
    }
    return {};
  }
  // Taps the middle of the label with this text.
  void Tap(const std::string& text) {
    const engine::Ref<engine::TextGraphic> label = FindLabel(text);
    ASSERT_TRUE(label) << "No label has the text " << text;
    Touch(glm::vec2(label->GetTransform()->GetPosition()));
  }
};

}  // namespace tests
