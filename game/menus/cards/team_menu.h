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

// The home team: who plays where, who bats when, and the skills of the chosen card. In swap mode
// the next press exchanges two cards. All changes are stored at once; the side on the field hears
// of them when the menu closes.
class TeamMenu final : public GameMenu {
 public:
  static void Describe(engine::TypeBuilder<TeamMenu>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  void OnMenuEnabled() override;
  void Uncover() override { CloseCard(); }
  bool IsCovered() const override;
  void OnMenuDisabled() override;
  void Refresh() override;

  // The tabs. One that is switched off changes nothing.
  void SelectPositions(bool on);
  void SelectOrder(bool on);

  // A card was pressed, on either tab.
  void SelectPlayer(PlayerIndex player, FieldPosition fieldPosition);
  void SelectBatter(PlayerIndex player);
  void ToggleSwap() { SetSwapping(!swapping_); }
  void AutoFillTeam();

  void OpenCard();
  void CloseCard();
  // The collection offers cards for the place of the chosen one.
  void Replace();
  // For a button that an author may add. It is felt and no more: all changes are stored already.
  void ApplyChangesButton();

  PlayerIndex GetCurrentPlayer() const { return currentPlayer_; }

 private:
  void SetSwapping(bool swapping);
  enum class Page { Positions, Order };
  void ShowPage(Page page);
  void ShowSkillSection() const;

  engine::Ref<engine::SceneObject> positions_;
  engine::Ref<engine::SceneObject> order_;
  // Only for screens with a notch.
  engine::Ref<engine::SceneObject> notch_;
  engine::Ref<engine::TextGraphic> posTitle_;
  engine::Ref<engine::TextGraphic> orderTitle_;
  engine::Ref<engine::TextGraphic> battingDesc_;
  engine::Ref<engine::Toggle> positionToggle_;
  engine::Ref<engine::Toggle> battingToggle_;
  // Below the panel that covers the menu.
  engine::Ref<CardCell> cardCell_;
  engine::Ref<engine::TextGraphic> playerName_;
  std::vector<engine::Ref<SkillInfoPurchaseable>> skillInfos_;
  // Its parent is the frame.
  engine::Ref<Brumbold::Ui::BrumboldImage> powerupImage_;
  engine::Ref<engine::TextGraphic> powerupTitle_;
  engine::Ref<engine::TextGraphic> powerupDesc_;
  engine::Ref<engine::SceneObject> powerupSection_;
  std::vector<engine::Ref<FieldPosSelect>> fieldSelects_;
  // In their order.
  std::vector<engine::Ref<BattingOrderCell>> battingCells_;
  // With the parameter "on".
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
