#pragma once

#include "engine/type/enumeration.h"

// Why an advert is shown, why no advert can be shown, and how an attempt to show an advert ended.
// Don't rename these enumerators, because their names are sent to analytics.
namespace Template {

enum class AdvertUnavailableReason {
  None = 0,
  Purchased = 1,
  Experiment = 2,
  Unsupported = 3,
  Unavailable = 4
};
ENGINE_ENUMERATION(AdvertUnavailableReason, None, Purchased, Experiment, Unsupported, Unavailable);

enum class AdvertServedStatus { Default = 0, Cancelled = 1, Error = 2 };
ENGINE_ENUMERATION(AdvertServedStatus, Default, Cancelled, Error);

enum class AdvertServedReason {
  StartGame = 0,
  Continue = 1,
  Skip = 2,
  ExtraLife = 3,
  Unpaused = 4,
  StopGame = 5,
  Bonus = 6,
  Store = 7,
  NextTurn = 8,
  Upgrade = 9,
  LifeLost = 10,
  RecoverLife = 11,
  Boost = 12,
  Fever = 13,
  CloseMenu = 14,
  Opportunity = 15,
  LevelUp = 16,
  Offline = 17,
  Ornament = 18,
  Skin = 19,
  Collect = 20,
  Campaign = 21,
  Spin = 22,
  Choice = 23,
  Reward = 24,
  Credit = 25
};
ENGINE_ENUMERATION(AdvertServedReason, StartGame, Continue, Skip, ExtraLife, Unpaused, StopGame,
                   Bonus, Store, NextTurn, Upgrade, LifeLost, RecoverLife, Boost, Fever, CloseMenu,
                   Opportunity, LevelUp, Offline, Ornament, Skin, Collect, Campaign, Spin, Choice,
                   Reward, Credit);

}  // namespace Template
