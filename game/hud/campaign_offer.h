#pragma once

#include <memory>

#include "engine/base/event.h"

namespace Game {

class MainMenuPanel;

// Offers the player videos. Each video lets them earn money for up to an hour longer while they are
// away.
//
// The offer has its own popup, and is also part of the popup that welcomes the player back. After
// an absence that was too long to be paid in full, a button for the offer floats over the main
// screen for a minute.
class CampaignOffer : public std::enable_shared_from_this<CampaignOffer> {
 public:
  explicit CampaignOffer(MainMenuPanel& panel);

  // Opens the offer's own popup. Returns false and does nothing if a popup is already open.
  bool Show();

  // Call Attach when a popup that contains the offer opens, and Detach when it closes.
  void Attach();
  void Detach();

 private:
  void Update();
  void WatchVideo();
  // Whether another video could still make the paid absence longer.
  bool CanExtend() const;
  void ShowFloatingButton();
  // Shows or hides the button that opens the offer.
  void RefreshFloatingButton();

  MainMenuPanel& panel_;
  bool attached_ = false;
  bool isOfferFloating_ = false;
  engine::Subscription availability_;
  engine::Subscription menuStateChanges_;
  engine::Subscription absences_;
  engine::Subscription popups_;
};

}  // namespace Game
