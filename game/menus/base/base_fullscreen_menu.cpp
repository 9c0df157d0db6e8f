#include "game/menus/base/base_fullscreen_menu.h"

#include "engine/type/type_builder.h"
#include "game/menus/base/top_panel_colour_changer.h"
#include "game/menus/base/upgrade_cell.h"

namespace Game {

void BaseFullscreenMenu::Describe(engine::TypeBuilder<BaseFullscreenMenu>& type) {
  using Class = BaseFullscreenMenu;
  type.Base<GameMenu>();
  type.Member("topPanelColourChanger", &Class::topPanelColourChanger_);
  type.Member("topPanelColour", &Class::topPanelColour_);
  type.Member("topPanelImage", &Class::topPanelImage_);
  type.Member("topPanelNotchImage", &Class::topPanelNotchImage_);
  type.Member("rightGradientImage", &Class::rightGradientImage_);
  type.Member("leftGradientImage", &Class::leftGradientImage_);
  type.Member("prefabUpgradeCell", &Class::prefabUpgradeCell_);
  type.Member("descriptionText", &Class::descriptionText_);
}

void BaseFullscreenMenu::Setup(const engine::Ref<IdleGameManager>& gameManager) {
  GameMenu::Setup(gameManager);
  upgradeCells_.clear();
}

void BaseFullscreenMenu::ShowTopPanelColour() {
  if (topPanelColourChanger_) {
    topPanelColourChanger_->ChangeColour(topPanelColour_);
  }
  for (const auto& image : {topPanelImage_, topPanelNotchImage_}) {
    if (image) {
      image->SetColour(topPanelColour_);
    }
  }
}

}  // namespace Game
