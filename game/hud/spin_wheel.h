#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/base/event.h"
#include "engine/scene/routine.h"
#include "game/economy/deferred_change.h"
#include "game/rules/tuning_rewards.h"

namespace Brumbold::Ui {
class UiDataStorageNodeCell;
}

namespace Game {

class IdleGame;
class MainMenuPanel;
class UiDataPanelIdleMainMenuSpin;

// The wheel of prizes: some spins a day are free, and a video buys one more or multiplies the
// prize. A prize is booked and saved when it is drawn, before the wheel turns, and its multiple
// when the video has ended. It reaches the balance when it is collected, when the popup closes in
// any other way, or with the next start.
class SpinWheel {
 public:
  SpinWheel(MainMenuPanel& panel, IdleGame& game);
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
  // What the board promises for the segment, in the currency that the prize pays.
  double GetAmount(const MetaDataStorageIdleSpin& spin) const;
  void Open();
  void OnSpinPressed();
  // Takes one of the free spins.
  void UseSpin();
  void StartSpin();
  // Adds the prize that many times to what the player has.
  void Book(int times);
  engine::Routine Turn(int segment);
  void ShowPrize();
  void ShowAmounts();
  void Multiply();
  void Collect();
  // Whether the wheel or its prize is the popup that shows.
  bool HasScreen() const;
  void OnMenuStateChanged();

  MainMenuPanel& panel_;
  const UiDataPanelIdleMainMenuSpin& data_;
  IdleGame& game_;
  std::vector<Spin> segments_;
  std::vector<engine::Ref<Brumbold::Ui::UiDataStorageNodeCell>> cells_;
  // Of all segments; a wheel without any is not offered.
  int probabilitySum_ = 0;

  bool spinning_ = false;
  engine::RoutineHandle turn_;
  // The numbers on the board: they hold for the next spin, however the stadium grows meanwhile.
  std::vector<double> amounts_;
  struct Prize {
    Spin segment;
    // Before it is multiplied.
    double amount = 0;
    int multiplier = 1;
    // Nothing for free spins, which count at once.
    std::shared_ptr<DeferredChange> money;
  };
  std::optional<Prize> prize_;
  engine::Subscription menuState_;
};

}  // namespace Game
