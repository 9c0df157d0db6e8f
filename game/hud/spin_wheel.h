#pragma once

#include <memory>
#include <optional>
#include <string>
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

// The prize wheel. Some spins a day are free. The player can watch a video to get another spin, or
// to multiply the prize.
class SpinWheel : public std::enable_shared_from_this<SpinWheel> {
 public:
  SpinWheel(MainMenuPanel& panel, IdleGame& game);
  ~SpinWheel();

  // Updates the number of free spins and the buttons.
  void Refresh();

  // Pays the prize that the player has won but not collected yet, if there is one.
  void PayOut();

  // Returns the index of the wheel's segment that the random `number` selects. `number` must be
  // below the sum of `probabilities`.
  static int FindSegment(const std::vector<int>& probabilities, int number);

 private:
  using Spin = engine::Ref<MetaDataStorageIdleSpin>;

  void CreateSegments();
  // Returns the number of free spins to show. Leaves out spins that the wheel has drawn as a prize
  // but not revealed yet.
  int GetShownSpinCount() const;
  // Returns a text, or its localisation key, that tells the player how to get the next spin.
  std::string GetInfoText(int spinCount) const;
  // Returns the amount that the wheel shows for `spin`, in the currency of this prize.
  double GetAmount(const MetaDataStorageIdleSpin& spin) const;
  void Open();
  void OnSpinPressed();
  void WatchVideoForSpin();
  void UseSpin();
  void StartSpin();
  // Saves the prize, multiplied by `times`, so that the player gets it even if the game ends now.
  // If a video multiplies the prize later, call this again for the additional amount.
  void SavePrize(int times);
  // Turns the wheel to this segment, and then shows the prize.
  engine::Routine RunSpin(int segment);
  engine::Routine Turn(int segment);
  // Returns how many times the wheel must turn to stop at a random place within this segment.
  float ChooseTurns(int segment) const;
  void ShowPrize();
  // Recalculates `amounts_` and shows them on the wheel.
  void UpdateAmounts();
  // Shows a video, and then multiplies the prize.
  void Multiply();
  void OnMultiplied();
  void Collect();
  // Whether the open popup is the wheel or its prize.
  bool IsPopupOpen() const;
  void OnMenuStateChanged();

  MainMenuPanel& panel_;
  const UiDataPanelIdleMainMenuSpin& data_;
  IdleGame& game_;
  std::vector<Spin> segments_;
  std::vector<engine::Ref<Brumbold::Ui::UiDataStorageNodeCell>> cells_;
  // The sum of all segments' probabilities. If it is 0, the player can't open the wheel.
  int probabilitySum_ = 0;

  bool spinning_ = false;
  engine::RoutineHandle turn_;
  // The amounts that the wheel shows. The next spin pays exactly these, even if the stadium's
  // earnings have risen in the meantime.
  std::vector<double> amounts_;
  struct Prize {
    Spin segment;
    // The amount before a video multiplies it.
    double amount = 0;
    int multiplier = 1;
    // The saved money, which the player gets when they collect the prize. nullptr if the prize is
    // free spins, because the player already has them.
    std::shared_ptr<DeferredChange> money;
  };
  std::optional<Prize> prize_;
  engine::Subscription menuStateChanges_;
};

}  // namespace Game
