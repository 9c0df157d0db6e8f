#pragma once

#include <optional>
#include <string>

#include "engine/ui/controls/scroll_view.h"
#include "game/menus/stadium/activity_item_cell.h"
#include "game/menus/stadium/base_activity_menu.h"

namespace Game {

// Lists the upgrades of the building that the player has selected (Menus::GetCurrentBuilding). The
// list is empty if no building is selected.
class ActivityAreaMenu final : public BaseActivityMenu {
 public:
  static void Describe(engine::TypeBuilder<ActivityAreaMenu>& type);

  void OnMenuEnabled() override;
  void Refresh() override;
  void OnMenuDisabled() override;
  void Close() override;
  // Moves the camera away from the building even after ForceCloseMenu, which doesn't call
  // OnMenuDisabled.
  void OnDisabled() override { ToggleMenuOpened(false); }
  void BuyUpgradePressed(const std::string& upgradeId) override;

  // Opens the menu with information about this building and its neighbours.
  void OpenBuildingMenu();

  const engine::Ref<engine::ScrollView>& GetScrollRect() const { return thisScrollRect_; }
  const std::vector<engine::Ref<ActivityItemCell>>& GetCells() const { return activityItemCells_; }

 private:
  // A value in the menu's header, with an icon.
  struct ActivityInfo {
    static void Describe(engine::TypeBuilder<ActivityInfo>& type);

    // Hides the value if `total` is empty.
    void Show(const char* picture, const std::optional<std::string>& total) const;

    engine::Ref<engine::TextGraphic> totalText;
    engine::Ref<engine::SceneObject> parentObject;
  };

  void SetCellCount(std::size_t count);
  void SetupCells(const std::vector<std::string>& upgrades);
  void ShowAreaStats();
  void ToggleMenuOpened(bool opened) const;

  engine::Ref<engine::ScrollView> thisScrollRect_;
  ActivityInfo rateInfo_;
  ActivityInfo capacityInfo_;
  ActivityInfo valueInfo_;

  // The building whose upgrades are shown. Don't use Menus::GetCurrentBuilding instead, because it
  // may already return another building.
  engine::Ref<IBuilding> building_;
  AreaId currentAreaId_ = noArea;
};

}  // namespace Game
