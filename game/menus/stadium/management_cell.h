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
  // The upgrades of an unlocked area: none left, some left, or some that the player can afford now.
  // If there are any, the row shows a button that leads to them.
  enum class Upgrades { None, Some, ForSale };
  void ShowUpgrades(Upgrades upgrades);

  void OnInstantiate() override;
  void OnCleared() override;
  void UpdateState() override;

  // Replaces the price once the area is unlocked.
  engine::Ref<engine::TextGraphic> openText;
  // Says what the price is for: to build or to hire.
  engine::Ref<engine::TextGraphic> buyText;
  // For a stand, the number of its seats. For other areas, what they earn. The parent of this text
  // is its background.
  engine::Ref<engine::TextGraphic> yieldText;

 protected:
  void TriggerBuy() override;

 private:
  // Animates the whole cell. The animator's parameter "State" is the cell's UpgradeState.
  engine::Ref<engine::Animator> rootAnimator_;
  engine::Ref<engine::SceneObject> constructionTape_;
  engine::Ref<Brumbold::Ui::BrumboldButton> upgradesButton_;
  engine::Ref<engine::SceneObject> upgradesBadge_;

  engine::Subscription upgradesClicks_;
  AreaId areaId_ = noArea;
  bool isConstructionCell_ = false;
};

}  // namespace Game
