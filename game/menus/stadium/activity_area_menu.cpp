#include "game/menus/stadium/activity_area_menu.h"

#include "engine/assets/instantiate.h"
#include "engine/base/object_heap.h"
#include "engine/text/culture.h"
#include "engine/type/type_builder.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "game/menus/base/game_menu_controller.h"

namespace Game {

namespace {

std::string FormatAmount(double amount) {
  return "<sprite index=0>" + Brumbold::Ui::UiTextFormat::ShortValue(amount, "0", 4);
}

}  // namespace

void ActivityAreaMenu::ActivityInfo::Describe(engine::TypeBuilder<ActivityInfo>& type) {
  type.Member("totalText", &ActivityInfo::totalText);
  type.Member("parentObject", &ActivityInfo::parentObject);
}

void ActivityAreaMenu::ActivityInfo::Show(const std::string& total) const {
  parentObject->SetActive(true);
  totalText->SetText(total);
}

void ActivityAreaMenu::Describe(engine::TypeBuilder<ActivityAreaMenu>& type) {
  using Class = ActivityAreaMenu;
  type.Base<BaseActivityMenu>();
  type.Member("thisScrollRect", &Class::thisScrollRect_);
  type.Member("rateInfo", &Class::rateInfo_);
  type.Member("capacityInfo", &Class::capacityInfo_);
  type.Member("valueInfo", &Class::valueInfo_);
  type.Method("CloseButton", &Class::Close);
}
ENGINE_REGISTER_TYPE(ActivityAreaMenu);

void ActivityAreaMenu::OnMenuEnabled() {
  BaseActivityMenu::OnMenuEnabled();
  thisScrollRect_->SetNormalisedPosition({0, 1});
  const engine::Ref<IBuilding>& building = GetGameManager()->GetCurrentBuilding();
  currentAreaId_ = building ? building->GetAreaId() : AreaId::Area_Null;
  SetText(titleText_,
          building ? Localise(engine::GetEnumerationName(currentAreaId_) + "_title", buildingsSheet)
                   : std::string());
  const std::vector<std::string> upgrades =
      building ? GetGameManager()->GetAreaUpgrades(currentAreaId_) : std::vector<std::string>();
  CreateCells(upgrades.size());
  SetupCells(upgrades);
  UpdateActivityCells();
  UpdateAreaCompletionInfo();
  ToggleMenuOpened(true);
  currencyChanges_ = GetGameManager()->CurrencyHasChanged().Subscribe(
      [this](double, double) { UpdateActivityCells(); });
}

void ActivityAreaMenu::CreateCells(std::size_t count) {
  while (activityItemCells_.size() < count) {
    activityItemCells_.push_back(
        engine::InstantiateAs<ActivityItemCell>(baseActivityCell_, cellsParent_->GetSceneObject()));
  }
  while (activityItemCells_.size() > count) {
    engine::Destroy(activityItemCells_.front()->GetSceneObject());
    activityItemCells_.erase(activityItemCells_.begin());
  }
}

void ActivityAreaMenu::SetupCells(const std::vector<std::string>& upgrades) {
  const engine::Ref<BuildingDataUI> pictures = GetController()->GetBuildingPictures();
  for (std::size_t index = 0; index < upgrades.size(); ++index) {
    activityItemCells_[index]->Setup(
        this, pictures->GetDataForUpgrade(currentAreaId_, upgrades[index]).itemSprite,
        upgrades[index], currentAreaId_,
        GetGameManager()->GetUpgradeType(currentAreaId_, upgrades[index]));
  }
}

void ActivityAreaMenu::UpdateActivityCells() {
  for (const engine::Ref<ActivityItemCell>& cell : activityItemCells_) {
    cell->UpdateCell();
  }
}

void ActivityAreaMenu::UpdateAreaCompletionInfo() {
  const IdleGameManager& game = *GetGameManager();
  const bool hasUpgrades = !activityItemCells_.empty();
  const float complete =
      hasUpgrades ? game.GetAreaUpgradeCompletionPercentage(currentAreaId_) : 0.0f;
  percentageCompleteImage_->progress = complete;
  SetText(percentageCompleteText_,
          engine::Culture::GetCurrent().FormatNumber(complete * 100, "00") + "%");

  rateInfo_.Hide();
  capacityInfo_.Hide();
  valueInfo_.Hide();
  if (currentAreaId_ == AreaId::Area_Null) {
    return;
  }
  const engine::Culture& culture = engine::Culture::GetCurrent();
  switch (game.GetArea(currentAreaId_)->areaClass) {
    case AreaClass::Area_Stand: {
      const double seats = game.GetAreaTotalMisc(currentAreaId_);
      capacityInfo_.Show("<sprite index=3>" + culture.FormatNumber(seats));
      valueInfo_.Show(FormatAmount(game.GetGameValue() * seats));
      break;
    }
    case AreaClass::Area_Store: {
      const engine::Ref<IBuilding> store = FindBuilding();
      valueInfo_.Show(FormatAmount(store ? store->GetProductValue() : 0) +
                      Localise("permin", idleSheet));
      break;
    }
    default:
      capacityInfo_.Show("<sprite index=9>" +
                         culture.FormatNumber(game.GetAreaCapacity(currentAreaId_)));
      rateInfo_.Show("<sprite index=1>" +
                     culture.FormatNumber(game.GetAreaProcessingRate(currentAreaId_)) + "s");
      break;
  }
}

void ActivityAreaMenu::BuyUpgradePressed(const std::string& upgradeId) {
  BaseActivityMenu::BuyUpgradePressed(upgradeId);
  IdleGameManager& game = *GetGameManager();
  if (game.GetUpgradeCost(currentAreaId_, upgradeId, game.GetWorld(), game.GetZone()) >
      game.GetCurrency()) {
    return;
  }
  game.Upgrade(upgradeId, currentAreaId_);
  UpdateActivityCells();
  UpdateAreaCompletionInfo();
  if (currentAreaId_ == AreaId::Area_Training_01) {
    game.UpdateMaxSkillPoints();
  }
}

engine::Ref<IBuilding> ActivityAreaMenu::FindBuilding() const {
  const engine::Ref<IBuildingsController>& stadium = GetGameManager()->GetBuildingsController();
  return stadium ? stadium->GetBuildingById(currentAreaId_) : nullptr;
}

void ActivityAreaMenu::ToggleMenuOpened(bool opened) const {
  if (const engine::Ref<IBuilding> building = FindBuilding()) {
    building->ToggleMenuOpened(opened);
  }
}

void ActivityAreaMenu::OnMenuDisabled() {
  ToggleMenuOpened(false);
  currencyChanges_.End();
}

void ActivityAreaMenu::Close() {
  BaseActivityMenu::Close();
  ToggleMenuOpened(false);
}

}  // namespace Game
