#pragma once

#include "engine/base/event.h"

namespace Game {

class MainMenuPanel;

// Offers videos that lengthen the absence for which the stadium pays: in a popup of its own, and in
// the one that welcomes the player back.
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

  MainMenuPanel& panel_;
  bool attached_ = false;
  engine::Subscription availability_;
  engine::Subscription menuState_;
};

}  // namespace Game
