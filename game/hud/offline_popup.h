#pragma once

#include <memory>
#include <string>

#include "engine/base/event.h"
#include "engine/scene/routine.h"

namespace Game {

class CampaignOffer;
class DeferredCurrencyChange;
class MainMenuPanel;

// Welcomes the player back, and gives them the money that they earned while they were away. They
// can watch a video to get more. However the popup closes, the money is paid exactly once.
class OfflinePopup : public std::enable_shared_from_this<OfflinePopup> {
 public:
  OfflinePopup(MainMenuPanel& panel, CampaignOffer& campaign);
  ~OfflinePopup();

 private:
  using Reward = std::shared_ptr<DeferredCurrencyChange>;

  // Durations are in seconds of the player's absence.
  void OnAbsenceEnded(int duration, const Reward& reward);
  void ShowOffer(int duration);
  void ShowMatches(int duration);
  // Describes a match that the team has played while the player was away, such as "Foxes vs. Larks:
  // You won!".
  std::string DescribeMatch(int match) const;
  void ShowProgress(int duration);
  void Collect();
  // Shows a video, and then multiplies the money.
  void Multiply();
  // Shows the money after the video. If the player has cancelled the video, it is no more than
  // before.
  void ShowResult(const Reward& reward);
  void OnMenuStateChanged();
  // Returns the money that the popup shows, and forgets it, so that it isn't paid twice. Returns
  // nullptr if there is none.
  Reward TakeReward();
  void Close();
  // Asks players who come back regularly to allow notifications, unless they have done so already.
  void AskForNotifications() const;
  void Detach();
  void StopProgress();
  // Fills the progress bar up to `target`, a fraction of its length.
  engine::Routine FillProgress(float target);

  MainMenuPanel& panel_;
  CampaignOffer& campaign_;
  // The money that the popup shows. nullptr if there is none to collect.
  Reward reward_;
  // Whether the player can still watch a video to get more money.
  bool canMultiply_ = false;
  bool displayingOfflineAdvert_ = false;
  engine::RoutineHandle progress_;
  engine::Subscription offlineHasEnded_;
  engine::Subscription availability_;
  engine::Subscription menuStateChanges_;
  engine::Subscription stateCompleted_;
};

}  // namespace Game
