#include "game/idle/social_prompts.h"

#include <string_view>

#include "framework/persistence/save/save_game_manager.h"
#include "game/economy/saved_values.h"

namespace Game {

namespace {

constexpr std::string_view hasBeenOfflineKey = "IdleGameManager_HasBeenOffline";
constexpr std::string_view seenJoinDiscordKey = "IdleGameManager_SeenJoinDiscord";
constexpr std::string_view reviewLastSeenDayKey = "IdleGameManager_ReviewLastSeenDay";

}  // namespace

void SocialPrompts::AskAfterPurchase(IMainScreen* screen) {
  const int days = sessions_.GetCurrentDay() - sessions_.GetFirstLaunchDay();
  if (!HasSeenJoinDiscord() && HasBeenOffline() && days > 0) {
    AskToJoin(screen);
  } else if (days > 1) {
    AskForReview(screen);
  }
}

void SocialPrompts::ShowSocialDialog(IMainScreen* screen) {
  if (HasSeenJoinDiscord() || !HasBeenOffline()) {
    AskForReview(screen);
  } else {
    AskToJoin(screen);
  }
}

void SocialPrompts::AskToJoin(IMainScreen* screen) {
  if (screen != nullptr && screen->ShowJoinDiscord()) {
    SetSeenJoinDiscord(true);
  }
}

void SocialPrompts::AskForReview(IMainScreen* screen) {
  const int today = sessions_.GetCurrentDay();
  if (screen != nullptr && GetReviewLastSeenDay() != today && screen->ShowReview()) {
    SetReviewLastSeenDay(today);
  }
}

bool SocialPrompts::HasBeenOffline() const {
  return ReadSavedBoolean(promptHost_.GetSaveGameManager(), hasBeenOfflineKey, false);
}

void SocialPrompts::SetHasBeenOffline(bool hasBeenOffline) {
  promptHost_.GetSaveGameManager().SetBoolean(hasBeenOfflineKey, hasBeenOffline);
}

bool SocialPrompts::HasSeenJoinDiscord() const {
  return ReadSavedBoolean(promptHost_.GetSaveGameManager(), seenJoinDiscordKey, false);
}

void SocialPrompts::SetSeenJoinDiscord(bool seen) {
  promptHost_.GetSaveGameManager().SetBoolean(seenJoinDiscordKey, seen);
}

int SocialPrompts::GetReviewLastSeenDay() const {
  return ReadSavedInt(promptHost_.GetSaveGameManager(), reviewLastSeenDayKey,
                      sessions_.GetFirstLaunchDay(), 0, highestSavedCount);
}

void SocialPrompts::SetReviewLastSeenDay(int day) {
  promptHost_.GetSaveGameManager().SetInt(reviewLastSeenDayKey, day);
}

}  // namespace Game
