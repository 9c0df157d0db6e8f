#pragma once

#include <string>

#include "engine/maths/colour.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/scene_object.h"
#include "engine/type/enumeration.h"
#include "game/rules/tuning_storage.h"

namespace Game {

// A segment of the daily wheel.
class MetaDataStorageIdleSpin final : public MetaDataStorageNodeIdle {
 public:
  enum class Type {
    FreeSpin,
    Reward,
    HardCurrency,
    RecruitsCargo,
    ActivitySpeedup,
    ExpressCheckIn,
    DeploymentSpeedup
  };

  static void Describe(engine::TypeBuilder<MetaDataStorageIdleSpin>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return engine::GetEnumerationName(type) + " " + std::to_string(value);
  }

  Type type = Type::FreeSpin;
  int value = 0;
  // How likely the wheel stops here, compared with the other segments.
  int probability = 0;
  engine::Ref<engine::Sprite> icon;
  engine::Colour backgroundColour;
  engine::Ref<engine::SceneObject> rewardPrefab;
  engine::Ref<engine::SceneObject> rewardMultipliedPrefab;
};

ENGINE_ENUMERATION(MetaDataStorageIdleSpin::Type, FreeSpin, Reward, HardCurrency, RecruitsCargo,
                   ActivitySpeedup, ExpressCheckIn, DeploymentSpeedup);

// A boost or payment that the player gets for watching a video.
class MetaDataStorageRewardedVideo final : public MetaDataStorageNodeIdle {
 public:
  enum class Type {
    GoldReward,
    EarningsBoostStack,
    EarningsBoostVendors,
    EarningsBoostMatch,
    SkillPointBoost,
    Undefined
  };

  static void Describe(engine::TypeBuilder<MetaDataStorageRewardedVideo>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return engine::GetEnumerationName(type);
  }

  // Converts `chainTrigger` to a Type. Returns Undefined if it is empty. Throws ArgumentError if it
  // isn't the name of a type.
  Type GetChainTrigger() const;

  Type type = Type::GoldReward;
  // How long the video is offered. All times in this class are in seconds.
  int offerDuration = 0;
  // duration1 is how long the boost of one video lasts. More videos can extend the boost to at most
  // duration2, or without a limit if duration2 is 0.
  int duration1 = 0;
  int duration2 = 0;
  // The minimum time between two offers.
  int lockout = 0;
  float multiplier = 0;
  // The type of the video that must be offered next. If empty, any type may follow.
  std::string chainTrigger;
  // Whether another video may be offered while the boost is still active.
  bool allowStack = false;
  // Can be assigned to allowStack. Nothing uses this constant at the moment.
  static constexpr bool enableStack = true;
};

ENGINE_ENUMERATION(MetaDataStorageRewardedVideo::Type, GoldReward, EarningsBoostStack,
                   EarningsBoostVendors, EarningsBoostMatch, SkillPointBoost, Undefined);

}  // namespace Game
