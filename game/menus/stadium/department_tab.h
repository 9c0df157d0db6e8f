#pragma once

#include "engine/ui/controls/toggle.h"
#include "game/rules/area_id.h"

namespace Game {

class ManagementMenu;

// A tab of the management menu: a toggle that shows its department.
class DepartmentTab final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<DepartmentTab>& type);

  const engine::Ref<engine::Toggle>& GetToggle() const { return toggle_; }
  DepartmentId GetDepartment() const { return department_; }
  // Shows or hides the badge that says that the player can buy something on this tab.
  void SetNotification(bool active);

  void OnCreated() override;

 private:
  DepartmentId department_ = DepartmentId::Stands;
  engine::Ref<ManagementMenu> menu_;
  engine::Ref<engine::SceneObject> notification_;

  engine::Ref<engine::Toggle> toggle_;
  engine::Subscription changes_;
};

}  // namespace Game
