#pragma once

#include <vector>

#include "game/menus/base/base_fullscreen_menu.h"
#include "game/menus/stadium/prestige_cell.h"

namespace Game {

// Where the player moves on to the next world: a card for the present one and one for the next.
class PrestigeMenu final : public BaseFullscreenMenu {
 public:
  static void Describe(engine::TypeBuilder<PrestigeMenu>& type);

  void OnMenuEnabled() override;
  void Refresh() override;

  // Called by the cards.
  void OnBuy(int worldIndex, const engine::Button& buyButton);
  void OnSlideOutDone();

 private:
  // Those of the present world and the next one, if they are others.
  void ArrangeCells();
  void CreateCell(int worldIndex, bool current, PrestigeCell::Change change);
  // Takes away what still leaves from the last move.
  void EndSlideOut();
  void OpenToastWithNextSlide();

  engine::Ref<PrestigeCell> cellPrefab_;

  // The present world first. While the player moves on there is a third one.
  std::vector<engine::Ref<PrestigeCell>> cells_;
  engine::Subscription toast_;
};

// Welcomes the player to the new world.
class PrestigeToast final : public BaseFullscreenMenu {
 public:
  static void Describe(engine::TypeBuilder<PrestigeToast>& type);

  void Refresh() override;

 private:
  engine::Ref<engine::TextGraphic> baseName_;
  engine::Ref<Brumbold::Ui::BrumboldImage> picture_;
};

}  // namespace Game
