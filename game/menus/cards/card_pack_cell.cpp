#include "game/menus/cards/card_pack_cell.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/club/cards.h"
#include "game/club/packs.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/idle/idle_game.h"
#include "game/idle/rewarded_placements.h"
#include "game/menus/cards/auto_line_up.h"
#include "game/menus/cards/gacha_menu.h"

namespace Game {

namespace {

// The free pack contains an epic card instead of a rare one if a random number from 0 to 1 exceeds
// this.
constexpr float epicThreshold = 0.65f;

}  // namespace

void CardPackCell::Describe(engine::TypeBuilder<CardPackCell>& type) {
  using Class = CardPackCell;
  type.Base<SwipeCell>();
  ENGINE_MEMBERS(Class, packImage_, stars_, title_, contents_, cost_, limit_, buyButton_,
                 ratesButton_);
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
  // The daily pack has no stars, because the rarity of its card is random. A common pack has one
  // star, a rare one has two, and so on.
  const std::size_t starCount = isDaily ? 0 : static_cast<std::size_t>(rarity) + 1;
  for (std::size_t index = 0; index < stars_.size(); ++index) {
    stars_[index]->GetSceneObject()->SetActive(index < starCount);
  }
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
  const Packs& packs = *GetGame().packs;
  hasCardsLeft_ = isDaily ? packs.HasFreeCardsLeft() : packs.HasCardsLeft(rarity_);
  animator_->SetBool("video", isDaily && hasCardsLeft_ && !GetGame().IsNoAdsMode());
  contents_->SetText(menu_->Localise(packName + "_pack_contents", playersSheet));
  limit_->SetText(isDaily ? std::string() : GetProgressText());
  if (!hasCardsLeft_) {
    cost_->SetText(menu_->Localise("card_complete", playersSheet));
  } else if (isDaily) {
    ShowDailyState();
  } else {
    cost_->SetText(menu_->FormatCurrency(GetCost()));
  }
}

void CardPackCell::ShowDailyState() const {
  if (!GetGame().packs->CanPullFreePack()) {
    cost_->SetText(menu_->Localise("pack_locked", playersSheet));
    return;
  }
  if (GetGame().IsNoAdsMode()) {
    cost_->SetText(menu_->Localise("noadverts_claim", "videorewards"));
    return;
  }
  const int wait = GetGame().placements->GetMinutesToVideo(freePackPlacement);
  if (wait <= 0) {
    cost_->SetText(menu_->Localise("pack_video", playersSheet));
    return;
  }
  // The pack itself is available. The player only has to wait because they have recently watched
  // other videos.
  const std::string minutes = std::to_string(wait);
  cost_->SetText(menu_->Localise("video_wait", idleSheet, minutes));
  limit_->SetText(menu_->Localise("spin_info_wait", idleSheet, minutes));
}

std::string CardPackCell::GetProgressText() const {
  const double missingMoney = GetCost() - GetGame().wallet->GetCurrency();
  if (hasCardsLeft_ && missingMoney > 0) {
    return menu_->Localise("pack_missing", playersSheet, menu_->FormatCurrency(missingMoney));
  }
  return GetCompletionText();
}

std::string CardPackCell::GetCompletionText() const {
  const std::vector<PlayerIndex>& cards = GetGame().cards->GetPlayersOfRarity(rarity_);
  const auto complete = std::ranges::count_if(
      cards, [this](PlayerIndex card) { return GetGame().cards->HasAllStars(card); });
  if (complete == 0) {
    return {};
  }
  // Localise only replaces "{0}".
  const std::string text = menu_->Localise("pack_complete", playersSheet, std::to_string(complete));
  return engine::Replace(text, "{1}", std::to_string(cards.size()));
}

double CardPackCell::GetCost() const {
  return GetGame().tuning->GetGameGlobals()->GetPackCost(rarity_);
}

bool CardPackCell::CanOpen() const {
  if (!hasCardsLeft_) {
    return false;
  }
  if (kind_ == Kind::Daily) {
    return GetGame().packs->CanPullFreePack() && GetGame().CanShowVideoReward(freePackPlacement);
  }
  return GetGame().wallet->GetCurrency() >= GetCost();
}

void CardPackCell::OnFrame() {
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
      cell->GetGame().packs->PulledFreePack();
      cell->OpenPack(cell->PickFreeRarity());
    }
  };
  const auto onCancelled = [] {};
  const auto onFailed = [](const std::string& /*error*/) {};
  GetGame().ShowVideoReward(Template::AdvertServedReason::Reward, onComplete, onCancelled, onFailed,
                            freePackPlacement);
}

Rarity CardPackCell::PickFreeRarity() const {
  const float luck = engine::GetService<engine::Random>().GetValue();
  const bool isEpic = luck > epicThreshold;
  const Rarity drawn = isEpic ? Rarity::Epic : Rarity::Rare;
  const Rarity other = isEpic ? Rarity::Rare : Rarity::Epic;
  // One of the two rarities must have cards left, because the free pack can't be opened otherwise.
  return GetGame().packs->HasCardsLeft(drawn) ? drawn : other;
}

void CardPackCell::OpenPack(Rarity rarity) {
  IdleGame& game = GetGame();
  const PlayerIndex card = game.packs->GetRandomPlayerRarity(rarity);
  const bool isNew = !game.cards->GetPlayerUnlocked(card);
  const int oldStars = game.cards->GetPlayerStarRank(card);
  game.cards->UnlockPlayer(card);

  using PackResult = GachaMenu::PackResult;
  if (isNew) {
    const std::optional<PlayerIndex> replaced = FindReplacedPlayer(game, card);
    menu_->SpawnCard(card, replaced ? PackResult::BetterPlayer : PackResult::Player, replaced);
  } else {
    const bool hasNewStar = game.cards->GetPlayerStarRank(card) > oldStars;
    menu_->SpawnCard(card, hasNewStar ? PackResult::Star : PackResult::Nothing);
  }
}

}  // namespace Game
