#include "game/stadium/boosts/ads_controller.h"

#include <algorithm>
#include <limits>

#include "engine/base/errors.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/boosts.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/idle_game.h"
#include "game/idle/menus.h"
#include "game/idle/pending_rewards.h"

namespace Game {

using Mode = AdPowerUpButton::Mode;

void AdsController::AdPowerupData::Describe(engine::TypeBuilder<AdPowerupData>& type) {
  ENGINE_MEMBERS(AdPowerupData, type, placementTag, button);
}

void AdsController::Describe(engine::TypeBuilder<AdsController>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(AdsController, buttons_, powerups_);
  type.Method("OnOfflineCampaign", &AdsController::OnOfflineCampaign);
}
ENGINE_REGISTER_TYPE(AdsController);

void AdsController::OnCreated() {
  SetEnabled(false);
}

void AdsController::Setup(const engine::Ref<IdleGame>& game) {
  game_ = game;
  for (const AdPowerupData& data : powerups_) {
    const engine::Ref<AdPowerUpButton>& button = data.button;
    button->Setup(game, data.type, data.placementTag);
    subscriptions_.push_back(
        button->Clicked().Subscribe([this, button] { OnButtonPressed(button); }));
    subscriptions_.push_back(button->Expired().Subscribe([this, button] { Hide(button); }));
    if (button->GetRVSceneObject() && button->HasMode(Mode::Offer)) {
      subscriptions_.push_back(
          button->GetRVSceneObject()->OnIntroAnimDone().Subscribe([this](RVSceneObject& object) {
            if (object.IsOfferAfterArrived()) {
              ShowOffer(object.GetPowerUpType(), std::numeric_limits<float>::infinity());
            }
          }));
    }
    std::erase_if(offers_, [&data](const AdvertOffer& offer) { return offer.type == data.type; });
    offers_.emplace_back(*game->tuning->GetRewardedVideoData(data.type), data.placementTag,
                         totalTime_);
    // If the boost was running when the game was closed, continue it. A boost can have two buttons,
    // so only do this for the button that shows the remaining time.
    if (const float left = game->pendingRewards->GetBoostTimeLeft(data.type);
        left > 0 && GetPowerUpByType(data.type, Mode::Timer) == button) {
      forcedPowerUps_.push_back({data.type, left});
    }
  }
  SetEnabled(true);
}

void AdsController::Reset() {
  for (const AdPowerupData& data : powerups_) {
    // Hide also ends a running boost. Deactivate alone would only stop the countdown, so that the
    // boost would never end.
    Hide(data.button);
    data.button->Deactivate();
  }
  forcedPowerUps_.clear();
  nextOfferType_ = RewardedVideoType::Undefined;
  for (AdvertOffer& offer : offers_) {
    offer.SetLastActiveTime(totalTime_);
  }
}

void AdsController::SetVisible(bool visible) {
  GetSceneObject()->SetActive(visible);
}

void AdsController::SetDrawn(bool isDrawn) {
  buttons_->SetAlpha(isDrawn ? 1 : 0);
}

AdvertOffer& AdsController::GetOffer(RewardedVideoType type) {
  const auto found = std::find_if(offers_.begin(), offers_.end(),
                                  [type](const AdvertOffer& offer) { return offer.type == type; });
  if (found == offers_.end()) {
    throw engine::ArgumentError("There is no power-up " + engine::GetEnumerationName(type) + ".");
  }
  return *found;
}

engine::Ref<AdPowerUpButton> AdsController::GetPowerUpByType(RewardedVideoType type,
                                                             Mode mode) const {
  for (const AdPowerupData& data : powerups_) {
    if (data.type == type && data.button->HasMode(mode)) {
      return data.button;
    }
  }
  return {};
}

void AdsController::OnFrame() {
  GrantForcedPowerUps();
  constexpr float saveInterval = 1;
  secondsSinceSave_ += engine::GetService<engine::FrameTime>().deltaTime;
  if (secondsSinceSave_ >= saveInterval) {
    SaveBoostTimes();
  }
  if (pausedButton_ && !IsPopupOpen()) {
    std::exchange(pausedButton_, nullptr)->Resume();
  }
  if (const engine::Ref<ITutorialController>& tutorial = game_->scene->GetTutorialController();
      tutorial && tutorial->IsRunning()) {
    return;
  }
  for (AdvertOffer& offer : offers_) {
    UpdateOffer(offer);
  }
  totalTime_ += engine::GetService<engine::FrameTime>().deltaTime;
}

bool AdsController::IsActive(const AdvertOffer& offer) const {
  const engine::Ref<AdPowerUpButton> timer = GetPowerUpByType(offer.type, Mode::Timer);
  if (!timer) {
    return false;
  }
  return timer->GetRVSceneObject() ? timer->GetRVSceneObject()->IsBusy() : timer->IsEffectActive();
}

bool AdsController::CanStack(const AdvertOffer& offer) const {
  const engine::Ref<AdPowerUpButton> offering = GetPowerUpByType(offer.type, Mode::Offer);
  const engine::Ref<AdPowerUpButton> timer = GetPowerUpByType(offer.type, Mode::Timer);
  return game_->tuning->GetRewardedVideoData(offer.type)->allowStack && offering && timer &&
         offering != timer;
}

void AdsController::UpdateOffer(AdvertOffer& offer) {
  if (IsActive(offer) && !CanStack(offer)) {
    return;
  }
  const auto isUseful = [&] {
    return game_->boosts->GetIsRewardedVideoOfferApplicable(offer.type);
  };
  if (IsOnOffer(offer.type) && !IsPopupOpen() && !isUseful()) {
    HideOffer(offer.type);
    return;
  }
  if (offer.CanShow(totalTime_) &&
      (nextOfferType_ == RewardedVideoType::Undefined || nextOfferType_ == offer.type)) {
    const MetaDataStorageRewardedVideo& row = *game_->tuning->GetRewardedVideoData(offer.type);
    if (!isUseful()) {
      offer.SetLastActiveTime(totalTime_);
      if (nextOfferType_ == offer.type) {
        // Skip this type, because all other offers would otherwise wait for it.
        SetNextOfferType(row.GetChainTrigger());
      }
    } else if (game_->CanShowVideoReward(offer.placementTag)) {
      const auto duration = static_cast<float>(row.offerDuration);
      offer.SetLastActiveTime(totalTime_ + duration);
      ShowOffer(offer.type, duration);
      nextOfferType_ = offer.type;
    }
  } else if (offer.CanOffer(totalTime_)) {
    offer.GenerateOfferTime(totalTime_);
  }
}

void AdsController::ShowOffer(RewardedVideoType type, float duration) {
  const engine::Ref<AdPowerUpButton> button = GetPowerUpByType(type, Mode::Offer);
  if (!button) {
    return;
  }
  const engine::Ref<RVSceneObject>& object = button->GetRVSceneObject();
  if (object && !object->IsBusy() && object->IsOfferAfterArrived()) {
    object->Appear();
    return;
  }
  button->ShowOffer(duration);
  button->SetVisible(true);
}

void AdsController::Hide(const engine::Ref<AdPowerUpButton>& button) {
  if (button->IsEffectActive()) {
    DeactivatePowerUp(button->GetPowerUpType());
  }
  HideOffer(button->GetPowerUpType());
  // HideOffer only hides buttons that show offers. Hide this button in any case, because it may
  // only show the remaining time of a boost.
  button->SetVisible(false);
}

void AdsController::HideOffer(RewardedVideoType type) {
  const engine::Ref<AdPowerUpButton> button = GetPowerUpByType(type, Mode::Offer);
  if (!button) {
    return;
  }
  button->SetVisible(false);
  SetNextOfferType(game_->tuning->GetRewardedVideoData(type)->GetChainTrigger());
  if (nextOfferType_ != RewardedVideoType::Undefined) {
    GetOffer(nextOfferType_).SetLastActiveTime(totalTime_);
  }
}

void AdsController::SetNextOfferType(RewardedVideoType type) {
  nextOfferType_ = GetPowerUpByType(type, Mode::Offer) ? type : RewardedVideoType::Undefined;
}

void AdsController::OnButtonPressed(const engine::Ref<AdPowerUpButton>& source) {
  if (game_->IsNoAdsMode()) {
    SelectPowerUp(source);
    OnDisplayAd();
    return;
  }
  OpenPopup(source);
  source->Pause();
  pausedButton_ = source;
}

void AdsController::OnRVSceneObjectTapped(const engine::Ref<IRVSceneObject>& object) {
  // Don't open the offer's popup while a tutorial lesson hides the offers. The lesson may be
  // waiting for the player to open a menu, and would mistake the popup for that menu.
  if (!GetSceneObject()->IsActiveInHierarchy()) {
    return;
  }
  if (const engine::Ref<AdPowerUpButton> button =
          GetPowerUpByType(object->GetPowerUpType(), Mode::Offer)) {
    OpenPopup(button);
  }
}

void AdsController::OpenPopup(const engine::Ref<AdPowerUpButton>& button) {
  SelectPowerUp(button);
  game_->menus->OpenVideoRewardPopup(button);
}

void AdsController::SelectPowerUp(const engine::Ref<AdPowerUpButton>& button) {
  lastPowerUpShown_ = button;
  if (button->GetRVSceneObject()) {
    button->GetRVSceneObject()->UpdateAmount();
  }
}

bool AdsController::IsPopupOpen() const {
  const engine::Ref<IGameMenuController>& menus = game_->scene->GetGameMenuController();
  return menus && menus->IsVideoRewardPopupOpen();
}

void AdsController::ClosePopup() {
  // Only call HideVideoRewardPopup if the popup is open. Otherwise, it would close any other menu,
  // and might then show an advert.
  if (IsPopupOpen()) {
    game_->menus->HideVideoRewardPopup();
  }
}

void AdsController::OnDisplayAd() {
  ClosePopup();
  if (!lastPowerUpShown_) {
    return;
  }
  const RewardedVideoType type = lastPowerUpShown_->GetPowerUpType();
  // ShowVideoReward may call back before it returns. In that case, don't pause the game afterwards.
  const auto videoEnded = std::make_shared<bool>(false);
  const auto resumeGame = [videoEnded] {
    *videoEnded = true;
    engine::GetService<engine::FrameTime>().timeScale = 1;
  };
  // The callbacks check `self`, because this AdsController may have been destroyed when the video
  // ends.
  const engine::Ref<AdsController> self(this);
  const bool started = game_->ShowVideoReward(
      Template::AdvertServedReason::Boost,
      [self, resumeGame, type] {
        resumeGame();
        if (self) {
          self->ActivatePowerUp(type, std::nullopt);
          self->ClosePopup();
          self->SetNextOfferType(
              self->game_->tuning->GetRewardedVideoData(type)->GetChainTrigger());
        }
      },
      [self, resumeGame] {
        resumeGame();
        if (self) {
          self->OnCancelAd();
        }
      },
      [self, resumeGame](const std::string& /*error*/) {
        resumeGame();
        if (self) {
          self->ClosePopup();
        }
      },
      lastPowerUpShown_->GetPlacementTag());
  if (started && !*videoEnded) {
    engine::GetService<engine::FrameTime>().timeScale = 0;
  }
}

void AdsController::OnCancelAd() {
  ClosePopup();
  if (!lastPowerUpShown_ || lastPowerUpShown_->IsEffectActive()) {
    return;
  }
  const RewardedVideoType type = lastPowerUpShown_->GetPowerUpType();
  if (lastPowerUpShown_->GetRVSceneObject()) {
    GetOffer(type).SetLastActiveTime(
        totalTime_ + static_cast<float>(game_->tuning->GetRewardedVideoData(type)->duration1));
  }
  Hide(lastPowerUpShown_);
}

void AdsController::ActivatePowerUp(RewardedVideoType type, std::optional<float> forcedDuration) {
  AdvertOffer& offer = GetOffer(type);
  const engine::Ref<AdPowerUpButton> timer = GetPowerUpByType(type, Mode::Timer);
  if (!timer) {
    throw engine::ArgumentError("No button shows how long " + engine::GetEnumerationName(type) +
                                " lasts.");
  }
  const MetaDataStorageRewardedVideo& row = *game_->tuning->GetRewardedVideoData(type);
  float duration = forcedDuration.value_or(static_cast<float>(row.duration1));
  if (row.duration2 > 0) {
    const float running = timer->IsEffectActive() ? timer->GetRemainingDuration() : 0;
    duration = std::clamp(static_cast<float>(row.duration2) - running, 0.0f, duration);
  }
  offer.SetLastActiveTime(
      totalTime_ +
      (row.allowStack ? 0 : engine::GetService<engine::Random>().Range(duration / 2, duration)));
  if (timer->IsEffectActive()) {
    timer->ExtendTime(duration);
  } else {
    const engine::Ref<RVSceneObject>& object = timer->GetRVSceneObject();
    const double amount = object ? object->GetAmount() : row.multiplier;
    game_->boosts->ActivateRVPowerup(offer, amount);
    if (object && object->IsOfferAfterArrived()) {
      object->Activate();
    } else if (object) {
      object->Appear();
    }
    timer->ShowEffect(duration, amount, game_->boosts->GetRVPrefix(type));
    timer->SetVisible(true);
  }
  if (!timer->HasMode(Mode::Offer)) {
    HideOffer(type);
  }
  SaveBoostTimes();
  game_->SaveProgress();
}

void AdsController::SaveBoostTimes() {
  secondsSinceSave_ = 0;
  for (const AdvertOffer& offer : offers_) {
    const engine::Ref<AdPowerUpButton> timer = GetPowerUpByType(offer.type, Mode::Timer);
    // GoldReward, the investor's payment, is paid at once and has no time left to save.
    if (timer && timer->IsEffectActive() && offer.type != RewardedVideoType::GoldReward) {
      game_->pendingRewards->SetBoostTimeLeft(offer.type, timer->GetRemainingDuration());
    }
  }
}

void AdsController::DeactivatePowerUp(RewardedVideoType type) {
  game_->boosts->DectivateRVPowerup(GetOffer(type));
  game_->pendingRewards->SetBoostTimeLeft(type, 0);
  const engine::Ref<AdPowerUpButton> timer = GetPowerUpByType(type, Mode::Timer);
  const engine::Ref<RVSceneObject> object = timer ? timer->GetRVSceneObject() : nullptr;
  if (object && !object->IsOfferAfterArrived()) {
    object->OnDisappearAnimationEvent();
  }
}

void AdsController::ForcePowerUp(RewardedVideoType type, float value) {
  forcedPowerUps_.push_back({type, value});
  GrantForcedPowerUps();
}

void AdsController::GrantForcedPowerUps() {
  // Power-ups of the same type use the same object in the stadium. Each of them must wait until the
  // object is free.
  for (std::size_t index = 0; index < forcedPowerUps_.size();) {
    const ForcedPowerUp forced = forcedPowerUps_[index];
    const engine::Ref<AdPowerUpButton> timer = GetPowerUpByType(forced.type, Mode::Timer);
    if (timer && timer->GetRVSceneObject() && timer->GetRVSceneObject()->IsBusy()) {
      ++index;
    } else {
      forcedPowerUps_.erase(forcedPowerUps_.begin() + static_cast<std::ptrdiff_t>(index));
      if (timer && timer->GetRVSceneObject()) {
        timer->GetRVSceneObject()->UpdateAmount();
      }
      ActivatePowerUp(forced.type, forced.duration);
    }
  }
}

bool AdsController::IsOnOffer(RewardedVideoType type) const {
  const engine::Ref<AdPowerUpButton> button = GetPowerUpByType(type, Mode::Offer);
  return button && button->IsVisible() && !button->IsEffectActive();
}

void AdsController::ExtendOffer(RewardedVideoType type, float extraSeconds) {
  GetOffer(type).Extend(extraSeconds);
  if (const engine::Ref<AdPowerUpButton> button = GetPowerUpByType(type, Mode::Offer)) {
    button->ExtendTime(extraSeconds);
  }
}

void AdsController::OnOfflineCampaign() {
  game_->hud->ShowCampaign();
}

bool AdsController::PowerUpAdvertAvailable(const AdPowerUpButton& button) const {
  return game_->CanShowVideoReward(button.GetPlacementTag());
}

void AdsController::RegisterPowerUpAdvertButton(const AdPowerUpButton& button) {
  game_->RegisterVideoRewardButton(button.GetPlacementTag());
}

}  // namespace Game
