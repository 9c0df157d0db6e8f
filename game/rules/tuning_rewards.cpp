#include "game/rules/tuning_rewards.h"

#include <optional>

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"

namespace Game {

void MetaDataStorageIdleSpin::Describe(engine::TypeBuilder<MetaDataStorageIdleSpin>& type) {
  using Row = MetaDataStorageIdleSpin;
  type.Base<MetaDataStorageNodeIdle>();
  type.Member("type", &Row::type);
  type.Member("value", &Row::value);
  type.Member("probability", &Row::probability);
  type.Member("icon", &Row::icon);
  type.Member("backgroundColour", &Row::backgroundColour);
  type.Member("rewardPrefab", &Row::rewardPrefab);
  type.Member("rewardMultipliedPrefab", &Row::rewardMultipliedPrefab);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleSpin);

void MetaDataStorageRewardedVideo::Describe(
    engine::TypeBuilder<MetaDataStorageRewardedVideo>& type) {
  using Row = MetaDataStorageRewardedVideo;
  type.Base<MetaDataStorageNodeIdle>();
  type.Member("type", &Row::type);
  type.Member("offerDuration", &Row::offerDuration);
  type.Member("duration1", &Row::duration1);
  type.Member("duration2", &Row::duration2);
  type.Member("lockout", &Row::lockout);
  type.Member("multiplier", &Row::multiplier);
  type.Member("chainTrigger", &Row::chainTrigger);
  type.Member("allowStack", &Row::allowStack);
}
ENGINE_REGISTER_TYPE(MetaDataStorageRewardedVideo);

MetaDataStorageRewardedVideo::Type MetaDataStorageRewardedVideo::GetChainTrigger() const {
  if (chainTrigger.empty()) {
    return Type::Undefined;
  }
  const std::optional<Type> trigger = engine::ParseEnumeration<Type>(chainTrigger);
  if (!trigger) {
    throw engine::ArgumentError("No type of rewarded video is called " + chainTrigger + ".");
  }
  return *trigger;
}

}  // namespace Game
