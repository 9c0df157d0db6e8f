#pragma once

#include <string>
#include <vector>

#include "engine/ui/controls/toggle_group.h"
#include "framework/ui/scrolling/progress_bar_scaler.h"
#include "game/menus/base/game_menu.h"

namespace Game {

class ActivityItemCell;

// The base of menus that list the upgrades of one building.
class BaseActivityMenu : public GameMenu {
 public:
  static void Describe(engine::TypeBuilder<BaseActivityMenu>& type);

  // For menus that need more than their cells; they call it themselves.
  virtual void SetupMenu() {}
  // A cell buys the next level of its upgrade, which is for sale.
  virtual void BuyUpgradePressed(const std::string& upgradeId);

 protected:
  engine::Ref<ActivityItemCell> baseActivityCell_;
  // Of a menu with several pages.
  engine::Ref<engine::ToggleGroup> toggleGroup_;
  engine::Ref<Brumbold::Ui::ProgressBarScaler> percentageCompleteImage_;
  engine::Ref<engine::TextGraphic> percentageCompleteText_;

  std::vector<engine::Ref<ActivityItemCell>> activityItemCells_;
};

}  // namespace Game
