#pragma once

#include "game/menus/base/upgrade_cell.h"
#include "game/rules/area_id.h"

namespace Game {

// The row of an area that the player can unlock.
class ManagementCell final : public UpgradeCell {
 public:
  static void Describe(engine::TypeBuilder<ManagementCell>& type);

  AreaId GetAreaId() const { return areaId_; }
  void SetId(AreaId areaId);
  bool IsConstructionCell() const { return isConstructionCell_; }
  void SetConstructionCell(bool isConstructionCell);
  void UpdateState() override;

 protected:
  void TriggerBuy() override;

 private:
  // Animates the whole cell. The animator's parameter "State" is the cell's UpgradeState.
  engine::Ref<engine::Animator> rootAnimator_;
  engine::Ref<engine::SceneObject> constructionTape_;

  AreaId areaId_ = noArea;
  bool isConstructionCell_ = false;
};

}  // namespace Game
