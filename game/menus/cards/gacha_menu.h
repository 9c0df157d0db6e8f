#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/ui/canvas_group.h"
#include "engine/ui/controls/scroll_view.h"
#include "game/menus/base/game_menu.h"
#include "game/menus/cards/card_cell.h"
#include "game/menus/cards/card_pack_cell.h"
#include "game/menus/cards/cell_pool.h"
#include "game/menus/cards/rate_cell.h"

namespace Game {

// The menu in which the player opens packs to get new cards. It also shows how likely each card is.
class GachaMenu final : public GameMenu {
 public:
  static void Describe(engine::TypeBuilder<GachaMenu>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  void OnMenuEnabled() override;
  void Refresh() override;
  // Closes the list of odds if it is open, otherwise the revealed card, otherwise the menu.
  void Close() override;

  // Returns null if there is no sprite for `rarity`.
  engine::Ref<engine::Sprite> GetCardPackSprite(Rarity rarity) const;
  void OpenRateMenu(Rarity rarity);
  // Reveals a card that the player has just received.
  void SpawnCard(PlayerIndex player);
  bool IsSpawningCard() const { return spawningCard_; }

  void OnFrame() override;
  void OnDisabled() override;

 private:
  void EndReveal();
  void ShowPacks();
  void ShowRates();
  // Says whether the revealed card is new or has got another star.
  std::string GetNews() const;
  engine::Routine ShowCollectButtonLater();

  engine::Ref<CardPackCell> packPrefab_;
  // The parent of all packs. Its CanvasGroup fades them in and out.
  engine::Ref<engine::RectTransform> packParent_;
  // The place for the card from an opened pack.
  engine::Ref<engine::RectTransform> cardSlot_;
  engine::Ref<CardCell> currentCard_;
  engine::Ref<engine::ScrollView> scrollRect_;
  engine::Ref<engine::TextGraphic> cardNewInfo_;
  engine::Ref<engine::Button> collectButton_;
  std::map<Rarity, engine::Ref<engine::Sprite>> cardPackSprites_;

  engine::Ref<engine::RectTransform> rateMenu_;
  engine::Ref<engine::RectTransform> rateParent_;
  engine::Ref<RateCell> ratePrefab_;
  engine::Ref<engine::Button> closeRatesButton_;
  engine::Ref<engine::TextGraphic> title_;
  engine::Ref<engine::TextGraphic> nameTitle_;
  engine::Ref<engine::TextGraphic> skillsTitle_;
  engine::Ref<engine::TextGraphic> rateTitle_;

  // The menu's own animator. While its parameter "go" is true, it shows the revealed card instead
  // of the packs.
  engine::Ref<engine::Animator> controller_;
  engine::Ref<engine::CanvasGroup> packGroup_;
  // The daily pack comes first.
  std::vector<engine::Ref<CardPackCell>> packCells_;
  CellPool<RateCell> rateCells_;
  // The rarity for which the odds are shown.
  Rarity shownRarity_ = Rarity::Common;
  bool spawningCard_ = false;
  engine::RoutineHandle reveal_;
  // Seconds since the player put away the last revealed card.
  float timeSinceReveal_ = 0;
};

}  // namespace Game
