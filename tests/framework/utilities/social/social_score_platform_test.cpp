/*
 * Runs the score-based social platform against a fake score service, and then checks what the
 * sharing helper hands to the system's screens. The fake service signs in and loads high scores
 * within the call, but it holds back a friends request until the test calls Answer, so a test can
 * choose the result and the moment. Profiles from the service are wrapped by Cast, which ties them
 * to the platform. Platforms come from CreatePlatform, because they need an owner before they are
 * initialised.
 */
#include "framework/utilities/social/social_score_platform.h"

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/system_screens.h"
#include "framework/utilities/social/social_sharing_helper.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace SocialScorePlatformTests {

using engine::ScoreUserProfile;

class TestBoard final : public engine::Leaderboard {
 public:
  static constexpr std::int64_t highScore = 42;

  // A new board has no ID of its own, so this must be called before LoadScores, which reports
  // success for just one ID.
  void SetId(const std::string& id) override { id_ = id; }
  // Only a leaderboard with the ID "runs" exists.
  void LoadScores(std::function<void(bool)> callback) override { callback(id_ == "runs"); }
  // Builds a score even if loading has failed, so callers must go by the result that LoadScores
  // reported.
  std::shared_ptr<engine::Score> GetLocalUserScore() const override {
    return std::make_shared<engine::Score>(engine::Score{id_, "me", highScore});
  }

 private:
  std::string id_;
};

class TestServiceUser final : public engine::ScoreLocalUser {
 public:
  bool IsAuthenticated() const override { return authenticated; }
  bool IsUnderage() const override { return false; }
  void Authenticate(std::function<void(bool)> callback) override {
    // Set before the callback runs, so that the callback already sees a user who is signed in.
    authenticated = true;
    callback(true);
  }
  // There is room for one request. A second one before Answer replaces the first, whose callback
  // is then never called.
  void LoadFriends(std::function<void(bool)> callback) override { waiting = std::move(callback); }
  const engine::ScoreUserProfiles& GetFriends() const override { return friends; }
  // Answers the last LoadFriends.
  void Answer(bool success) {
    // The field is cleared before the call, so a callback that starts another LoadFriends keeps
    // its new request. Without a waiting request the function is empty, and calling it throws
    // std::bad_function_call.
    const std::function<void(bool)> callback = waiting;
    waiting = nullptr;
    callback(success);
  }

  bool authenticated = false;
  std::function<void(bool)> waiting;
  // Filled from the start and unaffected by the result of a load, so the class under test must
  // look at that result before it takes over the list.
  engine::ScoreUserProfiles friends{
      std::make_shared<ScoreUserProfile>(ScoreUserProfile{.id = "7", .userName = "Ann"})};
};

class TestService final : public engine::ScoreService {
 public:
  engine::ScoreLocalUser& GetLocalUser() override { return *user; }
  void Authenticate(engine::ScoreLocalUser& given, std::function<void(bool)> callback) override {
    given.Authenticate(std::move(callback));
  }
  void LoadFriends(engine::ScoreLocalUser& given, std::function<void(bool)> callback) override {
    given.LoadFriends(std::move(callback));
  }
  // Ignores the requested IDs and answers with the account's friends.
  void LoadUsers(const std::vector<std::string>&,
                 ItemsCallback<ScoreUserProfile> callback) override {
    callback(user->friends);
  }
  std::shared_ptr<engine::Achievement> CreateAchievement() override { return {}; }
  // This and the other methods with empty bodies never call their callbacks, so a test can't wait
  // for their results.
  void LoadAchievementDescriptions(ItemsCallback<engine::AchievementDescription>) override {}
  void LoadAchievements(ItemsCallback<engine::Achievement>) override {}
  void ReportProgress(const std::string&, double, std::function<void(bool)>) override {}
  void ShowAchievements() override {}
  std::shared_ptr<engine::Leaderboard> CreateLeaderboard() override {
    // Each query gets its own board, so an ID set for one query can't leak into the next.
    return std::make_shared<TestBoard>();
  }
  bool IsLoading(const engine::Leaderboard&) const override { return false; }
  void LoadScores(engine::Leaderboard& board, std::function<void(bool)> callback) override {
    board.LoadScores(std::move(callback));
  }
  void LoadScores(const std::string&, ItemsCallback<engine::Score>) override {}
  void ReportScore(std::int64_t, const std::string&, std::function<void(bool)>) override {}
  void ShowLeaderboards() override {}

  // Shared, because the platform's user refers to the same account, and a test may keep it for
  // longer than the platform.
  std::shared_ptr<TestServiceUser> user = std::make_shared<TestServiceUser>();
};

class TestProfile final : public BrumboldScorePlatformUserProfile {
 public:
  using BrumboldScorePlatformUserProfile::BrumboldScorePlatformUserProfile;
  void Invite() override {}
  void FetchImage(std::function<void(bool)> complete) override { complete(false); }
};

// Keeps the order of the profiles, and gives each result the platform that its GetSocialPlatform
// is later compared with.
IBrumboldLocalUser::Friends Cast(const std::shared_ptr<SocialPlatform>& platform,
                                 const engine::ScoreUserProfiles& profiles) {
  IBrumboldLocalUser::Friends friends;
  for (const auto& profile : profiles) {
    friends.push_back(std::make_shared<TestProfile>(platform, profile));
  }
  return friends;
}

class TestUser final : public BrumboldScorePlatformLocalUser {
 public:
  using BrumboldScorePlatformLocalUser::BrumboldScorePlatformLocalUser;
  void Invite() override {}
  void FetchImage(std::function<void(bool)> complete) override { complete(false); }

 protected:
  // The base class hands over the service's profiles here, because the concrete profile class is
  // chosen by the subclass.
  Friends CastAndGetFriends(const engine::ScoreUserProfiles& profiles) override {
    return Cast(GetSocialPlatform(), profiles);
  }
};

// Never use TypeOf with this class. That would register it, and the social manager would create one
// in every other test.
class TestPlatform final : public SocialScorePlatform {
 public:
  void InitialiseSocialPlatform() override {
    SocialScorePlatform::InitialiseSocialPlatform();
    // The wrapped account is the one in the service, so a test can steer this user through
    // `service->user`.
    user = std::make_unique<TestUser>(shared_from_this(), service->user,
                                      std::make_shared<ScoreUserProfile>());
  }
  IBrumboldLocalUser* GetLocalUser() const override { return user.get(); }
  bool HasScoreImplementation() const override { return true; }
  bool CanPubliclyPost() const override { return false; }
  void UpdateGdpr(bool) override {}
  void UpdateCcpa(bool) override {}

  std::shared_ptr<TestService> service = std::make_shared<TestService>();
  std::unique_ptr<TestUser> user;

 protected:
  // Returns the instance that the tests can reach through the field, so both sides work on the
  // same account.
  std::shared_ptr<engine::ScoreService> GetInstanceOfEngineDerivedSocialPlatform() override {
    return service;
  }
  void CastLoadedUsers(const engine::ScoreUserProfiles& users,
                       const ItemsCallback<IBrumboldUserProfile>& callback) override {
    callback(Cast(shared_from_this(), users));
  }
};

// Initialises only after make_shared has finished, because shared_from_this() throws
// std::bad_weak_ptr while no shared_ptr owns the object.
std::shared_ptr<TestPlatform> CreatePlatform() {
  const auto platform = std::make_shared<TestPlatform>();
  platform->InitialiseSocialPlatform();
  return platform;
}

TEST(SocialScorePlatformTest, SignsIn) {
  const std::shared_ptr<TestPlatform> platform = CreatePlatform();
  IBrumboldLocalUser& user = *platform->GetLocalUser();
  bool hasSucceeded = false;
  platform->Authenticate(user, [&](bool success) { hasSucceeded = success; });
  EXPECT_TRUE(hasSucceeded);
  EXPECT_TRUE(user.IsAuthenticated());
}

TEST(SocialScorePlatformTest, KeepsTheFriendsWhenALoadFails) {
  const std::shared_ptr<TestPlatform> platform = CreatePlatform();
  IBrumboldLocalUser& user = *platform->GetLocalUser();
  std::vector<bool> results;
  // The failure comes second, because there must already be a list that it could wrongly remove.
  for (const bool success : {true, false}) {
    user.LoadFriends([&](bool result) { results.push_back(result); });
    // Must follow LoadFriends in each round, since it uses up the waiting callback.
    platform->service->user->Answer(success);
  }
  EXPECT_EQ(results, (std::vector<bool>{true, false}));
  ASSERT_TRUE(user.GetFriends());
  // The test service always sends this friend.
  EXPECT_EQ(user.GetFriends()->at(0)->GetUserName(), "Ann");
  EXPECT_EQ(user.GetFriends()->at(0)->GetSocialPlatform(), platform);
}

TEST(SocialScorePlatformTest, FriendsMayArriveAfterThePlatformIsReleased) {
  std::shared_ptr<TestPlatform> platform = CreatePlatform();
  // Keeps the account, and with it the waiting callback, alive once the platform is gone.
  const std::shared_ptr<TestServiceUser> account = platform->service->user;
  bool hasSucceeded = false;
  platform->GetLocalUser()->LoadFriends([&](bool success) { hasSucceeded = success; });
  // The request is still open here, and the test holds no other reference to the platform. The
  // late answer must still reach the caller.
  platform = nullptr;
  account->Answer(true);
  EXPECT_TRUE(hasSucceeded);
}

TEST(SocialScorePlatformTest, QueriesThePlayersHighScore) {
  const std::shared_ptr<TestPlatform> platform = CreatePlatform();
  std::int64_t highScore = 0;
  // The answer arrives within the call: the board gets the ID "runs", loads, and returns 42. The
  // variable starts at a different value, so a callback that is never called makes the check fail.
  platform->QueryPlayerHighScore("runs", [&](const auto& score) { highScore = score->value; });
  EXPECT_EQ(highScore, TestBoard::highScore);

  bool hasFailed = false;
  // The callback for a score is null, so this also shows that an unknown leaderboard doesn't lead
  // to a call of it.
  platform->QueryPlayerHighScore("unknown", nullptr, [&] { hasFailed = true; });
  EXPECT_TRUE(hasFailed);
  // Both callbacks are optional.
  platform->QueryPlayerHighScore("unknown", nullptr);
}

class SocialSharingTest : public tests::ApplicationFixture {};

TEST_F(SocialSharingTest, SharesFilesOnlyWithoutALink) {
  using namespace SocialSharingHelper;
  const std::string noChooserText;
  const std::string noLink;
  // This share has both a link and a file. The link wins, and the file is left out of the streams.
  Share("text", "subject", Chooser::Hide, noChooserText, "https://a.example", {"/a.png"});
  Share("text", "subject", Chooser::Hide, noChooserText, noLink, {"/a.png", "/b.png"});
  const auto shares = engine::GetService<engine::SystemScreens>().shares.Take();
  ASSERT_EQ(shares.size(), 2u);
  EXPECT_EQ(shares[0].streams, std::vector<std::string>{"https://a.example"});
  EXPECT_FALSE(shares[0].chooser);
  EXPECT_EQ(shares[1].streams, (std::vector<std::string>{"file:///a.png", "file:///b.png"}));
}

TEST_F(SocialSharingTest, LetsThePlayerChooseHowToShareAnImage) {
  SocialSharingHelper::ShareImage("text", "subject", Io::Path::SystemPath("/a b.png"));
  const auto shares = engine::GetService<engine::SystemScreens>().shares.Take();
  ASSERT_EQ(shares.size(), 1u);
  // The space stays as it is and is not encoded as %20.
  EXPECT_EQ(shares[0].streams, std::vector<std::string>{"file:///a b.png"});
  // ShareImage is given no text for the chooser, so this title comes from the helper itself.
  EXPECT_EQ(shares[0].chooserTitle, "Select app to share with");
}

}  // namespace SocialScorePlatformTests
}  // namespace Brumbold
