/*
 * Implements a platform by forwarding its operations to an engine score service.
 * InitialiseSocialPlatform obtains that service and must come first, because the other platform
 * methods dereference it. Users are translated on the way: signing in unwraps the framework's
 * local user to reach the service's own, while loaded users are wrapped by the subclass. The local
 * user talks to its engine counterpart directly and caches the converted friends.
 */
#include "framework/utilities/social/social_score_platform.h"

#include <utility>

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"

namespace Brumbold {

void SocialScorePlatform::InitialiseSocialPlatform() {
  engineDerivedSocialPlatform_ = GetInstanceOfEngineDerivedSocialPlatform();
}

void SocialScorePlatform::Authenticate(IBrumboldLocalUser& user,
                                       std::function<void(bool)> callback) {
  // A local user of another platform class, such as FacebookLocalUser, gives nullptr here. The
  // exception is then the only answer, because the callback hasn't been passed on.
  auto* const scoreUser = dynamic_cast<BrumboldScorePlatformLocalUser*>(&user);
  if (scoreUser == nullptr) {
    throw engine::InvalidCastError("The user does not belong to a score platform.");
  }
  engineDerivedSocialPlatform_->Authenticate(*scoreUser->GetEngineDerivedLocalUser(),
                                             std::move(callback));
}

// This doesn't fill the list that the local user's GetFriends returns. Only
// BrumboldScorePlatformLocalUser::LoadFriends does that, so call it on the user when the list is
// needed afterwards.
void SocialScorePlatform::LoadFriends(IBrumboldLocalUser& /*user*/,
                                      std::function<void(bool)> callback) {
  engineDerivedSocialPlatform_->LoadFriends(engineDerivedSocialPlatform_->GetLocalUser(),
                                            std::move(callback));
}

void SocialScorePlatform::LoadUsers(const std::vector<std::string>& userIds,
                                    ItemsCallback<IBrumboldUserProfile> callback) {
  // The weak pointer means that a pending request doesn't keep the platform alive. If the platform
  // is gone when the users arrive, the callback isn't called at all.
  engineDerivedSocialPlatform_->LoadUsers(
      userIds, [platform = std::weak_ptr(shared_from_this()),
                callback = std::move(callback)](const engine::ScoreUserProfiles& users) {
        if (const auto lockedPlatform = platform.lock()) {
          // The cast can't fail, because the pointer was made from this same object.
          // CastLoadedUsers is then responsible for calling the callback.
          static_cast<SocialScorePlatform&>(*lockedPlatform).CastLoadedUsers(users, callback);
        }
      });
}

// Achievements, leaderboards and scores need no conversion in either direction, because the
// ISocial names are aliases of the engine's own types. Only user profiles have to be wrapped.
std::shared_ptr<ISocialAchievement> SocialScorePlatform::CreateAchievement() {
  return engineDerivedSocialPlatform_->CreateAchievement();
}

std::shared_ptr<ISocialLeaderboard> SocialScorePlatform::CreateLeaderboard() {
  return engineDerivedSocialPlatform_->CreateLeaderboard();
}

bool SocialScorePlatform::GetLoading(const ISocialLeaderboard& leaderboard) const {
  return engineDerivedSocialPlatform_->IsLoading(leaderboard);
}

void SocialScorePlatform::LoadAchievementDescriptions(
    ItemsCallback<ISocialAchievementDescription> callback) {
  engineDerivedSocialPlatform_->LoadAchievementDescriptions(std::move(callback));
}

void SocialScorePlatform::LoadAchievements(ItemsCallback<ISocialAchievement> callback) {
  engineDerivedSocialPlatform_->LoadAchievements(std::move(callback));
}

void SocialScorePlatform::LoadScores(ISocialLeaderboard& leaderboard,
                                     std::function<void(bool)> callback) {
  engineDerivedSocialPlatform_->LoadScores(leaderboard, std::move(callback));
}

void SocialScorePlatform::LoadScores(const std::string& leaderboardId,
                                     ItemsCallback<ISocialScore> callback) {
  engineDerivedSocialPlatform_->LoadScores(leaderboardId, std::move(callback));
}

void SocialScorePlatform::ReportProgress(const std::string& achievementId, double progress,
                                         std::function<void(bool)> callback) {
  engineDerivedSocialPlatform_->ReportProgress(achievementId, progress, std::move(callback));
}

void SocialScorePlatform::ReportScore(std::int64_t score, const std::string& board,
                                      std::function<void(bool)> callback) {
  engineDerivedSocialPlatform_->ReportScore(score, board, std::move(callback));
}

void SocialScorePlatform::ShowAchievementsUi() {
  engineDerivedSocialPlatform_->ShowAchievements();
}

void SocialScorePlatform::ShowLeaderboardUi() {
  engineDerivedSocialPlatform_->ShowLeaderboards();
}

// Creates a leaderboard just for this query, loads it, and reads the local user's score from it.
// An answer leads to one of the two callbacks at most.
void SocialScorePlatform::QueryPlayerHighScore(
    const std::string& board, std::function<void(const std::shared_ptr<ISocialScore>&)> onGetScore,
    std::function<void()> onFailed) {
  const std::shared_ptr<ISocialLeaderboard> leaderboard = CreateLeaderboard();
  // The board must be chosen before LoadScores, so that the request is for its scores.
  leaderboard->SetId(board);
  // The leaderboard and its callback keep each other alive while the scores load. To avoid a memory
  // leak, the leaderboard must release the callback after calling it.
  leaderboard->LoadScores([leaderboard, onGetScore = std::move(onGetScore),
                           onFailed = std::move(onFailed)](bool success) {
    if (success && onGetScore) {
      onGetScore(leaderboard->GetLocalUserScore());
    } else if (!success && onFailed) {
      // `success` is tested again because a successful load with an empty `onGetScore` also
      // reaches the else branch. Without the test, it would be reported as a failure.
      onFailed();
    }
  });
}

void BrumboldScorePlatformLocalUser::Authenticate(std::function<void(bool)> callback) {
  engineDerivedLocalUser_->Authenticate(std::move(callback));
}

void BrumboldScorePlatformLocalUser::Authenticate(
    std::function<void(bool, const std::string& errorText)> callback) {
  // Adapts the callback to the service's one-argument form. The empty text is a temporary that
  // lives only until the callback returns, so a callback that wants to keep it must copy it.
  engineDerivedLocalUser_->Authenticate(
      [callback = std::move(callback)](bool success) { callback(success, {}); });
}

void BrumboldScorePlatformLocalUser::LoadFriends(std::function<void(bool)> callback) {
  // Capture `platform`, because it keeps this user alive.
  engineDerivedLocalUser_->LoadFriends(
      [this, platform = GetSocialPlatform(), callback = std::move(callback)](bool success) {
        // A failed load leaves the previous list in place. Until a load succeeds, the optional has
        // no value, which differs from a loaded list with no friends in it.
        if (success) {
          cachedFriends_ = CastAndGetFriends(engineDerivedLocalUser_->GetFriends());
        }
        // Called after the list is stored, so the callback can read the new friends through
        // GetFriends. SocialManager::LoadAllFriends relies on this order.
        callback(success);
      });
}

}  // namespace Brumbold
