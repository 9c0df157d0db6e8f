/*
 * Lets the player move on to the next world and welcomes them there. The menu keeps its cards in
 * the order of their worlds, and Refresh rebuilds them only if the last one isn't for the next
 * world. A purchase travels from the card's button to OnBuy, which selects the world, starts the
 * old card's animation and appends a new card. The card then reports the end of its animation to
 * OnSlideOutDone, which removes it.
 */
#include "game/menus/stadium/prestige_menu.h"

#include "engine/assets/instantiate.h"
#include "engine/base/object_heap.h"
#include "engine/type/type_builder.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/idle_game.h"
#include "game/menus/base/game_menu_controller.h"

namespace Game {

void PrestigeMenu::Describe(engine::TypeBuilder<PrestigeMenu>& type) {
  type.Base<BaseFullscreenMenu>();
  ENGINE_MEMBERS(PrestigeMenu, cellPrefab_);
}
ENGINE_REGISTER_TYPE(PrestigeMenu);

void PrestigeMenu::ArrangeCells() {
  const int currentWorld = GetGame()->worlds->GetWorld();
  const int nextWorld = currentWorld + 1;
  // The last card always shows the next world.
  if (!cells_.empty() && cells_.back()->GetWorldIndex() == nextWorld) {
    return;
  }
  while (!cells_.empty()) {
    RemoveFirstCell();
  }
  CreateCell(currentWorld, PrestigeCell::Change::Instant);
  // This card is created even if there is no next world. It hides itself but keeps its index, so
  // the check above still finds it.
  CreateCell(nextWorld, PrestigeCell::Change::Instant);
}

void PrestigeMenu::CreateCell(int worldIndex, PrestigeCell::Change change) {
  const auto cell =
      engine::InstantiateAs<PrestigeCell>(cellPrefab_, cellsParent_->GetSceneObject());
  cell->Setup(GetGame(), worldIndex, change);
  cells_.push_back(cell);
}

void PrestigeMenu::OnMenuEnabled() {
  BaseFullscreenMenu::OnMenuEnabled();
  // If the menu was closed during a slide-out, the old card may still be in the list.
  EndSlideOut();
  ShowTopPanelColour();
}

void PrestigeMenu::Refresh() {
  BaseFullscreenMenu::Refresh();
  SetText(titleText_, Localise("menu_title", worldsSheet));
  SetText(descriptionText_, Localise("menu_tagline", worldsSheet));
  ArrangeCells();
  for (const engine::Ref<PrestigeCell>& cell : cells_) {
    cell->Refresh(PrestigeCell::Change::Animated);
  }
}

void PrestigeMenu::OnBuy(int worldIndex, const engine::Button& buyButton) {
  // React to every press, even if the player can't afford the world.
  constexpr UpgradeCell* noCell = nullptr;
  // The cards are not UpgradeCells, so there is no cell to pass on.
  BuyPressed(noCell, glm::vec2(buyButton.GetTransform()->GetPosition()), IdleUpgrade::Product);
  IdleGame& game = *GetGame();
  if (game.wallet->GetCurrency() < game.worlds->GetWorld(worldIndex)->unlockCost) {
    return;
  }
  game.worlds->SelectWorld(worldIndex);
  game.LogDesignEvent({"World Unlocked", std::to_string(worldIndex), FormatDaysPlayed()});
  // The next two lines need the current world at the front and the bought one behind it. If the
  // list is still 1, 2, 3 when world 3 is bought, this removes card 1 first.
  EndSlideOut();
  cells_.front()->SlideOut();
  cells_.at(1)->SetCurrent();
  // Add this card before calling Refresh. Otherwise, ArrangeCells would find no card for the next
  // world and replace them all, which would cut off the slide-out.
  CreateCell(worldIndex + 1, PrestigeCell::Change::Animated);
  Refresh();
  OpenToastAfterTransition();
}

void PrestigeMenu::OpenToastAfterTransition() {
  toast_ = GetController()->TransitionDoneAction().Subscribe([this](const engine::Ref<IGameMenu>&) {
    // End the subscription first, so that the toast opens once and not after each later
    // transition.
    toast_.End();
    GetController()->OpenMenu("PrestigeToast");
  });
}

void PrestigeMenu::EndSlideOut() {
  constexpr std::size_t shownCells = 2;
  while (cells_.size() > shownCells) {
    RemoveFirstCell();
  }
}

void PrestigeMenu::OnSlideOutDone() {
  if (!cells_.empty()) {
    RemoveFirstCell();
  }
}

void PrestigeMenu::RemoveFirstCell() {
  engine::Destroy(cells_.front()->GetSceneObject());
  cells_.erase(cells_.begin());
}

void PrestigeToast::Describe(engine::TypeBuilder<PrestigeToast>& type) {
  type.Base<BaseFullscreenMenu>();
  ENGINE_MEMBERS(PrestigeToast, baseName_, picture_);
}
ENGINE_REGISTER_TYPE(PrestigeToast);

void PrestigeToast::Refresh() {
  BaseFullscreenMenu::Refresh();
  const int currentWorld = GetGame()->worlds->GetWorld();
  // OnBuy selects the new world before the toast is requested, so this is the world that the
  // player has just reached.
  const engine::Ref<MetaDataStorageIdleWorld> world = GetGame()->worlds->GetWorld(currentWorld);
  SetText(titleText_, Localise("popup_title", worldsSheet));
  SetText(baseName_, Localise(world->id, worldsSheet));
  if (picture_) {
    picture_->SetSprite(PrestigeCell::LoadPicture(*world));
  }
  SetText(descriptionText_,
          Localise("popup_description", worldsSheet, PrestigeCell::FormatBonus(*world)));
}

}  // namespace Game
