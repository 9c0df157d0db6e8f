/*
 * Shows one building with its title, picture, figures and milestone bar, and lets the player move
 * on to its neighbours. OnMenuEnabled takes building_ from the game's menus, Scroll replaces it,
 * and Refresh fills the texts from it or clears them if it is null. Scroll also turns the camera
 * through LookAt and starts two routines, one for the backdrop and one that slides the parts of
 * the menu out and in. ShowMilestones stores milestones_, from which UpdateSlider works out how
 * far LerpSlider moves the bar.
 */
#include "game/menus/stadium/building_menu.h"

#include <algorithm>
#include <string_view>

#include "engine/assets/instantiate.h"
#include "engine/base/services.h"
#include "engine/camera_rig/camera_brain.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/tweens/property_tweens.h"
#include "engine/type/type_builder.h"
#include "engine/ui/controls/button.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/area_values.h"
#include "game/economy/areas.h"
#include "game/economy/production_lines.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/idle/menus.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/menus/base/upgrade_cell.h"
#include "game/menus/stadium/area_stats.h"
#include "game/menus/stadium/building_head.h"

namespace Game {

namespace {

// In seconds. When the player goes to another building, each part of the menu slides out in this
// time, and takes just as long to slide in again.
constexpr float swipeDuration = 0.15f;

// This text is the key of a saved value. With another spelling, a flag saved under this one would
// no longer be found.
constexpr std::string_view seenWarBuildlingPopupKey = "BuildingMenu_SeenWarBuildingPopup";

}  // namespace

void StatCell::Describe(engine::TypeBuilder<StatCell>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(StatCell, icon_, infoText_, backgroundImage_);
}
ENGINE_REGISTER_TYPE(StatCell);

void StatCell::UpdateStatCell(const engine::Ref<engine::Sprite>& iconSprite,
                              const std::string& text, const engine::Colour& backgroundColour) {
  icon_->SetSprite(iconSprite);
  infoText_->SetText(text);
  backgroundImage_->SetColour(backgroundColour);
}

void BuildingMenu::UpgradeTheme::Describe(engine::TypeBuilder<UpgradeTheme>& type) {
  ENGINE_MEMBERS(UpgradeTheme, upgrade, background, icon, backgroundImage);
}

void BuildingMenu::Describe(engine::TypeBuilder<BuildingMenu>& type) {
  using Class = BuildingMenu;
  type.Base<BaseFullscreenMenu>();
  // The format of the data files has the misspelt name "inforPanelBackgroundImage".
  ENGINE_MEMBERS(Class, upgradeThemes_, prefabStatCell_, infoTextsParent_, infoPanelIcon_,
                 infoPanel_, infoPanelAnimator_, productSlider_, productMilestone_,
                 previousMilestone_, multiplierText_, rightButton_, leftButton_,
                 changeActivityText_, menuType_, characterClass_, characterThemes_,
                 infoPanelIconBacking_, inforPanelBackgroundImage_, popupPrefab_,
                 iconBackgroundImage_, themedPanels_);
  // The data files write "VFX" in capital letters.
  type.Member("themedVFX", &Class::themedVfx_);
}
ENGINE_REGISTER_TYPE(BuildingMenu);

void BuildingMenu::Setup(const engine::Ref<IdleGame>& game) {
  BaseFullscreenMenu::Setup(game);
  leftClicks_ = leftButton_->Clicked().Subscribe([this] { ScrollLeft(); });
  rightClicks_ = rightButton_->Clicked().Subscribe([this] { ScrollRight(); });
}

void BuildingMenu::OnMenuEnabled() {
  BaseFullscreenMenu::OnMenuEnabled();
  building_ = GetGame()->menus->GetCurrentBuilding();
  const bool hasBuilding = static_cast<bool>(building_);
  // Without a building, menuType_ keeps the value it had, and UpdateCell depends on it.
  if (hasBuilding) {
    menuType_ = MenuType::Building;
  }
  leftButton_->SetInteractable(hasBuilding);
  rightButton_->SetInteractable(hasBuilding);
  // A LerpSlider that was stopped halfway never reaches its own reset, so clear the animator's
  // flag here.
  SetUpgrading(false);
}

void BuildingMenu::Refresh() {
  BaseFullscreenMenu::Refresh();
  SetText(changeActivityText_, Localise("change_activity", idleSheet));

  AreaId area = noArea;
  std::string title;
  std::string description;
  engine::Ref<engine::Sprite> picture;
  if (building_) {
    area = building_->GetAreaId();
    // The area's name is the key of the title, and with "_description" added, the key of the
    // description.
    const std::string name = engine::GetEnumerationName(area);
    title = Localise(name, buildingsSheet);
    description = Localise(name + "_description", buildingsSheet);
    picture = GetController()->GetBuildingPictures()->GetDataForArea(area).areaSprite;
  }
  SetText(titleText_, title);
  SetText(descriptionText_, description);
  infoPanelIcon_->SetSprite(picture);
  GetSceneObject()->GetComponentInChildren<BuildingHead>()->Show(*GetGame(), area);

  ShowAreaStats();
  ShowMilestones();
}

// Each kind of value has a fixed cell: 0 for capacity, 1 for earnings and 2 for speed. All three
// are updated every time, even with an empty text, so that nothing remains from the previous
// building. For a stand, for example, cells 0 and 1 are shown and cell 2 is hidden.
void BuildingMenu::ShowAreaStats() {
  // Vendors have no upgrades, and no values to show.
  const bool hasUpgrades =
      building_ && !GetGame()->areaValues->GetAreaUpgrades(building_->GetAreaId()).empty();
  const AreaStats stats = hasUpgrades ? GetAreaStats(*this, building_->GetAreaId()) : AreaStats();
  // The training hall's capacity has its own icon, because it is a number of skill points.
  const bool isTrainingHall = building_ && building_->GetAreaId() == trainingArea;
  ShowStat(0, isTrainingHall ? IdleUpgrade::ProcessingCapacity2 : IdleUpgrade::ProcessingCapacity1,
           stats.capacity);
  ShowStat(1, IdleUpgrade::Product, stats.value);
  ShowStat(2, IdleUpgrade::ProcessingRate, stats.rate);
}

void BuildingMenu::ShowStat(std::size_t index, IdleUpgrade upgrade,
                            const std::optional<std::string>& text) {
  // Cells are created when an index is first needed and reused from then on, so later refreshes
  // only change their contents.
  while (statCells_.size() <= index) {
    statCells_.push_back(
        engine::InstantiateAs<StatCell>(prefabStatCell_, infoTextsParent_->GetSceneObject()));
  }
  StatCell& cell = *statCells_[index];
  cell.GetSceneObject()->SetActive(text.has_value());
  const UpgradeTheme& theme = GetTheme(upgrade);
  cell.UpdateStatCell(theme.icon, text.value_or(""), theme.background);
}

void BuildingMenu::Close() {
  BaseFullscreenMenu::Close();
  LookAt(nullptr);
}

void BuildingMenu::ShowMilestones() {
  const IdleGame& game = *GetGame();
  // Forget the previous building's milestones first. Otherwise UpdateSlider would still move the
  // bar by them when there is no building.
  milestones_.reset();
  std::optional<std::string> multiplier;
  if (building_) {
    const AreaId area = building_->GetAreaId();
    milestones_ = game.productionLines->GetMilestones(IdleUpgrade::Product, area);
    multiplier = game.productionLines->GetUpgradeLevelDisplayMultiplier(
        IdleUpgrade::Product, engine::GetEnumerationName(area));
  }
  productSlider_->GetSceneObject()->SetActive(milestones_.has_value());
  SetText(previousMilestone_, milestones_ ? lvPrefix_ + std::to_string(milestones_->first) : "");
  SetText(productMilestone_, milestones_ ? lvPrefix_ + std::to_string(milestones_->second) : "");
  SetText(multiplierText_, multiplier ? multiplierPrefix_ + *multiplier : "");
}

void BuildingMenu::ScrollLeft() {
  if (building_) {
    Scroll(GetGame()->menus->GetPreviousBuilding(*building_), Direction::Left);
  }
}

void BuildingMenu::ScrollRight() {
  if (building_) {
    Scroll(GetGame()->menus->GetNextBuilding(*building_), Direction::Right);
  }
}

// Set building_ before Swipe starts, because Swipe refreshes the menu from it and reads its area
// for each row. When there are rows, `building` must therefore not be null. The old routines are
// stopped so that quick presses leave one swipe and one renewal of the backdrop, both for the last
// building.
void BuildingMenu::Scroll(const engine::Ref<IBuilding>& building, Direction direction) {
  building_ = building;
  LookAt(building);
  StopRoutine(backdropRenewal_);
  backdropRenewal_ = StartRoutine(RenewBackdropOnArrival());
  StopRoutine(swipe_);
  swipe_ = StartRoutine(Swipe(direction));
}

// Tells the old building that its menu has closed before it tells the new one that it has opened.
// focusedBuilding_ remembers who was told, so when both Close and OnDisabled pass null, the second
// call does nothing.
void BuildingMenu::LookAt(const engine::Ref<IBuilding>& building) {
  if (focusedBuilding_) {
    focusedBuilding_->ToggleMenuOpened(false);
  }
  focusedBuilding_ = building;
  if (focusedBuilding_) {
    focusedBuilding_->ToggleMenuOpened(true);
  }
}

engine::Routine BuildingMenu::RenewBackdropOnArrival() {
  const engine::Ref<engine::Camera> camera = GetGame()->scene->GetMainCam();
  const auto brain =
      camera ? camera->GetComponent<engine::CameraBrain>() : engine::Ref<engine::CameraBrain>();
  // Wait before the first check, too, because the camera only starts to move in the next frame.
  do {
    // Without a camera or a brain there is no movement to wait for, and the backdrop is renewed
    // after one frame.
    co_await engine::NextFrame();
  } while (brain && brain->IsBlending());
  GetController()->RenewBackdrop();
}

engine::Routine BuildingMenu::Swipe(Direction direction) {
  const float width = GetTransform().As<engine::RectTransform>()->GetRectangle().width;
  // For the next building the parts leave to the left and come in from the right. With a width of
  // 1000, `distance` is -1000.
  const float distance = direction == Direction::Right ? -width : width;
  Refresh();
  UpdateSlider();
  StartRoutine(SwipeElement(infoPanel_, distance));
  // Use an index and a copy of each reference, because the list may change during the waits.
  for (std::size_t index = 0; index < upgradeCells_.size(); ++index) {
    const engine::Ref<UpgradeCell> cell = upgradeCells_[index];
    // Give the row its new id before UpdateCell, which uses it to check whether the area is
    // unlocked.
    cell->id = engine::GetEnumerationName(building_->GetAreaId());
    StartRoutine(SwipeElement(cell->GetTransform().As<engine::RectTransform>(), distance));
    // Each row follows a moment after the one above it.
    co_await engine::RealSeconds(0.05f);
    UpdateCell(*cell, cell->index);
  }
}

engine::Routine BuildingMenu::SwipeElement(engine::Ref<engine::RectTransform> element,
                                           float distance) {
  // A tween left from an earlier swipe would pull the element towards another position at the same
  // time.
  engine::StopTweens(element);
  co_await engine::MoveToX(element, distance, swipeDuration).InRealTime();
  element->SetAnchoredPosition({-distance, element->GetAnchoredPosition().y});
  co_await engine::MoveToX(element, 0, swipeDuration).InRealTime();
}

// Reads the milestones again before it uses them, and stops the running LerpSlider, because two of
// them would both write to the bar.
void BuildingMenu::UpdateSlider() {
  ShowMilestones();
  StopRoutine(slide_);
  if (!milestones_) {
    productSlider_->SetValue(0);
    return;
  }
  // Always 0, because the buildings of this game have no level of their own.
  constexpr float level = 0;
  // Milestones count levels from 1, but `level` counts from 0. Milestones of 1 and 10 become 0 and
  // 9, so progress is 0, and the bar fills up to 1 before LerpSlider puts it back to 0.
  const float previous = static_cast<float>(milestones_->first) - 1;
  const float next = static_cast<float>(milestones_->second) - 1;
  const float progress = engine::InverseLerp(previous, next, level);
  if (progress == 0) {
    if (infoPanelAnimator_) {
      infoPanelAnimator_->SetTrigger("Milestone");
    }
    slide_ = StartRoutine(LerpSlider(1));
  } else if (productSlider_->GetValue() != progress) {
    // Even a small progress stays visible: 0.02 is shown as 0.05.
    slide_ = StartRoutine(LerpSlider(std::max(0.05f, progress)));
  }
}

void BuildingMenu::SetUpgrading(bool upgrading) const {
  if (infoPanelAnimator_) {
    infoPanelAnimator_->SetBool("Upgrade_Product", upgrading);
  }
}

bool BuildingMenu::HasSeenWarBuildingPopup() const {
  return ReadSavedBoolean(GetSaveGameManager(), seenWarBuildlingPopupKey, false);
}

void BuildingMenu::SetSeenWarBuildingPopup(bool seen) const {
  GetSaveGameManager().SetBoolean(seenWarBuildlingPopupKey, seen);
}

engine::Routine BuildingMenu::LerpSlider(float targetValue) {
  SetUpgrading(true);
  while (productSlider_->GetValue() < targetValue) {
    // At a distance of 1 the bar moves by 0.5 per second, at 0.5 by 0.4, and close to the target
    // by just over 0.3. Because the speed doesn't fall to 0, the bar arrives, and std::min makes
    // it stop exactly on the target, which ends the loop.
    const float value = productSlider_->GetValue();
    // The bar slows down towards the end.
    const float speed = engine::Lerp(0.3f, 0.5f, targetValue - value);
    productSlider_->SetValue(std::min(
        targetValue, value + speed * engine::GetService<engine::FrameTime>().unscaledDeltaTime));
    co_await engine::NextFrame();
  }
  // A full bar means that the player has reached a milestone. Start again from 0 for the next one.
  productSlider_->SetValue(targetValue == 1 ? 0 : targetValue);
  co_await engine::RealSeconds(0.25f);
  SetUpgrading(false);
}

// Leaves the row's icon and colour as they are if the area is still locked or there are no themes.
// The check for an empty list must come before GetTheme, which needs at least one theme.
void BuildingMenu::UpdateCell(UpgradeCell& cell, int /*index*/) {
  if (menuType_ != MenuType::Building || upgradeThemes_.empty() ||
      !GetGame()->areas->GetAreaUnlocked(cell.id)) {
    return;
  }
  const UpgradeTheme& theme = GetTheme(cell.idleUpgrade);
  cell.icon->SetSprite(theme.icon);
  cell.iconBacking->SetColour(theme.background);
}

const BuildingMenu::UpgradeTheme& BuildingMenu::GetTheme(IdleUpgrade upgrade) const {
  // If there are no themes at all, at() throws std::out_of_range. ShowStat doesn't check for this,
  // so the menu's data must contain a theme.
  const auto theme = std::ranges::find(upgradeThemes_, upgrade, &UpgradeTheme::upgrade);
  return theme != upgradeThemes_.end() ? *theme : upgradeThemes_.at(0);
}

bool BuildingMenu::BuyPressed(UpgradeCell* cell, const glm::vec2& position,
                              IdleUpgrade idleUpgrade) {
  if (!GetGame()->productionLines->CanUpgrade(idleUpgrade, cell->id)) {
    // Only a ManagementCell uses the result, and this menu has none.
    return true;
  }
  if (building_) {
    // The bar shows the milestones of the Product upgrade, so other upgrades don't move it.
    if (idleUpgrade == IdleUpgrade::Product) {
      UpdateSlider();
    }
    Refresh();
  }
  BaseFullscreenMenu::BuyPressed(cell, position, idleUpgrade);
  const auto shown = std::ranges::find_if(
      upgradeCells_, [cell](const engine::Ref<UpgradeCell>& each) { return each->id == cell->id; });
  if (shown != upgradeCells_.end()) {
    UpdateCell(**shown, cell->index);
  }
  return true;
}

}  // namespace Game
