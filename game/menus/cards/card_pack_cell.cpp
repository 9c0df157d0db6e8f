#include "game/menus/cards/card_pack_cell.h"

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/menus/cards/gacha_menu.h"

namespace Game {

namespace {

// From this random value on, a free pack holds a rare card.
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
  ratesButton_->GetSceneObject()->SetActive(!isDaily);
  for (std::size_t index = 0; index < stars_.size(); ++index) {
    stars_[index]->GetSceneObject()->SetActive(!isDaily &&
                                               index <= static_cast<std::size_t>(rarity));
  }
  if (isDaily) {
    title_->SetText(menu.Localise("daily_pack_title", playersSheet));
  } else {
    title_->SetText(
        menu.Localise(engine::GetEnumerationName(rarity) + "_pack_title", playersSheet));
    packImage_->SetSprite(menu.GetCardPackSprite(rarity));
  }
}

IdleGameManager& CardPackCell::GetGame() const {
  return *menu_->GetGameManager();
}

void CardPackCell::UpdateInfo() {
  const bool isDaily = kind_ == Kind::Daily;
  animator_->SetBool("video", isDaily);
  if (isDaily) {
    cost_->SetText(GetGame().CanPullFreePack() ? "Video" : "Locked");
  } else {
    value_ = GetCost();
    cost_->SetText(menu_->FormatCurrency(value_));
  }
}

double CardPackCell::GetCost() const {
  return GetGame().GetGameGlobals()->GetPackCost(rarity_);
}

bool CardPackCell::IsUnlocked() const {
  return kind_ == Kind::Daily
             ? GetGame().CanPullFreePack() && GetGame().CanShowVideoReward(freePackPlacement)
             : GetGame().GetCurrency() >= value_;
}

void CardPackCell::OnFrame() {
  if (menu_) {
    animator_->SetBool("unlocked", IsUnlocked());
  }
}

void CardPackCell::OpenRatesMenu() {
  menu_->OpenRateMenu(rarity_);
}

void CardPackCell::BuyButtonPressed() {
  if (menu_->IsSpawningCard() || !IsUnlocked()) {
    return;
  }
  if (kind_ == Kind::Bought) {
    GetGame().SetCurrency(GetGame().GetCurrency() - value_);
    OpenPack(rarity_);
    Brumbold::HapticFeedback::ImpactVibrate(Brumbold::HapticFeedback::ImpactStyle::Medium);
    return;
  }
  // The menu may be gone when the video ends.
  GetGame().ShowVideoReward(
      Template::AdvertServedReason::Reward,
      [cell = engine::Ref<CardPackCell>(this)] {
        if (cell) {
          cell->GetGame().PulledFreePack();
          const float luck = engine::GetService<engine::Random>().GetValue();
          cell->OpenPack(luck > rareThreshold ? Rarity::Rare : Rarity::Common);
        }
      },
      [] {}, [](const std::string&) {}, freePackPlacement);
}

void CardPackCell::OpenPack(Rarity rarity) {
  const PlayerIndex card = GetGame().GetRandomPlayerRarity(rarity);
  GetGame().UnlockPlayer(card);
  menu_->SpawnCard(card);
}

}  // namespace Game
