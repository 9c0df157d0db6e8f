/*
 * Declares two panels of references to UI nodes: UiDataPanelIdleMainMenu for the main screen and
 * UiDataPanelIdleMainMenuSpin for the wheel. Other code reaches a node through the public Refs,
 * and each type's static Describe makes its members known to the engine's TypeBuilder. The panels
 * do no work of their own, apart from getters that turn an upgrade, an id or an index into a
 * sprite node. Nodes that belong together in a popup or a set of sprites sit in nested structs,
 * which the main panel holds by value.
 */
#pragma once

#include <string_view>
#include <vector>

#include "engine/animation/animation_curve.h"
#include "framework/ui/data/ui_data_storage_node_panel.h"
#include "framework/ui/data/value_nodes.h"
#include "game/nodes/idle_selectors.h"
#include "game/rules/upgrades.h"

namespace Brumbold::Ui {
// These declarations are enough for the Ref members below. Code that calls a method of such a node
// must include the header that defines its class. Node types that are used below but not named
// here, such as UiDataStorageNodeSpriteValue, come from the included headers.
class UiDataStorageNodeAnimate;
class UiDataStorageNodeAnimator;
class UiDataStorageNodeButton;
class UiDataStorageNodeCell;
class UiDataStorageNodeCount;
class UiDataStorageNodeEnable;
class UiDataStorageNodeImage;
class UiDataStorageNodeList;
class UiDataStorageNodeNumberCountText;
class UiDataStorageNodeNumberText;
class UiDataStorageNodeParticlePrefab;
class UiDataStorageNodePrefab;
class UiDataStorageNodeProgress;
class UiDataStorageNodeRawText;
class UiDataStorageNodeResizableLayoutElement;
class UiDataStorageNodeSelectorDevice;
class UiDataStorageNodeSelectorIndex;
class UiDataStorageNodeSelectorToggle;
class UiDataStorageNodeStringValue;
class UiDataStorageNodeText;
class UiDataStorageNodeTimer;
class UiDataStorageNodeTransform;
class UiDataStorageNodeVideoPlayer;
}  // namespace Brumbold::Ui

namespace Template {
// Ornaments use the named sprite type from this namespace, because they are looked up by a string.
// Worlds and zones are looked up by a number and use the plain sprite type of Brumbold::Ui.
class UiDataStorageNodeBounce;
class UiDataStorageNodeNamedSpriteValue;
}  // namespace Template

// The data that the main screen shows. Each node belongs to one text, image or button. The nodes
// are loaded from the screen's data file. Those that this game doesn't use are null.
namespace Game {

class UiDataStorageNodeIdleVersionText;

// Code that uses a field has to allow for null field by field: a button can be present while the
// selector or effect that goes with it is not. The nested structs and the vectors are plain
// values, so an unused group shows up as null Refs inside a struct or as an empty vector, not as a
// missing struct.
class UiDataPanelIdleMainMenu final : public Brumbold::Ui::UiDataStorageNodePanel {
 public:
  // The nodes of a popup that shows a reward.
  struct Menu {
    static void Describe(engine::TypeBuilder<Menu>& type);

    // The panel has three of these structs: levelUp, offlineReward and reward. A node added here
    // therefore appears in each of the three popups, and needs an entry in Menu's Describe as
    // well.
    engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> collectButton;
    engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> multiplierButton;
    engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> rewardText;
    engine::Ref<Brumbold::Ui::UiDataStorageNodeParticlePrefab> collectEffect;
    // The delay is a node of its own and not a property of collectEffect, so either of them can be
    // null without the other.
    engine::Ref<Brumbold::Ui::UiDataStorageNodeFloatValue> collectEffectDelay;
  };

  // The sprites are named fields and not a list, so GetSprite has to pick the field for an
  // IdleUpgrade. A new upgrade needs a field here, an entry in Describe and its own case in
  // GetSprite.
  struct UpgradeSprites {
    static void Describe(engine::TypeBuilder<UpgradeSprites>& type);

    // Throws NotImplementedError if the upgrade has no sprite.
    const engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue>& GetSprite(
        IdleUpgrade upgrade) const;

    // Input, processing, output and delivery have a rate sprite and two capacity sprites each, and
    // the product has a single sprite. That makes 4 * 3 + 1 = 13 fields.
    engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue> inputRateSprite;
    engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue> inputCapacity1Sprite;
    engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue> inputCapacity2Sprite;
    engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue> productSprite;
    engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue> processingRateSprite;
    engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue> processingCapacity1Sprite;
    engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue> processingCapacity2Sprite;
    engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue> outputRateSprite;
    engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue> outputCapacity1Sprite;
    engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue> outputCapacity2Sprite;
    engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue> deliveryRateSprite;
    engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue> deliveryCapacity1Sprite;
    engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue> deliveryCapacity2Sprite;
  };

  // Static, since it describes the type and not one particular panel. A field that is added to
  // this class has to be added to the description too, or the loader doesn't know of it.
  static void Describe(engine::TypeBuilder<UiDataPanelIdleMainMenu>& type);

  // Passes the request on to upgradeSprites, so an exception from there reaches the caller
  // unchanged. A null result is a different case: the upgrade has a field, but the data file left
  // it empty. The result refers to a stored Ref, so copy the Ref if it must outlive the panel.
  const engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue>& GetUpgradeSprite(
      IdleUpgrade upgrade) const {
    return upgradeSprites.GetSprite(upgrade);
  }
  // Returns null if there is no sprite with this name.
  engine::Ref<Template::UiDataStorageNodeNamedSpriteValue> GetOrnamentSprite(
      std::string_view id) const;
  // GetWorldSprite and GetZoneSprite throw ArgumentOutOfRangeError if the index is invalid.
  const engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue>& GetWorldSprite(int world) const;
  // An invalid number ends in an exception here, while GetOrnamentSprite answers an unknown id
  // with null, so callers need different handling for the two. GetOrnamentSprite also returns its
  // Ref by value, since a null answer has no stored entry to refer to.
  const engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue>& GetZoneSprite(int zone) const;

  // Both currencies have a count text, a prefix string and, further down, a bounce node. Skill
  // points have a second text for the maximum instead, and no prefix.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberCountText> currencyText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeStringValue> currencyPrefixString;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberCountText> hardCurrencyText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeStringValue> hardCurrencyPrefixString;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberCountText> skillPointsText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberCountText> skillPointsMaxText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> bannerSelector;
  // The six menus have a list each, but the menuButton fields that follow exist once in this
  // panel. They are not one field for each list or entry.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeList> bottomMenuList;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeList> sideMenu1List;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeList> sideMenu2List;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeList> ornamentMenuList;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeList> worldMenuList;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeList> zoneMenuList;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> menuButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> menuButtonTitle;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> menuButtonSubtitle;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeImage> menuButtonIcon;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> menuButtonLevel;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> menuButtonLevelName;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> menuButtonCost;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeEnable> menuButtonEnable;
  // Stands among the menuButton fields but goes with campaignButton, campaignTimeCount,
  // campaignBonusEnable and campaignAdvertEnable further down.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeEnable> campaignNoAdvertsEnable;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeParticlePrefab> menuButtonPressEffect;
  // Not the same type as menuStateSelector below, although the names of the two types differ by
  // just one word.
  engine::Ref<UiDataStorageNodeSelectorIdleMenu> topRightSelector;
  // The multiplier and boost adverts also have a layout element each further down. The reward
  // advert has only its button.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> multiplierAdvertButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> boostAdvertButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> rewardAdvertButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> upgradeMenu1Button;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> upgradeMenu2Button;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> ornamentsMenuButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeFloatValue> ornamentUpgradeEffectDelay;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> worldsMenuButton;
  // The buttons for worlds and zones have a separate bounce node each, which needs its own check
  // for null. The ornaments button has none.
  engine::Ref<Template::UiDataStorageNodeBounce> worldsMenuButtonBounce;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> zonesMenuButton;
  engine::Ref<Template::UiDataStorageNodeBounce> zonesMenuButtonBounce;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> settingsButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> bounceAdvertButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> bounceAdvertSelector;
  engine::Ref<UiDataStorageNodeSelectorIdleMenuState> menuStateSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> closeMenuButton;
  // The fields for the multiplier's advert and those for its timer are separate sets.
  // multiplierAdvertDuration and multiplierTimer have the same type, so the compiler doesn't
  // notice if they are swapped.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeResizableLayoutElement> multiplierAdvertLayoutElement;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> multiplierAdvertRewardText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> multiplierAdvertTimerRewardText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeTimer> multiplierAdvertDuration;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeResizableLayoutElement> multiplierTimerLayoutElement;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeTimer> multiplierTimer;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeResizableLayoutElement> boostAdvertLayoutElement;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeProgress> boostProgress;
  // These three lists pair up with the three transforms below: earnList with earnTransform, and
  // likewise for the soft and hard currency. Keep the pairs together, as a mix-up still compiles.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeList> earnList;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeList> earnSoftCurrencyUiList;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeList> earnHardCurrencyUiList;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeTransform> earnTransform;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeTransform> earnSoftCurrencyUiTransform;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeTransform> earnHardCurrencyUiTransform;
  engine::Ref<Template::UiDataStorageNodeBounce> currencyBounce;
  engine::Ref<Template::UiDataStorageNodeBounce> hardCurrencyBounce;
  engine::Ref<Brumbold::Ui::UiDataStorageNodePrefab> softCurrencyEarnEffectPrefab;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeResizableLayoutElement> crossPromotionLayoutElement;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> crossPromotionButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeVideoPlayer> crossPromotionVideoPlayer;
  engine::Ref<UiDataStorageNodeSelectorIdleSettings> settingSelector;
  engine::Ref<UiDataStorageNodeSelectorIdleSocialMediaSettings> socialMediaSelector;
  // Sound and haptics each have a button here and an Enabled selector below that holds the state.
  // Notifications have the same pair near the end of the class.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> soundButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> hapticButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> gdprButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> privacyButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> supportButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> discordButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> facebookButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> twitterButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> instagramButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> languageButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> reviewButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> soundEnabledSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> hapticEnabledSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorDevice> deviceSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> achievementsMenuActiveSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> uAButtonsActiveSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> uAScoreboardActiveSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> achievementsUnclaimedSelector;
  // This selector, the progress and the button are fields of the panel itself. The nodes of the
  // popup are in the Menu named levelUp.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> levelUpSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeProgress> levelUpProgress;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> levelUpButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> levelText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> levelMultiplierText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> productValueText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> offlineMultiplierText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> managerSelector;
  engine::Ref<UiDataStorageNodeSelectorIdleOfflineState> offlineSelector;
  // The three reward figures differ in being managed, maximum or both. They share one type, so
  // check the name when you assign them.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> managerManagedOfflineReward;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> managerMaximumOfflineReward;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> managerMaximumManagedOfflineReward;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeProgress> managerEarningsProgress;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> boostMultiplierText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeAnimate> xpBoostAnimation;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeAnimate> moneyBoostAnimation;
  // These toggles go with the menu buttons of similar names. Two pairs don't match exactly:
  // worldMapButtonActiveSelector goes with worldMapMenuButton, and prestigeButtonActiveSelector
  // with prestigeMenuButton.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> upgradeMenu1ActiveSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> upgradeMenu2ActiveSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> ornamentsMenuActiveSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> worldsMenuActiveSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> zonesMenuActiveSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> worldMapButtonActiveSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> prestigeButtonActiveSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorIndex> worldSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorIndex> nextWorldSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> nextWorldLevel;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> nextWorldName;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> genericMenu1Button;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> genericMenu2Button;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> modifierMenuButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> achievementsMenuButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> worldMapMenuButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> prestigeMenuButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> campaignButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeCount> campaignTimeCount;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeEnable> campaignBonusEnable;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeEnable> campaignAdvertEnable;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> popupTitle;
  engine::Ref<Brumbold::Ui::UiDataStorageNodePrefab> popupPrefab;
  engine::Ref<UiDataStorageNodeIdleVersionText> versionText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeList> languageList;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeCell> languageCell;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeRawText> languageCellText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> languageCellButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeRawText> saveGameName;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> loadGameYesButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> loadGameNoButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> saveGameLoadButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> saveGameOverwriteButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> skillsMenuButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> managementMenuButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> rankingMenuButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> infoMenuButton;
  // The scores are Text nodes although they show numbers, whereas offlineMatchReward is a
  // NumberText. Code written for one kind may not fit the other.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> homeScoreText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> awayScoreText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> ballsText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> calloutText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> buildNotifications;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> calloutPrompt;
  // Home and neutral are independent toggles, and there is none for the away side. Nothing in this
  // class stops both from being on, so set them together.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> calloutIsHome;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> calloutIsNeutral;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> skillsTimerText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> showStartMatchButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> startMatchButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> skillsButton;
  // The currentBatter nodes down to currentBatterIsAway describe a single player. Update them
  // together when the batter changes, or the screen mixes the details of two players.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> currentBatterName;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> currentBatterFieldPos;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> currentBatterBatPos;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> currentBatterHitAccLevel;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> currentBatterHitPowerLevel;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeImage> currentBatterIcon;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeImage> currentBatterPowerup;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> currentBatterHasAbilityToggle;
  // Home and away are two toggles here, not one. A change to one has to be matched by a change to
  // the other.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> currentBatterIsHome;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> currentBatterIsAway;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> offlineMatchReward;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> offlineMatchesPlayed;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> offlineLeaguePoints;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeImage> offlineLeagueIcon;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> offlineMatchesPlayerToggle;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> recruitmentButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> notificationsButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> showNotificationsSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> notificationsEnabledSelector;
  // Three fields and not a list, so a fourth game would need a new field and an entry in Describe.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> offlineGame1Info;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> offlineGame2Info;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> offlineGame3Info;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> leaguePointsChangedOffline;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> matchEarningsRVEffect;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> doubleSkillsRVEffect;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> doubleEarningsRVEffect;
  // The three popups have the same shape, so a function that takes a Menu works with each of them.
  Menu levelUp;
  Menu offlineReward;
  Menu reward;
  UpgradeSprites upgradeSprites;
  // Each entry carries its own name, unlike the two lists below, where the position identifies the
  // sprite.
  std::vector<engine::Ref<Template::UiDataStorageNodeNamedSpriteValue>> ornamentSpriteList;
  // The order matters for worlds and zones, because their getters take an index: an entry inserted
  // in the middle shifts those after it. The two lists can differ in length, so an index that is
  // valid for one may be invalid for the other.
  std::vector<engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue>> worldSpriteList;
  std::vector<engine::Ref<Brumbold::Ui::UiDataStorageNodeSpriteValue>> zoneSpriteList;
};

// The data for the daily wheel of fortune. Members such as `text` and `icon` are copied for each
// segment of the wheel.
class UiDataPanelIdleMainMenuSpin final : public Brumbold::Ui::UiDataStorageNodePanel {
 public:
  static void Describe(engine::TypeBuilder<UiDataPanelIdleMainMenuSpin>& type);

  // How the wheel turns. Each spin uses a random one of these curves.
  std::vector<engine::AnimationCurve> curveList;
  // Can be null like the other nodes, whereas the curves above are stored by value. Their list can
  // be empty, though, and a random choice needs at least one curve.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeTransform> transform;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> menuButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeEnable> enabled;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeEnable> badgeEnabled;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeList> list;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeCell> cell;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> text;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeTimer> duration;
  // value, reward and rewardedMultiplier share one type, so the compiler can't tell them apart if
  // they are mixed up.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> value;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> reward;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> rewardedMultiplier;
  engine::Ref<UiDataStorageNodeSelectorIdleSpinType> typeSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeImage> icon;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeEnable> iconEnable;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeImage> background;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> button;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> collectButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> rewardedButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeNumberText> count;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> infoText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeAnimator> segmentAnimator;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> buttonSelector;
  // Has the same name and type as in UiDataPanelIdleMainMenu::Menu, as do the delay and
  // collectButton. This panel doesn't contain a Menu, however, so code that takes one can't be
  // used for the wheel.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeParticlePrefab> collectEffect;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeFloatValue> collectEffectDelay;
  engine::Ref<Brumbold::Ui::UiDataStorageNodePrefab> rewardPrefab;
};

}  // namespace Game
