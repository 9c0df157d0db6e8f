#include "game/menus/base/ui_area_popup_dependency.h"

#include "engine/type/type_builder.h"

namespace Game {

void UiAreaPopupDependency::Describe(engine::TypeBuilder<UiAreaPopupDependency>& type) {
  using Class = UiAreaPopupDependency;
  type.Base<engine::Component>();
  type.Member("background", &Class::background_);
  type.Member("areaName", &Class::areaName_);
  type.Member("check", &Class::check_);
  type.Member("padlock", &Class::padlock_);
  type.Member("lockedColor", &Class::lockedColor_);
  type.Member("unlockedColor", &Class::unlockedColor_);
}
ENGINE_REGISTER_TYPE(UiAreaPopupDependency);

void UiAreaPopupDependency::SetArea(const std::string& area, bool locked) {
  SetArea(area, locked, locked ? lockedColor_ : unlockedColor_);
}

void UiAreaPopupDependency::SetArea(const std::string& area, bool locked,
                                    const engine::Colour& colour) {
  background_->SetColour(colour);
  areaName_->SetText(area);
  check_->GetSceneObject()->SetActive(!locked);
  padlock_->GetSceneObject()->SetActive(locked);
}

}  // namespace Game
