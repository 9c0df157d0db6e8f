/*
 * Fills in one area's entry with its name, background colour and lock state. The shorter SetArea
 * chooses the colour from the lock state, and the other overload accepts a colour from the caller.
 */
#include "game/menus/base/ui_area_popup_dependency.h"

#include "engine/type/type_builder.h"

namespace Game {

void UiAreaPopupDependency::Describe(engine::TypeBuilder<UiAreaPopupDependency>& type) {
  using Class = UiAreaPopupDependency;
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Class, background_, areaName_, check_, padlock_, lockedColor_, unlockedColor_);
}
ENGINE_REGISTER_TYPE(UiAreaPopupDependency);

void UiAreaPopupDependency::SetArea(const std::string& area, bool locked) {
  SetArea(area, locked, locked ? lockedColor_ : unlockedColor_);
}

void UiAreaPopupDependency::SetArea(const std::string& area, bool locked,
                                    const engine::Colour& colour) {
  background_->SetColour(colour);
  areaName_->SetText(area);
  // Both icons are set on each call, so an entry can be reused.
  check_->GetSceneObject()->SetActive(!locked);
  padlock_->GetSceneObject()->SetActive(locked);
}

}  // namespace Game
