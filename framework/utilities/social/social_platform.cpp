/*
 * Supplies the default behaviour of the optional platform operations, which is to throw
 * NotSupportedError through one shared helper. A subclass has to implement only the pure virtual
 * functions, and overrides these where its service offers the feature. Callbacks passed to the
 * defaults are never called, so the caller learns of the missing feature from the exception alone.
 */
#include "framework/utilities/social/social_platform.h"

#include "engine/base/errors.h"

namespace Brumbold {

namespace {

// [[noreturn]] lets the functions below that have a return type end with this call, without a
// return statement.
[[noreturn]] void ThrowNotSupported() {
  throw engine::NotSupportedError("The social platform does not support this.");
}

}  // namespace

void SocialPlatform::Describe(engine::TypeBuilder<SocialPlatform>&) {
}

std::shared_ptr<ISocialAchievement> SocialPlatform::CreateAchievement() {
  ThrowNotSupported();
}

std::shared_ptr<ISocialLeaderboard> SocialPlatform::CreateLeaderboard() {
  ThrowNotSupported();
}

// Throws like the rest, instead of answering false.
bool SocialPlatform::GetLoading(const ISocialLeaderboard&) const {
  ThrowNotSupported();
}

void SocialPlatform::LoadAchievementDescriptions(ItemsCallback<ISocialAchievementDescription>) {
  ThrowNotSupported();
}

void SocialPlatform::LoadAchievements(ItemsCallback<ISocialAchievement>) {
  ThrowNotSupported();
}

void SocialPlatform::LoadScores(ISocialLeaderboard&, std::function<void(bool)>) {
  ThrowNotSupported();
}

void SocialPlatform::LoadScores(const std::string&, ItemsCallback<ISocialScore>) {
  ThrowNotSupported();
}

void SocialPlatform::LoadUsers(const std::vector<std::string>&,
                               ItemsCallback<IBrumboldUserProfile>) {
  ThrowNotSupported();
}

void SocialPlatform::ReportProgress(const std::string&, double, std::function<void(bool)>) {
  ThrowNotSupported();
}

void SocialPlatform::ReportScore(std::int64_t, const std::string&, std::function<void(bool)>) {
  ThrowNotSupported();
}

void SocialPlatform::ShowAchievementsUi() {
  ThrowNotSupported();
}

void SocialPlatform::ShowLeaderboardUi() {
  ThrowNotSupported();
}

}  // namespace Brumbold
