/*
 * Chooses between an invitation to join and a request for a review, and remembers in the saved
 * game what was shown. The invitation comes first, and a review is considered only when the
 * invitation isn't allowed. An attempt is recorded only if the screen reports that it showed the
 * popup, so a failed one can be repeated later.
 */
#include "game/idle/social_prompts.h"

#include <string_view>

#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/economy_host.h"
#include "game/idle/main_screen.h"
#include "game/idle/sessions.h"

namespace Game {

namespace {

constexpr std::string_view hasBeenOfflineKey = "IdleGameManager_HasBeenOffline";
constexpr std::string_view seenJoinDiscordKey = "IdleGameManager_SeenJoinDiscord";
constexpr std::string_view reviewLastSeenDayKey = "IdleGameManager_ReviewLastSeenDay";

}  // namespace

void SocialPrompts::AskAfterPurchase(IMainScreen* screen) {
  // Don't bother new players. They are asked to join on the second day at the earliest, and for a
  // review on the third.
  const int daysSinceFirstLaunch = sessions_.GetCurrentDay() - sessions_.GetFirstLaunchDay();
  // With a first launch on day 100, day 101 allows only the invitation. From day 102, a review is
  // possible too, but not in the same call as an invitation, even if that fails to show.
  if (daysSinceFirstLaunch >= 1 && MayAskToJoin(screen)) {
    AskToJoin(screen);
  } else if (daysSinceFirstLaunch >= 2) {
    AskForReview(screen);
  }
}

void SocialPrompts::ShowSocialDialog(IMainScreen* screen) {
  if (MayAskToJoin(screen)) {
    AskToJoin(screen);
  } else {
    AskForReview(screen);
  }
}

// Also guards AskToJoin, which uses the screen without a null check, so call this first.
bool SocialPrompts::MayAskToJoin(const IMainScreen* screen) const {
  return screen != nullptr && screen->HasDiscord() && !HasSeenJoinDiscord() && HasBeenOffline();
}

void SocialPrompts::AskToJoin(IMainScreen* screen) {
  if (screen->ShowJoinDiscord()) {
    SetSeenJoinDiscord(true);
  }
}

void SocialPrompts::AskForReview(IMainScreen* screen) {
  const int today = sessions_.GetCurrentDay();
  // ShowReview must stay last, because it opens the popup and the other conditions decide whether
  // it may.
  if (screen != nullptr && GetReviewLastSeenDay() != today && screen->ShowReview()) {
    SetReviewLastSeenDay(today);
  }
}

bool SocialPrompts::HasBeenOffline() const {
  return ReadSavedBoolean(host_.GetSaveGameManager(), hasBeenOfflineKey, false);
}

void SocialPrompts::SetHasBeenOffline(bool hasBeenOffline) {
  host_.GetSaveGameManager().SetBoolean(hasBeenOfflineKey, hasBeenOffline);
}

bool SocialPrompts::HasSeenJoinDiscord() const {
  return ReadSavedBoolean(host_.GetSaveGameManager(), seenJoinDiscordKey, false);
}

void SocialPrompts::SetSeenJoinDiscord(bool seen) {
  host_.GetSaveGameManager().SetBoolean(seenJoinDiscordKey, seen);
}

// Falls back to the first launch day, so AskForReview treats that day as already used, even when
// called from ShowSocialDialog.
int SocialPrompts::GetReviewLastSeenDay() const {
  return ReadSavedInt(host_.GetSaveGameManager(), reviewLastSeenDayKey,
                      sessions_.GetFirstLaunchDay(), 0, Brumbold::maxSavedCount);
}

void SocialPrompts::SetReviewLastSeenDay(int day) {
  host_.GetSaveGameManager().SetInt(reviewLastSeenDayKey, day);
}

}  // namespace Game
