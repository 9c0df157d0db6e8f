#include "game/menus/stadium/uniform_toggle.h"

#include "engine/type/type_builder.h"
#include "engine/ui/controls/toggle_group.h"
#include "game/menus/stadium/info_menu.h"

namespace Game {

void UniformToggle::Describe(engine::TypeBuilder<UniformToggle>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(UniformToggle, icon_);
}
ENGINE_REGISTER_TYPE(UniformToggle);

void UniformToggle::Setup(const engine::Ref<InfoMenu>& menu, int index) {
  menu_ = menu;
  index_ = index;
  toggle_ = GetComponent<engine::Toggle>();
  icon_->SetSprite(menu->GetUniform(index));
  // Select the current uniform before subscribing. Without a selection, the toggle group would
  // choose one itself.
  toggle_->SetOn(index == menu->GetChosenUniform());
  changes_ = toggle_->ValueChanged().Subscribe([this](bool isOn) {
    if (isOn) {
      menu_->ToggleSelected(index_);
    }
  });
}

void UniformToggle::SetOn() {
  toggle_->GetGroup()->TurnAllOff();
  toggle_->SetOn(true);
}

}  // namespace Game
