#pragma once

#include <vector>

#include "game/menus/base/base_fullscreen_menu.h"
#include "game/menus/stadium/prestige_cell.h"

namespace Game {

// The menu in which the player moves on to the next world (stadium). It has a card for the current
// world and one for the next.
class PrestigeMenu final : public BaseFullscreenMenu {
 public:
  static void Describe(engine::TypeBuilder<PrestigeMenu>& type);

  void OnMenuEnabled() override;
  void Refresh() override;

  // Called by the worlds' cards (PrestigeCell).
  void OnBuy(int worldIndex, const engine::Button& buyButton);
  void OnSlideOutDone();

 private:
  // Replaces the cards if the player has moved to another world since they were created.
  void ArrangeCells();
  void CreateCell(int worldIndex, PrestigeCell::Change change);
  void RemoveFirstCell();
  // Removes old cards that are still sliding out after the player has moved to another world.
  void EndSlideOut();
  // Welcomes the player to the new world after they have left this menu.
  void OpenToastAfterTransition();

  engine::Ref<PrestigeCell> cellPrefab_;

  // The cards of the current world and the next one. After the player has moved to the next world,
  // the old world's card stays at the front until it has slid out.
  std::vector<engine::Ref<PrestigeCell>> cells_;
  engine::Subscription toast_;
};

// Welcomes the player to the new world (stadium).
class PrestigeToast final : public BaseFullscreenMenu {
 public:
  static void Describe(engine::TypeBuilder<PrestigeToast>& type);

  void Refresh() override;

 private:
  engine::Ref<engine::TextGraphic> baseName_;
  engine::Ref<Brumbold::Ui::BrumboldImage> picture_;
};

}  // namespace Game
