/*
 * Offers a reward for watching a video and passes the player's answer to the AdsController. Show
 * stores the power-up button and registers it with the controller. Refresh takes the reward type
 * from that button and uses it to fill the claim buttons, the texts and the pictures. Setup
 * connects the claim buttons to OnDisplayAd, while Close reports OnCancelAd.
 */
#include "game/menus/boosts/video_reward_popup.h"

#include <algorithm>

#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/menus/base/text_sheets.h"

namespace Game {

using Brumbold::Ui::UiTextFormat;

namespace {

// Replaces "{0}", "{1}" and so on with the values.
std::string FillPlaceholders(std::string text, std::initializer_list<std::string> values) {
  int number = 0;
  for (const std::string& value : values) {
    // The position in `values` decides the placeholder. For example, "{0}x for {1} {2}" with "2",
    // "30" and "minutes" becomes "2x for 30 minutes". The order of the values must therefore match
    // the numbering in the translated texts.
    text = engine::Replace(text, "{" + std::to_string(number) + "}", value);
    ++number;
  }
  return text;
}

}  // namespace

void VideoRewardPopup::Content::Describe(engine::TypeBuilder<Content>& type) {
  ENGINE_MEMBERS(Content, type, sceneObject);
}

void VideoRewardPopup::IconData::Describe(engine::TypeBuilder<IconData>& type) {
  ENGINE_MEMBERS(IconData, icon);
  // These members are registered one by one, because their registered names use the spelling
  // "Color", unlike the members themselves.
  type.Member("leftGradientColor", &IconData::leftGradientColour);
  type.Member("rightGradientColor", &IconData::rightGradientColour);
  type.Member("iconColor", &IconData::iconColour);
}

void VideoRewardPopup::Describe(engine::TypeBuilder<VideoRewardPopup>& type) {
  using Class = VideoRewardPopup;
  type.Base<BaseFullscreenMenu>();
  ENGINE_MEMBERS(Class, defaultContent_, contentList_, icon_, info_, bonus_, iconData_, videoIcons_,
                 rvClaimText_);
  type.Member("button", &Class::buttons_);
}
ENGINE_REGISTER_TYPE(VideoRewardPopup);

void VideoRewardPopup::Setup(const engine::Ref<IdleGame>& game) {
  BaseFullscreenMenu::Setup(game);
  for (const engine::Ref<Brumbold::Ui::BrumboldButton>& button : buttons_) {
    // The subscriptions are kept in a member, so that they last as long as the popup. Each call of
    // Setup adds one per button.
    claimClicks_.push_back(
        button->Clicked().Subscribe([this] { GetAdsController()->OnDisplayAd(); }));
  }
}

// Hide ends here too, so both ways of closing the popup tell the controller that the offer is
// cancelled.
void VideoRewardPopup::Close() {
  BaseFullscreenMenu::Close();
  GetAdsController()->OnCancelAd();
}

engine::Ref<AdsController> VideoRewardPopup::GetAdsController() const {
  return GetGame()->scene->GetAdsController().As<AdsController>();
}

std::string VideoRewardPopup::LocaliseReward(const std::string& key) const {
  return Localise(key, "videorewards");
}

void VideoRewardPopup::Show(const engine::Ref<IAdPowerUpButton>& powerUp) {
  // The popup needs more than the interface offers, such as GetRVSceneObject. The argument must
  // really be an AdPowerUpButton, because the next line dereferences the result of the cast.
  powerUp_ = powerUp.As<AdPowerUpButton>();
  GetAdsController()->RegisterPowerUpAdvertButton(*powerUp_);
}

void VideoRewardPopup::Refresh() {
  BaseFullscreenMenu::Refresh();
  // The button that opened this popup may have been destroyed together with the stadium.
  if (!powerUp_) {
    return;
  }
  ShowClaimButtons();
  // The result is dereferenced, so the tuning tables need a row for the type of each power-up that
  // is offered.
  ShowTexts(*GetGame()->tuning->GetRewardedVideoData(powerUp_->GetPowerUpType()));
  ShowPictures(powerUp_->GetPowerUpType());
}

void VideoRewardPopup::ShowClaimButtons() {
  const bool canClaim = GetAdsController()->PowerUpAdvertAvailable(*powerUp_);
  for (const engine::Ref<Brumbold::Ui::BrumboldButton>& button : buttons_) {
    button->SetInteractable(canClaim);
  }
  // In a game without adverts the offer stays, but the video icons disappear and GetClaimText
  // picks another text.
  const bool noAdverts = GetGame()->IsNoAdsMode();
  for (const engine::Ref<engine::SceneObject>& icon : videoIcons_) {
    if (icon) {
      icon->SetActive(!noAdverts);
    }
  }
  const std::string claimText = GetClaimText();
  for (const engine::Ref<engine::TextGraphic>& text : rvClaimText_) {
    text->SetText(claimText);
  }
}

std::string VideoRewardPopup::GetClaimText() const {
  return GetGame()->IsNoAdsMode() ? LocaliseReward("noadverts_claim")
                                  : Localise("campaign_button", idleSheet);
}

void VideoRewardPopup::ShowTexts(const MetaDataStorageRewardedVideo& row) {
  // The enumerator's name is part of the text keys. For example, GoldReward leads to
  // "GoldReward_title" and "GoldReward_info", so renaming an enumerator also requires new keys in
  // the text sheet.
  const std::string name = engine::GetEnumerationName(row.type);
  const std::string multiplier = engine::FormatShortest(row.multiplier);
  const auto [time, suffix] = FormatSeconds(static_cast<float>(row.duration1));
  SetText(titleText_, LocaliseReward(name + "_title"));
  SetText(info_, FillPlaceholders(LocaliseReward(name + "_info"), {multiplier, time, suffix}));

  const std::string bonus = GetBonusText(row);
  for (const engine::Ref<engine::TextGraphic>& text : bonus_) {
    text->SetText(bonus);
  }
}

std::string VideoRewardPopup::GetBonusText(const MetaDataStorageRewardedVideo& row) const {
  const engine::Ref<RVSceneObject>& object = powerUp_->GetRVSceneObject();
  // If the power-up button has an object with an amount of its own, show that amount. Otherwise,
  // show the multiplier from the tuning row.
  const std::string amount = object ? UiTextFormat::ShortValue(object->GetAmount())
                                    : engine::FormatShortest(row.multiplier);
  const auto [time, unit] = FormatSeconds(static_cast<float>(row.duration1));
  const std::string text = LocaliseReward(engine::GetEnumerationName(row.type) + "_bonus");
  // The texts for these two rewards have no placeholder for the time.
  const bool hasTime = row.type != RewardedVideoType::GoldReward &&
                       row.type != RewardedVideoType::EarningsBoostStack;
  // Without the time, the unit moves up from "{2}" to "{1}", so the texts of the two kinds number
  // their placeholders differently.
  return hasTime ? FillPlaceholders(text, {amount, time, unit})
                 : FillPlaceholders(text, {amount, unit});
}

void VideoRewardPopup::ShowPictures(RewardedVideoType type) {
  bool hasContent = false;
  for (const Content& content : contentList_) {
    content.sceneObject->SetActive(content.type == type);
    // Remember whether at least one entry matches. The loop goes on after a match, because it must
    // also hide the objects of other types. The default content appears only if nothing matches.
    hasContent = hasContent || content.type == type;
  }
  defaultContent_->SetActive(!hasContent);

  // The type's number is the index, so the prefab's list must follow the order of the enumeration.
  // If the list is too short, at() throws std::out_of_range.
  const IconData& data = iconData_.at(static_cast<std::size_t>(type));
  if (icon_) {
    icon_->SetEnabled(true);
    icon_->SetSprite(data.icon);
    icon_->SetColour(data.iconColour);
  }
  if (leftGradientImage_) {
    leftGradientImage_->SetColour(data.leftGradientColour);
  }
  if (rightGradientImage_) {
    rightGradientImage_->SetColour(data.rightGradientColour);
  }
}

VideoRewardPopup::Duration VideoRewardPopup::FormatSeconds(float seconds) const {
  constexpr float minute = 60;
  // Exactly 60 seconds already count as a minute and give "1" and "minute". Halves are rounded to
  // the even number, so 150 seconds, which are 2.5 minutes, give "2" and "minutes".
  const bool isLong = seconds >= minute;
  const std::string time =
      engine::FormatShortest(engine::RoundHalfToEven(isLong ? seconds / minute : seconds));
  const std::string unit = isLong ? "minute" : "second";
  // The rounded text decides between singular and plural, not the exact value: 80 seconds are
  // about 1.33 minutes and so give "1" and "minute".
  return {time, LocaliseReward(time == "1" ? unit : unit + "s")};
}

}  // namespace Game
