/*
 * These conditions track what the player does over time. Those for taps, clicks and waiting keep
 * their progress between checks, and Start clears it when a tutorial step begins. The one for
 * earned money keeps its starting balance even then, because it doesn't override Start. Zoom and
 * upgrade level store no progress and compare the current value with a limit.
 */
#include "game/tutorial/player_conditions.h"

#include "engine/base/services.h"
#include "engine/platform/input.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/wallet.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/stadium/camera/drag_camera_controller.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/tutorial/tutorial_targets.h"

namespace Game {

ENGINE_REGISTER_TYPE(TutorialConditionTap);

bool TutorialConditionTap::GetIsVerified(TutorialController& /*controller*/) {
  // Once a touch has been seen, the result stays true after the finger is lifted, until Start is
  // called. Touches are only noticed during a check.
  verified_ = verified_ || !engine::GetService<engine::Input>().GetTouches().empty();
  return verified_;
}

void TutorialConditionButtonClicked::Describe(
    engine::TypeBuilder<TutorialConditionButtonClicked>& type) {
  type.Base<TutorialCondition>();
  ENGINE_MEMBERS(TutorialConditionButtonClicked, buttonClicked_, numberOfTimes_);
}
ENGINE_REGISTER_TYPE(TutorialConditionButtonClicked);

void TutorialConditionButtonClicked::Start() {
  timesClicked_ = 0;
  // If no button is found below, `clicks_` isn't assigned again, so an old subscription would go
  // on counting clicks on the earlier button.
  clicks_.End();
  const engine::Ref<engine::SceneObject> object = TutorialTargets::FindWithTag(buttonClicked_);
  if (const engine::Ref<engine::Button> button =
          object ? object->GetComponentInChildren<engine::Button>() : nullptr) {
    // The callback uses `this`, so the subscription must not outlive the condition. If there is no
    // button, the count stays at 0.
    clicks_ = button->Clicked().Subscribe([this] { ++timesClicked_; });
  }
}

bool TutorialConditionButtonClicked::GetIsVerified(TutorialController& /*controller*/) {
  if (timesClicked_ < numberOfTimes_) {
    return false;
  }
  // Further clicks don't matter now. The count is kept, so later checks are true as well, until
  // Start resets it.
  clicks_.End();
  return true;
}

void TutorialConditionWait::Describe(engine::TypeBuilder<TutorialConditionWait>& type) {
  type.Base<TutorialCondition>();
  ENGINE_MEMBERS(TutorialConditionWait, waitForSeconds_);
}
ENGINE_REGISTER_TYPE(TutorialConditionWait);

bool TutorialConditionWait::GetIsVerified(TutorialController& /*controller*/) {
  const float now = engine::GetService<engine::FrameTime>().time;
  // The clock starts here and not in Start, so time that passes before the first check doesn't
  // count.
  if (!firstCheckTime_) {
    firstCheckTime_ = now;
  }
  // With a first check at 12.0 and a wait of 1 second, this is false at 13.0 and true at 13.1.
  // Even a wait of 0 fails the first check, where the difference is 0.
  return now - *firstCheckTime_ > waitForSeconds_;
}

ENGINE_REGISTER_TYPE(TutorialConditionMoneyEarned);

bool TutorialConditionMoneyEarned::GetIsVerified(TutorialController& controller) {
  const double balance = controller.GetGame()->wallet->GetCurrency();
  // For example, if the first check sees 100 and the player then spends 30, earning 25 only brings
  // the balance to 95, which isn't enough.
  if (!initialBalance_) {
    initialBalance_ = balance;
  }
  // Money that the player spends in the meantime must be earned again.
  return balance > *initialBalance_;
}

void TutorialConditionZoom::Describe(engine::TypeBuilder<TutorialConditionZoom>& type) {
  type.Base<TutorialCondition>();
  ENGINE_MEMBERS(TutorialConditionZoom, amountToZoom_);
}
ENGINE_REGISTER_TYPE(TutorialConditionZoom);

bool TutorialConditionZoom::GetIsVerified(TutorialController& controller) {
  const auto camera = controller.GetScene().GetCameraController().As<DragCameraController>();
  // The result is false if the scene's camera controller isn't a DragCameraController.
  return camera && camera->GetAmountZoomed() > amountToZoom_;
}

void TutorialConditionUpgradeLevelReached::Describe(
    engine::TypeBuilder<TutorialConditionUpgradeLevelReached>& type) {
  type.Base<TutorialCondition>();
  ENGINE_MEMBERS(TutorialConditionUpgradeLevelReached, areaId_, upgradeId_, levelToReach_);
}
ENGINE_REGISTER_TYPE(TutorialConditionUpgradeLevelReached);

bool TutorialConditionUpgradeLevelReached::GetIsVerified(TutorialController& controller) {
  // Always check the first world, even if the player is in another one, because the lessons are
  // about the first stadium.
  constexpr int firstWorld = 0;
  constexpr int firstZone = 0;
  const int level = controller.GetGame()->areaUpgrades->GetUpgradeLevel(areaId_, upgradeId_,
                                                                        firstWorld, firstZone);
  // A higher level counts too, so a player who bought the upgrade early passes at once.
  return level >= levelToReach_;
}

}  // namespace Game
