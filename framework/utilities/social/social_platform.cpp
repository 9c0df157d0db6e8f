#include "framework/utilities/social/social_platform.h"

#include "engine/base/errors.h"

namespace Brumbold {

namespace {

[[noreturn]] void Refuse() {
  throw engine::NotSupportedError("The social platform does not offer this.");
}

}  // namespace

void SocialPlatform::Describe(engine::TypeBuilder<SocialPlatform>&) {
}

std::shared_ptr<ISocialAchievement> SocialPlatform::CreateAchievement() {
  Refuse();
}

std::shared_ptr<ISocialLeaderboard> SocialPlatform::CreateLeaderboard() {
  Refuse();
}

bool SocialPlatform::GetLoading(const ISocialLeaderboard&) const {
  Refuse();
}

void SocialPlatform::LoadAchievementDescriptions(ItemsCallback<ISocialAchievementDescription>) {
  Refuse();
}

void SocialPlatform::LoadAchievements(ItemsCallback<ISocialAchievement>) {
  Refuse();
}

void SocialPlatform::LoadScores(ISocialLeaderboard&, std::function<void(bool)>) {
  Refuse();
}

void SocialPlatform::LoadScores(const std::string&, ItemsCallback<ISocialScore>) {
  Refuse();
}

void SocialPlatform::LoadUsers(const std::vector<std::string>&,
                               ItemsCallback<IBrumboldUserProfile>) {
  Refuse();
}

void SocialPlatform::ReportProgress(const std::string&, double, std::function<void(bool)>) {
  Refuse();
}

void SocialPlatform::ReportScore(std::int64_t, const std::string&, std::function<void(bool)>) {
  Refuse();
}

void SocialPlatform::ShowAchievementsUi() {
  Refuse();
}

void SocialPlatform::ShowLeaderboardUi() {
  Refuse();
}

}  // namespace Brumbold
