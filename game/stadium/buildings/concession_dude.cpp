#include "game/stadium/buildings/concession_dude.h"

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "engine/world/camera.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/areas.h"
#include "game/economy/earning_rates.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/boosts.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/stadium/buildings/buildings_controller.h"

namespace Game {

namespace {

// When the vendor is this close to a walk point, they go on to the next one.
constexpr float arrivalDistance = 0.1f;

}  // namespace

void ConcessionDude::Describe(engine::TypeBuilder<ConcessionDude>& type) {
  type.Base<Building>();
  ENGINE_MEMBERS(ConcessionDude, walkPoints_, takings_);
}
ENGINE_REGISTER_TYPE(ConcessionDude);

void ConcessionDude::Setup(const engine::Ref<BuildingsController>& controller) {
  if (GetSceneObject()->GetChildCount() > 0) {
    agent_ = GetSceneObject()->GetChild(0)->GetComponentInChildren<engine::NavigationAgent>(
        engine::Inactive::Include);
  }
  if (agent_) {
    vendorAnimator_ = agent_->GetSceneObject()->GetComponentInChildren<engine::Animator>(
        engine::Inactive::Include);
  }
  if (takings_.GetAmountAnimation()) {
    amountDisplay_ = takings_.GetAmountAnimation()->GetTransform()->GetParent();
  }
  Building::Setup(controller);
  takings_.SetMinimumTime(
      static_cast<float>(GetGame().tuning->GetGameGlobals()->concessionSpawnTime));
  seatLevelChanges_ = GetGame().areaUpgrades->AreaUpgradeHasChangedLevel().Subscribe(
      [this](const std::string& upgradeId, const std::string& areaId, int /*level*/) {
        OnSeatsUpgraded(upgradeId, areaId);
      });
}

void ConcessionDude::OnSeatsUpgraded(const std::string& upgradeId, const std::string& areaId) {
  if (IsBuilt()) {
    return;
  }
  // A vendor can only work in a block that has seats. Show them if the block just got some.
  const Areas& areas = *GetGame().areas;
  if (upgradeId == areas.GetUpgradeRequired(GetAreaId()) &&
      areaId == engine::GetEnumerationName(areas.GetAreaRequired(GetAreaId()))) {
    RefreshMetadata();
    GetBuildingsController()->RefreshBuiltBuildings();
  }
}

void ConcessionDude::RefreshMetadata() {
  Building::RefreshMetadata();
  SetAdBoost(GetGame().boosts->GetVendorEarningsMultiplier() != 1);
}

double ConcessionDude::GetCurrentValue() const {
  return GetGame().earningRates->GetAreaRate(GetAreaId()) * takings_.GetSecondsSinceCollection();
}

void ConcessionDude::CollectMoney() {
  if (!takings_.IsAvailable()) {
    return;
  }
  IdleGame& game = GetGame();
  const double amount = GetCurrentValue() * game.boosts->GetVendorBoost();
  // The animator's object moves with the vendor. The building's own object stays where it is.
  const engine::Ref<engine::Transform> place =
      takings_.GetAnimator() ? takings_.GetAnimator()->GetTransform() : GetTransform();
  takings_.Collect(game, amount, "concessions", GetAreaName(), place);
}

IBuilding::Tap ConcessionDude::OnTapped() {
  CollectMoney();
  return Tap::Collected;
}

void ConcessionDude::SetAdBoost(bool active) {
  if (takings_.GetAnimator()) {
    takings_.GetAnimator()->SetBool("FoodEarnings", active);
  }
}

void ConcessionDude::OnFrame() {
  if (!IsBuilt()) {
    return;
  }
  // Vendors stop earning after a while, until the player collects. Call Advance in any case,
  // because it makes the money available again after OnDisabled.
  const bool isFull = takings_.GetSecondsSinceCollection() >=
                      static_cast<float>(GetGame().tuning->GetGameGlobals()->concessionsMaxTime);
  const float seconds = isFull ? 0 : engine::GetService<engine::FrameTime>().deltaTime;
  takings_.Advance(seconds);
  if (agent_) {
    Walk();
    AnimateWalk();
    TurnAmountToCamera();
  }
}

void ConcessionDude::Walk() {
  if (agent_->GetRemainingDistance() > arrivalDistance) {
    return;
  }
  if (walkPoints_.empty()) {
    ReportMissingWalkPoints();
    return;
  }
  currentGoal_ = (currentGoal_ + 1) % walkPoints_.size();
  agent_->SetDestination(walkPoints_[currentGoal_]->GetPosition());
}

void ConcessionDude::ReportMissingWalkPoints() {
  // Name an object further up, to help find this vendor in the scene.
  engine::Ref<engine::SceneObject> place = GetSceneObject();
  for (int level = 0; level < 3 && place->GetParent(); ++level) {
    place = place->GetParent();
  }
  engine::GetService<engine::Logger>().Log(
      engine::LogType::Error, "Concession Dude in " + place->GetName() + " has no walk points!",
      this);
}

void ConcessionDude::AnimateWalk() {
  if (!vendorAnimator_) {
    return;
  }
  const float speed = glm::length(agent_->GetVelocity());
  const bool walks = speed > 0;
  if (walks != isWalking_) {
    isWalking_ = walks;
    vendorAnimator_->SetBool("Walk", walks);
    // The current animator controller doesn't need this trigger, but others may.
    if (walks) {
      vendorAnimator_->SetTrigger("Idle");
    } else {
      vendorAnimator_->ResetTrigger("Idle");
    }
  }
  const float relativeSpeed = agent_->speed > 0 ? engine::Clamp01(speed / agent_->speed) : 0;
  vendorAnimator_->SetFloat("Speed", relativeSpeed);
}

void ConcessionDude::TurnAmountToCamera() {
  const engine::Ref<engine::Camera> camera = GetGame().scene->GetMainCam();
  if (amountDisplay_ && camera) {
    amountDisplay_->SetRotation(camera->GetTransform()->GetRotation());
  }
}

void ConcessionDude::OnDisabled() {
  takings_.MarkUnavailable();
}

}  // namespace Game
