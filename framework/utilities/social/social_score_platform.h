#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/accounts/score_service.h"
#include "framework/utilities/social/social_platform.h"

namespace Brumbold {

// A platform with scores, based on one of the engine's games services. Subclasses provide the
// service, and convert its user profiles.
class SocialScorePlatform : public SocialPlatform {
 public:
  ENGINE_BASES(SocialScorePlatform, SocialPlatform);

  const std::shared_ptr<engine::ScoreService>& GetEngineDerivedSocialPlatform() const {
    return engineDerivedSocialPlatform_;
  }

  // Subclasses call this first, then create their local user.
  void InitialiseSocialPlatform() override;

  // Throws InvalidCastError if the user belongs to another kind of platform.
  void Authenticate(IBrumboldLocalUser& user, std::function<void(bool)> callback) override;
  // Always loads the friends of the service's own local user, and ignores `user`.
  void LoadFriends(IBrumboldLocalUser& user, std::function<void(bool)> callback) override;
  void LoadUsers(const std::vector<std::string>& userIds,
                 ItemsCallback<IBrumboldUserProfile> callback) override;

  std::shared_ptr<ISocialAchievement> CreateAchievement() override;
  std::shared_ptr<ISocialLeaderboard> CreateLeaderboard() override;
  bool GetLoading(const ISocialLeaderboard& leaderboard) const override;
  void LoadAchievementDescriptions(ItemsCallback<ISocialAchievementDescription> callback) override;
  void LoadAchievements(ItemsCallback<ISocialAchievement> callback) override;
  void LoadScores(ISocialLeaderboard& leaderboard, std::function<void(bool)> callback) override;
  void LoadScores(const std::string& leaderboardId, ItemsCallback<ISocialScore> callback) override;
  void ReportProgress(const std::string& achievementId, double progress,
                      std::function<void(bool)> callback) override;
  void ReportScore(std::int64_t score, const std::string& board,
                   std::function<void(bool)> callback) override;
  void ShowAchievementsUi() override;
  void ShowLeaderboardUi() override;

  // `onGetScore` receives nullptr if the player has no score on the board. Both callbacks may be
  // empty.
  void QueryPlayerHighScore(const std::string& board,
                            std::function<void(const std::shared_ptr<ISocialScore>&)> onGetScore,
                            std::function<void()> onFailed = nullptr);

 protected:
  virtual std::shared_ptr<engine::ScoreService> GetInstanceOfEngineDerivedSocialPlatform() = 0;
  virtual void CastLoadedUsers(const engine::ScoreUserProfiles& loadedUsers,
                               const ItemsCallback<IBrumboldUserProfile>& callback) = 0;

 private:
  std::shared_ptr<engine::ScoreService> engineDerivedSocialPlatform_;
};

class BrumboldScorePlatformUserProfile : public BrumboldUserProfile {
 public:
  BrumboldScorePlatformUserProfile(const std::shared_ptr<SocialPlatform>& socialPlatform,
                                   std::shared_ptr<engine::ScoreUserProfile> profile)
      : BrumboldUserProfile(socialPlatform), engineDerivedUserProfile_(std::move(profile)) {}

  const std::shared_ptr<engine::ScoreUserProfile>& GetEngineDerivedUserProfile() const {
    return engineDerivedUserProfile_;
  }

  const std::string& GetId() const override { return engineDerivedUserProfile_->id; }
  const std::string& GetUserName() const override { return engineDerivedUserProfile_->userName; }
  bool IsFriend() const override { return engineDerivedUserProfile_->isFriend; }
  UserState GetState() const override { return engineDerivedUserProfile_->state; }
  engine::Ref<engine::Texture> GetImage() const override {
    return engineDerivedUserProfile_->image;
  }
  bool HasImage() const override { return static_cast<bool>(GetImage()); }

 private:
  std::shared_ptr<engine::ScoreUserProfile> engineDerivedUserProfile_;
};

// The player's account with a games service. The SocialPlatform owns this object.
class BrumboldScorePlatformLocalUser : public BrumboldScorePlatformUserProfile,
                                       public IBrumboldLocalUser {
 public:
  BrumboldScorePlatformLocalUser(const std::shared_ptr<SocialPlatform>& socialPlatform,
                                 std::shared_ptr<engine::ScoreLocalUser> localUser,
                                 std::shared_ptr<engine::ScoreUserProfile> profile)
      : BrumboldScorePlatformUserProfile(socialPlatform, std::move(profile)),
        engineDerivedLocalUser_(std::move(localUser)) {}

  const std::shared_ptr<engine::ScoreLocalUser>& GetEngineDerivedLocalUser() const {
    return engineDerivedLocalUser_;
  }

  bool IsAuthenticated() const override { return engineDerivedLocalUser_->IsAuthenticated(); }
  bool IsUnderage() const override { return engineDerivedLocalUser_->IsUnderage(); }
  void Authenticate(std::function<void(bool)> callback) override;
  // The error text is always empty, because the service gives no reason.
  void Authenticate(std::function<void(bool, const std::string& errorText)> callback) override;

  void LoadFriends(std::function<void(bool)> callback) override;
  const std::optional<Friends>& GetFriends() const override { return cachedFriends_; }

 protected:
  virtual Friends CastAndGetFriends(const engine::ScoreUserProfiles& commonUserProfiles) = 0;

 private:
  std::shared_ptr<engine::ScoreLocalUser> engineDerivedLocalUser_;
  std::optional<Friends> cachedFriends_;
};

}  // namespace Brumbold
