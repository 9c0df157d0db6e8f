#pragma once

#include <map>
#include <vector>

#include "engine/ui/canvas_group.h"
#include "engine/ui/controls/scroll_view.h"
#include "game/menus/base/game_menu.h"
#include "game/menus/cards/card_cell.h"
#include "game/menus/cards/card_pack_cell.h"
#include "game/menus/cards/cell_pool.h"
#include "game/menus/cards/rate_cell.h"

namespace Game {

// Where the player gets new cards: packs in a carousel, a list of what each can hold, and the card
// that comes out of one. While that one is unveiled, the menu stays open.
class GachaMenu final : public GameMenu {
 public:
  static void Describe(engine::TypeBuilder<GachaMenu>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  void OnMenuEnabled() override;
  void Refresh() override;
  // One step back: from the list, from the card, out of the menu.
  void Close() override;

  // Empty for a rarity without a picture.
  engine::Ref<engine::Sprite> GetCardPackSprite(Rarity rarity) const;
  void OpenRateMenu(Rarity rarity);
  // What the player has got with a card. A better player belongs into the team.
  enum class News { Player, BetterPlayer, Star, Nothing };
  // Unveils a card that the player has just got.
  void SpawnCard(PlayerIndex player, News news);
  bool IsSpawningCard() const { return spawningCard_; }

  void OnFrame() override;
  void OnDisabled() override;

 private:
  void EndReveal();
  void ShowPacks();
  void ShowRates();
  engine::Routine LetCollect();

  engine::Ref<CardPackCell> packPrefab_;
  // With the canvas group that fades the packs.
  engine::Ref<engine::RectTransform> packParent_;
  // Where the card lies that comes out of a pack.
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

  // On the menu itself, with the parameter "go".
  engine::Ref<engine::Animator> controller_;
  engine::Ref<engine::CanvasGroup> packGroup_;
  // The daily one first.
  std::vector<engine::Ref<CardPackCell>> packCells_;
  CellPool<RateCell> rateCells_;
  // Of the list of rates.
  Rarity shownRarity_ = Rarity::Common;
  bool spawningCard_ = false;
  News news_ = News::Player;
  engine::RoutineHandle reveal_;
  // Since the last card was put away.
  float timer_ = 0;
};

}  // namespace Game
