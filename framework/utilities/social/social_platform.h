#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/accounts/score_service.h"
#include "engine/base/ref.h"
#include "engine/pictures/texture.h"
#include "engine/type/type.h"

namespace Brumbold {

class SocialPlatform;

using ISocialAchievement = engine::Achievement;
using ISocialAchievementDescription = engine::AchievementDescription;
using ISocialLeaderboard = engine::Leaderboard;
using ISocialScore = engine::Score;
using engine::UserState;

// A user of a social platform. Main thread only.
class IBrumboldUserProfile {
 public:
  virtual ~IBrumboldUserProfile() = default;

  virtual const std::string& GetId() const = 0;
  virtual const std::string& GetUserName() const = 0;
  virtual bool IsFriend() const = 0;
  virtual UserState GetState() const = 0;
  // Empty until the image has been fetched.
  virtual engine::Ref<engine::Texture> GetImage() const = 0;

  // Returns nullptr if the platform has been destroyed.
  virtual std::shared_ptr<SocialPlatform> GetSocialPlatform() const = 0;
  virtual void Invite() = 0;
};

// The player. Callbacks receive whether the request succeeded.
class IBrumboldLocalUser : public virtual IBrumboldUserProfile {
 public:
  using Friends = std::vector<std::shared_ptr<IBrumboldUserProfile>>;

  virtual bool IsAuthenticated() const = 0;
  virtual bool IsUnderage() const = 0;
  virtual void Authenticate(std::function<void(bool)> callback) = 0;
  virtual void Authenticate(std::function<void(bool, const std::string& errorText)> callback) = 0;

  virtual void LoadFriends(std::function<void(bool)> callback) = 0;
  // The friends that were loaded last. Empty before the first load.
  virtual const std::optional<Friends>& GetFriends() const = 0;
};

class BrumboldUserProfile : public virtual IBrumboldUserProfile {
 public:
  explicit BrumboldUserProfile(const std::shared_ptr<SocialPlatform>& socialPlatform)
      : cachedSocialPlatform_(socialPlatform) {}

  std::shared_ptr<SocialPlatform> GetSocialPlatform() const override {
    return cachedSocialPlatform_.lock();
  }

  virtual bool HasImage() const = 0;
  virtual void FetchImage(std::function<void(bool)> complete) = 0;

 private:
  std::weak_ptr<SocialPlatform> cachedSocialPlatform_;
};

// A social network or games service. The social manager creates and initialises one object of each
// registered subclass.
class SocialPlatform : public std::enable_shared_from_this<SocialPlatform> {
 public:
  static void Describe(engine::TypeBuilder<SocialPlatform>& type);

  virtual ~SocialPlatform() = default;

  // Creates the local user, without signing them in.
  virtual void InitialiseSocialPlatform() = 0;
  // Returns nullptr before InitialiseSocialPlatform.
  virtual IBrumboldLocalUser* GetLocalUser() const = 0;

  virtual bool HasScoreImplementation() const = 0;
  virtual bool CanPubliclyPost() const = 0;

  virtual void Authenticate(IBrumboldLocalUser& user, std::function<void(bool)> callback) = 0;
  // The functions from here to ShowLeaderboardUi throw NotSupportedError unless a subclass
  // overrides them.
  virtual std::shared_ptr<ISocialAchievement> CreateAchievement();
  virtual std::shared_ptr<ISocialLeaderboard> CreateLeaderboard();
  virtual bool GetLoading(const ISocialLeaderboard& leaderboard) const;

  template <typename Item>
  using ItemsCallback = std::function<void(const std::vector<std::shared_ptr<Item>>&)>;

  virtual void LoadAchievementDescriptions(ItemsCallback<ISocialAchievementDescription> callback);
  virtual void LoadAchievements(ItemsCallback<ISocialAchievement> callback);
  virtual void LoadFriends(IBrumboldLocalUser& user, std::function<void(bool)> callback) = 0;
  virtual void LoadScores(ISocialLeaderboard& leaderboard, std::function<void(bool)> callback);
  virtual void LoadScores(const std::string& leaderboardId, ItemsCallback<ISocialScore> callback);
  virtual void LoadUsers(const std::vector<std::string>& userIds,
                         ItemsCallback<IBrumboldUserProfile> callback);
  virtual void ReportProgress(const std::string& achievementId, double progress,
                              std::function<void(bool)> callback);
  virtual void ReportScore(std::int64_t score, const std::string& board,
                           std::function<void(bool)> callback);
  virtual void ShowAchievementsUi();
  virtual void ShowLeaderboardUi();

  // Receive the player's privacy choices, even if nobody is signed in.
  virtual void UpdateGdpr(bool allowTracking) = 0;
  virtual void UpdateCcpa(bool doNotSell) = 0;
};

}  // namespace Brumbold
