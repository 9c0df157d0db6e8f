#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/ui/canvas_group.h"
#include "game/stadium/boosts/ad_power_up_button.h"
#include "game/stadium/boosts/advert_offer.h"

namespace Game {

// Offers power-ups, which the player gets for watching a video. Only one power-up is on offer at a
// time. Its button appears on the main screen. For some power-ups, an object such as the investor's
// car also comes into the stadium, and the player can tap the object instead. The buttons form a
// stack: a new offer or boost goes to the top, and the others slide down.
//
// The clock for the offers stops while the tutorial is running or the game is paused. Offers are
// not saved, but a running boost continues after a restart.
class AdsController final : public engine::Component, public IAdsController {
 public:
  static void Describe(engine::TypeBuilder<AdsController>& type);

  struct AdPowerupData {
    static void Describe(engine::TypeBuilder<AdPowerupData>& type);

    RewardedVideoType type = RewardedVideoType::GoldReward;
    // The placement ID with which the game requests the power-up's videos from the advert service.
    std::string placementTag;
    engine::Ref<AdPowerUpButton> button;
  };

  void Setup(const engine::Ref<IdleGame>& game) override;
  // Ends all boosts and offers. Each type of power-up can be offered again after its lockout, the
  // minimum time between two offers.
  void Reset() override;
  void SetVisible(bool visible) override;
  void SetDrawn(bool isDrawn) override;

  // Called when the player accepts the offer in the popup. Shows the video.
  void OnDisplayAd();
  // Called when the player rejects the offer or leaves the video early. Withdraws the offer, but a
  // running boost continues.
  void OnCancelAd();
  void OnRVSceneObjectTapped(const engine::Ref<IRVSceneObject>& object) override;
  void OnButtonPressed(const engine::Ref<AdPowerUpButton>& source);

  // Grants the power-up for `value` seconds without a video. If the power-up's object, such as the
  // investor's car, is already in the stadium, waits until it has left.
  void ForcePowerUp(RewardedVideoType type, float value) override;

  // Whether the player can accept an offer of this type now.
  bool IsOnOffer(RewardedVideoType type) const;
  void ExtendOffer(RewardedVideoType type, float extraSeconds);
  // Opens the popup of the advertising campaign.
  void OnOfflineCampaign();

  bool PowerUpAdvertAvailable(const AdPowerUpButton& button) const;
  // Starts measuring how long the player has to wait for a video, for analytics.
  void RegisterPowerUpAdvertButton(const AdPowerUpButton& button);

  // Returns an empty reference if the type has no button for this mode.
  engine::Ref<AdPowerUpButton> GetPowerUpByType(RewardedVideoType type,
                                                AdPowerUpButton::Mode mode) const;
  double GetTotalTime() const { return totalTime_; }

  void OnCreated() override;
  void OnFrame() override;

 private:
  struct ForcedPowerUp {
    RewardedVideoType type;
    float duration;
  };

  void SetupButton(const AdPowerupData& data);
  void AddOffer(const AdPowerupData& data);
  // Continues the boost if it was running when the game was closed.
  void ContinueSavedBoost(const AdPowerupData& data);
  AdvertOffer& GetOffer(RewardedVideoType type);
  bool IsActive(const AdvertOffer& offer) const;
  // Whether this power-up can be offered again while it is active, to extend it.
  bool CanStack(const AdvertOffer& offer) const;
  bool IsPopupOpen() const;
  void ClosePopup();
  void OpenPopup(const engine::Ref<AdPowerUpButton>& button);
  // Remembers which power-up the player has tapped, and calculates the amount that the popup
  // promises.
  void SelectPowerUp(const engine::Ref<AdPowerUpButton>& button);
  void UpdateOffer(AdvertOffer& offer);
  // Shows the button at the top of the stack.
  void ShowOnTop(const engine::Ref<AdPowerUpButton>& button);
  // Moves the visible buttons towards their places in the stack.
  void SlideButtons();
  void ShowOffer(RewardedVideoType type, float duration);
  void OnVideoWatched(RewardedVideoType type);
  // Starts the power-up's effect, or extends it if it is already active. Lasts as long as set in
  // the tuning data, unless `forcedDuration` has a value.
  void ActivatePowerUp(RewardedVideoType type, std::optional<float> forcedDuration);
  void StartEffect(const AdvertOffer& offer, const engine::Ref<AdPowerUpButton>& timer,
                   float duration);
  void DeactivatePowerUp(RewardedVideoType type);
  // Returns the power-up's object in the stadium, or an empty reference if it has none.
  engine::Ref<RVSceneObject> FindObject(RewardedVideoType type) const;
  void Hide(const engine::Ref<AdPowerUpButton>& button);
  void HideOffer(RewardedVideoType type);
  bool IsAnythingOnOffer() const;
  // Lets the type that follows this one have its turn after its lockout.
  void ScheduleOfferAfter(RewardedVideoType type);
  // Makes this type the only one that may be offered next. If there is no button to offer it,
  // allows all types instead, so that the offers don't stop.
  void SetNextOfferType(RewardedVideoType type);
  void GrantForcedPowerUps();
  // Saves how long the running boosts will last.
  void SaveBoostTimes();

  // The group that contains all buttons.
  engine::Ref<engine::CanvasGroup> buttons_;
  std::vector<AdPowerupData> powerups_;
  // The vertical gap between two buttons, in canvas units.
  int buttonSpacing_ = 0;

  engine::Ref<IdleGame> game_;
  // All buttons from the top of the stack to its end, where the hidden ones are.
  std::vector<engine::Ref<AdPowerUpButton>> stack_;
  std::deque<AdvertOffer> offers_;
  double totalTime_ = 0;
  float secondsSinceSave_ = 0;
  // The only type that may be offered next. Undefined allows all types.
  RewardedVideoType nextOfferType_ = RewardedVideoType::Undefined;
  engine::Ref<AdPowerUpButton> lastPowerUpShown_;
  // The button whose countdown is paused until the player has answered the popup.
  engine::Ref<AdPowerUpButton> pausedButton_;
  std::vector<ForcedPowerUp> forcedPowerUps_;
  std::vector<engine::Subscription> subscriptions_;
};

}  // namespace Game
