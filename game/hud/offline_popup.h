#pragma once

#include <memory>

#include "engine/base/event.h"
#include "engine/scene/routine.h"

namespace Game {

class CampaignOffer;
class DeferredCurrencyChange;
class MainMenuPanel;

// Welcomes the player back, and gives them the money that they earned while they were away. They
// can watch a video to get more. However the popup closes, the money is paid exactly once.
class OfflinePopup {
 public:
  OfflinePopup(MainMenuPanel& panel, CampaignOffer& campaign);
  ~OfflinePopup();

 private:
  using Reward = std::shared_ptr<DeferredCurrencyChange>;

  void OnOnline(int duration, const Reward& reward);
  void ShowOffer(int duration);
  void ShowMatches(int duration);
  void ShowProgress(int duration);
  void Collect();
  void Multiply();
  void OnMultiplied(const Reward& reward);
  void OnMenuStateChanged();
  void Close();
  void Detach();
  void StopProgress();
  engine::Routine FillProgress(float minimum, float maximum);

  // The popup's pages. Offer shows the money, and offers a video to get more. Result shows the
  // money after the video. None means that there is no money to collect.
  enum class Page { None, Offer, Result };

  MainMenuPanel& panel_;
  CampaignOffer& campaign_;
  Page page_ = Page::None;
  Reward reward_;
  bool displayingOfflineAdvert_ = false;
  engine::RoutineHandle progress_;
  engine::Subscription offlineHasEnded_;
  engine::Subscription availability_;
  engine::Subscription menuState_;
  engine::Subscription stateCompleted_;
};

}  // namespace Game
