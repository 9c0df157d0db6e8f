/*
 * Describes the data panels of the main menu and the prize wheel to the type system, and looks up
 * pictures in the main menu's panel. Pictures are found by upgrade, by ornament name, or by the
 * index of a world or zone. The lookups differ when they fail: an unknown ornament gives null,
 * while an unsupported upgrade or an index out of range throws an exception.
 */
#include "game/nodes/main_menu_nodes.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"
#include "framework/ui/binding/animation/ui_data_storage_node_animator.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/effects/particle_nodes.h"
#include "framework/ui/binding/layout/layout_nodes.h"
#include "framework/ui/binding/layout/ui_data_storage_node_transform.h"
#include "framework/ui/binding/lists/ui_data_storage_node_prefab.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_video_player.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_count_text.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_text.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/binding/texts/ui_data_storage_node_timer.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "framework/ui/data/selector_nodes.h"
#include "framework/ui/data/text_value_nodes.h"
#include "framework/ui/data/ui_data_storage_node_animate.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "framework/ui/data/ui_data_storage_node_list.h"
#include "game/nodes/idle_version_text.h"
#include "template/widgets/bounce.h"
#include "template/widgets/named_sprite_value.h"

namespace Game {

void UiDataPanelIdleMainMenu::Menu::Describe(engine::TypeBuilder<Menu>& type) {
  // A member added to the struct must be added here too, or the type system won't know about it.
  ENGINE_MEMBERS(Menu, collectButton, multiplierButton, rewardText, collectEffect,
                 collectEffectDelay);
}

void UiDataPanelIdleMainMenu::UpgradeSprites::Describe(engine::TypeBuilder<UpgradeSprites>& type) {
  // These are the same 13 pictures that GetSprite can return. A picture for a new upgrade needs an
  // entry in both places.
  ENGINE_MEMBERS(UpgradeSprites, inputRateSprite, inputCapacity1Sprite, inputCapacity2Sprite,
                 productSprite, processingRateSprite, processingCapacity1Sprite,
                 processingCapacity2Sprite, outputRateSprite, outputCapacity1Sprite,
                 outputCapacity2Sprite, deliveryRateSprite, deliveryCapacity1Sprite,
                 deliveryCapacity2Sprite);
}

// Maps each upgrade to the member of the same name. The result refers to that member and is not a
// copy, so it must not be used after this object is gone. It can be null if the member was never
// set.
const engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue>&
UiDataPanelIdleMainMenu::UpgradeSprites::GetSprite(IdleUpgrade upgrade) const {
  switch (upgrade) {
    case IdleUpgrade::InputRate:
      return inputRateSprite;
    case IdleUpgrade::InputCapacity1:
      return inputCapacity1Sprite;
    case IdleUpgrade::InputCapacity2:
      return inputCapacity2Sprite;
    case IdleUpgrade::Product:
      return productSprite;
    case IdleUpgrade::ProcessingRate:
      return processingRateSprite;
    case IdleUpgrade::ProcessingCapacity1:
      return processingCapacity1Sprite;
    case IdleUpgrade::ProcessingCapacity2:
      return processingCapacity2Sprite;
    case IdleUpgrade::OutputRate:
      return outputRateSprite;
    case IdleUpgrade::OutputCapacity1:
      return outputCapacity1Sprite;
    case IdleUpgrade::OutputCapacity2:
      return outputCapacity2Sprite;
    case IdleUpgrade::DeliveryRate:
      return deliveryRateSprite;
    case IdleUpgrade::DeliveryCapacity1:
      return deliveryCapacity1Sprite;
    case IdleUpgrade::DeliveryCapacity2:
      return deliveryCapacity2Sprite;
    // Because of this default, compilers usually don't warn about an enumerator without a case. A
    // new upgrade is only noticed here, when its picture is first requested.
    default:
      throw engine::NotImplementedError("Upgrade type: " + engine::GetEnumerationName(upgrade) +
                                        ": is not yet implemented");
  }
}

// Unlike the other lookups, this returns the reference object by value. If nothing is found, there
// is no list element to which a C++ reference could refer.
engine::Ref<Template::UiDataStorageNodeNamedSpriteValue> UiDataPanelIdleMainMenu::GetOrnamentSprite(
    std::string_view id) const {
  // The names must match exactly, including upper and lower case. If two entries have the same
  // name, the first one wins. Each entry is dereferenced, so the list must not contain null.
  const auto found = std::find_if(ornamentSpriteList.begin(), ornamentSpriteList.end(),
                                  [id](const auto& entry) { return entry->spriteName == id; });
  if (found == ornamentSpriteList.end()) {
    // An empty list also ends up here. Callers must be prepared for null.
    return nullptr;
  }
  return *found;
}

namespace {

// Shared by the worlds and the zones. The result refers to an element of the caller's list, so
// adding or removing pictures can make it invalid.
const engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue>& GetAt(
    const std::vector<engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue>>& list, int index) {
  // With three pictures, the indexes 0 to 2 are accepted, while -1 and 3 throw. An empty list
  // throws for every index. The negative case is tested first, so the cast only sees values that
  // it doesn't change.
  if (index < 0 || static_cast<std::size_t>(index) >= list.size()) {
    throw engine::ArgumentOutOfRangeError("There is no picture " + std::to_string(index) + ".");
  }
  // The operator doesn't check the range itself, so this line relies on the test above.
  return list[static_cast<std::size_t>(index)];
}

}  // namespace

const engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue>&
UiDataPanelIdleMainMenu::GetWorldSprite(int world) const {
  // The position in the list decides which world a picture belongs to: world 0 has the first one.
  // Reordering the list therefore changes the worlds' pictures, and a new world needs a picture at
  // its own index.
  return GetAt(worldSpriteList, world);
}

const engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue>&
UiDataPanelIdleMainMenu::GetZoneSprite(int zone) const {
  // Zones count from 0 as well, but they have their own list, so its length doesn't have to match
  // the number of worlds.
  return GetAt(zoneSpriteList, zone);
}

void UiDataPanelIdleMainMenu::Describe(engine::TypeBuilder<UiDataPanelIdleMainMenu>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  // The names must be those of the members, because the macro receives the members themselves. The
  // last three lists are the ones that GetOrnamentSprite, GetWorldSprite and GetZoneSprite search,
  // so those functions depend on how these lists were filled.
  ENGINE_MEMBERS(
      UiDataPanelIdleMainMenu, currencyText, currencyPrefixString, hardCurrencyText,
      hardCurrencyPrefixString, skillPointsText, skillPointsMaxText, bannerSelector, bottomMenuList,
      sideMenu1List, sideMenu2List, ornamentMenuList, worldMenuList, zoneMenuList, menuButton,
      menuButtonTitle, menuButtonSubtitle, menuButtonIcon, menuButtonLevel, menuButtonLevelName,
      menuButtonCost, menuButtonEnable, campaignNoAdvertsEnable, menuButtonPressEffect,
      topRightSelector, multiplierAdvertButton, boostAdvertButton, rewardAdvertButton,
      upgradeMenu1Button, upgradeMenu2Button, ornamentsMenuButton, ornamentUpgradeEffectDelay,
      worldsMenuButton, worldsMenuButtonBounce, zonesMenuButton, zonesMenuButtonBounce,
      settingsButton, bounceAdvertButton, bounceAdvertSelector, menuStateSelector, closeMenuButton,
      multiplierAdvertLayoutElement, multiplierAdvertRewardText, multiplierAdvertTimerRewardText,
      multiplierAdvertDuration, multiplierTimerLayoutElement, multiplierTimer,
      boostAdvertLayoutElement, boostProgress, earnList, earnSoftCurrencyUiList,
      earnHardCurrencyUiList, earnTransform, earnSoftCurrencyUiTransform,
      earnHardCurrencyUiTransform, currencyBounce, hardCurrencyBounce, softCurrencyEarnEffectPrefab,
      crossPromotionLayoutElement, crossPromotionButton, crossPromotionVideoPlayer, settingSelector,
      socialMediaSelector, soundButton, hapticButton, gdprButton, privacyButton, supportButton,
      discordButton, facebookButton, twitterButton, instagramButton, languageButton, reviewButton,
      soundEnabledSelector, hapticEnabledSelector, deviceSelector, achievementsMenuActiveSelector,
      uAButtonsActiveSelector, uAScoreboardActiveSelector, achievementsUnclaimedSelector,
      levelUpSelector, levelUpProgress, levelUpButton, levelText, levelMultiplierText,
      productValueText, offlineMultiplierText, managerSelector, offlineSelector,
      managerManagedOfflineReward, managerMaximumOfflineReward, managerMaximumManagedOfflineReward,
      managerEarningsProgress, boostMultiplierText, xpBoostAnimation, moneyBoostAnimation,
      upgradeMenu1ActiveSelector, upgradeMenu2ActiveSelector, ornamentsMenuActiveSelector,
      worldsMenuActiveSelector, zonesMenuActiveSelector, worldMapButtonActiveSelector,
      prestigeButtonActiveSelector, worldSelector, nextWorldSelector, nextWorldLevel, nextWorldName,
      genericMenu1Button, genericMenu2Button, modifierMenuButton, achievementsMenuButton,
      worldMapMenuButton, prestigeMenuButton, campaignButton, campaignTimeCount,
      campaignBonusEnable, campaignAdvertEnable, popupTitle, popupPrefab, versionText, languageList,
      languageCell, languageCellText, languageCellButton, saveGameName, loadGameYesButton,
      loadGameNoButton, saveGameLoadButton, saveGameOverwriteButton, skillsMenuButton,
      managementMenuButton, rankingMenuButton, infoMenuButton, homeScoreText, awayScoreText,
      ballsText, calloutText, buildNotifications, calloutPrompt, calloutIsHome, calloutIsNeutral,
      skillsTimerText, showStartMatchButton, startMatchButton, skillsButton, currentBatterName,
      currentBatterFieldPos, currentBatterBatPos, currentBatterHitAccLevel,
      currentBatterHitPowerLevel, currentBatterIcon, currentBatterPowerup,
      currentBatterHasAbilityToggle, currentBatterIsHome, currentBatterIsAway, offlineMatchReward,
      offlineMatchesPlayed, offlineLeaguePoints, offlineLeagueIcon, offlineMatchesPlayerToggle,
      recruitmentButton, notificationsButton, showNotificationsSelector,
      notificationsEnabledSelector, offlineGame1Info, offlineGame2Info, offlineGame3Info,
      leaguePointsChangedOffline, matchEarningsRVEffect, doubleSkillsRVEffect,
      doubleEarningsRVEffect, levelUp, offlineReward, reward, upgradeSprites, ornamentSpriteList,
      worldSpriteList, zoneSpriteList);
}
// Only the panel is registered here. The nested Menu and UpgradeSprites have a Describe function
// but no registration of their own in this place.
ENGINE_REGISTER_TYPE(UiDataPanelIdleMainMenu);

void UiDataPanelIdleMainMenuSpin::Describe(engine::TypeBuilder<UiDataPanelIdleMainMenuSpin>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  // Some names, such as collectButton and collectEffect, also occur in
  // UiDataPanelIdleMainMenu::Menu. They are separate members, so a change to one list doesn't
  // affect the other.
  ENGINE_MEMBERS(UiDataPanelIdleMainMenuSpin, curveList, transform, menuButton, enabled,
                 badgeEnabled, list, cell, text, duration, value, reward, rewardedMultiplier,
                 typeSelector, icon, iconEnable, background, button, collectButton, rewardedButton,
                 count, infoText, segmentAnimator, buttonSelector, collectEffect,
                 collectEffectDelay, rewardPrefab);
}
ENGINE_REGISTER_TYPE(UiDataPanelIdleMainMenuSpin);

}  // namespace Game
