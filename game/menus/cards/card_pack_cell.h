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

// A pack with one card in it: of a rarity, for money, or the free one of each day, for a video.
class CardPackCell final : public SwipeCell {
 public:
  static void Describe(engine::TypeBuilder<CardPackCell>& type);

  static constexpr const char* freePackPlacement = "cardpack_free";

  enum class Kind { Bought, Daily };
  void Setup(GachaMenu& menu, Rarity rarity, Kind kind);
  void Refresh();
  double GetCost() const;
  // Opens the pack, if the player can have it.
  void BuyButtonPressed();
  void OpenRatesMenu();

  void OnFrame() override;

 private:
  IdleGame& GetGame() const;
  bool IsUnlocked() const;
  // How many of its cards gain nothing by a double; empty without any.
  std::string GetLimitText() const;
  // Of the two that it may hold, one that can still bring something.
  Rarity DrawFreeRarity() const;
  void OpenPack(Rarity rarity);

  engine::Ref<Brumbold::Ui::BrumboldImage> packImage_;
  // As many are seen as the rarity is worth.
  std::vector<engine::Ref<Brumbold::Ui::BrumboldImage>> stars_;
  engine::Ref<engine::TextGraphic> title_;
  engine::Ref<engine::TextGraphic> cost_;
  engine::Ref<engine::TextGraphic> limit_;
  engine::Ref<engine::Button> buyButton_;
  engine::Ref<engine::Button> ratesButton_;

  // On the cell itself, with the parameters "unlocked" and "video".
  engine::Ref<engine::Animator> animator_;
  engine::Ref<GachaMenu> menu_;
  Rarity rarity_ = Rarity::Common;
  Kind kind_ = Kind::Bought;
  // The player has all that it can bring.
  bool isSoldOut_ = false;
};

}  // namespace Game
