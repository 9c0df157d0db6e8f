#include "game/tutorial/player_conditions.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/platform/input.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "game/club/skill_points.h"
#include "game/club/skills.h"
#include "game/club/team_slots.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/areas.h"
#include "game/economy/can_buy_upgrade.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/idle/sessions.h"
#include "game/stadium/buildings/concession_dude.h"
#include "game/stadium/camera/drag_camera_controller.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/tutorial/tutorial_targets.h"

namespace Game {

ENGINE_REGISTER_TYPE(TutorialConditionTap);

bool TutorialConditionTap::GetIsVerified(TutorialController& /*controller*/) {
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
  clicks_.End();
  const engine::Ref<engine::SceneObject> object = TutorialTargets::FindWithTag(buttonClicked_);
  if (const engine::Ref<engine::Button> button =
          object ? object->GetComponentInChildren<engine::Button>() : nullptr) {
    clicks_ = button->Clicked().Subscribe([this] { ++timesClicked_; });
  }
}

bool TutorialConditionButtonClicked::GetIsVerified(TutorialController& /*controller*/) {
  if (timesClicked_ < numberOfTimes_) {
    return false;
  }
  clicks_.End();
  return true;
}

void TutorialConditionWait::Describe(engine::TypeBuilder<TutorialConditionWait>& type) {
  type.Base<TutorialCondition>();
  ENGINE_MEMBERS(TutorialConditionWait, waitForSeconds_);
}
ENGINE_REGISTER_TYPE(TutorialConditionWait);

void TutorialConditionWait::Resume() {
  if (firstCheckTime_) {
    // Leave out the interruption, because the coach was hidden.
    *firstCheckTime_ += engine::GetService<engine::FrameTime>().time - lastCheckTime_;
  }
}

bool TutorialConditionWait::GetIsVerified(TutorialController& /*controller*/) {
  const float now = engine::GetService<engine::FrameTime>().time;
  lastCheckTime_ = now;
  if (!firstCheckTime_) {
    firstCheckTime_ = now;
  }
  return now - *firstCheckTime_ > waitForSeconds_;
}

ENGINE_REGISTER_TYPE(TutorialConditionMoneyEarned);

bool TutorialConditionMoneyEarned::GetIsVerified(TutorialController& controller) {
  const double balance = controller.GetGame()->wallet->GetCurrency();
  if (!initialBalance_) {
    initialBalance_ = balance;
  }
  // Money that the player spends in the meantime must be earned again.
  return balance > *initialBalance_;
}

ENGINE_REGISTER_TYPE(TutorialConditionHasGems);

bool TutorialConditionHasGems::GetIsVerified(TutorialController& controller) {
  return controller.GetGame()->wallet->GetHardCurrency() > 0;
}

ENGINE_REGISTER_TYPE(TutorialConditionSpinsUnused);

TutorialTask TutorialConditionSpinsUnused::GetTask(TutorialController& controller) {
  const IdleGame& game = *controller.GetGame();
  // Spins aren't counted for players who have paid to see no adverts.
  const bool hasSpun = !game.IsNoAdsMode() &&
                       game.sessions->GetDailySpinCount() < game.tuning->GetGlobals()->spinsPerDay;
  // Not NotDone, because the coach should not insist.
  return hasSpun ? TutorialTask::Done : TutorialTask::None;
}

ENGINE_REGISTER_TYPE(TutorialConditionNeverTrained);

bool TutorialConditionNeverTrained::GetIsVerified(TutorialController& controller) {
  return controller.GetGame()->skillPoints->GetSkillPoints() > 0 &&
         GetTask(controller) != TutorialTask::Done;
}

TutorialTask TutorialConditionNeverTrained::GetTask(TutorialController& controller) {
  const IdleGame& game = *controller.GetGame();
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    const PlayerIndex player = game.teamSlots->GetPlayerInTeam(slot);
    const auto isTrained = [&game, player](Skill skill) {
      return game.skills->GetSkillLevel(player, skill) >
             game.skills->GetUpgradeDefaultLevel(player, skill);
    };
    if (std::ranges::any_of(engine::GetEnumerationValues<Skill>(), isTrained)) {
      return TutorialTask::Done;
    }
  }
  // Not NotDone, because the coach should not insist.
  return TutorialTask::None;
}

void TutorialConditionZoom::Describe(engine::TypeBuilder<TutorialConditionZoom>& type) {
  type.Base<TutorialCondition>();
  ENGINE_MEMBERS(TutorialConditionZoom, amountToZoom_);
}
ENGINE_REGISTER_TYPE(TutorialConditionZoom);

bool TutorialConditionZoom::GetIsVerified(TutorialController& controller) {
  const auto camera = controller.GetScene().GetCameraController().As<DragCameraController>();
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
  return level >= levelToReach_;
}

void TutorialConditionTakingsWait::Describe(
    engine::TypeBuilder<TutorialConditionTakingsWait>& type) {
  type.Base<TutorialCondition>();
  ENGINE_MEMBERS(TutorialConditionTakingsWait, areaId_);
}
ENGINE_REGISTER_TYPE(TutorialConditionTakingsWait);

bool TutorialConditionTakingsWait::GetIsVerified(TutorialController& controller) {
  const auto& buildings = controller.GetScene().GetBuildingsController();
  const engine::Ref<IBuilding> building = buildings ? buildings->GetBuildingById(areaId_) : nullptr;
  const auto vendor = building ? building.As<ConcessionDude>() : nullptr;
  return vendor && vendor->IsMoneyAvailable();
}

TutorialTask TutorialConditionTakingsWait::GetTask(TutorialController& controller) {
  return controller.GetGame()->worldInput->HasCollected() ? TutorialTask::Done
                                                          : TutorialTask::NotDone;
}

ENGINE_REGISTER_TYPE(TutorialConditionTakingsCollected);

void TutorialConditionForSale::Describe(engine::TypeBuilder<TutorialConditionForSale>& type) {
  type.Base<TutorialCondition>();
  ENGINE_MEMBERS(TutorialConditionForSale, areaId_, upgradeId_);
}
ENGINE_REGISTER_TYPE(TutorialConditionForSale);

bool TutorialConditionForSale::GetIsVerified(TutorialController& controller) {
  const IdleGame& game = *controller.GetGame();
  constexpr int firstWorld = 0;
  if (game.worlds->GetWorld() != firstWorld || GetTask(controller) == TutorialTask::Done) {
    return false;
  }
  const std::string area = engine::GetEnumerationName(areaId_);
  if (upgradeId_.empty()) {
    return game.areas->CanUnlockArea(area) == AreaUnlockState::CanUnlock;
  }
  return game.areas->GetAreaUnlocked(area) &&
         CanBuyUpgrade(*game.areaUpgrades, areaId_, upgradeId_);
}

TutorialTask TutorialConditionForSale::GetTask(TutorialController& controller) {
  const IdleGame& game = *controller.GetGame();
  const bool isBought =
      game.areas->GetAreaUnlocked(engine::GetEnumerationName(areaId_)) &&
      (upgradeId_.empty() || game.areaUpgrades->GetUpgradeLevel(areaId_, upgradeId_) > 0);
  return isBought ? TutorialTask::Done : TutorialTask::NotDone;
}

}  // namespace Game
