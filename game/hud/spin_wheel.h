#pragma once

#include <memory>
#include <vector>

#include "engine/base/event.h"
#include "engine/scene/routine.h"
#include "game/economy/deferred_change.h"
#include "game/rules/tuning_rewards.h"

namespace Brumbold::Ui {
class UiDataStorageNodeCell;
}

namespace Game {

class IdleTemplateGameManager;
class MainMenuPanel;
class UiDataPanelIdleMainMenuSpin;

// The wheel of prizes: some spins a day are free, and a video buys one more or multiplies the
// prize. A prize is paid when it is collected, or when the popup closes in any other way.
class SpinWheel {
 public:
  explicit SpinWheel(MainMenuPanel& panel);
  ~SpinWheel();

  // The spins that are left, which are new each day, and what can be pressed.
  void Refresh();

  // What the player has won and not collected yet. Nothing when there is no such prize.
  void PayOut();

  // Which segment a number from 0 up to the sum of all probabilities stands for.
  static int FindSegment(const std::vector<int>& probabilities, int number);

 private:
  using Spin = engine::Ref<MetaDataStorageIdleSpin>;

  void CreateSegments();
  // In the currency that the prize pays.
  double GetAmount(const MetaDataStorageIdleSpin& spin) const;
  void Open();
  void OnSpinPressed();
  void StartSpin();
  engine::Routine Turn(int segment);
  void ShowPrize(const Spin& spin);
  void ShowAmounts() const;
  void Multiply();
  void Collect();
  void OnMenuStateChanged();

  MainMenuPanel& panel_;
  const UiDataPanelIdleMainMenuSpin& data_;
  IdleTemplateGameManager& game_;
  std::vector<Spin> segments_;
  std::vector<engine::Ref<Brumbold::Ui::UiDataStorageNodeCell>> cells_;
  // Of all segments; a wheel without any is not offered.
  int probabilitySum_ = 0;

  bool spinning_ = false;
  engine::RoutineHandle turn_;
  Spin rewardSpin_;
  std::shared_ptr<DeferredChange> rewardChange_;
  int multiplier_ = 1;
  engine::Subscription menuState_;
};

}  // namespace Game
