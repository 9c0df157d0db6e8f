#pragma once

#include <string>
#include <vector>

#include "game/club/league.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/idle/menus.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/rules/area_id.h"
#include "tests/game/game_time_fixture.h"

namespace tests {

// Stands in for the match. The test decides when it ends, and how.
class FakeField final : public engine::Component, public Game::IFieldManager {
 public:
  ENGINE_BASES(FakeField, engine::Component, Game::IFieldManager);

  void End(Game::MatchOutcome outcome, double pay) {
    const auto game = engine::GetService<engine::Scenes>().FindComponent<Game::IdleGame>();
    const int rating = game->league->GetELORating();
    result = {outcome, pay, rating, game->league->RecordMatch(outcome)};
    matchHasEnded.Raise(result);
  }

  Game::MatchResult GetLastResult() const override { return result; }
  engine::Event<const Game::MatchResult&>& MatchHasEnded() override { return matchHasEnded; }
  void StartNewGame() override { ++newGames; }
  Game::TeamColours GetRandomColour() const override { return Game::TeamColours::Team7; }
  void UpdatePlayerPositions() override { ++positionUpdates; }
  void UpdateBattingPosition() override { ++orderUpdates; }
  bool IsInGame() const override { return true; }
  double GetTotalGameValue() const override { return gameValue; }
  void ChangeTeams() override {}
  void UpdatePlayerGameSpeed() override {}
  void DismissCurrentBatter() override {}
  void SetUmpireDebugState(bool) override {}

  double gameValue = 1000;
  Game::MatchResult result;
  engine::EventSource<const Game::MatchResult&> matchHasEnded;
  int newGames = 0;
  int positionUpdates = 0;
  int orderUpdates = 0;
};

class FakeBuilding final : public engine::Component, public Game::IBuilding {
 public:
  ENGINE_BASES(FakeBuilding, engine::Component, Game::IBuilding);

  Game::AreaId GetAreaId() const override { return area; }
  bool IsBuilt() const override { return isBuilt; }
  engine::Ref<engine::SceneObject> GetBuildingObject() const override { return GetSceneObject(); }
  void PlayUnlockEffect() override {}
  bool ToggleMenuOpened(bool opened) override { return isMenuOpened = opened; }

  Game::AreaId area = Game::noArea;
  bool isBuilt = true;
  bool isMenuOpened = false;
};

// A stadium with a fake building for each area.
class FakeStadium final : public engine::Component, public Game::IBuildingsController {
 public:
  ENGINE_BASES(FakeStadium, engine::Component, Game::IBuildingsController);

  std::vector<engine::Ref<Game::IBuilding>> GetBuildings() const override;
  std::vector<engine::Ref<Game::IBuilding>> GetBuildings(
      Game::DepartmentId department) const override;
  engine::Ref<Game::IBuilding> GetBuildingById(Game::AreaId area) const override;
  bool CanUnlock(Game::DepartmentId department) const override { return department == affordable; }
  int TotalSeats() const override { return 100; }
  void ShowCrowds(bool) override {}
  void RefreshData() override {}
  void ResetAllBuildings() override {}
  void RefreshBuiltBuildings() override {}
  void SaveState() override {}
  void SetConcessionADBoost(bool) override {}
  engine::Ref<engine::Sprite> GetSpriteForPowerUp(Game::PowerUp) const override { return {}; }
  engine::Ref<engine::Sprite> GetSpriteForRank(Game::Rank) const override { return {}; }
  engine::Ref<engine::Sprite> GetPlayerFaceSprite(Game::PlayerGender) const override { return {}; }

  void OnCreated() override;

  Game::DepartmentId affordable = Game::DepartmentId::None;

 private:
  std::vector<engine::Ref<FakeBuilding>> buildings_;
};

// The game with its own tuning data, texts and menus, but with a fake match and stadium.
class ClubMenuFixture : public GameTimeFixture {
 protected:
  // Adds further objects to the stadium, given as JSON with a comma before each.
  explicit ClubMenuFixture(const std::string& furtherObjects = {});

  // Opens the menu, and waits until it has slid in.
  template <typename Menu>
  Menu& Open(const std::string& key) {
    const auto menu = game_->menus->OpenMenu(key).As<Menu>();
    RunSeconds(0.5);
    return *menu;
  }
  Game::GameMenuController& GetMenus() const {
    return *game_->scene->GetGameMenuController().As<Game::GameMenuController>();
  }
  bool IsOpen(const std::string& key) const;
  FakeField& GetField() const { return *game_->scene->GetFieldManager().As<FakeField>(); }

  // Finds an object by its path below the given one. Throws an error if there is none.
  static engine::Ref<engine::SceneObject> Find(const engine::Ref<engine::SceneObject>& object,
                                               const std::string& path);
  static std::string GetText(const engine::Ref<engine::SceneObject>& object,
                             const std::string& path);
  // These look in the current menu: the path starts below the content of its window.
  engine::Ref<engine::SceneObject> Find(const std::string& path) const {
    return Find(GetMenus().GetCurrentMenu()->GetSceneObject(), "Window/Content/" + path);
  }
  std::string GetText(const std::string& path) const {
    return GetText(GetMenus().GetCurrentMenu()->GetSceneObject(), "Window/Content/" + path);
  }
  bool IsShown(const std::string& path) const { return Find(path)->IsActiveInHierarchy(); }
  void Click(const std::string& path) const;

  engine::Ref<Game::IdleGame> game_;
};

}  // namespace tests
