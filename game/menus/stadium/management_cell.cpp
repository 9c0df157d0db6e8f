#include "game/menus/stadium/management_cell.h"

#include "engine/type/type_builder.h"

namespace Game {

void ManagementCell::Describe(engine::TypeBuilder<ManagementCell>& type) {
  type.Base<UpgradeCell>();
  ENGINE_MEMBERS(ManagementCell, rootAnimator_, constructionTape_);
}
ENGINE_REGISTER_TYPE(ManagementCell);

void ManagementCell::SetId(AreaId areaId) {
  areaId_ = areaId;
  if (GetAnimator()) {
    // Otherwise, the row would start in its default state each time the menu opens.
    GetAnimator()->keepsStateWhileInactive = true;
  }
}

void ManagementCell::SetConstructionCell(bool isConstructionCell) {
  if (isConstructionCell != isConstructionCell_) {
    isConstructionCell_ = isConstructionCell;
    if (constructionTape_) {
      constructionTape_->SetActive(isConstructionCell);
    }
  }
  if (GetAnimator()) {
    GetAnimator()->SetBool("Glint", isConstructionCell);
  }
}

void ManagementCell::UpdateState() {
  const UpgradeState state = GetState();
  if (rootAnimator_) {
    rootAnimator_->SetInteger("State", static_cast<int>(state));
  }
  // A placeholder's button looks enabled, too. A press only plays the sound of a purchase, because
  // the cell has no menu.
  buyButton->SetInteractable(state == UpgradeState::upgradeable ||
                             state == UpgradeState::comingsoon);
  if (state == UpgradeState::comingsoon) {
    return;
  }
  ShowLocked(state == UpgradeState::locked);
  if (const engine::Ref<engine::Animator>& animator = GetAnimator()) {
    animator->SetBool("Interactable",
                      state == UpgradeState::upgradeable || state == UpgradeState::maxedOut);
    animator->SetBool("Complete", state == UpgradeState::maxedOut);
    animator->SetBool("Locked", state == UpgradeState::locked);
  }
}

void ManagementCell::TriggerBuy() {
  if (RequestPurchase() && GetAnimator()) {
    GetAnimator()->SetTrigger("Bought");
  }
}

}  // namespace Game
