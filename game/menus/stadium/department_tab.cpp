#include "game/menus/stadium/department_tab.h"

#include "engine/type/type_builder.h"
#include "game/menus/stadium/management_menu.h"

namespace Game {

void DepartmentTab::Describe(engine::TypeBuilder<DepartmentTab>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(DepartmentTab, department_, menu_, notification_);
}
ENGINE_REGISTER_TYPE(DepartmentTab);

void DepartmentTab::OnCreated() {
  toggle_ = GetComponent<engine::Toggle>();
  changes_ = toggle_->ValueChanged().Subscribe([this](bool isOn) {
    // Ignore events before the menu is set up. Toggles may raise them when they start.
    if (isOn && menu_->GetGame()) {
      menu_->TabChanged(department_);
    }
  });
}

void DepartmentTab::SetNotification(bool active) {
  if (notification_) {
    notification_->SetActive(active);
  }
}

}  // namespace Game
