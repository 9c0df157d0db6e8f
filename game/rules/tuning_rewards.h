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
  // Against the other segments.
  int probability = 0;
  engine::Ref<engine::Sprite> icon;
  engine::Colour backgroundColour;
  engine::Ref<engine::SceneObject> rewardPrefab;
  engine::Ref<engine::SceneObject> rewardMultipliedPrefab;
};

ENGINE_ENUMERATION(MetaDataStorageIdleSpin::Type, FreeSpin, Reward, HardCurrency, RecruitsCargo,
                   ActivitySpeedup, ExpressCheckIn, DeploymentSpeedup);

// A boost that the player gets for watching a video.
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

  // Undefined without one; an argument error for a name that is no type.
  Type GetChainTrigger() const;

  Type type = Type::GoldReward;
  // How long the offer stays, in seconds like the next three.
  int offerDuration = 0;
  // What one video grants, and the longest that several can make of it; 0 sets no limit.
  int duration1 = 0;
  int duration2 = 0;
  // Between two offers.
  int lockout = 0;
  float multiplier = 0;
  // The type that must be offered next; empty when any may.
  std::string chainTrigger;
  // Another video may be offered while the effect lasts.
  bool allowStack = false;
  // The name of allowStack's yes, for code that sets it.
  static constexpr bool enableStack = true;
};

ENGINE_ENUMERATION(MetaDataStorageRewardedVideo::Type, GoldReward, EarningsBoostStack,
                   EarningsBoostVendors, EarningsBoostMatch, SkillPointBoost, Undefined);

}  // namespace Game
