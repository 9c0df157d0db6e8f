#pragma once

#include "framework/ui/data/ui_data_storage_node_selector_bitmask_enumeration.h"
#include "framework/ui/data/ui_data_storage_node_selector_enumeration.h"
#include "game/rules/tuning_rewards.h"

// Selector nodes switch parts of the main screen between several states. Each state has the name of
// an enumerator below.
namespace Game {

// Which popup is open. There is never more than one. OfflineRewards1 and Spin2 show a reward with a
// button for a video that multiplies it. OfflineRewards2 and Spin3 show the reward without this
// button. Spin1 is the prize wheel.
enum class MenuState {
  None,
  Settings,
  OfflineRewards1,
  OfflineRewards2,
  Generic1,
  Generic2,
  Discord,
  Review,
  Campaign,
  Popup,
  Language,
  LoadGame,
  SaveGame,
  Spin1,
  Spin2,
  Spin3
};
ENGINE_ENUMERATION(MenuState, None, Settings, OfflineRewards1, OfflineRewards2, Generic1, Generic2,
                   Discord, Review, Campaign, Popup, Language, LoadGame, SaveGame, Spin1, Spin2,
                   Spin3);

enum class OfflineState { Normal, Manager };
ENGINE_ENUMERATION(OfflineState, Normal, Manager);

enum class UnlockState { Locked, Purchase, Unlocked };
ENGINE_ENUMERATION(UnlockState, Locked, Purchase, Unlocked);

// The entries of the settings menu.
enum class SettingsLayout {
  Haptic = 1,
  Sound = 2,
  Gdpr = 8,
  Privacy = 16,
  SocialMedia = 32,
  Discord = 64,
  Language = 128
};
ENGINE_ENUMERATION(SettingsLayout, Haptic, Sound, Gdpr, Privacy, SocialMedia, Discord, Language);

enum class SocialMediaSettingsLayout { Facebook = 2, Twitter = 4, Instagram = 8 };
ENGINE_ENUMERATION(SocialMediaSettingsLayout, Facebook, Twitter, Instagram);

enum class MenuLayout {
  UpgradeMenu1 = 1,
  UpgradeMenu2 = 2,
  Ornaments = 4,
  Worlds = 8,
  Generic1 = 32,
  Generic2 = 64,
  Generic3 = 128,
  Zones = 256
};
ENGINE_ENUMERATION(MenuLayout, UpgradeMenu1, UpgradeMenu2, Ornaments, Worlds, Generic1, Generic2,
                   Generic3, Zones);

#define GAME_SELECTOR(NODE, KIND, ENUMERATION)                                           \
  class NODE final : public Brumbold::Ui::UiDataStorageNodeSelector##KIND<ENUMERATION> { \
   public:                                                                               \
    ENGINE_BASES(NODE, Brumbold::Ui::UiDataStorageNodeSelector##KIND<ENUMERATION>);      \
  }

GAME_SELECTOR(UiDataStorageNodeSelectorIdleMenuState, Enumeration, MenuState);
GAME_SELECTOR(UiDataStorageNodeSelectorIdleOfflineState, Enumeration, OfflineState);
GAME_SELECTOR(UiDataStorageNodeSelectorIdleSpinType, Enumeration, MetaDataStorageIdleSpin::Type);
GAME_SELECTOR(UiDataStorageNodeSelectorIdleUnlock, Enumeration, UnlockState);
GAME_SELECTOR(UiDataStorageNodeSelectorIdleSettings, BitmaskEnumeration, SettingsLayout);
GAME_SELECTOR(UiDataStorageNodeSelectorIdleSocialMediaSettings, BitmaskEnumeration,
              SocialMediaSettingsLayout);
GAME_SELECTOR(UiDataStorageNodeSelectorIdleMenu, BitmaskEnumeration, MenuLayout);

#undef GAME_SELECTOR

}  // namespace Game
