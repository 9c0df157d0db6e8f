#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/accounts/score_service.h"
#include "framework/utilities/social/social_platform.h"

namespace Brumbold {

// A platform that keeps scores, over a games service of the engine. A subclass names the service
// and turns the service's profiles into those of this system.
class SocialScorePlatform : public SocialPlatform {
 public:
  ENGINE_BASES(SocialScorePlatform, SocialPlatform);

  const std::shared_ptr<engine::ScoreService>& GetEngineDerivedSocialPlatform() const {
    return engineDerivedSocialPlatform_;
  }

  // A subclass creates its local user after this.
  void InitialiseSocialPlatform() override;

  // An invalid-cast error for a user of another kind of platform.
  void Authenticate(IBrumboldLocalUser& user, std::function<void(bool)> callback) override;
  // Those of the service's own local user, whoever is given.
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

  // The score is empty when the player has none on the board. Either action may be missing.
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

// Belongs to its platform.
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
  // The service gives no reason: the text is always empty.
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
