#pragma once

#include <array>

#include "engine/ui/controls/toggle.h"
#include "game/menus/base/game_menu.h"
#include "game/menus/cards/cell_pool.h"
#include "game/menus/cards/mini_card_object.h"

namespace Game {

// All cards of the game, with a page for each rarity. The player can look at a card and put it in
// place of the team member selected in the team menu. This menu always returns to the team menu.
class CollectionMenu final : public GameMenu {
 public:
  static void Describe(engine::TypeBuilder<CollectionMenu>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  void OnMenuEnabled() override;
  void Refresh() override;
  void CloseOverlay() override { CloseCard(); }
  bool HasOverlay() const override;
  void Close() override;

  // The tabs call these functions when they are switched on or off. If `on` is false, nothing
  // happens.
  void SetToCommon(bool on) { SetRarity(Rarity::Common, on); }
  void SetToRare(bool on) { SetRarity(Rarity::Rare, on); }
  void SetToEpic(bool on) { SetRarity(Rarity::Epic, on); }
  void SetToLegendary(bool on) { SetRarity(Rarity::Legendary, on); }

  // Shows the card `id` in detail.
  void ButtonPressed(PlayerIndex id);
  void CloseCard();
  void Replace();

 private:
  void SetRarity(Rarity rarity, bool on);

  engine::Ref<MiniCardObject> miniCardPrefab_;
  engine::Ref<engine::RectTransform> miniCardParent_;
  // The card that is shown in detail. Its parent is the panel that covers the page.
  engine::Ref<CardCell> cardCell_;
  // Indexed by Rarity.
  std::vector<engine::Ref<engine::Toggle>> toggles_;
  engine::Ref<engine::Button> replaceButton_;
  engine::Ref<engine::Button> closeCardButton_;

  CellPool<MiniCardObject> miniCards_;
  Rarity currentRarity_ = Rarity::Common;
  PlayerIndex selectedPlayer_{};
};

}  // namespace Game
