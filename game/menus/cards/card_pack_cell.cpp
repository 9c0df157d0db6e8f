/*
 * Sells card packs in the gacha menu: packs of a fixed rarity for currency, and a daily pack for
 * watching a video. Setup decides the kind, Refresh shows the texts, and OnFrame keeps the button
 * in step with CanOpen. A press leads to BuyPack or OpenDailyPackAfterVideo, and both end in
 * OpenPack, which draws the card, unlocks it and has the menu show it.
 */
#include "game/menus/cards/card_pack_cell.h"

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/club/cards.h"
#include "game/club/packs.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/idle/idle_game.h"
#include "game/menus/cards/gacha_menu.h"

namespace Game {

namespace {

// The free pack contains a rare card instead of a common one if a random number from 0 to 1 exceeds
// this.
constexpr float rareThreshold = 0.65f;

}  // namespace

void CardPackCell::Describe(engine::TypeBuilder<CardPackCell>& type) {
  using Class = CardPackCell;
  type.Base<SwipeCell>();
  ENGINE_MEMBERS(Class, packImage_, stars_, title_, cost_, buyButton_, ratesButton_);
}
ENGINE_REGISTER_TYPE(CardPackCell);

void CardPackCell::Setup(GachaMenu& menu, Rarity rarity, Kind kind) {
  menu_ = &menu;
  rarity_ = rarity;
  kind_ = kind;
  animator_ = GetComponent<engine::Animator>();
  buyButton_->Clicked().Add(this, &CardPackCell::BuyButtonPressed);
  ratesButton_->Clicked().Add(this, &CardPackCell::OpenRatesMenu);

  const bool isDaily = kind == Kind::Daily;
  // OpenRatesMenu shows the rates for rarity_, which doesn't decide the card in a daily pack, so
  // the button is hidden there.
  ratesButton_->GetSceneObject()->SetActive(!isDaily);
  // The daily pack has no stars, because the rarity of its card is random. A common pack has one
  // star, a rare one has two, and so on.
  const std::size_t starCount = isDaily ? 0 : static_cast<std::size_t>(rarity) + 1;
  for (std::size_t index = 0; index < stars_.size(); ++index) {
    stars_[index]->GetSceneObject()->SetActive(index < starCount);
  }
  // The daily pack keeps the picture from its prefab, because the menu's pictures are chosen by
  // rarity.
  if (!isDaily) {
    packImage_->SetSprite(menu.GetCardPackSprite(rarity));
  }
}

IdleGame& CardPackCell::GetGame() const {
  return *menu_->GetGame();
}

void CardPackCell::Refresh() {
  const bool isDaily = kind_ == Kind::Daily;
  const std::string packName = isDaily ? "daily" : engine::GetEnumerationName(rarity_);
  title_->SetText(menu_->Localise(packName + "_pack_title", playersSheet));
  animator_->SetBool("video", isDaily);
  if (isDaily) {
    const bool isAvailable = GetGame().packs->CanPullFreePack();
    cost_->SetText(menu_->Localise(isAvailable ? "pack_video" : "pack_locked", playersSheet));
  } else {
    cost_->SetText(menu_->FormatCurrency(GetCost()));
  }
}

double CardPackCell::GetCost() const {
  return GetGame().tuning->GetGameGlobals()->GetPackCost(rarity_);
}

bool CardPackCell::CanOpen() const {
  if (kind_ == Kind::Daily) {
    // The daily pack needs both a free pull that is still available and a video that can be shown.
    return GetGame().packs->CanPullFreePack() && GetGame().CanShowVideoReward(freePackPlacement);
  }
  // Having exactly the price is enough, which leaves a balance of 0 after BuyPack.
  return GetGame().wallet->GetCurrency() >= GetCost();
}

void CardPackCell::OnFrame() {
  // Frames can pass before Setup has set the menu, which CanOpen needs to reach the game.
  if (menu_) {
    const bool canOpen = CanOpen();
    animator_->SetBool("unlocked", canOpen);
    buyButton_->SetInteractable(canOpen);
  }
}

void CardPackCell::OpenRatesMenu() {
  menu_->OpenRateMenu(rarity_);
}

void CardPackCell::BuyButtonPressed() {
  // Check again at the time of the press, because OnFrame's result may be out of date by now. The
  // menu must also have finished spawning the previous card.
  if (menu_->IsSpawningCard() || !CanOpen()) {
    return;
  }
  if (kind_ == Kind::Daily) {
    OpenDailyPackAfterVideo();
  } else {
    BuyPack();
  }
}

void CardPackCell::BuyPack() {
  // Deduct the price first, because OpenPack saves the game.
  GetGame().wallet->SetCurrency(GetGame().wallet->GetCurrency() - GetCost());
  OpenPack(rarity_);
  Brumbold::HapticFeedback::ImpactVibrate(Brumbold::HapticFeedback::ImpactStyle::Medium);
}

void CardPackCell::OpenDailyPackAfterVideo() {
  const auto onComplete = [cell = engine::Ref<CardPackCell>(this)] {
    // The menu may no longer exist after the video.
    if (cell) {
      // The free pull is used up only here, after a completed video. If the video is cancelled or
      // fails, the empty handlers below leave it available.
      cell->GetGame().packs->PulledFreePack();
      cell->OpenPack(cell->PickFreeRarity());
    }
  };
  const auto onCancelled = [] {};
  const auto onFailed = [](const std::string& /*error*/) {};
  GetGame().ShowVideoReward(Template::AdvertServedReason::Reward, onComplete, onCancelled, onFailed,
                            freePackPlacement);
}

Rarity CardPackCell::PickFreeRarity() {
  const float luck = engine::GetService<engine::Random>().GetValue();
  // A value of 0.7 gives a rare card, while exactly 0.65 still gives a common one. With evenly
  // spread values, about 35% of the free packs contain a rare card.
  return luck > rareThreshold ? Rarity::Rare : Rarity::Common;
}

// Takes the rarity as a parameter instead of reading rarity_, because the daily pack picks one at
// random.
void CardPackCell::OpenPack(Rarity rarity) {
  const PlayerIndex card = GetGame().packs->GetRandomPlayerRarity(rarity);
  GetGame().cards->UnlockPlayer(card);
  menu_->SpawnCard(card);
}

}  // namespace Game
