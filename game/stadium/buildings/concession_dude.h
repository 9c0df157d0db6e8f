#pragma once

#include <vector>

#include "engine/navigation/navigation_agent.h"
#include "game/stadium/buildings/building.h"
#include "game/stadium/buildings/takings.h"

namespace Game {

// A vendor, who walks around in one block of seats after the player has hired them. The more seats
// the block has, the more the vendor earns.
class ConcessionDude final : public Building {
 public:
  static void Describe(engine::TypeBuilder<ConcessionDude>& type);

  void Setup(const engine::Ref<BuildingsController>& controller) override;
  void RefreshMetadata() override;

  bool IsMoneyAvailable() const { return takings_.IsAvailable(); }
  double GetCurrentValue() const;
  // Does nothing if there is no money to collect.
  void CollectMoney();
  Tap OnTapped() override;
  bool IsVendor() const override { return true; }
  // Changes the vendor's look while a power-up multiplies their earnings.
  void SetAdBoost(bool active);

  void OnFrame() override;
  void OnDisabled() override;

 private:
  Takings* FindTakings() override { return &takings_; }
  void OnSeatsUpgraded(const std::string& upgradeId, const std::string& areaId);
  void Walk();
  void ReportMissingWalkPoints();
  void AnimateWalk();
  void TurnAmountToCamera();

  // The vendor visits these in order, and starts again after the last one.
  std::vector<engine::Ref<engine::Transform>> walkPoints_;
  Takings takings_;

  std::size_t currentGoal_ = 0;
  engine::Ref<engine::NavigationAgent> agent_;
  engine::Ref<engine::Animator> vendorAnimator_;
  // Shows the collected amount, and faces the camera.
  engine::Ref<engine::Transform> amountDisplay_;
  bool isWalking_ = false;
  engine::Subscription seatLevelChanges_;
};

}  // namespace Game
