/*
 * Lists the buildings of the current department as rows and lets the player unlock them or, in the
 * Building variant, open the panels of unlocked ones. A tab calls TabChanged, which stores the
 * department and refreshes. Refresh first matches the number of rows to the buildings and then
 * fills them. BuyPressed checks the area again and unlocks it, but a store first needs a type,
 * which arrives through SelectCustom. Both ways end in Unlock, which closes the menu and focuses
 * the scene on the building.
 */
#include "game/menus/stadium/management_menu.h"

#include <algorithm>
#include <glm/common.hpp>

#include "engine/assets/instantiate.h"
#include "engine/type/type_builder.h"
#include "framework/ui/layout/rect_transform_extensions.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/economy/areas.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/idle/menus.h"
#include "game/menus/base/game_menu_controller.h"

namespace Game {

namespace {

using UpgradeState = UpgradeCell::UpgradeState;

}  // namespace

void ManagementMenu::Tabs::Describe(engine::TypeBuilder<Tabs>& type) {
  ENGINE_MEMBERS(Tabs, department, tab);
}

void ManagementMenu::Describe(engine::TypeBuilder<ManagementMenu>& type) {
  using Class = ManagementMenu;
  type.Base<BaseFullscreenMenu>();
  ENGINE_MEMBERS(Class, menuType_, taglineText_, toggles_, scrollRect_, contentPanel_,
                 customScreen_, customSelectParent_, customCellPrefab_);
  type.Method("SetToggle", &Class::SetToggle);
  type.Method("ScrollTo", &Class::ScrollTo);
}
ENGINE_REGISTER_TYPE(ManagementMenu);

void ManagementMenu::Setup(const engine::Ref<IdleGame>& game) {
  BaseFullscreenMenu::Setup(game);
  // The placeholder has the same parent as the rows but is not in upgradeCells_, so ArrangeCells
  // doesn't count it as a row. It appears when a department has no buildings.
  placeholderCell_ = CreateCell();
  placeholderCell_->SetState(UpgradeState::comingsoon);
  if (placeholderCell_->levelText) {
    placeholderCell_->levelText->GetSceneObject()->SetActive(false);
  }
  SetText(placeholderCell_->desciptionText, {});
  placeholderCell_->icon->SetSprite(GetController()->GetBuildingPictures()->GetLockedSprite());
}

void ManagementMenu::OnMenuEnabled() {
  BaseFullscreenMenu::OnMenuEnabled();
  customScreen_->SetActive(false);
}

void ManagementMenu::Refresh() {
  BaseFullscreenMenu::Refresh();
  if (menuType_ == MenuType::Management) {
    SetText(titleText_, Localise("management_title", buildingsSheet));
    SetText(taglineText_, Localise("management_tagline", buildingsSheet));
    SetText(descriptionText_, Localise("management_desc", buildingsSheet));
  }
  // This has to come first, because it gives the rows their areas, and UpdateCell reads the area
  // from the row.
  ArrangeCells();
  for (std::size_t index = 0; index < upgradeCells_.size(); ++index) {
    UpdateCell(*upgradeCells_[index], static_cast<int>(index));
  }
  const engine::Ref<IBuildingsController>& stadium = GetGame()->scene->GetBuildingsController();
  for (const Tabs& entry : toggles_) {
    entry.tab->SetNotification(stadium->CanUnlock(entry.department));
  }
  for (const engine::Ref<TypeSelectCell>& cell : storeTypes_) {
    cell->Refresh();
  }
}

void ManagementMenu::OnMenuDisabled() {
  customScreen_->SetActive(false);
}

void ManagementMenu::TabChanged(DepartmentId department) {
  // Refresh builds the rows from currentDepartment_, so the new value has to be stored before.
  currentDepartment_ = department;
  customScreen_->SetActive(false);
  Refresh();
}

engine::Ref<ManagementCell> ManagementMenu::CreateCell() {
  auto cell = engine::InstantiateAs<UpgradeCell>(prefabUpgradeCell_, cellsParent_->GetSceneObject())
                  .As<ManagementCell>();
  cell->OnInstantiate();
  return cell;
}

void ManagementMenu::AddCell() {
  if (hiddenCells_.empty()) {
    upgradeCells_.push_back(CreateCell());
    return;
  }
  // Takes the row that was hidden longest ago, with its old contents. ArrangeCells then sets it up
  // for its new building.
  const engine::Ref<UpgradeCell> cell = hiddenCells_.front();
  hiddenCells_.erase(hiddenCells_.begin());
  cell->GetSceneObject()->SetActive(true);
  // Moves the row behind its siblings, so that the order on screen matches upgradeCells_, where it
  // is also added at the end.
  cell->GetSceneObject()->SetSiblingIndex(cellsParent_->GetSceneObject()->GetChildCount());
  // Listen to the cell's buttons again, because HideFirstCell has stopped that.
  cell->OnInstantiate();
  upgradeCells_.push_back(cell);
}

// Needs at least one row. The remaining rows move down by one index, so ArrangeCells has to assign
// their buildings again.
void ManagementMenu::HideFirstCell() {
  const engine::Ref<UpgradeCell> cell = upgradeCells_.front();
  upgradeCells_.erase(upgradeCells_.begin());
  hiddenCells_.push_back(cell);
  cell->OnCleared();
  cell->GetSceneObject()->SetActive(false);
}

void ManagementMenu::ArrangeCells() {
  const std::vector<engine::Ref<IBuilding>> buildings =
      GetGame()->scene->GetBuildingsController()->GetBuildings(currentDepartment_);
  // With 5 rows and 3 buildings, two rows are hidden, and 4 buildings next time bring one of them
  // back. Afterwards, both lists have the same size, so the loop below can index them together.
  while (upgradeCells_.size() < buildings.size()) {
    AddCell();
  }
  while (upgradeCells_.size() > buildings.size()) {
    HideFirstCell();
  }
  constexpr bool canHoldBuy = false;
  for (std::size_t index = 0; index < buildings.size(); ++index) {
    const engine::Ref<ManagementCell> cell = upgradeCells_[index].As<ManagementCell>();
    const AreaId area = buildings[index]->GetAreaId();
    cell->Setup(this, engine::GetEnumerationName(area), IdleUpgrade::Product, canHoldBuy);
    cell->index = static_cast<int>(index);
    ShowLockedHint(*cell, area);
    cell->SetId(area);
  }
  placeholderCell_->GetSceneObject()->SetActive(buildings.empty());
  placeholderCell_->SetState(UpgradeState::comingsoon);
  SetText(placeholderCell_->titleText, Localise("unlock_room", idleSheet));
}

std::string ManagementMenu::GetTitle(AreaId area) const {
  return Localise(engine::GetEnumerationName(area) + "_title", buildingsSheet);
}

void ManagementMenu::ShowLockedHint(ManagementCell& cell, AreaId area) const {
  const MetaDataStorageIdleAreasController& row = *GetGame()->tuning->GetArea(area);
  if (row.requiredStand == noArea) {
    return;
  }
  // The key joins the stand, the seats and a suffix: a stand named A with the seats B looks up
  // "A_B_title".
  const std::string seatsTitle =
      Localise(engine::GetEnumerationName(row.requiredStand) + "_" + row.requiredSeats + "_title",
               buildingsSheet);
  const std::string requirement = GetTitle(row.requiredStand) + " " + seatsTitle;
  SetText(cell.lockedText, Localise("unlock_building", idleSheet, requirement));
}

void ManagementMenu::UpdateCell(UpgradeCell& upgradeCell, int /*index*/) {
  if (menuType_ == MenuType::Building) {
    return;
  }
  ManagementCell& cell = dynamic_cast<ManagementCell&>(upgradeCell);
  ShowDescription(cell);

  const IdleGame& game = *GetGame();
  const AreaId area = cell.GetAreaId();
  const std::string name = engine::GetEnumerationName(area);
  const bool isForSale = game.areas->IsForSale(area);
  // If this is the only area in the menu, show its name only while it is for sale.
  const bool isOnlyArea = upgradeCells_.size() == 1;
  SetText(cell.titleText,
          isOnlyArea && !isForSale ? Localise("unlock_room", idleSheet) : GetTitle(area));
  // A cost is only requested while the area is for sale. Otherwise the text is cleared, because
  // the row may have shown another area before.
  SetText(cell.costText,
          isForSale ? FormatCurrency(game.areas->GetAreaUnlockCost(name)) : std::string());
  cell.SetState(FindState(area));
}

// The order of the tests matters. An unlocked area is maxedOut once it is built and cantafford
// until then, even if it is no longer for sale. Of the others, an area that isn't for sale is
// locked, and the rest depend on CanUnlock, where a refusal for any reason gives cantafford.
UpgradeState ManagementMenu::FindState(AreaId area) const {
  const IdleGame& game = *GetGame();
  if (game.areas->GetAreaUnlocked(area)) {
    const engine::Ref<IBuilding> building =
        game.scene->GetBuildingsController()->GetBuildingById(area);
    // While the area is under construction, its row must look disabled. No UpgradeState is meant
    // for this, but `cantafford` has the right look.
    return building->IsBuilt() ? UpgradeState::maxedOut : UpgradeState::cantafford;
  }
  if (!game.areas->IsForSale(area)) {
    return UpgradeState::locked;
  }
  return CanUnlock(area) ? UpgradeState::upgradeable : UpgradeState::cantafford;
}

void ManagementMenu::ShowDescription(ManagementCell& cell) const {
  const AreaId area = cell.GetAreaId();
  const std::string name = engine::GetEnumerationName(area);
  cell.SetConstructionCell(false);
  cell.id = name;
  SetText(cell.desciptionText, Localise(name + "_description", buildingsSheet));
  cell.icon->SetSprite(GetController()->GetBuildingPictures()->GetDataForArea(area).areaSprite);
  if (cell.levelText) {
    cell.levelText->GetSceneObject()->SetActive(false);
  }
}

bool ManagementMenu::BuyPressed(UpgradeCell* cell, const glm::vec2& position,
                                IdleUpgrade idleUpgrade) {
  // The result tells the cell whether to play its "Bought" animation.
  const AreaId area = dynamic_cast<ManagementCell&>(*cell).GetAreaId();
  // In this variant, a press opens the panel of an unlocked area and buys nothing, hence the false
  // result.
  if (menuType_ == MenuType::Building) {
    if (GetGame()->areas->GetAreaUnlocked(area)) {
      GetGame()->menus->OpenPanel(area);
    }
    return false;
  }
  // The row may be up to a second out of date.
  if (!CanUnlock(area)) {
    return false;
  }
  if (GetGame()->tuning->GetArea(area)->areaClass == AreaClass::Area_Store) {
    // SelectCustom receives only the type, so the area has to be remembered here.
    currentArea_ = area;
    ShowStoreTypes();
    // Play the animation now, because the menu closes as soon as the player has chosen a type.
    return true;
  }
  Unlock(area);
  // The row was filled before the purchase, so it is updated to show the area as unlocked.
  UpdateCell(*cell, cell->index);
  return BaseFullscreenMenu::BuyPressed(cell, position, idleUpgrade);
}

// An area that is already unlocked is refused without asking CanUnlockArea. BuyPressed and
// SelectCustom rely on this to prevent a second purchase.
bool ManagementMenu::CanUnlock(AreaId area) const {
  const Areas& areas = *GetGame()->areas;
  return !areas.GetAreaUnlocked(area) &&
         areas.CanUnlockArea(engine::GetEnumerationName(area)) == AreaUnlockState::CanUnlock;
}

void ManagementMenu::ShowStoreTypes() {
  customScreen_->SetActive(true);
  // The cells are created the first time and kept, so later openings reuse them.
  if (storeTypes_.empty()) {
    for (const StoreType type : engine::GetEnumerationValues<StoreType>()) {
      storeTypes_.push_back(engine::InstantiateAs<TypeSelectCell>(
          customCellPrefab_, customSelectParent_->GetSceneObject()));
      storeTypes_.back()->Setup(type, this);
    }
  }
}

void ManagementMenu::SelectCustom(StoreType type) {
  customScreen_->SetActive(false);
  // Check again, because the player may already have chosen another type with a second finger.
  if (CanUnlock(currentArea_)) {
    // The type is set before the unlock, so that it is already in place when the scene focuses on
    // the new store.
    GetGame()->areas->SetAreaCustomType(engine::GetEnumerationName(currentArea_), type);
    Unlock(currentArea_);
    Brumbold::HapticFeedback::ImpactVibrate(Brumbold::HapticFeedback::ImpactStyle::Light);
  }
}

// This function doesn't check CanUnlock itself. Both callers do so first.
void ManagementMenu::Unlock(AreaId area) {
  IdleGame& game = *GetGame();
  const std::string name = engine::GetEnumerationName(area);
  game.areas->UnlockArea(name);
  Close();
  game.scene->FocusOnBuilding(area, GameScene::UnlockEffect::Yes);
  game.LogDesignEvent({"Area Unlocked", name, FormatDaysPlayed()});
}

void ManagementMenu::SetToggle(DepartmentId department) {
  const auto entry = std::ranges::find(toggles_, department, &Tabs::department);
  // A department without a tab is ignored. Turning the toggle on lets DepartmentTab report the
  // change, which leads to TabChanged as a press on the tab does.
  if (entry != toggles_.end()) {
    entry->tab->GetToggle()->SetOn(true);
  }
}

void ManagementMenu::ScrollTo(AreaClass areaClass) {
  // Only the rows of the current department are searched, so a caller that wants another one has
  // to switch with SetToggle first.
  const auto row = std::ranges::find_if(upgradeCells_, [&](const engine::Ref<UpgradeCell>& cell) {
    // Skip buildings that the player already has. Their rows are in the state maxedOut.
    return GetGame()->tuning->GetArea(cell->id)->areaClass == areaClass &&
           cell->GetState() != UpgradeState::maxedOut;
  });
  if (row == upgradeCells_.end()) {
    return;
  }
  // Don't scroll if the row is already this close to its place.
  constexpr float tolerance = 1;
  Brumbold::ExtensionMethods::SnapTo(scrollRect_, contentPanel_,
                                     (*row)->GetTransform().As<engine::RectTransform>(), tolerance);
  // SnapTo can move the list beyond its end. Without this, the list would bounce back.
  scrollRect_->SetNormalisedPosition(
      glm::clamp(scrollRect_->GetNormalisedPosition(), glm::vec2(0), glm::vec2(1)));
}

}  // namespace Game
