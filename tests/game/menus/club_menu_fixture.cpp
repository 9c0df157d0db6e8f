/*
 * Starts the game from scene files written for the test, with a fake field and stadium, and drives
 * its menus by object path. The constructor must finish first: it writes the scenes, starts the
 * application and fills game_, through which the other helpers reach the menus. Text lookups and
 * clicks go through Find, so a wrong path fails there.
 */
#include "tests/game/menus/club_menu_fixture.h"

#include <algorithm>
#include <filesystem>

#include "engine/platform/screen.h"
#include "engine/text/text.h"
#include "engine/ui/controls/button.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/game_scene.h"
#include "game/idle/menus.h"
#include "game/rules/areas.h"

namespace tests {

// The scene JSON below names both types as strings, so a renamed class needs the same change
// there.
ENGINE_REGISTER_TYPE(FakeField);
ENGINE_REGISTER_TYPE(FakeStadium);

void FakeStadium::OnCreated() {
  for (const Game::AreaId area : engine::GetEnumerationValues<Game::AreaId>()) {
    // The null area gets no building, so GetBuildingById returns null for it.
    if (area != Game::AreaId::Area_Null) {
      const auto object =
          engine::GetService<engine::Scenes>().CreateObject(engine::GetEnumerationName(area));
      buildings_.push_back(object->AddComponent<FakeBuilding>());
      buildings_.back()->area = area;
    }
  }
}

std::vector<engine::Ref<Game::IBuilding>> FakeStadium::GetBuildings() const {
  return {buildings_.begin(), buildings_.end()};
}

std::vector<engine::Ref<Game::IBuilding>> FakeStadium::GetBuildings(
    Game::DepartmentId department) const {
  const auto game = engine::GetService<engine::Scenes>().FindComponent<Game::IdleGame>();
  std::vector<engine::Ref<Game::IBuilding>> found;
  for (const engine::Ref<FakeBuilding>& building : buildings_) {
    // A building knows only its area; the department comes from the game's tuning data. This
    // overload therefore needs a running IdleGame, unlike the one above.
    if (game->tuning->GetArea(building->area)->GetDepartment() == department) {
      found.push_back(building);
    }
  }
  return found;
}

engine::Ref<Game::IBuilding> FakeStadium::GetBuildingById(Game::AreaId area) const {
  const auto found = std::ranges::find_if(
      buildings_, [area](const auto& building) { return building->area == area; });
  return found != buildings_.end() ? *found : nullptr;
}

ClubMenuFixture::ClubMenuFixture(const std::string& furtherObjects) {
  engine::Screen& screen = engine::GetService<engine::Screen>();
  screen.width = 1080;
  screen.height = 1920;
  WriteData("scenes/First.json", R"({ "objects": [ { "name": "Initialiser", "components": [
      { "type": "SoakInitialiser", "assetSceneName": "Assets", "templateMetaData": "data_template_segments",
        "embeddedData": "configuration/experiments" } ] } ] })");
  WriteData("scenes/Assets.json",
            R"({ "objects": [ { "template": "menus/menu_controller", "name": "Menus" } ] })");
  // The further objects land right behind the stadium inside the array, hence their leading comma.
  // An empty string leaves valid JSON with two objects.
  WriteData("scenes/IdleGame_01.json", R"({ "objects": [
      { "name": "Field", "components": [ { "type": "FakeField" } ] },
      { "name": "Stadium", "components": [ { "type": "FakeStadium" } ] })" +
                                           furtherObjects + "] }");
  // The target must be absolute, as a relative one would be resolved from the link's own folder.
  std::filesystem::create_directory_symlink(
      std::filesystem::absolute("data/resources"),
      engine::GetService<engine::ApplicationFacts>().authoredDataFolder / "resources");
  application_.Start("First");
  // game_ is null on the first pass and is looked up again after each frame. The limit of 400
  // steps of 0.05 ends the wait after 20 seconds.
  for (int frame = 0; frame < 400 && !(game_ && game_->scene->GetGameMenuController()); ++frame) {
    RunFrames(1, 0.05);
    game_ = engine::GetService<engine::Scenes>().FindComponent<Game::IdleGame>();
  }
  RunSeconds(1);
}

bool ClubMenuFixture::IsOpen(const std::string& key) const {
  // If this menu is already open, OpenMenu only returns it.
  const auto current = GetMenus().GetCurrentMenu();
  // Without a current menu this is false and OpenMenu isn't called. If a different menu is
  // current, the call really requests the one for the key.
  return current && game_->menus->OpenMenu(key).As<Game::GameMenu>() == current;
}

engine::Ref<engine::SceneObject> ClubMenuFixture::Find(
    const engine::Ref<engine::SceneObject>& object, const std::string& path) {
  engine::Ref<engine::SceneObject> found = object;
  for (const std::string_view name : engine::Split(path, '/')) {
    engine::Ref<engine::SceneObject> next;
    // Only direct children are compared, and the first match wins. "Opponent/Own/Name" thus takes
    // three rounds, each starting from the object found before.
    for (std::size_t index = 0; index < found->GetChildCount() && !next; ++index) {
      if (found->GetChild(index)->GetName() == name) {
        next = found->GetChild(index);
      }
    }
    if (!next) {
      throw engine::ArgumentError(found->GetName() + " has no " + std::string(name));
    }
    found = next;
  }
  return found;
}

std::string ClubMenuFixture::GetText(const engine::Ref<engine::SceneObject>& object,
                                     const std::string& path) {
  return Find(object, path)->GetComponent<engine::TextGraphic>()->GetText();
}

void ClubMenuFixture::Click(const std::string& path) const {
  engine::PointerEventData click;
  // The handler runs directly, without hit testing.
  Find(path)->GetComponent<engine::Button>()->OnPointerClick(click);
}

}  // namespace tests
