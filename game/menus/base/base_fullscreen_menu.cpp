/*
 * Keeps the list of upgrade cells that derived menus fill, and paints the top panel in the menu's
 * own colour.
 */
#include "game/menus/base/base_fullscreen_menu.h"

#include "engine/type/type_builder.h"
#include "game/menus/base/top_panel_colour_changer.h"
#include "game/menus/base/upgrade_cell.h"

namespace Game {

void BaseFullscreenMenu::Describe(engine::TypeBuilder<BaseFullscreenMenu>& type) {
  using Class = BaseFullscreenMenu;
  type.Base<GameMenu>();
  ENGINE_MEMBERS(Class, topPanelColourChanger_, topPanelColour_, topPanelImage_,
                 topPanelNotchImage_, rightGradientImage_, leftGradientImage_, prefabUpgradeCell_,
                 descriptionText_);
}

void BaseFullscreenMenu::Setup(const engine::Ref<IdleGame>& game) {
  GameMenu::Setup(game);
  // Derived menus must add their cells after this call, or they are lost here.
  upgradeCells_.clear();
}

void BaseFullscreenMenu::ShowTopPanelColour() {
  if (topPanelColourChanger_) {
    topPanelColourChanger_->ChangeColour(topPanelColour_);
  }
  // Either image may be missing, so each is checked on its own.
  for (const auto& image : {topPanelImage_, topPanelNotchImage_}) {
    if (image) {
      image->SetColour(topPanelColour_);
    }
  }
}

}  // namespace Game
