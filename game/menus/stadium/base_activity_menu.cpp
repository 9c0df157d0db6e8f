/*
 * Describes the members that menus of a building's upgrades share, and answers a purchase with a
 * light vibration.
 */
#include "game/menus/stadium/base_activity_menu.h"

#include "engine/type/type_builder.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/menus/stadium/activity_item_cell.h"

namespace Game {

void BaseActivityMenu::Describe(engine::TypeBuilder<BaseActivityMenu>& type) {
  using Class = BaseActivityMenu;
  type.Base<GameMenu>();
  ENGINE_MEMBERS(Class, baseActivityCell_, toggleGroup_, percentageCompleteImage_,
                 percentageCompleteText_);
}

// Changes no levels and takes no money. An override has to do that, and must call this version to
// keep the vibration.
void BaseActivityMenu::BuyUpgradePressed(const std::string& /*upgradeId*/) {
  Brumbold::HapticFeedback::ImpactVibrate(Brumbold::HapticFeedback::ImpactStyle::Light);
}

}  // namespace Game
