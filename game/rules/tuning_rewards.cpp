/*
 * Describes the rows of the daily wheel and of rewarded videos to the type system, and converts
 * the text that links one video to the next.
 */
#include "game/rules/tuning_rewards.h"

#include <optional>

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"

namespace Game {

void MetaDataStorageIdleSpin::Describe(engine::TypeBuilder<MetaDataStorageIdleSpin>& type) {
  using Row = MetaDataStorageIdleSpin;
  type.Base<MetaDataStorageNodeIdle>();
  ENGINE_MEMBERS(Row, type, value, probability, icon, backgroundColour, rewardPrefab,
                 rewardMultipliedPrefab);
}
ENGINE_REGISTER_TYPE(MetaDataStorageIdleSpin);

void MetaDataStorageRewardedVideo::Describe(
    engine::TypeBuilder<MetaDataStorageRewardedVideo>& type) {
  using Row = MetaDataStorageRewardedVideo;
  type.Base<MetaDataStorageNodeIdle>();
  ENGINE_MEMBERS(Row, type, offerDuration, duration1, duration2, lockout, multiplier, chainTrigger,
                 allowStack);
}
ENGINE_REGISTER_TYPE(MetaDataStorageRewardedVideo);

MetaDataStorageRewardedVideo::Type MetaDataStorageRewardedVideo::GetChainTrigger() const {
  // Must come before the parsing, because an empty text is allowed here while an unknown name is
  // an error.
  if (chainTrigger.empty()) {
    return Type::Undefined;
  }
  const std::optional<Type> trigger = engine::ParseEnumeration<Type>(chainTrigger);
  if (!trigger) {
    // The text is only checked when this method is called, so a misspelt name in the data goes
    // unnoticed until then.
    throw engine::ArgumentError("No type of rewarded video is called " + chainTrigger + ".");
  }
  return *trigger;
}

}  // namespace Game
