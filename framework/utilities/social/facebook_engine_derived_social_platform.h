#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/accounts/score_service.h"

namespace Brumbold {

// A placeholder where the engine needs a games service. Facebook has none, so all methods throw
// NotImplementedError.
class FacebookEngineDerivedSocialPlatform final : public engine::ScoreService {
 public:
  engine::ScoreLocalUser& GetLocalUser() override { Refuse(); }
  void Authenticate(engine::ScoreLocalUser&, std::function<void(bool)>) override { Refuse(); }
  void LoadFriends(engine::ScoreLocalUser&, std::function<void(bool)>) override { Refuse(); }
  void LoadUsers(const std::vector<std::string>&,
                 ItemsCallback<engine::ScoreUserProfile>) override {
    Refuse();
  }

  std::shared_ptr<engine::Achievement> CreateAchievement() override { Refuse(); }
  void LoadAchievementDescriptions(ItemsCallback<engine::AchievementDescription>) override {
    Refuse();
  }
  void LoadAchievements(ItemsCallback<engine::Achievement>) override { Refuse(); }
  void ReportProgress(const std::string&, double, std::function<void(bool)>) override { Refuse(); }
  void ShowAchievements() override { Refuse(); }

  std::shared_ptr<engine::Leaderboard> CreateLeaderboard() override { Refuse(); }
  bool IsLoading(const engine::Leaderboard&) const override { Refuse(); }
  void LoadScores(engine::Leaderboard&, std::function<void(bool)>) override { Refuse(); }
  void LoadScores(const std::string&, ItemsCallback<engine::Score>) override { Refuse(); }
  void ReportScore(std::int64_t, const std::string&, std::function<void(bool)>) override {
    Refuse();
  }
  void ShowLeaderboards() override { Refuse(); }

 private:
  [[noreturn]] static void Refuse();
};

}  // namespace Brumbold
