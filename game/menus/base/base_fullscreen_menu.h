#pragma once

#include <vector>

#include "engine/maths/colour.h"
#include "game/menus/base/game_menu.h"

namespace Game {

class TopPanelColourChanger;

// The base class of full-screen menus with a list of upgrade cells below a coloured panel. Prefabs
// set the members below, and derived menus use them. Members that a menu doesn't need stay empty.
class BaseFullscreenMenu : public GameMenu {
 public:
  static void Describe(engine::TypeBuilder<BaseFullscreenMenu>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;

  const std::vector<engine::Ref<UpgradeCell>>& GetUpgradeCells() const { return upgradeCells_; }

 protected:
  // Changes the top panel to the menu's own colour.
  void ShowTopPanelColour();

  engine::Ref<TopPanelColourChanger> topPanelColourChanger_;
  engine::Colour topPanelColour_ = engine::white;
  engine::Ref<Brumbold::Ui::BrumboldImage> topPanelImage_;
  engine::Ref<Brumbold::Ui::BrumboldImage> topPanelNotchImage_;
  engine::Ref<engine::Graphic> rightGradientImage_;
  engine::Ref<engine::Graphic> leftGradientImage_;
  engine::Ref<UpgradeCell> prefabUpgradeCell_;
  engine::Ref<engine::TextGraphic> descriptionText_;

  std::vector<engine::Ref<UpgradeCell>> upgradeCells_;
};

}  // namespace Game
