/*
 * Makes the data nodes of the main screen and of its prize wheel known to the type system by
 * pairing a name with each member, and finds the picture that belongs to an upgrade, an ornament,
 * a world or a zone. The Describe functions only declare the members; MainMenuPanel and its popups
 * read and write the nodes behind them. The lookups don't change the data. Those for upgrades,
 * worlds and zones return references to the stored entries and throw if there is no entry, while
 * the one for ornaments returns an empty Ref instead.
 */
#include "game/hud/nodes/main_menu_nodes.h"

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
#include "game/hud/nodes/idle_version_text.h"
#include "template/widgets/bounce.h"
#include "template/widgets/named_sprite_value.h"

namespace Game {

// Menu is a group of nodes inside the panel's data. Unlike the two panel types below, it names no
// base class and has no ENGINE_REGISTER_TYPE line here.
void UiDataPanelIdleMainMenu::Menu::Describe(engine::TypeBuilder<Menu>& type) {
  type.Member("collectButton", &Menu::collectButton);
  type.Member("multiplierButton", &Menu::multiplierButton);
  type.Member("rewardText", &Menu::rewardText);
  type.Member("collectEffect", &Menu::collectEffect);
  type.Member("collectEffectDelay", &Menu::collectEffectDelay);
}

// The compiler can't tell whether a name and a member belong together, because all of these
// members have the same type. If the pointers of inputCapacity1Sprite and inputCapacity2Sprite
// were swapped, the code would still build, and the two upgrades would show each other's picture.
// Keep each string equal to the name of its member.
void UiDataPanelIdleMainMenu::UpgradeSprites::Describe(engine::TypeBuilder<UpgradeSprites>& type) {
  type.Member("inputRateSprite", &UpgradeSprites::inputRateSprite);
  type.Member("inputCapacity1Sprite", &UpgradeSprites::inputCapacity1Sprite);
  type.Member("inputCapacity2Sprite", &UpgradeSprites::inputCapacity2Sprite);
  type.Member("productSprite", &UpgradeSprites::productSprite);
  type.Member("processingRateSprite", &UpgradeSprites::processingRateSprite);
  type.Member("processingCapacity1Sprite", &UpgradeSprites::processingCapacity1Sprite);
  type.Member("processingCapacity2Sprite", &UpgradeSprites::processingCapacity2Sprite);
  type.Member("outputRateSprite", &UpgradeSprites::outputRateSprite);
  type.Member("outputCapacity1Sprite", &UpgradeSprites::outputCapacity1Sprite);
  type.Member("outputCapacity2Sprite", &UpgradeSprites::outputCapacity2Sprite);
  type.Member("deliveryRateSprite", &UpgradeSprites::deliveryRateSprite);
  type.Member("deliveryCapacity1Sprite", &UpgradeSprites::deliveryCapacity1Sprite);
  type.Member("deliveryCapacity2Sprite", &UpgradeSprites::deliveryCapacity2Sprite);
}

// Chooses the member by hand, so a new upgrade needs three changes: a member, a line in Describe
// and a case here. The result refers to the member itself and not to a copy, so it must not be
// used after this object is gone. It may be an empty Ref, because this function doesn't check
// whether a picture has been assigned.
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
    // Reached by an upgrade that has no picture of its own, and by a number outside the
    // enumeration that was cast to it. Because a default case exists, the usual compiler warning
    // about unhandled enumerators stays silent, so a forgotten upgrade is only noticed here, when
    // the game runs.
    default:
      throw engine::NotImplementedError("Upgrade type: " + engine::GetEnumerationName(upgrade) +
                                        ": is not yet implemented");
  }
}

// Compares `id` with the entries from first to last and returns the first match. If the list holds
// "tree", "bench" and "tree", then "tree" gives the first entry, and the third can't be reached.
// The Ref is returned by value, because there is no stored one to refer to when nothing matches.
engine::Ref<Template::UiDataStorageNodeNamedSpriteValue> UiDataPanelIdleMainMenu::GetOrnamentSprite(
    std::string_view id) const {
  // Each entry is dereferenced until a match is found, so the list must not contain an empty Ref.
  const auto found = std::find_if(ornamentSpriteList.begin(), ornamentSpriteList.end(),
                                  [id](const auto& entry) { return entry->spriteName == id; });
  // An unknown id isn't an error here, in contrast to the other lookups. The caller has to check
  // for the empty Ref before using the result.
  return found != ornamentSpriteList.end()
             ? *found
             : engine::Ref<Template::UiDataStorageNodeNamedSpriteValue>();
}

namespace {

// The bounds check that the world and zone pictures share. With three pictures, index 0 gives the
// first and index 2 the last, while -1 and 3 throw. An empty list throws for every index. The
// result refers to an element of the vector, so it becomes invalid when the vector reallocates or
// loses that element.
const engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue>& GetAt(
    const std::vector<engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue>>& list, int index) {
  // Negative numbers are sorted out before the cast, so only values that std::size_t can represent
  // are converted. The cast itself avoids comparing a signed with an unsigned number.
  if (index < 0 || static_cast<std::size_t>(index) >= list.size()) {
    throw engine::ArgumentOutOfRangeError("There is no picture " + std::to_string(index) + ".");
  }
  return list[static_cast<std::size_t>(index)];
}

}  // namespace

// Takes the index of the world, counted from 0, which is its position in worldSpriteList. A world
// without a picture leads to an exception and not to the picture of another world, so the list
// needs an entry for each world that is asked for.
const engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue>&
UiDataPanelIdleMainMenu::GetWorldSprite(int world) const {
  return GetAt(worldSpriteList, world);
}

// Follows the same rule as GetWorldSprite, but with positions in zoneSpriteList. The two lists are
// independent and may differ in length, so a valid world index isn't necessarily a valid zone
// index.
const engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue>&
UiDataPanelIdleMainMenu::GetZoneSprite(int zone) const {
  return GetAt(zoneSpriteList, zone);
}

// A member without a line here isn't known to the type system by name, so a new node needs a line
// here as well as its declaration. Not every game uses every node: MainMenuPanel::SetupButtons
// skips most buttons if they are null. Nodes that the panel uses without such a check have to be
// present.
void UiDataPanelIdleMainMenu::Describe(engine::TypeBuilder<UiDataPanelIdleMainMenu>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  // MainMenuPanel::Refresh writes currencyText, hardCurrencyText and skillPointsText without a
  // null check, and animates them through their animateCountDataStorage. A main screen therefore
  // needs all three.
  type.Member("currencyText", &UiDataPanelIdleMainMenu::currencyText);
  // Overridden at each Refresh with the prefix of the current world, because each world has its
  // own money. Refresh doesn't touch hardCurrencyPrefixString.
  type.Member("currencyPrefixString", &UiDataPanelIdleMainMenu::currencyPrefixString);
  type.Member("hardCurrencyText", &UiDataPanelIdleMainMenu::hardCurrencyText);
  type.Member("hardCurrencyPrefixString", &UiDataPanelIdleMainMenu::hardCurrencyPrefixString);
  type.Member("skillPointsText", &UiDataPanelIdleMainMenu::skillPointsText);
  // MainMenuPanel doesn't write the maximum itself. Its Refresh asks the match HUD to update it,
  // after setting skillPointsText.
  type.Member("skillPointsMaxText", &UiDataPanelIdleMainMenu::skillPointsMaxText);
  type.Member("bannerSelector", &UiDataPanelIdleMainMenu::bannerSelector);
  type.Member("bottomMenuList", &UiDataPanelIdleMainMenu::bottomMenuList);
  type.Member("sideMenu1List", &UiDataPanelIdleMainMenu::sideMenu1List);
  type.Member("sideMenu2List", &UiDataPanelIdleMainMenu::sideMenu2List);
  type.Member("ornamentMenuList", &UiDataPanelIdleMainMenu::ornamentMenuList);
  type.Member("worldMenuList", &UiDataPanelIdleMainMenu::worldMenuList);
  type.Member("zoneMenuList", &UiDataPanelIdleMainMenu::zoneMenuList);
  type.Member("menuButton", &UiDataPanelIdleMainMenu::menuButton);
  type.Member("menuButtonTitle", &UiDataPanelIdleMainMenu::menuButtonTitle);
  type.Member("menuButtonSubtitle", &UiDataPanelIdleMainMenu::menuButtonSubtitle);
  type.Member("menuButtonIcon", &UiDataPanelIdleMainMenu::menuButtonIcon);
  type.Member("menuButtonLevel", &UiDataPanelIdleMainMenu::menuButtonLevel);
  type.Member("menuButtonLevelName", &UiDataPanelIdleMainMenu::menuButtonLevelName);
  type.Member("menuButtonCost", &UiDataPanelIdleMainMenu::menuButtonCost);
  type.Member("menuButtonEnable", &UiDataPanelIdleMainMenu::menuButtonEnable);
  // Follows IsNoAdsMode at each Refresh, so a value that is set elsewhere lasts only until the
  // next state change. The other campaign nodes are further down, beginning with campaignButton.
  type.Member("campaignNoAdvertsEnable", &UiDataPanelIdleMainMenu::campaignNoAdvertsEnable);
  type.Member("menuButtonPressEffect", &UiDataPanelIdleMainMenu::menuButtonPressEffect);
  type.Member("topRightSelector", &UiDataPanelIdleMainMenu::topRightSelector);
  type.Member("multiplierAdvertButton", &UiDataPanelIdleMainMenu::multiplierAdvertButton);
  type.Member("boostAdvertButton", &UiDataPanelIdleMainMenu::boostAdvertButton);
  type.Member("rewardAdvertButton", &UiDataPanelIdleMainMenu::rewardAdvertButton);
  type.Member("upgradeMenu1Button", &UiDataPanelIdleMainMenu::upgradeMenu1Button);
  type.Member("upgradeMenu2Button", &UiDataPanelIdleMainMenu::upgradeMenu2Button);
  type.Member("ornamentsMenuButton", &UiDataPanelIdleMainMenu::ornamentsMenuButton);
  type.Member("ornamentUpgradeEffectDelay", &UiDataPanelIdleMainMenu::ornamentUpgradeEffectDelay);
  type.Member("worldsMenuButton", &UiDataPanelIdleMainMenu::worldsMenuButton);
  type.Member("worldsMenuButtonBounce", &UiDataPanelIdleMainMenu::worldsMenuButtonBounce);
  type.Member("zonesMenuButton", &UiDataPanelIdleMainMenu::zonesMenuButton);
  type.Member("zonesMenuButtonBounce", &UiDataPanelIdleMainMenu::zonesMenuButtonBounce);
  type.Member("settingsButton", &UiDataPanelIdleMainMenu::settingsButton);
  type.Member("bounceAdvertButton", &UiDataPanelIdleMainMenu::bounceAdvertButton);
  type.Member("bounceAdvertSelector", &UiDataPanelIdleMainMenu::bounceAdvertSelector);
  // The only record of which popup is open. Change it through MainMenuPanel::SetCurrentMenuState:
  // writing to the selector directly would raise no MenuStateHasChanged event and would leave the
  // close callback of the previous popup in place.
  type.Member("menuStateSelector", &UiDataPanelIdleMainMenu::menuStateSelector);
  // Leads to MainMenuPanel::CloseByButton, which sets the state to None and then runs the callback
  // that was given to ShowPopup, if there is one.
  type.Member("closeMenuButton", &UiDataPanelIdleMainMenu::closeMenuButton);
  type.Member("multiplierAdvertLayoutElement",
              &UiDataPanelIdleMainMenu::multiplierAdvertLayoutElement);
  type.Member("multiplierAdvertRewardText", &UiDataPanelIdleMainMenu::multiplierAdvertRewardText);
  type.Member("multiplierAdvertTimerRewardText",
              &UiDataPanelIdleMainMenu::multiplierAdvertTimerRewardText);
  type.Member("multiplierAdvertDuration", &UiDataPanelIdleMainMenu::multiplierAdvertDuration);
  type.Member("multiplierTimerLayoutElement",
              &UiDataPanelIdleMainMenu::multiplierTimerLayoutElement);
  type.Member("multiplierTimer", &UiDataPanelIdleMainMenu::multiplierTimer);
  type.Member("boostAdvertLayoutElement", &UiDataPanelIdleMainMenu::boostAdvertLayoutElement);
  type.Member("boostProgress", &UiDataPanelIdleMainMenu::boostProgress);
  type.Member("earnList", &UiDataPanelIdleMainMenu::earnList);
  type.Member("earnSoftCurrencyUiList", &UiDataPanelIdleMainMenu::earnSoftCurrencyUiList);
  type.Member("earnHardCurrencyUiList", &UiDataPanelIdleMainMenu::earnHardCurrencyUiList);
  type.Member("earnTransform", &UiDataPanelIdleMainMenu::earnTransform);
  type.Member("earnSoftCurrencyUiTransform", &UiDataPanelIdleMainMenu::earnSoftCurrencyUiTransform);
  type.Member("earnHardCurrencyUiTransform", &UiDataPanelIdleMainMenu::earnHardCurrencyUiTransform);
  // MainMenuPanel::BounceCurrency and BounceHardCurrency trigger these two nodes without a null
  // check, so both are needed wherever those methods are called.
  type.Member("currencyBounce", &UiDataPanelIdleMainMenu::currencyBounce);
  type.Member("hardCurrencyBounce", &UiDataPanelIdleMainMenu::hardCurrencyBounce);
  type.Member("softCurrencyEarnEffectPrefab",
              &UiDataPanelIdleMainMenu::softCurrencyEarnEffectPrefab);
  type.Member("crossPromotionLayoutElement", &UiDataPanelIdleMainMenu::crossPromotionLayoutElement);
  type.Member("crossPromotionButton", &UiDataPanelIdleMainMenu::crossPromotionButton);
  type.Member("crossPromotionVideoPlayer", &UiDataPanelIdleMainMenu::crossPromotionVideoPlayer);
  type.Member("settingSelector", &UiDataPanelIdleMainMenu::settingSelector);
  type.Member("socialMediaSelector", &UiDataPanelIdleMainMenu::socialMediaSelector);
  type.Member("soundButton", &UiDataPanelIdleMainMenu::soundButton);
  type.Member("hapticButton", &UiDataPanelIdleMainMenu::hapticButton);
  type.Member("gdprButton", &UiDataPanelIdleMainMenu::gdprButton);
  type.Member("privacyButton", &UiDataPanelIdleMainMenu::privacyButton);
  type.Member("supportButton", &UiDataPanelIdleMainMenu::supportButton);
  type.Member("discordButton", &UiDataPanelIdleMainMenu::discordButton);
  type.Member("facebookButton", &UiDataPanelIdleMainMenu::facebookButton);
  type.Member("twitterButton", &UiDataPanelIdleMainMenu::twitterButton);
  type.Member("instagramButton", &UiDataPanelIdleMainMenu::instagramButton);
  type.Member("languageButton", &UiDataPanelIdleMainMenu::languageButton);
  type.Member("reviewButton", &UiDataPanelIdleMainMenu::reviewButton);
  type.Member("soundEnabledSelector", &UiDataPanelIdleMainMenu::soundEnabledSelector);
  type.Member("hapticEnabledSelector", &UiDataPanelIdleMainMenu::hapticEnabledSelector);
  type.Member("deviceSelector", &UiDataPanelIdleMainMenu::deviceSelector);
  type.Member("achievementsMenuActiveSelector",
              &UiDataPanelIdleMainMenu::achievementsMenuActiveSelector);
  // This selector affects more than the look of the screen. MainMenuPanel::OpenTrainingArea reads
  // it back, and ignores a press of skillsButton while it is false.
  type.Member("uAButtonsActiveSelector", &UiDataPanelIdleMainMenu::uAButtonsActiveSelector);
  type.Member("uAScoreboardActiveSelector", &UiDataPanelIdleMainMenu::uAScoreboardActiveSelector);
  type.Member("achievementsUnclaimedSelector",
              &UiDataPanelIdleMainMenu::achievementsUnclaimedSelector);
  type.Member("levelUpSelector", &UiDataPanelIdleMainMenu::levelUpSelector);
  type.Member("levelUpProgress", &UiDataPanelIdleMainMenu::levelUpProgress);
  type.Member("levelUpButton", &UiDataPanelIdleMainMenu::levelUpButton);
  type.Member("levelText", &UiDataPanelIdleMainMenu::levelText);
  type.Member("levelMultiplierText", &UiDataPanelIdleMainMenu::levelMultiplierText);
  type.Member("productValueText", &UiDataPanelIdleMainMenu::productValueText);
  type.Member("offlineMultiplierText", &UiDataPanelIdleMainMenu::offlineMultiplierText);
  // Set from HasManager at each Refresh of the panel, so the game manager has the last word on its
  // state.
  type.Member("managerSelector", &UiDataPanelIdleMainMenu::managerSelector);
  type.Member("offlineSelector", &UiDataPanelIdleMainMenu::offlineSelector);
  type.Member("managerManagedOfflineReward", &UiDataPanelIdleMainMenu::managerManagedOfflineReward);
  type.Member("managerMaximumOfflineReward", &UiDataPanelIdleMainMenu::managerMaximumOfflineReward);
  type.Member("managerMaximumManagedOfflineReward",
              &UiDataPanelIdleMainMenu::managerMaximumManagedOfflineReward);
  type.Member("managerEarningsProgress", &UiDataPanelIdleMainMenu::managerEarningsProgress);
  type.Member("boostMultiplierText", &UiDataPanelIdleMainMenu::boostMultiplierText);
  type.Member("xpBoostAnimation", &UiDataPanelIdleMainMenu::xpBoostAnimation);
  type.Member("moneyBoostAnimation", &UiDataPanelIdleMainMenu::moneyBoostAnimation);
  type.Member("upgradeMenu1ActiveSelector", &UiDataPanelIdleMainMenu::upgradeMenu1ActiveSelector);
  type.Member("upgradeMenu2ActiveSelector", &UiDataPanelIdleMainMenu::upgradeMenu2ActiveSelector);
  type.Member("ornamentsMenuActiveSelector", &UiDataPanelIdleMainMenu::ornamentsMenuActiveSelector);
  type.Member("worldsMenuActiveSelector", &UiDataPanelIdleMainMenu::worldsMenuActiveSelector);
  type.Member("zonesMenuActiveSelector", &UiDataPanelIdleMainMenu::zonesMenuActiveSelector);
  // Refresh doesn't update this selector or prestigeButtonActiveSelector. In the panel, they
  // change only through SetWorldMapState and SetPrestigeState, so whoever changes the condition
  // has to call those.
  type.Member("worldMapButtonActiveSelector",
              &UiDataPanelIdleMainMenu::worldMapButtonActiveSelector);
  type.Member("prestigeButtonActiveSelector",
              &UiDataPanelIdleMainMenu::prestigeButtonActiveSelector);
  // Counts from 1, while GetWorldSprite counts from 0. For the third world, GetWorld returns 2:
  // Refresh sets this selector to 3, but the picture is found with index 2.
  type.Member("worldSelector", &UiDataPanelIdleMainMenu::worldSelector);
  type.Member("nextWorldSelector", &UiDataPanelIdleMainMenu::nextWorldSelector);
  type.Member("nextWorldLevel", &UiDataPanelIdleMainMenu::nextWorldLevel);
  type.Member("nextWorldName", &UiDataPanelIdleMainMenu::nextWorldName);
  // These two buttons set MenuState::Generic1 and MenuState::Generic2, the states that
  // MainMenuPanel::CloseGeneric closes. Either may be null.
  type.Member("genericMenu1Button", &UiDataPanelIdleMainMenu::genericMenu1Button);
  type.Member("genericMenu2Button", &UiDataPanelIdleMainMenu::genericMenu2Button);
  type.Member("modifierMenuButton", &UiDataPanelIdleMainMenu::modifierMenuButton);
  type.Member("achievementsMenuButton", &UiDataPanelIdleMainMenu::achievementsMenuButton);
  // Unlike the generic menu buttons, this one and prestigeMenuButton open a panel through the game
  // manager's menus, and their actions don't set the menu state.
  type.Member("worldMapMenuButton", &UiDataPanelIdleMainMenu::worldMapMenuButton);
  type.Member("prestigeMenuButton", &UiDataPanelIdleMainMenu::prestigeMenuButton);
  type.Member("campaignButton", &UiDataPanelIdleMainMenu::campaignButton);
  type.Member("campaignTimeCount", &UiDataPanelIdleMainMenu::campaignTimeCount);
  type.Member("campaignBonusEnable", &UiDataPanelIdleMainMenu::campaignBonusEnable);
  type.Member("campaignAdvertEnable", &UiDataPanelIdleMainMenu::campaignAdvertEnable);
  // MainMenuPanel::ShowPopup fills popupTitle and popupPrefab just before it sets
  // MenuState::Popup. If it refuses because a popup is open, it leaves both alone, so the open
  // popup keeps its title and content.
  type.Member("popupTitle", &UiDataPanelIdleMainMenu::popupTitle);
  type.Member("popupPrefab", &UiDataPanelIdleMainMenu::popupPrefab);
  type.Member("versionText", &UiDataPanelIdleMainMenu::versionText);
  type.Member("languageList", &UiDataPanelIdleMainMenu::languageList);
  type.Member("languageCell", &UiDataPanelIdleMainMenu::languageCell);
  type.Member("languageCellText", &UiDataPanelIdleMainMenu::languageCellText);
  type.Member("languageCellButton", &UiDataPanelIdleMainMenu::languageCellButton);
  type.Member("saveGameName", &UiDataPanelIdleMainMenu::saveGameName);
  type.Member("loadGameYesButton", &UiDataPanelIdleMainMenu::loadGameYesButton);
  type.Member("loadGameNoButton", &UiDataPanelIdleMainMenu::loadGameNoButton);
  type.Member("saveGameLoadButton", &UiDataPanelIdleMainMenu::saveGameLoadButton);
  type.Member("saveGameOverwriteButton", &UiDataPanelIdleMainMenu::saveGameOverwriteButton);
  // A different node from skillsButton further down, which is the one that MainMenuPanel connects
  // to the training area.
  type.Member("skillsMenuButton", &UiDataPanelIdleMainMenu::skillsMenuButton);
  type.Member("managementMenuButton", &UiDataPanelIdleMainMenu::managementMenuButton);
  type.Member("rankingMenuButton", &UiDataPanelIdleMainMenu::rankingMenuButton);
  type.Member("infoMenuButton", &UiDataPanelIdleMainMenu::infoMenuButton);
  type.Member("homeScoreText", &UiDataPanelIdleMainMenu::homeScoreText);
  type.Member("awayScoreText", &UiDataPanelIdleMainMenu::awayScoreText);
  type.Member("ballsText", &UiDataPanelIdleMainMenu::ballsText);
  type.Member("calloutText", &UiDataPanelIdleMainMenu::calloutText);
  type.Member("buildNotifications", &UiDataPanelIdleMainMenu::buildNotifications);
  type.Member("calloutPrompt", &UiDataPanelIdleMainMenu::calloutPrompt);
  type.Member("calloutIsHome", &UiDataPanelIdleMainMenu::calloutIsHome);
  type.Member("calloutIsNeutral", &UiDataPanelIdleMainMenu::calloutIsNeutral);
  type.Member("skillsTimerText", &UiDataPanelIdleMainMenu::skillsTimerText);
  type.Member("showStartMatchButton", &UiDataPanelIdleMainMenu::showStartMatchButton);
  type.Member("startMatchButton", &UiDataPanelIdleMainMenu::startMatchButton);
  type.Member("skillsButton", &UiDataPanelIdleMainMenu::skillsButton);
  type.Member("currentBatterName", &UiDataPanelIdleMainMenu::currentBatterName);
  type.Member("currentBatterFieldPos", &UiDataPanelIdleMainMenu::currentBatterFieldPos);
  type.Member("currentBatterBatPos", &UiDataPanelIdleMainMenu::currentBatterBatPos);
  type.Member("currentBatterHitAccLevel", &UiDataPanelIdleMainMenu::currentBatterHitAccLevel);
  type.Member("currentBatterHitPowerLevel", &UiDataPanelIdleMainMenu::currentBatterHitPowerLevel);
  type.Member("currentBatterIcon", &UiDataPanelIdleMainMenu::currentBatterIcon);
  type.Member("currentBatterUniform", &UiDataPanelIdleMainMenu::currentBatterUniform);
  type.Member("currentBatterPowerup", &UiDataPanelIdleMainMenu::currentBatterPowerup);
  type.Member("currentBatterHasAbilityToggle",
              &UiDataPanelIdleMainMenu::currentBatterHasAbilityToggle);
  type.Member("currentBatterIsHome", &UiDataPanelIdleMainMenu::currentBatterIsHome);
  type.Member("currentBatterIsAway", &UiDataPanelIdleMainMenu::currentBatterIsAway);
  type.Member("offlineMatchReward", &UiDataPanelIdleMainMenu::offlineMatchReward);
  type.Member("offlineMatchesPlayed", &UiDataPanelIdleMainMenu::offlineMatchesPlayed);
  type.Member("offlineLeaguePoints", &UiDataPanelIdleMainMenu::offlineLeaguePoints);
  type.Member("offlineLeagueIcon", &UiDataPanelIdleMainMenu::offlineLeagueIcon);
  type.Member("offlineMatchesPlayerToggle", &UiDataPanelIdleMainMenu::offlineMatchesPlayerToggle);
  type.Member("recruitmentButton", &UiDataPanelIdleMainMenu::recruitmentButton);
  type.Member("notificationsButton", &UiDataPanelIdleMainMenu::notificationsButton);
  type.Member("showNotificationsSelector", &UiDataPanelIdleMainMenu::showNotificationsSelector);
  type.Member("notificationsEnabledSelector",
              &UiDataPanelIdleMainMenu::notificationsEnabledSelector);
  // The offline games have one member each and not a list, so a further game would need a new
  // member and a new line here.
  type.Member("offlineGame1Info", &UiDataPanelIdleMainMenu::offlineGame1Info);
  type.Member("offlineGame2Info", &UiDataPanelIdleMainMenu::offlineGame2Info);
  type.Member("offlineGame3Info", &UiDataPanelIdleMainMenu::offlineGame3Info);
  type.Member("leaguePointsChangedOffline", &UiDataPanelIdleMainMenu::leaguePointsChangedOffline);
  type.Member("matchEarningsRVEffect", &UiDataPanelIdleMainMenu::matchEarningsRVEffect);
  type.Member("doubleSkillsRVEffect", &UiDataPanelIdleMainMenu::doubleSkillsRVEffect);
  type.Member("doubleEarningsRVEffect", &UiDataPanelIdleMainMenu::doubleEarningsRVEffect);
  type.Member("levelUp", &UiDataPanelIdleMainMenu::levelUp);
  type.Member("offlineReward", &UiDataPanelIdleMainMenu::offlineReward);
  type.Member("reward", &UiDataPanelIdleMainMenu::reward);
  // The pictures in this group are declared in UpgradeSprites::Describe, and are looked up with
  // GetSprite.
  type.Member("upgradeSprites", &UiDataPanelIdleMainMenu::upgradeSprites);
  // Ornaments are found by spriteName, so their order matters only if a name occurs twice. Worlds
  // and zones are found by position, so the order of the next two lists has a meaning: a picture
  // inserted at index 1 moves the old one to index 2, and all later worlds or zones would show the
  // wrong picture. Add new ones at the end.
  type.Member("ornamentSpriteList", &UiDataPanelIdleMainMenu::ornamentSpriteList);
  type.Member("worldSpriteList", &UiDataPanelIdleMainMenu::worldSpriteList);
  type.Member("zoneSpriteList", &UiDataPanelIdleMainMenu::zoneSpriteList);
}
ENGINE_REGISTER_TYPE(UiDataPanelIdleMainMenu);

// The second set of data for the same panel. MainMenuPanel fetches it with GetSecondaryPanelData
// and hands it out through GetSpinData. Names only have to be unique within a type: menuButton and
// reward also occur in the main menu's data, but are separate members there, so check which of the
// two types a piece of code uses before changing a name.
void UiDataPanelIdleMainMenuSpin::Describe(engine::TypeBuilder<UiDataPanelIdleMainMenuSpin>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  type.Member("curveList", &UiDataPanelIdleMainMenuSpin::curveList);
  type.Member("transform", &UiDataPanelIdleMainMenuSpin::transform);
  type.Member("menuButton", &UiDataPanelIdleMainMenuSpin::menuButton);
  type.Member("enabled", &UiDataPanelIdleMainMenuSpin::enabled);
  type.Member("badgeEnabled", &UiDataPanelIdleMainMenuSpin::badgeEnabled);
  type.Member("list", &UiDataPanelIdleMainMenuSpin::list);
  type.Member("cell", &UiDataPanelIdleMainMenuSpin::cell);
  type.Member("text", &UiDataPanelIdleMainMenuSpin::text);
  type.Member("duration", &UiDataPanelIdleMainMenuSpin::duration);
  type.Member("value", &UiDataPanelIdleMainMenuSpin::value);
  type.Member("reward", &UiDataPanelIdleMainMenuSpin::reward);
  type.Member("rewardedMultiplier", &UiDataPanelIdleMainMenuSpin::rewardedMultiplier);
  type.Member("typeSelector", &UiDataPanelIdleMainMenuSpin::typeSelector);
  type.Member("icon", &UiDataPanelIdleMainMenuSpin::icon);
  type.Member("iconEnable", &UiDataPanelIdleMainMenuSpin::iconEnable);
  type.Member("background", &UiDataPanelIdleMainMenuSpin::background);
  type.Member("button", &UiDataPanelIdleMainMenuSpin::button);
  type.Member("collectButton", &UiDataPanelIdleMainMenuSpin::collectButton);
  type.Member("rewardedButton", &UiDataPanelIdleMainMenuSpin::rewardedButton);
  type.Member("count", &UiDataPanelIdleMainMenuSpin::count);
  type.Member("infoText", &UiDataPanelIdleMainMenuSpin::infoText);
  type.Member("segmentAnimator", &UiDataPanelIdleMainMenuSpin::segmentAnimator);
  type.Member("buttonSelector", &UiDataPanelIdleMainMenuSpin::buttonSelector);
  type.Member("collectEffect", &UiDataPanelIdleMainMenuSpin::collectEffect);
  type.Member("collectEffectDelay", &UiDataPanelIdleMainMenuSpin::collectEffectDelay);
  type.Member("rewardPrefab", &UiDataPanelIdleMainMenuSpin::rewardPrefab);
}
ENGINE_REGISTER_TYPE(UiDataPanelIdleMainMenuSpin);

}  // namespace Game
