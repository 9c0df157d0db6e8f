/*
 * Reads and writes rewards directly in the saved game, without keeping a copy in memory. Each type
 * of boost has its own key, and a missing key means that there is no reward.
 */
#include "game/idle/pending_rewards.h"

#include <algorithm>
#include <string>
#include <string_view>

#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/economy_host.h"

namespace Game {

namespace {

constexpr std::string_view extraSkillPointKey = "IdleGameManager_GiveExtraSkillPoint";

// The enumerator's name is part of the key, so renaming an enumerator would lose the time saved
// for it.
std::string GetBoostKey(RewardedVideoType type) {
  return "IdleGameManager_BoostTimeLeft_" + engine::GetEnumerationName(type);
}

}  // namespace

float PendingRewards::GetBoostTimeLeft(RewardedVideoType type) const {
  constexpr double longest = 86400;
  // Limits damaged or extreme values: a saved 100000 is read as 86400, and -5 as 0.
  return static_cast<float>(
      std::clamp(ReadSavedDouble(host_.GetSaveGameManager(), GetBoostKey(type), 0), 0.0, longest));
}

void PendingRewards::SetBoostTimeLeft(RewardedVideoType type, float seconds) {
  if (seconds > 0) {
    host_.GetSaveGameManager().SetDouble(GetBoostKey(type), static_cast<double>(seconds));
  } else {
    // GetBoostTimeLeft returns 0 for a missing key, so a boost that has ended needs no entry.
    host_.GetSaveGameManager().DeleteKey(GetBoostKey(type));
  }
}

bool PendingRewards::GetGiveExtraSkillPoint() const {
  return ReadSavedBoolean(host_.GetSaveGameManager(), extraSkillPointKey, false);
}

void PendingRewards::SetGiveExtraSkillPoint(bool give) {
  host_.GetSaveGameManager().SetBoolean(extraSkillPointKey, give);
  // Progress is saved at once only when the point is granted, not when it is cleared.
  if (give) {
    host_.SaveProgress();
  }
}

}  // namespace Game
