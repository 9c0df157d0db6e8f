#pragma once

#include <vector>

#include "engine/animation/animator.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text_graphic.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "game/menus/base/ticket_swipe.h"
#include "game/rules/enums.h"

namespace Game {

class GachaMenu;
class IdleGame;

// A pack with one card in it. The player either buys a pack of a certain rarity, or watches a video
// for the free daily pack.
class CardPackCell final : public SwipeCell {
 public:
  static void Describe(engine::TypeBuilder<CardPackCell>& type);

  static constexpr const char* freePackPlacement = "cardpack_free";

  enum class Kind { Bought, Daily };
  void Setup(GachaMenu& menu, Rarity rarity, Kind kind);
  void Refresh();
  double GetCost() const;
  // Opens the pack if it is available. The player has to watch a video before the daily pack opens.
  void BuyButtonPressed();
  void OpenRatesMenu();

  void OnFrame() override;

 private:
  IdleGame& GetGame() const;
  // Whether the pack is available and the player can pay for it, with money or by watching a video.
  bool CanOpen() const;
  // Randomly chooses the rarity of the free card, Common or Rare.
  static Rarity PickFreeRarity();
  void BuyPack();
  void OpenDailyPackAfterVideo();
  // Gives the player a random card of this rarity, and reveals it.
  void OpenPack(Rarity rarity);

  engine::Ref<Brumbold::Ui::BrumboldImage> packImage_;
  // The rarer the pack, the more of these are shown.
  std::vector<engine::Ref<Brumbold::Ui::BrumboldImage>> stars_;
  engine::Ref<engine::TextGraphic> title_;
  engine::Ref<engine::TextGraphic> cost_;
  engine::Ref<engine::Button> buyButton_;
  engine::Ref<engine::Button> ratesButton_;

  // The cell's own animator, with the parameters "unlocked" and "video".
  engine::Ref<engine::Animator> animator_;
  engine::Ref<GachaMenu> menu_;
  Rarity rarity_ = Rarity::Common;
  Kind kind_ = Kind::Bought;
};

}  // namespace Game
