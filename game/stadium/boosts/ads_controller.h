#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/ui/canvas_group.h"
#include "game/stadium/boosts/ad_power_up_button.h"
#include "game/stadium/boosts/advert_offer.h"

namespace Game {

// Offers the power-ups that the player gets for watching a video, one at a time, and grants them.
// An offer is a button on the main screen, or comes with an object in the stadium. Each button has
// a place of its own, so that none moves below a finger.
//
// Its clock stands still while the tutorial runs and while the game does. Offers are not saved; a
// running boost goes on after a restart.
class AdsController final : public engine::Component, public IAdsController {
 public:
  static void Describe(engine::TypeBuilder<AdsController>& type);

  struct AdPowerupData {
    static void Describe(engine::TypeBuilder<AdPowerupData>& type);

    RewardedVideoType type = RewardedVideoType::GoldReward;
    // For the power-up's videos.
    std::string placementTag;
    engine::Ref<AdPowerUpButton> button;
  };

  void Setup(const engine::Ref<IdleGame>& game) override;
  // Ends all boosts and offers. Each type then waits for its lockout.
  void Reset() override;
  void SetVisible(bool visible) override;
  void SetDrawn(bool isDrawn) override;

  // The player's answers to the popup.
  void OnDisplayAd();
  // Withdraws an offer; a running boost goes on.
  void OnCancelAd();
  void OnRVSceneObjectTapped(const engine::Ref<IRVSceneObject>& object) override;
  void OnButtonPressed(const engine::Ref<AdPowerUpButton>& source);

  // Grants the power-up without a video, for that many seconds; once its object has left, if that
  // is out.
  void ForcePowerUp(RewardedVideoType type, float value) override;

  // Whether the player can take the offer now.
  bool IsOnOffer(RewardedVideoType type) const;
  // Gives an offer that much more time.
  void ExtendOffer(RewardedVideoType type, float extraSeconds);
  // For a button: the maker's adverts for other games.
  void OnOfflineCampaign();

  bool PowerUpAdvertAvailable(const AdPowerUpButton& button) const;
  // Counts how long the player waits for a video.
  void RegisterPowerUpAdvertButton(const AdPowerUpButton& button);

  // Empty when the type has none in that role.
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

  AdvertOffer& GetOffer(RewardedVideoType type);
  bool IsActive(const AdvertOffer& offer) const;
  bool CanStack(const AdvertOffer& offer) const;
  bool IsPopupOpen() const;
  void ClosePopup();
  void OpenPopup(const engine::Ref<AdPowerUpButton>& button);
  // From here on the promised amount holds.
  void Choose(const engine::Ref<AdPowerUpButton>& button);
  void UpdateOffer(AdvertOffer& offer);
  void ShowOffer(RewardedVideoType type, float duration);
  void ActivatePowerUp(RewardedVideoType type, std::optional<float> forcedDuration);
  void DeactivatePowerUp(RewardedVideoType type);
  void Hide(const engine::Ref<AdPowerUpButton>& button);
  void HideOffer(RewardedVideoType type);
  // Only types that can be offered hold back the others.
  void SetNextOfferType(RewardedVideoType type);
  void GrantForcedPowerUps();
  // How long the running ones last.
  void NoteBoosts();

  // With all buttons below it.
  engine::Ref<engine::CanvasGroup> buttons_;
  std::vector<AdPowerupData> powerups_;

  engine::Ref<IdleGame> game_;
  std::deque<AdvertOffer> offers_;
  double totalTime_ = 0;
  float sinceNote_ = 0;
  // The only one that may be offered next; any while it is Undefined.
  RewardedVideoType nextOfferType_ = RewardedVideoType::Undefined;
  engine::Ref<AdPowerUpButton> lastPowerUpShown_;
  // Its countdown waits for the player's answer.
  engine::Ref<AdPowerUpButton> pausedButton_;
  std::vector<ForcedPowerUp> forced_;
  std::vector<engine::Subscription> subscriptions_;
};

}  // namespace Game
