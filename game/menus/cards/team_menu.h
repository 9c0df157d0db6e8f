#pragma once

#include <vector>

#include "engine/animation/animator.h"
#include "engine/ui/controls/toggle.h"
#include "game/menus/base/game_menu.h"
#include "game/menus/cards/batting_order_cell.h"
#include "game/menus/cards/card_cell.h"
#include "game/menus/cards/field_pos_select.h"
#include "game/menus/cards/skill_info_purchaseable.h"
#include "game/menus/cards/skill_point_counter.h"

namespace Game {

// The menu for the home team's fielding positions, batting order and skills. In swap mode, the
// selected card changes places with the next card that the player presses.
class TeamMenu final : public GameMenu {
 public:
  static void Describe(engine::TypeBuilder<TeamMenu>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  void OnMenuEnabled() override;
  void CloseOverlay() override { CloseCard(); }
  bool HasOverlay() const override;
  // Applies new positions and a new batting order to the current match.
  void OnMenuDisabled() override;
  void Refresh() override;

  // The tabs call these functions when they are switched on or off. If `on` is false, nothing
  // happens.
  void SelectPositions(bool on);
  void SelectOrder(bool on);

  // Called when the player presses a card, on the tab for fielding or the one for batting.
  void SelectPlayer(PlayerIndex player, FieldPosition fieldPosition);
  void SelectBatter(PlayerIndex player);
  void ToggleSwap() { SetSwapping(!swapping_); }
  void AutoFillTeam();

  void OpenCard();
  void CloseCard();
  // Opens the collection, where the player chooses a card to replace the selected one.
  void Replace();
  // A data file can connect a button to this function. Pressing it only makes the device vibrate,
  // because all changes are already saved.
  void ApplyChangesButton();

  PlayerIndex GetCurrentPlayer() const { return currentPlayer_; }

 private:
  void SetSwapping(bool swapping);
  enum class Page { Positions, Order };
  void ShowPage(Page page);
  void ShowSkillSection() const;

  engine::Ref<engine::SceneObject> positions_;
  engine::Ref<engine::SceneObject> order_;
  // Shown only on screens with a notch.
  engine::Ref<engine::SceneObject> notch_;
  engine::Ref<engine::TextGraphic> posTitle_;
  engine::Ref<engine::TextGraphic> orderTitle_;
  engine::Ref<engine::TextGraphic> battingDesc_;
  engine::Ref<engine::Toggle> positionToggle_;
  engine::Ref<engine::Toggle> battingToggle_;
  // The card that is shown in detail. Its parent is the panel that covers the menu.
  engine::Ref<CardCell> cardCell_;
  engine::Ref<engine::TextGraphic> playerName_;
  std::vector<engine::Ref<SkillInfoPurchaseable>> skillInfos_;
  // The icon of the card's power-up. Its parent is a frame, which is hidden if the card has no
  // power-up.
  engine::Ref<Brumbold::Ui::BrumboldImage> powerupImage_;
  engine::Ref<engine::TextGraphic> powerupTitle_;
  engine::Ref<engine::TextGraphic> powerupDesc_;
  engine::Ref<engine::SceneObject> powerupSection_;
  std::vector<engine::Ref<FieldPosSelect>> fieldSelects_;
  // In batting order.
  std::vector<engine::Ref<BattingOrderCell>> battingCells_;
  // Shows whether swap mode is on. This animator has the parameter "on".
  engine::Ref<engine::Animator> swappingActive_;
  engine::Ref<engine::Button> autoButton_;
  engine::Ref<engine::Button> swapButton_;
  engine::Ref<engine::Button> replaceButton_;
  engine::Ref<engine::Button> openCardButton_;
  engine::Ref<engine::Button> closeCardButton_;
  engine::Ref<SkillPointCounter> skillPoints_;

  FieldPosition currentFieldPos_ = FieldPosition::Catcher;
  PlayerIndex currentPlayer_{};
  bool swapping_ = false;
  bool positionsChanged_ = false;
  bool orderChanged_ = false;
};

}  // namespace Game
