#pragma once

#include <optional>
#include <string>

#include "engine/ui/controls/scroll_view.h"
#include "game/menus/stadium/activity_item_cell.h"
#include "game/menus/stadium/base_activity_menu.h"

namespace Game {

// The upgrades of the building that Menus calls the current one. Opened without a
// building it shows no upgrades.
class ActivityAreaMenu final : public BaseActivityMenu {
 public:
  static void Describe(engine::TypeBuilder<ActivityAreaMenu>& type);

  void OnMenuEnabled() override;
  void Refresh() override;
  void OnMenuDisabled() override;
  void Close() override;
  // Menus that are closed at once hear of nothing else, and the view would stay at the building.
  void OnDisabled() override { ToggleMenuOpened(false); }
  void BuyUpgradePressed(const std::string& upgradeId) override;

  // Tells of the building, and of its neighbours.
  void OpenBuildingMenu();

  const engine::Ref<engine::ScrollView>& GetScrollRect() const { return thisScrollRect_; }
  const std::vector<engine::Ref<ActivityItemCell>>& GetCells() const { return activityItemCells_; }

 private:
  // One figure of the header.
  struct ActivityInfo {
    static void Describe(engine::TypeBuilder<ActivityInfo>& type);

    // Hidden without a total.
    void Show(const char* picture, const std::optional<std::string>& total) const;

    engine::Ref<engine::TextGraphic> totalText;
    engine::Ref<engine::SceneObject> parentObject;
  };

  void CreateCells(std::size_t count);
  void SetupCells(const std::vector<std::string>& upgrades);
  void ShowFigures();
  void ToggleMenuOpened(bool opened) const;

  engine::Ref<engine::ScrollView> thisScrollRect_;
  ActivityInfo rateInfo_;
  ActivityInfo capacityInfo_;
  ActivityInfo valueInfo_;

  // The one whose upgrades are shown; Menus may have moved on to another.
  engine::Ref<IBuilding> building_;
  AreaId currentAreaId_ = noArea;
};

}  // namespace Game
