#pragma once

#include <string>
#include <vector>

#include "engine/pictures/sprite.h"
#include "framework/ui/widgets/brumbold_button.h"
#include "game/menus/base/base_fullscreen_menu.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/stadium/boosts/ads_controller.h"

namespace Game {

// Offers the player a power-up for watching a video. Closing the popup declines the offer.
class VideoRewardPopup final : public BaseFullscreenMenu, public IVideoRewardPopup {
 public:
  static void Describe(engine::TypeBuilder<VideoRewardPopup>& type);

  // An object that is shown only for one type of reward. Several objects can belong to the same
  // type.
  struct Content {
    static void Describe(engine::TypeBuilder<Content>& type);

    RewardedVideoType type = RewardedVideoType::GoldReward;
    engine::Ref<engine::SceneObject> sceneObject;
  };
  struct IconData {
    static void Describe(engine::TypeBuilder<IconData>& type);

    engine::Ref<engine::Sprite> icon;
    engine::Colour leftGradientColour = engine::white;
    engine::Colour rightGradientColour = engine::white;
    engine::Colour iconColour = engine::white;
  };
  // A rounded duration as a number and a translated unit. For example, 90 seconds are "2" and
  // "minutes".
  struct Duration {
    std::string time;
    std::string suffix;
  };

  void Setup(const engine::Ref<IdleGame>& game) override;
  void Refresh() override;
  void Close() override;
  void Hide() { Close(); }
  void Show(const engine::Ref<IAdPowerUpButton>& powerUp) override;

  Duration FormatSeconds(float seconds) const;

 private:
  engine::Ref<AdsController> GetAdsController() const;
  std::string LocaliseReward(const std::string& key) const;
  void ShowClaimButtons();
  // Returns the text of the button that accepts the offer.
  std::string GetClaimText() const;
  // Shows what the player gets for watching the video.
  void ShowTexts(const MetaDataStorageRewardedVideo& row);
  std::string GetBonusText(const MetaDataStorageRewardedVideo& row) const;
  void ShowPictures(RewardedVideoType type);

  // Set by the prefab.
  engine::Ref<engine::SceneObject> defaultContent_;
  std::vector<Content> contentList_;
  engine::Ref<Brumbold::Ui::BrumboldImage> icon_;
  engine::Ref<engine::TextGraphic> info_;
  std::vector<engine::Ref<engine::TextGraphic>> bonus_;
  // Indexed by RewardedVideoType.
  std::vector<IconData> iconData_;
  // The icons that announce a video. Hidden if the player has paid for a game without adverts.
  std::vector<engine::Ref<engine::SceneObject>> videoIcons_;
  std::vector<engine::Ref<engine::TextGraphic>> rvClaimText_;
  std::vector<engine::Ref<Brumbold::Ui::BrumboldButton>> buttons_;

  engine::Ref<AdPowerUpButton> powerUp_;
  std::vector<engine::Subscription> claimClicks_;
};

}  // namespace Game
