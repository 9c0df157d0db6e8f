#pragma once

#include <string>
#include <vector>

#include "engine/pictures/sprite.h"
#include "framework/ui/widgets/brumbold_button.h"
#include "game/menus/base/base_fullscreen_menu.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/stadium/boosts/ads_controller.h"

namespace Game {

// Offers a power-up for a video. To close it is to decline.
class VideoRewardPopup final : public BaseFullscreenMenu, public IVideoRewardPopup {
 public:
  static void Describe(engine::TypeBuilder<VideoRewardPopup>& type);

  // What is shown for one type alone; there may be several.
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
  // A duration in words: "90 seconds" is "2" and "minutes".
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
  void ShowTexts(const MetaDataStorageRewardedVideo& row);
  void ShowPictures(RewardedVideoType type);

  // Authored.
  engine::Ref<engine::SceneObject> defaultContent_;
  std::vector<Content> contentList_;
  engine::Ref<Brumbold::Ui::BrumboldImage> icon_;
  engine::Ref<engine::TextGraphic> info_;
  std::vector<engine::Ref<engine::TextGraphic>> bonus_;
  // By the numbers of the types.
  std::vector<IconData> iconData_;
  // The signs that a video comes first.
  std::vector<engine::Ref<engine::SceneObject>> videoIcons_;
  std::vector<engine::Ref<engine::TextGraphic>> rvClaimText_;
  std::vector<engine::Ref<Brumbold::Ui::BrumboldButton>> buttons_;

  engine::Ref<AdPowerUpButton> powerUp_;
  std::vector<engine::Subscription> claims_;
};

}  // namespace Game
