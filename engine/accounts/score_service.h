/*
 * Declares abstract classes for a player, a leaderboard and a score service, along with the plain
 * records they exchange. Loads and reports return nothing; their outcome arrives in a callback, as
 * a success flag or as a list of records. The service returns the local user by reference, but
 * hands out achievements and leaderboards as shared pointers, which the caller then co-owns.
 * CreateLeaderboard takes no id, so a new leaderboard gets one through SetId.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/ref.h"
#include "engine/pictures/texture.h"
#include "engine/type/enumeration.h"

// The interfaces of a games service with scores, leaderboards and achievements. The engine does not
// implement them. Main thread only; each callback runs once.
namespace engine {

// The macro below names the enumerators again, so a new state has to be added to both lists.
enum class UserState { Online = 0, OnlineAndAway = 1, OnlineAndBusy = 2, Offline = 3, Playing = 4 };
ENGINE_ENUMERATION(UserState, Online, OnlineAndAway, OnlineAndBusy, Offline, Playing);

struct ScoreUserProfile {
  std::string id;
  std::string userName;
  bool isFriend = false;
  UserState state = UserState::Offline;
  Ref<Texture> image;
};

using ScoreUserProfiles = std::vector<std::shared_ptr<ScoreUserProfile>>;

class ScoreLocalUser {
 public:
  virtual ~ScoreLocalUser() = default;

  virtual bool IsAuthenticated() const = 0;
  virtual bool IsUnderage() const = 0;
  virtual void Authenticate(std::function<void(bool)> callback) = 0;
  virtual void LoadFriends(std::function<void(bool)> callback) = 0;
  // Returns a reference, so an implementation has to store the list; it cannot build one for each
  // call.
  virtual const ScoreUserProfiles& GetFriends() const = 0;
};

struct Score {
  std::string leaderboardId;
  std::string userId;
  std::int64_t value = 0;
};

class Leaderboard {
 public:
  virtual ~Leaderboard() = default;

  virtual void SetId(const std::string& id) = 0;
  virtual void LoadScores(std::function<void(bool)> callback) = 0;
  // Nullptr if the player has no score on this leaderboard.
  virtual std::shared_ptr<Score> GetLocalUserScore() const = 0;
};

struct Achievement {
  std::string id;
  double percentCompleted = 0;
};

struct AchievementDescription {
  std::string id;
  std::string title;
  std::string description;
};

class ScoreService {
 public:
  // The list is only lent to the callback, which can copy the shared pointers it wants to keep.
  // There is no success flag, so an empty list does not tell whether the load failed.
  template <typename Item>
  using ItemsCallback = std::function<void(const std::vector<std::shared_ptr<Item>>&)>;

  virtual ~ScoreService() = default;

  virtual ScoreLocalUser& GetLocalUser() = 0;
  virtual void Authenticate(ScoreLocalUser& user, std::function<void(bool)> callback) = 0;
  virtual void LoadFriends(ScoreLocalUser& user, std::function<void(bool)> callback) = 0;
  virtual void LoadUsers(const std::vector<std::string>& userIds,
                         ItemsCallback<ScoreUserProfile> callback) = 0;

  virtual std::shared_ptr<Achievement> CreateAchievement() = 0;
  virtual void LoadAchievementDescriptions(ItemsCallback<AchievementDescription> callback) = 0;
  virtual void LoadAchievements(ItemsCallback<Achievement> callback) = 0;
  virtual void ReportProgress(const std::string& achievementId, double progress,
                              std::function<void(bool)> callback) = 0;
  virtual void ShowAchievements() = 0;

  virtual std::shared_ptr<Leaderboard> CreateLeaderboard() = 0;
  virtual bool IsLoading(const Leaderboard& leaderboard) const = 0;
  // Reports only success, whereas the overload below passes on the scores themselves.
  virtual void LoadScores(Leaderboard& leaderboard, std::function<void(bool)> callback) = 0;
  virtual void LoadScores(const std::string& leaderboardId, ItemsCallback<Score> callback) = 0;
  // Takes the value before the id, the other way round from ReportProgress.
  virtual void ReportScore(std::int64_t score, const std::string& leaderboardId,
                           std::function<void(bool)> callback) = 0;
  virtual void ShowLeaderboards() = 0;
};

}  // namespace engine
