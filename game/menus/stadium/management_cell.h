#pragma once

#include "game/menus/base/upgrade_cell.h"
#include "game/rules/areas.h"

namespace Game {

// The row of an area that can be opened.
class ManagementCell final : public UpgradeCell {
 public:
  static void Describe(engine::TypeBuilder<ManagementCell>& type);

  AreaId GetAreaId() const { return areaId_; }
  void SetId(AreaId areaId);
  bool IsConstructionCell() const { return isConstructionCell_; }
  void SetConstructionCell(bool isConstructionCell);

  void UpdateState() override;

  // What stands in place of the price once the area is open.
  engine::Ref<engine::TextGraphic> openText;

 protected:
  void TriggerBuy() override;

 private:
  // Of the whole row: its "State" is the number of the cell's state.
  engine::Ref<engine::Animator> rootAnimator_;
  engine::Ref<engine::SceneObject> constructionTape_;
  AreaId areaId_ = AreaId::Area_Null;
  bool isConstructionCell_ = false;
};

}  // namespace Game
