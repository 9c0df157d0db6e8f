#include "game/menus/cards/gacha_menu.h"

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/tweens/property_tweens.h"
#include "engine/type/type_builder.h"
#include "game/club/cards.h"
#include "game/club/packs.h"
#include "game/idle/idle_game.h"
#include "game/idle/menus.h"
#include "game/menus/cards/card_texts.h"

namespace Game {

namespace {

// All times are in seconds.
constexpr float packFadeTime = 0.5f;
constexpr float revealTime = 4.5f;
// The close button does nothing for this long after the player has put away a card, because they
// may have pressed twice by mistake.
constexpr float closeDelay = 0.5f;

}  // namespace

void GachaMenu::Describe(engine::TypeBuilder<GachaMenu>& type) {
  using Class = GachaMenu;
  type.Base<GameMenu>();
  ENGINE_MEMBERS(Class, packPrefab_, packParent_, cardSlot_, currentCard_, scrollRect_,
                 cardNewInfo_, collectButton_, cardPackSprites_, rateMenu_, rateParent_,
                 ratePrefab_, closeRatesButton_, title_, nameTitle_, skillsTitle_, rateTitle_);
}
ENGINE_REGISTER_TYPE(GachaMenu);

void GachaMenu::Setup(const engine::Ref<IdleGame>& game) {
  GameMenu::Setup(game);
  controller_ = GetComponent<engine::Animator>();
  packGroup_ = packParent_->GetSceneObject()->GetComponent<engine::CanvasGroup>();
  const auto addPack = [this](Rarity rarity, CardPackCell::Kind kind) {
    packCells_.push_back(
        engine::InstantiateAs<CardPackCell>(packPrefab_, packParent_->GetSceneObject()));
    packCells_.back()->Setup(*this, rarity, kind);
  };
  addPack(Rarity::Common, CardPackCell::Kind::Daily);
  for (const Rarity rarity : engine::GetEnumerationValues<Rarity>()) {
    addPack(rarity, CardPackCell::Kind::Bought);
  }
  collectButton_->Clicked().Add(this, &GachaMenu::Close);
  closeRatesButton_->Clicked().Add(this, &GachaMenu::Close);
}

void GachaMenu::OnMenuEnabled() {
  GameMenu::OnMenuEnabled();
  // Reset the animations, because ForceCloseMenu may have closed the menu in the middle of one.
  engine::StopTweens(packGroup_);
  packGroup_->SetAlpha(1);
  rateMenu_->GetSceneObject()->SetActive(false);
  closeButton_->GetSceneObject()->SetActive(true);
  // No card has just been revealed, so the close button works at once.
  timeSinceReveal_ = closeDelay;
  ShowPacks();
}

void GachaMenu::ShowPacks() {
  StopRoutine(reveal_);
  spawningCard_ = false;
  controller_->SetBool("go", false);
  scrollRect_->SetEnabled(true);
  packGroup_->SetBlocksRaycasts(true);
  collectButton_->GetSceneObject()->SetActive(false);
  cardNewInfo_->SetEnabled(false);
}

void GachaMenu::Refresh() {
  GameMenu::Refresh();
  nameTitle_->SetText(Localise("name_title", idleSheet));
  skillsTitle_->SetText(Localise("skills_title", idleSheet));
  rateTitle_->SetText(Localise("chance_title", idleSheet));
  for (const engine::Ref<CardPackCell>& pack : packCells_) {
    pack->Refresh();
  }
  cardNewInfo_->SetText(GetNews());
  currentCard_->Refresh();
  if (rateMenu_->GetSceneObject()->IsActiveSelf()) {
    ShowRates();
  }
}

engine::Ref<engine::Sprite> GachaMenu::GetCardPackSprite(Rarity rarity) const {
  const auto found = cardPackSprites_.find(rarity);
  return found != cardPackSprites_.end() ? found->second : engine::Ref<engine::Sprite>();
}

std::string GachaMenu::GetNews() const {
  // The player has already received the card, so a card without stars is new.
  const bool hasStar = GetGame()->cards->GetPlayerStarRank(currentCard_->GetCard()) > 0;
  return Localise(hasStar ? "dupe_player" : "new_player", idleSheet);
}

void GachaMenu::SpawnCard(PlayerIndex player) {
  // If the menu was closed while the video for a free pack was playing, don't show the card. The
  // player has received it anyway.
  if (!GetSceneObject()->IsActiveInHierarchy()) {
    return;
  }
  spawningCard_ = true;
  closeButton_->GetSceneObject()->SetActive(false);
  collectButton_->GetSceneObject()->SetActive(false);
  scrollRect_->SetEnabled(false);
  packGroup_->SetBlocksRaycasts(false);
  controller_->SetBool("go", true);
  GetGame()->menus->SetCurrentPlayer(player);
  currentCard_->Setup(GetGame(), player);
  Refresh();
  engine::StopTweens(packGroup_);
  engine::FadeTo(packGroup_, 0, packFadeTime);
  StopRoutine(reveal_);
  reveal_ = StartRoutine(ShowCollectButtonLater());
}

engine::Routine GachaMenu::ShowCollectButtonLater() {
  co_await engine::Seconds(revealTime);
  closeButton_->GetSceneObject()->SetActive(true);
  collectButton_->GetSceneObject()->SetActive(true);
  cardNewInfo_->SetEnabled(true);
}

void GachaMenu::EndReveal() {
  timeSinceReveal_ = 0;
  ShowPacks();
  engine::StopTweens(packGroup_);
  engine::FadeTo(packGroup_, 1, packFadeTime);
}

void GachaMenu::Close() {
  if (rateMenu_->GetSceneObject()->IsActiveSelf()) {
    rateMenu_->GetSceneObject()->SetActive(false);
  } else if (spawningCard_) {
    EndReveal();
  } else if (timeSinceReveal_ >= closeDelay) {
    // Don't close the menu right after EndReveal, because the player may have pressed twice by
    // mistake.
    GameMenu::Close();
  }
}

void GachaMenu::OpenRateMenu(Rarity rarity) {
  rateMenu_->GetSceneObject()->SetActive(true);
  shownRarity_ = rarity;
  ShowRates();
}

void GachaMenu::ShowRates() {
  const IdleGame& game = *GetGame();
  title_->SetText(Localise("rate_menu_title", idleSheet));
  const std::vector<PlayerIndex>& cards = game.cards->GetPlayersOfRarity(shownRarity_);
  rateCells_.SetCount(cards.size(), ratePrefab_, rateParent_->GetSceneObject());
  for (std::size_t index = 0; index < cards.size(); ++index) {
    const PlayerIndex card = cards[index];
    const std::string skill = GetPowerUpTitle(game, game.cards->GetPlayer(card)->powerUp);
    const float percent = game.packs->GetPlayerPercentageRate(shownRarity_, card) * 100;
    rateCells_[index].SetInfo(GetCardName(game, card), skill, percent);
  }
}

void GachaMenu::OnFrame() {
  timeSinceReveal_ += engine::GetService<engine::FrameTime>().deltaTime;
}

void GachaMenu::OnDisabled() {
  if (controller_) {
    controller_->SetBool("go", false);
  }
}

}  // namespace Game
