/*
 * Fills the role of a score service where Facebook is the platform, so that code written against
 * engine::ScoreService still compiles. Each override passes straight to one private function that
 * throws, and the class has no state. Callers have to expect the exception, because no callback is
 * ever called, not even with a failure.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/accounts/score_service.h"

namespace Brumbold {

// A placeholder for code that requires a games service, which stores scores and achievements. All
// methods throw NotImplementedError, because Facebook has no such service.
class FacebookEngineDerivedSocialPlatform final : public engine::ScoreService {
 public:
  // Needs no return statement, although it returns a reference, because ThrowNotSupported never
  // returns.
  engine::ScoreLocalUser& GetLocalUser() override { ThrowNotSupported(); }
  void Authenticate(engine::ScoreLocalUser&, std::function<void(bool)>) override {
    ThrowNotSupported();
  }
  void LoadFriends(engine::ScoreLocalUser&, std::function<void(bool)>) override {
    ThrowNotSupported();
  }
  void LoadUsers(const std::vector<std::string>&,
                 ItemsCallback<engine::ScoreUserProfile>) override {
    ThrowNotSupported();
  }

  std::shared_ptr<engine::Achievement> CreateAchievement() override { ThrowNotSupported(); }
  void LoadAchievementDescriptions(ItemsCallback<engine::AchievementDescription>) override {
    ThrowNotSupported();
  }
  void LoadAchievements(ItemsCallback<engine::Achievement>) override { ThrowNotSupported(); }
  void ReportProgress(const std::string&, double, std::function<void(bool)>) override {
    ThrowNotSupported();
  }
  void ShowAchievements() override { ThrowNotSupported(); }

  std::shared_ptr<engine::Leaderboard> CreateLeaderboard() override { ThrowNotSupported(); }
  bool IsLoading(const engine::Leaderboard&) const override { ThrowNotSupported(); }
  void LoadScores(engine::Leaderboard&, std::function<void(bool)>) override { ThrowNotSupported(); }
  void LoadScores(const std::string&, ItemsCallback<engine::Score>) override {
    ThrowNotSupported();
  }
  void ReportScore(std::int64_t, const std::string&, std::function<void(bool)>) override {
    ThrowNotSupported();
  }
  void ShowLeaderboards() override { ThrowNotSupported(); }

 private:
  // Being static, it can also be called from the const method IsLoading. The noreturn attribute
  // tells the compiler that control doesn't come back, which avoids warnings about missing return
  // values.
  [[noreturn]] static void ThrowNotSupported();
};

}  // namespace Brumbold
