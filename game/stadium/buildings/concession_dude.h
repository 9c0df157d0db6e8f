#pragma once

#include <vector>

#include "engine/navigation/navigation_agent.h"
#include "game/stadium/buildings/building.h"
#include "game/stadium/buildings/takings.h"

namespace Game {

// A vendor who walks his round among the fans of one block of seats. He comes when the block has
// its first seats, and earns by them as the matches do.
class ConcessionDude final : public Building {
 public:
  static void Describe(engine::TypeBuilder<ConcessionDude>& type);

  void Setup(const engine::Ref<BuildingsController>& controller) override;
  void RefreshMetadata() override;

  bool IsMoneyAvailable() const { return takings_.IsAvailable(); }
  double GetCurrentValue() const;
  void CollectMoney();
  Tap OnTapped() override;
  bool IsVendor() const override { return true; }
  // His look while a power-up multiplies his earnings.
  void SetAdBoost(bool active);

  void OnFrame() override;
  void OnDisabled() override;

 private:
  Takings* FindTakings() override { return &takings_; }
  void Walk();
  void Animate();

  // He walks from one to the next, and from the last to the first.
  std::vector<engine::Ref<engine::Transform>> walkPoints_;
  Takings takings_;

  std::size_t currentGoal_ = 0;
  engine::Ref<engine::NavigationAgent> agent_;
  engine::Ref<engine::Animator> figure_;
  // What shows the collected amount; it faces the camera.
  engine::Ref<engine::Transform> board_;
  bool walks_ = false;
  engine::Subscription seatLevels_;
};

}  // namespace Game
