#pragma once

#include <string>
#include <vector>

#include "engine/ui/controls/toggle_group.h"
#include "framework/ui/scrolling/progress_bar_scaler.h"
#include "game/menus/base/game_menu.h"

namespace Game {

class ActivityItemCell;

// The base class of menus that list the upgrades of one building.
class BaseActivityMenu : public GameMenu {
 public:
  static void Describe(engine::TypeBuilder<BaseActivityMenu>& type);

  // For derived menus that set up more than their cells. The base class never calls this function,
  // so they must call it in their own Setup.
  virtual void SetupMenu() {}
  // Called by a cell to buy the next level of its upgrade. The cell has already checked that the
  // player can buy it.
  virtual void BuyUpgradePressed(const std::string& upgradeId);

 protected:
  engine::Ref<ActivityItemCell> baseActivityCell_;
  // For menus with several pages.
  engine::Ref<engine::ToggleGroup> toggleGroup_;
  engine::Ref<Brumbold::Ui::ProgressBarScaler> percentageCompleteImage_;
  engine::Ref<engine::TextGraphic> percentageCompleteText_;

  std::vector<engine::Ref<ActivityItemCell>> activityItemCells_;
};

}  // namespace Game
