/*
 * Shows one world on a card and, if it is the next world, lets the player buy it with two presses.
 * Setup binds the card to a world, and Refresh updates its texts, button and animators from the
 * wallet and the unlocked areas. The first press sets askedAt_, which changes the caption. A later
 * press goes to PrestigeMenu::OnBuy, which may then turn this card into the current one with
 * SetCurrent.
 */
#include "game/menus/stadium/prestige_cell.h"

#include "engine/assets/resource_library.h"
#include "engine/base/services.h"
#include "engine/scene/delayed_calls.h"
#include "engine/scene/frame_time.h"
#include "engine/text/culture.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "game/economy/areas.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/idle_game.h"
#include "game/menus/stadium/prestige_menu.h"

namespace Game {

namespace {

// As a fraction of the animation.
constexpr float animationEnd = 1;
// In seconds. The question "Are you sure?" must have been visible for this long before a press
// counts as an answer. Otherwise, players who double-click out of habit would say yes without
// reading it.
constexpr double minReadingTime = 1;
// In seconds. After this time the question is withdrawn, so a press counts as an answer from about
// 1 to 5 seconds after the question appeared.
constexpr float questionTime = 5;

double GetNow() {
  return engine::GetService<engine::FrameTime>().preciseUnscaledTime;
}

std::string FormatMoney(const std::string& prefix, double amount) {
  return prefix + " " + engine::Culture::GetCurrent().FormatNumber(amount);
}

}  // namespace

void PrestigeCell::Describe(engine::TypeBuilder<PrestigeCell>& type) {
  using Class = PrestigeCell;
  type.Base<engine::Component>();
  // Members that Setup fills in, such as animator_ and world_, are not listed.
  ENGINE_MEMBERS(Class, currentTitle_, nextTitle_, baseName_, earnings_, startingMoney_,
                 dependency_, buyButton_, buyButtonLabel_, buyButtonCaption_, picture_);
  type.Method("OnButtonPressed", &Class::OnButtonPressed);
  type.Method("OnSlideOutDone", &Class::OnSlideOutDone);
}
ENGINE_REGISTER_TYPE(PrestigeCell);

std::string PrestigeCell::FormatBonus(const MetaDataStorageIdleWorld& world) {
  // The multiplier includes the normal earnings, so 1 gives 0 and 1.5 gives 50. Halves go to the
  // even neighbour: 1.125 gives 12.5, which becomes 12, while 1.375 gives 37.5, which becomes 38.
  const float percent = static_cast<float>(world.productValueMultiplier) * 100 - 100;
  return std::to_string(engine::SaturatingCast<int>(engine::RoundHalfToEven(percent)));
}

engine::Ref<engine::Sprite> PrestigeCell::LoadPicture(const MetaDataStorageIdleWorld& world) {
  return engine::GetService<engine::ResourceLibrary>().Load<engine::Sprite>("art/game/worlds/" +
                                                                            world.id);
}

void PrestigeCell::Setup(const engine::Ref<IdleGame>& game, int worldIndex, Change change) {
  game_ = game;
  worldIndex_ = worldIndex;
  current_ = worldIndex == game->worlds->GetWorld();
  animator_ = GetComponent<engine::Animator>();
  animator_->keepsStateWhileInactive = true;
  GetButtonAnimator()->keepsStateWhileInactive = true;
  world_ = game->worlds->GetWorld(worldIndex);
  // The index is already stored here, because PrestigeMenu compares it even if the card is hidden.
  // Refresh also checks world_, so refreshing a hidden card does nothing.
  if (!world_) {
    GetSceneObject()->SetActive(false);
    return;
  }
  animator_->SetBool("Current", current_);
  if (picture_) {
    picture_->SetSprite(LoadPicture(*world_));
  }
  Refresh(change);
}

void PrestigeCell::ShowTexts() const {
  const std::string prefix = game_->worlds->GetWorldCurrencyPrefix(worldIndex_);
  currentTitle_->SetText(Localise("menu_current_level"));
  nextTitle_->SetText(Localise("menu_next_level"));
  baseName_->SetText(Localise(world_->id));
  earnings_->SetText(engine::Replace(Localise("menu_earnings"), "{0}", FormatBonus(*world_)));
  startingMoney_->SetText(FormatMoney(prefix, world_->initialCurrency));
  // The current world has no price or condition to show, so these controls keep their old
  // contents.
  if (!current_) {
    dependency_->SetArea(game_->Localise(world_->unlockDependency, buildingsSheet),
                         !game_->areas->GetAreaUnlocked(world_->unlockDependency));
    buyButtonLabel_->SetText(FormatMoney(prefix, world_->unlockCost));
    buyButtonCaption_->SetText(Localise(askedAt_ ? "menu_move_sure" : "menu_move"));
  }
}

std::string PrestigeCell::Localise(const std::string& localeId) const {
  return game_->Localise(localeId, worldsSheet);
}

engine::Ref<engine::Animator> PrestigeCell::GetButtonAnimator() const {
  return buyButton_->GetSceneObject()->GetParent()->GetComponent<engine::Animator>();
}

void PrestigeCell::Refresh(Change change) {
  if (!world_) {
    return;
  }
  ShowTexts();
  // Having exactly the price is enough: at a cost of 500, the button works with 500 but not with
  // 499.
  const bool isPurchasable = !current_ && game_->areas->GetAreaUnlocked(world_->unlockDependency) &&
                             game_->wallet->GetCurrency() >= world_->unlockCost;
  buyButton_->SetInteractable(isPurchasable);
  const engine::Ref<engine::Animator> button = GetButtonAnimator();
  button->SetBool("Interactable", isPurchasable);
  // The flags alone would let the animators play their transitions. Starting each state at its end
  // (1 is its full length) shows the final picture at once.
  if (change == Change::Instant) {
    button->Play(isPurchasable ? "Interactable" : "Locked", 0, animationEnd);
    animator_->Play(current_ ? "Current" : "Next", 0, animationEnd);
  }
}

void PrestigeCell::OnEnabled() {
  // End a question from the last time that the menu was open.
  engine::CancelCalls(this, &PrestigeCell::EndQuestion);
  // This must happen before Refresh, which would otherwise show the question again.
  askedAt_.reset();
  if (world_) {
    Refresh(Change::Instant);
  }
}

void PrestigeCell::SetCurrent() {
  // Refresh reads this flag, so set it first. The button is then locked and the price is no longer
  // updated.
  current_ = true;
  animator_->SetBool("Current", true);
  Refresh(Change::Animated);
}

void PrestigeCell::SlideOut() {
  animator_->SetTrigger("Destroy");
}

void PrestigeCell::OnButtonPressed() {
  // For example, after a first press at 10.0 seconds, a press at 10.6 is ignored and one at 11.2
  // buys the world. An ignored press doesn't restart the waiting time.
  if (!askedAt_) {
    askedAt_ = GetNow();
    engine::CallLater(this, &PrestigeCell::EndQuestion, questionTime);
    ShowTexts();
  } else if (GetNow() - *askedAt_ >= minReadingTime) {
    GetSceneObject()->GetComponentInParent<PrestigeMenu>()->OnBuy(worldIndex_, *buyButton_);
  }
}

void PrestigeCell::EndQuestion() {
  askedAt_.reset();
  ShowTexts();
}

void PrestigeCell::OnSlideOutDone() {
  GetSceneObject()->GetComponentInParent<PrestigeMenu>()->OnSlideOutDone();
}

}  // namespace Game
