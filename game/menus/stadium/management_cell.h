#pragma once

#include "game/menus/base/upgrade_cell.h"
#include "game/rules/area_id.h"

namespace Game {

// The row of an area that can be opened.
class ManagementCell final : public UpgradeCell {
 public:
  static void Describe(engine::TypeBuilder<ManagementCell>& type);

  AreaId GetAreaId() const { return areaId_; }
  void SetId(AreaId areaId);
  bool IsConstructionCell() const { return isConstructionCell_; }
  void SetConstructionCell(bool isConstructionCell);
  // What an open area has for its owner. With upgrades, a button leads to them.
  enum class Upgrades { None, Some, ForSale };
  void ShowUpgrades(Upgrades upgrades);

  void OnInstantiate() override;
  void OnCleared() override;
  void UpdateState() override;

  // What stands in place of the price once the area is open.
  engine::Ref<engine::TextGraphic> openText;
  // What the price is paid for.
  engine::Ref<engine::TextGraphic> buyText;
  // What the area brings, on a pill.
  engine::Ref<engine::TextGraphic> yieldText;

 protected:
  void TriggerBuy() override;

 private:
  // Of the whole row: its "State" is the number of the cell's state.
  engine::Ref<engine::Animator> rootAnimator_;
  engine::Ref<engine::SceneObject> constructionTape_;
  engine::Ref<Brumbold::Ui::BrumboldButton> upgradesButton_;
  engine::Ref<engine::SceneObject> upgradesBadge_;

  engine::Subscription upgradesClicks_;
  AreaId areaId_ = noArea;
  bool isConstructionCell_ = false;
};

}  // namespace Game
