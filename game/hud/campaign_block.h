#pragma once

#include "engine/base/event.h"

namespace Game {

class MainMenuPanel;

// Offers videos that lengthen the absence for which the stadium pays: in a popup of its own, and in
// the one that welcomes the player back. Whoever was away for longer than that is paid also sees a
// button that flies about the screen for a while and opens the popup.
class CampaignBlock {
 public:
  explicit CampaignBlock(MainMenuPanel& panel);

  // False, and nothing happens, while another popup shows.
  bool Show();

  // While a popup that has the block is open.
  void Attach();
  void Detach();

 private:
  void Update();
  bool CanExtend() const;
  void OfferFloating();
  void RefreshFloating();

  MainMenuPanel& panel_;
  bool attached_ = false;
  bool isOfferFloating_ = false;
  engine::Subscription availability_;
  engine::Subscription menuState_;
  engine::Subscription absences_;
  engine::Subscription popups_;
};

}  // namespace Game
