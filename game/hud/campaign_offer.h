#pragma once

#include "engine/base/event.h"

namespace Game {

class MainMenuPanel;

// Offers videos that extend the time for which the player is paid while they are away. The offer
// has its own popup, and is also part of the popup that welcomes the player back. If an absence was
// too long to be paid in full, a button flies around the screen for a minute. It opens the offer's
// own popup.
class CampaignOffer {
 public:
  explicit CampaignOffer(MainMenuPanel& panel);

  // Returns false and does nothing while another popup is open.
  bool Show();

  // Call these when a popup that contains the offer opens and closes.
  void Attach();
  void Detach();

 private:
  void Update();
  bool CanExtend() const;
  void ShowFloatingButton();
  void RefreshFloatingButton();

  MainMenuPanel& panel_;
  bool attached_ = false;
  bool isOfferFloating_ = false;
  engine::Subscription availability_;
  engine::Subscription menuState_;
  engine::Subscription absences_;
  engine::Subscription popups_;
};

}  // namespace Game
