/*
 * Shows one row for each upgrade of the selected building, and the building's values in the
 * header. OnMenuEnabled remembers the building and its area, adjusts the number of rows and
 * assigns an upgrade to each; Refresh then updates what they show. A purchase goes from a row to
 * BuyUpgradePressed, which raises the level and refreshes the whole menu. The building is told
 * when the menu opens and closes.
 */
#include "game/menus/stadium/activity_area_menu.h"

#include "engine/assets/instantiate.h"
#include "engine/base/object_heap.h"
#include "engine/text/culture.h"
#include "engine/type/type_builder.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/area_values.h"
#include "game/idle/idle_game.h"
#include "game/idle/menus.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/menus/stadium/area_stats.h"
#include "game/menus/stadium/building_head.h"

namespace Game {

namespace {

// Icons for the texts in the menu's header.
constexpr char coinIcon[] = "<sprite index=0>";
constexpr char clockIcon[] = "<sprite index=1>";
constexpr char seatIcon[] = "<sprite index=3>";
constexpr char skillPointIcon[] = "<sprite index=9>";

}  // namespace

void ActivityAreaMenu::ActivityInfo::Describe(engine::TypeBuilder<ActivityInfo>& type) {
  ENGINE_MEMBERS(ActivityInfo, totalText, parentObject);
}

void ActivityAreaMenu::ActivityInfo::Show(const char* picture,
                                          const std::optional<std::string>& total) const {
  // Hides the icon along with the value, because both are in the same text below this object.
  parentObject->SetActive(total.has_value());
  totalText->SetText(total ? picture + *total : std::string());
}

void ActivityAreaMenu::Describe(engine::TypeBuilder<ActivityAreaMenu>& type) {
  using Class = ActivityAreaMenu;
  type.Base<BaseActivityMenu>();
  ENGINE_MEMBERS(Class, thisScrollRect_, rateInfo_, capacityInfo_, valueInfo_);
  // The text identifies the method here, not its C++ name: "CloseButton" stands for Close.
  type.Method("CloseButton", &Class::Close);
  type.Method("OpenBuildingMenu", &Class::OpenBuildingMenu);
}
ENGINE_REGISTER_TYPE(ActivityAreaMenu);

void ActivityAreaMenu::OnMenuEnabled() {
  BaseActivityMenu::OnMenuEnabled();
  constexpr glm::vec2 top{0, 1};
  thisScrollRect_->SetNormalisedPosition(top);
  building_ = GetGame()->menus->GetCurrentBuilding();
  // Clears the area from the last opening. Without a building it stays noArea, the list gets no
  // rows, and the header shows empty statistics.
  currentAreaId_ = noArea;
  std::vector<std::string> upgrades;
  if (building_) {
    currentAreaId_ = building_->GetAreaId();
    upgrades = GetGame()->areaValues->GetAreaUpgrades(currentAreaId_);
  }
  // Must come before SetupCells, which expects a row for each index of the list.
  SetCellCount(upgrades.size());
  SetupCells(upgrades);
  ToggleMenuOpened(true);
}

void ActivityAreaMenu::Refresh() {
  BaseActivityMenu::Refresh();
  std::string title;
  if (building_) {
    title = Localise(engine::GetEnumerationName(currentAreaId_) + "_title", buildingsSheet);
  }
  SetText(titleText_, title);
  for (const engine::Ref<ActivityItemCell>& cell : activityItemCells_) {
    cell->Refresh();
  }
  ShowAreaStats();
}

// Reuses rows between openings. With 5 rows and a count of 3, it destroys the first 2; with a
// count of 7, it adds 2.
void ActivityAreaMenu::SetCellCount(std::size_t count) {
  while (activityItemCells_.size() < count) {
    activityItemCells_.push_back(
        engine::InstantiateAs<ActivityItemCell>(baseActivityCell_, cellsParent_->GetSceneObject()));
  }
  while (activityItemCells_.size() > count) {
    // It doesn't matter which rows go, because SetupCells assigns a new upgrade to each remaining
    // one.
    engine::Destroy(activityItemCells_.front()->GetSceneObject());
    activityItemCells_.erase(activityItemCells_.begin());
  }
}

// Only assigns the upgrades. The rows show their levels and costs after their own Refresh.
void ActivityAreaMenu::SetupCells(const std::vector<std::string>& upgrades) {
  const engine::Ref<BuildingDataUI> pictures = GetController()->GetBuildingPictures();
  for (std::size_t index = 0; index < upgrades.size(); ++index) {
    const std::string& upgrade = upgrades[index];
    const UpgradeType type = GetGame()->areaUpgrades->GetUpgradeType(currentAreaId_, upgrade);
    activityItemCells_[index]->Setup(
        this, pictures->GetDataForUpgrade(currentAreaId_, upgrade).itemSprite, upgrade,
        currentAreaId_, type);
  }
}

void ActivityAreaMenu::ShowAreaStats() {
  const IdleGame& game = *GetGame();
  // An area without upgrades counts as 0% complete, and the area's values aren't asked for a
  // percentage.
  const bool hasUpgrades = !activityItemCells_.empty();
  const float complete =
      hasUpgrades ? game.areaValues->GetAreaUpgradeCompletionPercentage(currentAreaId_) : 0.0f;
  percentageCompleteImage_->progress = complete;
  // The completion is a fraction, which the progress bar takes as it is. The text needs it times
  // 100: 0.5 becomes "50%".
  SetText(percentageCompleteText_,
          engine::Culture::GetCurrent().FormatNumber(complete * 100, "00") + "%");

  const AreaStats stats =
      currentAreaId_ != noArea ? GetAreaStats(*this, currentAreaId_) : AreaStats();
  // The training area's capacity is shown in skill points, that of other areas in seats.
  capacityInfo_.Show(currentAreaId_ == trainingArea ? skillPointIcon : seatIcon, stats.capacity);
  valueInfo_.Show(coinIcon, stats.value);
  rateInfo_.Show(clockIcon, stats.rate);
  GetSceneObject()->GetComponentInChildren<BuildingHead>()->Show(game, currentAreaId_);
}

void ActivityAreaMenu::OpenBuildingMenu() {
  GetGame()->menus->OpenMenu("Building");
}

void ActivityAreaMenu::BuyUpgradePressed(const std::string& upgradeId) {
  BaseActivityMenu::BuyUpgradePressed(upgradeId);
  GetGame()->areaUpgrades->Upgrade(upgradeId, currentAreaId_);
  // Updates all rows and the header, not just the row bought, because the purchase can make other
  // upgrades available or too expensive.
  Refresh();
}

// Uses the building remembered by OnMenuEnabled, so the one that was told about the opening also
// hears about the closing. Does nothing if no building was selected.
void ActivityAreaMenu::ToggleMenuOpened(bool opened) const {
  if (building_) {
    building_->ToggleMenuOpened(opened);
  }
}

void ActivityAreaMenu::OnMenuDisabled() {
  ToggleMenuOpened(false);
}

// OnMenuDisabled and OnDisabled report the closing too, so the building may be told more than once
// and must tolerate that.
void ActivityAreaMenu::Close() {
  BaseActivityMenu::Close();
  ToggleMenuOpened(false);
}

}  // namespace Game
