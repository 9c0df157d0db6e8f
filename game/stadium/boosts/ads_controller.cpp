#include "game/stadium/boosts/ads_controller.h"

#include <algorithm>
#include <limits>
#include <ranges>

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

namespace {

// Shortens a new boost if it would otherwise last for more than duration2 seconds, together with
// the time that is left of the current one.
float LimitDuration(float duration, const MetaDataStorageRewardedVideo& row,
                    const AdPowerUpButton& timer) {
  if (row.duration2 <= 0) {
    return duration;
  }
  const float secondsLeft = timer.IsEffectActive() ? timer.GetRemainingDuration() : 0;
  return std::clamp(static_cast<float>(row.duration2) - secondsLeft, 0.0f, duration);
}

}  // namespace

void AdsController::AdPowerupData::Describe(engine::TypeBuilder<AdPowerupData>& type) {
  ENGINE_MEMBERS(AdPowerupData, type, placementTag, button);
}

void AdsController::Describe(engine::TypeBuilder<AdsController>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(AdsController, buttons_, powerups_, buttonSpacing_);
  type.Method("OnOfflineCampaign", &AdsController::OnOfflineCampaign);
}
ENGINE_REGISTER_TYPE(AdsController);

void AdsController::OnCreated() {
  SetEnabled(false);
}

void AdsController::Setup(const engine::Ref<IdleGame>& game) {
  game_ = game;
  for (const AdPowerupData& data : powerups_) {
    SetupButton(data);
    AddOffer(data);
    ContinueSavedBoost(data);
  }
  SetEnabled(true);
}

void AdsController::AddOffer(const AdPowerupData& data) {
  // A power-up can have two buttons, but only one offer, which uses the last button's placement.
  std::erase_if(offers_, [&data](const AdvertOffer& offer) { return offer.type == data.type; });
  offers_.emplace_back(*game_->tuning->GetRewardedVideoData(data.type), data.placementTag,
                       totalTime_);
}

void AdsController::ContinueSavedBoost(const AdPowerupData& data) {
  const float secondsLeft = game_->pendingRewards->GetBoostTimeLeft(data.type);
  // A boost can have two buttons. Continue it only once, for the button that shows its time.
  if (secondsLeft > 0 && GetPowerUpByType(data.type, Mode::Timer) == data.button) {
    forcedPowerUps_.push_back({data.type, secondsLeft});
  }
}

void AdsController::SetupButton(const AdPowerupData& data) {
  const engine::Ref<AdPowerUpButton>& button = data.button;
  stack_.push_back(button);
  button->Setup(game_, data.type, data.placementTag);
  subscriptions_.push_back(
      button->Clicked().Subscribe([this, button] { OnButtonPressed(button); }));
  subscriptions_.push_back(button->Expired().Subscribe([this, button] { Hide(button); }));
  if (button->GetRVSceneObject() && button->HasMode(Mode::Offer)) {
    subscriptions_.push_back(
        button->GetRVSceneObject()->OnIntroAnimDone().Subscribe([this](RVSceneObject& object) {
          if (object.BringsOffer()) {
            // The object waits in the stadium until the player answers.
            constexpr float noTimeLimit = std::numeric_limits<float>::infinity();
            ShowOffer(object.GetPowerUpType(), noTimeLimit);
          }
        }));
  }
}

void AdsController::Reset() {
  // Copy the list, because Hide changes the order of the buttons.
  const std::vector<engine::Ref<AdPowerUpButton>> buttons = stack_;
  for (const engine::Ref<AdPowerUpButton>& button : buttons | std::views::reverse) {
    // Hide also ends a running boost. Deactivate alone would only stop the countdown, so that the
    // boost would never end.
    Hide(button);
    // Hide does nothing while the investor's car is still arriving, because its button isn't
    // visible yet. Deactivate makes the car leave.
    button->Deactivate();
  }
  forcedPowerUps_.clear();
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
  const auto found =
      std::ranges::find_if(stack_, [type, mode](const engine::Ref<AdPowerUpButton>& button) {
        return button->GetPowerUpType() == type && button->HasMode(mode);
      });
  return found != stack_.end() ? *found : nullptr;
}

void AdsController::OnFrame() {
  constexpr float saveInterval = 1;
  const float seconds = engine::GetService<engine::FrameTime>().deltaTime;
  GrantForcedPowerUps();
  secondsSinceSave_ += seconds;
  if (secondsSinceSave_ >= saveInterval) {
    SaveBoostTimes();
  }
  if (pausedButton_ && !IsPopupOpen()) {
    pausedButton_->Resume();
    pausedButton_ = nullptr;
  }
  const engine::Ref<ITutorialController>& tutorial = game_->scene->GetTutorialController();
  if (tutorial && tutorial->IsRunning()) {
    // There are no offers during the tutorial, and their clock stands still.
    return;
  }
  SlideButtons();
  for (AdvertOffer& offer : offers_) {
    UpdateOffer(offer);
  }
  totalTime_ += seconds;
}

void AdsController::ShowOnTop(const engine::Ref<AdPowerUpButton>& button) {
  if (!button->IsVisible() && !button->IsAnimating()) {
    button->MoveToTop();
  }
  std::erase(stack_, button);
  stack_.insert(stack_.begin(), button);
  button->SetVisible(true);
}

void AdsController::SlideButtons() {
  float height = 0;
  for (const engine::Ref<AdPowerUpButton>& button : stack_) {
    if (button->IsVisible()) {
      button->SlideTo(height);
      height -= button->GetHeight() + static_cast<float>(buttonSpacing_);
    }
  }
}

bool AdsController::IsActive(const AdvertOffer& offer) const {
  const engine::Ref<AdPowerUpButton> timer = GetPowerUpByType(offer.type, Mode::Timer);
  if (!timer) {
    return false;
  }
  // A power-up with an object, such as the investor's car, is active until the object has left.
  const engine::Ref<RVSceneObject>& object = timer->GetRVSceneObject();
  return object ? object->IsBusy() : timer->IsEffectActive();
}

bool AdsController::CanStack(const AdvertOffer& offer) const {
  // One button must show the offer while another one shows the remaining time.
  const engine::Ref<AdPowerUpButton> offering = GetPowerUpByType(offer.type, Mode::Offer);
  const engine::Ref<AdPowerUpButton> timer = GetPowerUpByType(offer.type, Mode::Timer);
  const bool hasTwoButtons = offering && timer && offering != timer;
  return hasTwoButtons && game_->tuning->GetRewardedVideoData(offer.type)->allowStack;
}

void AdsController::UpdateOffer(AdvertOffer& offer) {
  if (IsActive(offer) && !CanStack(offer)) {
    return;
  }
  if (offer.CanOffer(totalTime_)) {
    // The lockout is over. The offer follows after a short random delay.
    offer.GenerateOfferTime(totalTime_);
    return;
  }
  const bool isItsTurn =
      nextOfferType_ == RewardedVideoType::Undefined || nextOfferType_ == offer.type;
  if (offer.CanShow(totalTime_) && isItsTurn && !IsAnythingOnOffer() &&
      game_->CanShowVideoReward(offer.placementTag)) {
    const auto duration =
        static_cast<float>(game_->tuning->GetRewardedVideoData(offer.type)->offerDuration);
    offer.SetLastActiveTime(totalTime_ + duration);
    ShowOffer(offer.type, duration);
    // Make all other types wait until this offer has ended.
    nextOfferType_ = offer.type;
  }
}

void AdsController::ShowOffer(RewardedVideoType type, float duration) {
  const engine::Ref<AdPowerUpButton> button = GetPowerUpByType(type, Mode::Offer);
  if (!button) {
    return;
  }
  const engine::Ref<RVSceneObject>& object = button->GetRVSceneObject();
  if (object && object->BringsOffer() && !object->IsBusy()) {
    // The button appears when the object has arrived (see SetupButton). The object then waits for
    // the player's answer, so `duration` doesn't apply.
    object->Appear();
    return;
  }
  button->ShowOffer(duration);
  ShowOnTop(button);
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
  std::erase(stack_, button);
  stack_.push_back(button);
  button->SetVisible(false);
  ScheduleOfferAfter(type);
}

void AdsController::ScheduleOfferAfter(RewardedVideoType type) {
  SetNextOfferType(game_->tuning->GetRewardedVideoData(type)->GetChainTrigger());
  if (nextOfferType_ != RewardedVideoType::Undefined) {
    // Start the next offer's lockout now, so that the player gets a break between two offers.
    GetOffer(nextOfferType_).SetLastActiveTime(totalTime_);
  }
}

void AdsController::SetNextOfferType(RewardedVideoType type) {
  nextOfferType_ = GetPowerUpByType(type, Mode::Offer) ? type : RewardedVideoType::Undefined;
}

void AdsController::OnButtonPressed(const engine::Ref<AdPowerUpButton>& source) {
  if (source->GetPowerUpType() == RewardedVideoType::GoldReward && source->IsEffectActive()) {
    // The investor has just paid, and his button shows the amount. Another video would earn nothing.
    return;
  }
  if (pausedButton_ || IsPopupOpen()) {
    // Another finger has just opened the popup for another button.
    return;
  }
  if (game_->IsNoAdsMode()) {
    // In this mode, OnDisplayAd grants the power-up without a video, so the popup that offers the
    // video isn't needed.
    SelectPowerUp(source);
    OnDisplayAd();
    return;
  }
  OpenPopup(source);
  // OnFrame resumes the countdown when the popup is closed.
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
  // Returns a callback that resumes the game and then calls `react`, unless this AdsController has
  // been destroyed during the video.
  const engine::Ref<AdsController> self(this);
  const auto resumeGameAnd = [videoEnded, self](const auto& react) {
    return [videoEnded, self, react](const auto&...) {
      *videoEnded = true;
      engine::GetService<engine::FrameTime>().timeScale = 1;
      if (self) {
        react(*self);
      }
    };
  };
  const auto grantPowerUp = [type](AdsController& ads) { ads.OnVideoWatched(type); };
  const auto withdrawOffer = [](AdsController& ads) { ads.OnCancelAd(); };
  // After an error, keep the offer, because the player hasn't declined it.
  const auto keepOffer = [](AdsController& ads) { ads.ClosePopup(); };
  const bool started = game_->ShowVideoReward(
      Template::AdvertServedReason::Boost, resumeGameAnd(grantPowerUp),
      resumeGameAnd(withdrawOffer), resumeGameAnd(keepOffer), lastPowerUpShown_->GetPlacementTag());
  if (started && !*videoEnded) {
    engine::GetService<engine::FrameTime>().timeScale = 0;
  }
}

void AdsController::OnVideoWatched(RewardedVideoType type) {
  ActivatePowerUp(type, std::nullopt);
  ClosePopup();
  SetNextOfferType(game_->tuning->GetRewardedVideoData(type)->GetChainTrigger());
}

void AdsController::OnCancelAd() {
  ClosePopup();
  if (!lastPowerUpShown_ || lastPowerUpShown_->IsEffectActive()) {
    return;
  }
  if (lastPowerUpShown_->GetRVSceneObject()) {
    // Start the lockout when the boost would have ended, so that the object doesn't come back soon.
    const RewardedVideoType type = lastPowerUpShown_->GetPowerUpType();
    const int boostSeconds = game_->tuning->GetRewardedVideoData(type)->duration1;
    GetOffer(type).SetLastActiveTime(totalTime_ + static_cast<float>(boostSeconds));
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
  const float duration =
      LimitDuration(forcedDuration.value_or(static_cast<float>(row.duration1)), row, *timer);
  // If no other video can extend the boost, the lockout starts in the second half of the boost.
  const float lockoutDelay =
      row.allowStack ? 0 : engine::GetService<engine::Random>().Range(duration / 2, duration);
  offer.SetLastActiveTime(totalTime_ + lockoutDelay);
  if (timer->IsEffectActive()) {
    timer->ExtendTime(duration);
  } else {
    StartEffect(offer, timer, duration);
  }
  if (!timer->HasMode(Mode::Offer)) {
    // The offer has a button of its own, which may still be visible.
    HideOffer(type);
  }
  SaveBoostTimes();
  game_->SaveProgress();
}

void AdsController::StartEffect(const AdvertOffer& offer, const engine::Ref<AdPowerUpButton>& timer,
                                float duration) {
  const engine::Ref<RVSceneObject>& object = timer->GetRVSceneObject();
  const double amount =
      object ? object->GetAmount() : game_->tuning->GetRewardedVideoData(offer.type)->multiplier;
  game_->boosts->ActivateRVPowerup(offer, amount);
  if (object && object->BringsOffer()) {
    // This object comes with the offer, so it doesn't appear again for the effect.
    object->Activate();
  } else if (object) {
    object->Appear();
  }
  timer->ShowEffect(duration, amount, game_->boosts->GetRVPrefix(offer.type));
  ShowOnTop(timer);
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
  const engine::Ref<RVSceneObject> object = FindObject(type);
  if (object && !object->BringsOffer()) {
    object->Remove();
  }
}

engine::Ref<RVSceneObject> AdsController::FindObject(RewardedVideoType type) const {
  const engine::Ref<AdPowerUpButton> timer = GetPowerUpByType(type, Mode::Timer);
  return timer ? timer->GetRVSceneObject() : nullptr;
}

void AdsController::ForcePowerUp(RewardedVideoType type, float value) {
  forcedPowerUps_.push_back({type, value});
  GrantForcedPowerUps();
}

void AdsController::GrantForcedPowerUps() {
  // Power-ups of the same type use the same object in the stadium. Each of them must wait until the
  // object is free.
  const auto canStart = [this](const ForcedPowerUp& forced) {
    const engine::Ref<RVSceneObject> object = FindObject(forced.type);
    return !object || !object->IsBusy();
  };
  while (true) {
    const auto next = std::ranges::find_if(forcedPowerUps_, canStart);
    if (next == forcedPowerUps_.end()) {
      return;
    }
    const ForcedPowerUp forced = *next;
    forcedPowerUps_.erase(next);
    if (const engine::Ref<RVSceneObject> object = FindObject(forced.type)) {
      // For other power-ups, SelectPowerUp does this when the player taps the offer.
      object->UpdateAmount();
    }
    ActivatePowerUp(forced.type, forced.duration);
  }
}

bool AdsController::IsOnOffer(RewardedVideoType type) const {
  const engine::Ref<AdPowerUpButton> button = GetPowerUpByType(type, Mode::Offer);
  return button && button->IsVisible() && !button->IsEffectActive();
}

bool AdsController::IsAnythingOnOffer() const {
  return std::ranges::any_of(offers_,
                             [this](const AdvertOffer& offer) { return IsOnOffer(offer.type); });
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
