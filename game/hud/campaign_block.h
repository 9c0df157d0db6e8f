#pragma once

#include "engine/base/event.h"

namespace Game {

class MainMenuPanel;

// Offers videos that extend the time for which the player is paid while they are away. It has a
// popup of its own, and is also part of the popup that welcomes the player back. If the player was
// away for longer than the paid time, a button also flies around the screen for a minute and opens
// the popup.
class CampaignBlock {
 public:
  explicit CampaignBlock(MainMenuPanel& panel);

  // Returns false and does nothing while another popup is open.
  bool Show();

  // To be called when a popup that contains the block opens and closes.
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
