/*
 * Runs the social manager against a simulated network and a second, instantly answering platform,
 * to check sign-in, consent settings, friends and pictures. Start comes first in the tests that
 * need a manager; it also begins listening for sign-in results. The sign-in notification and the
 * callbacks from RecordResult all append to one list, so its order is the order of the answers,
 * and some tests clear it after signing in. Network answers need a frame to arrive, which is why
 * requests are followed by RunFrames before the checks.
 */
#include "framework/utilities/social/social_manager.h"

#include <vector>

#include "engine/accounts/social_network.h"
#include "engine/platform/device_facts.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/notification_manager.h"
#include "framework/utilities/social/facebook_social_platform.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold {
namespace SocialManagerTests {

using engine::Json;
using Answers = std::vector<bool>;

// A user whose requests are answered at once.
class OtherUser final : public BrumboldUserProfile, public IBrumboldLocalUser {
 public:
  using BrumboldUserProfile::BrumboldUserProfile;

  const std::string& GetId() const override { return name; }
  const std::string& GetUserName() const override { return name; }
  bool IsFriend() const override { return false; }
  UserState GetState() const override { return UserState::Online; }
  engine::Ref<engine::Texture> GetImage() const override { return nullptr; }
  bool HasImage() const override { return false; }
  void FetchImage(std::function<void(bool)> complete) override { complete(false); }
  void Invite() override {}
  bool IsAuthenticated() const override { return authenticated; }
  bool IsUnderage() const override { return false; }
  // Both overloads report success but leave `authenticated` as it is. A test that needs this user
  // to count as signed in must set the field itself.
  void Authenticate(std::function<void(bool)> callback) override { callback(true); }
  void Authenticate(std::function<void(bool, const std::string&)> callback) override {
    callback(true, {});
  }
  // The list is replaced before the result is reported and whatever the result is, so a load with
  // `success` set to false still leaves one friend here.
  void LoadFriends(std::function<void(bool)> callback) override {
    const auto found = std::make_shared<OtherUser>(GetSocialPlatform());
    found->name = "Other friend";
    friends = Friends{found};
    callback(success);
  }
  // Has no value until the first load, which is different from a loaded list without entries.
  const std::optional<Friends>& GetFriends() const override { return friends; }

  std::string name;
  bool authenticated = false;
  bool success = true;
  std::optional<Friends> friends;
};

// The class is registered, so every social manager in the test program creates one.
class OtherPlatform final : public SocialPlatform {
 public:
  static void Describe(engine::TypeBuilder<OtherPlatform>& type) { type.Base<SocialPlatform>(); }

  // Must run once a shared_ptr owns the platform, because shared_from_this() depends on that.
  // Until then `user` is null, and so is the result of GetLocalUser.
  void InitialiseSocialPlatform() override {
    user = std::make_shared<OtherUser>(shared_from_this());
  }
  IBrumboldLocalUser* GetLocalUser() const override { return user.get(); }
  bool HasScoreImplementation() const override { return false; }
  // The search by condition relies on this value to pass over this platform and reach the Facebook
  // one.
  bool CanPubliclyPost() const override { return false; }
  void Authenticate(IBrumboldLocalUser&, std::function<void(bool)> callback) override {
    callback(true);
  }
  // Leaves the user's friends alone. The list and the configurable result come from
  // OtherUser::LoadFriends instead.
  void LoadFriends(IBrumboldLocalUser&, std::function<void(bool)> callback) override {
    callback(true);
  }
  void UpdateGdpr(bool) override {}
  void UpdateCcpa(bool) override {}

  std::shared_ptr<OtherUser> user;
};
ENGINE_REGISTER_TYPE(OtherPlatform);

class SocialTest : public tests::ManagerFixture {
 protected:
  // Anything that the manager reads while starting, such as the device's country, must be set
  // before this call.
  void Start() {
    StartScene<SocialManager>();
    // The network is ready after one frame.
    RunFrames(1);
    // Added after the first frame, so sign-ins reported during that frame would not be recorded.
    // From here on, each notification adds one entry.
    initialiser_->GetNotificationManager()->Listen<NotificationAuthenticatedSocialPlatform>(
        *initialiser_, [this](const NotificationAuthenticatedSocialPlatform& notification) {
          results_.push_back(notification.authenticationSuccess);
        });
  }

  // AuthenticatePlatform takes no callback here, so the outcome reaches `results_` only through
  // the listener that Start adds.
  void SignIn() {
    Get<SocialManager>().AuthenticatePlatform(GetFacebook());
    // One frame for the login, one for the user's details.
    RunFrames(2);
  }

  std::shared_ptr<FacebookSocialPlatform> GetFacebook() {
    return Get<SocialManager>().GetMatchingSocialPlatform<FacebookSocialPlatform>();
  }

  // The callback keeps a pointer to the fixture, so it must not be called after the test has
  // ended.
  std::function<void(bool)> RecordResult() {
    return [this](bool success) { results_.push_back(success); };
  }

  engine::SocialNetwork& network_ = engine::GetService<engine::SocialNetwork>();
  Answers results_;
};

TEST_F(SocialTest, AllowsTrackingOutsideTheGdprRegion) {
  // The country keeps its default, which counts as outside the region, so tracking is on without
  // any consent.
  Start();
  EXPECT_EQ(network_.GetAdvertiserTracking(), true);
}

TEST_F(SocialTest, AllowsTrackingInsideTheGdprRegionOnlyAfterConsent) {
  // Set before Start, so that the manager already finds this country when it decides about
  // tracking.
  engine::GetService<engine::DeviceFacts>().values.country = "FR";
  Start();
  EXPECT_EQ(network_.GetAdvertiserTracking(), false);
  constexpr bool allowTracking = true;
  Get<SocialManager>().UpdateGdpr(allowTracking);
  EXPECT_EQ(network_.GetAdvertiserTracking(), true);
  EXPECT_TRUE(GetFacebook()->IsAdvertiserTrackingEnabled());
}

TEST_F(SocialTest, ForwardsTheCcpaSetting) {
  Start();
  constexpr bool doNotSell = true;
  Get<SocialManager>().UpdateCcpa(doNotSell);
  // "LDU" means limited data use.
  EXPECT_EQ(network_.GetDataProcessing()->options, std::vector<std::string>({"LDU"}));
  Get<SocialManager>().UpdateCcpa(!doNotSell);
  // The settings are still present after the opt-out is withdrawn, but their list of options goes
  // from one entry to none.
  EXPECT_TRUE(network_.GetDataProcessing()->options.empty());
}

TEST_F(SocialTest, CanSignInAfterACancelledLogin) {
  Start();
  network_.loginResult.cancelled = true;
  // Adds the success of the login to `results_`.
  SignIn();
  // A cancelled login must not end silently: it is reported once, as a failure.
  EXPECT_EQ(results_, Answers({false}));
  network_.loginResult.cancelled = false;
  SignIn();
  EXPECT_EQ(results_, Answers({false, true}));
  EXPECT_TRUE(GetFacebook()->GetLocalUser()->IsAuthenticated());
  // The simulated network always signs in this user.
  EXPECT_EQ(GetFacebook()->GetLocalUser()->GetId(), "1");
  EXPECT_EQ(GetFacebook()->GetLocalUser()->GetUserName(), "Player");
}

TEST_F(SocialTest, RefusesToSignInBeforeTheNetworkIsReady) {
  const auto platform = std::make_shared<FacebookSocialPlatform>();
  platform->InitialiseSocialPlatform();
  platform->GetLocalUser()->Authenticate(RecordResult());
  // The request was made before any frame had passed. These frames leave time for a late second
  // answer, which would make the list longer than the one expected failure.
  RunFrames(3);
  EXPECT_EQ(results_, Answers({false}));
}

TEST_F(SocialTest, FindsNoFriendsBeforeThePlayerSignsIn) {
  Start();
  SocialManager& manager = Get<SocialManager>();
  EXPECT_THROW(manager.GetAllFriends(), engine::InvalidOperationError)
      << "The friends have not been loaded yet.";
  // Nobody is signed in on either platform, so success is reported without running a frame.
  // OtherUser would add a friend if it was asked to load, so the empty list below also shows that
  // it was skipped.
  manager.LoadAllFriends(RecordResult());
  EXPECT_EQ(results_, Answers({true}));
  EXPECT_TRUE(manager.GetAllFriends().empty());
}

TEST_F(SocialTest, MergesTheFriendsOfAllPlatforms) {
  Start();
  SocialManager& manager = Get<SocialManager>();
  SignIn();
  OtherPlatform& other = *manager.GetMatchingSocialPlatform<OtherPlatform>();
  // Without this, the manager would skip the user, as it does for players who have not signed in.
  other.user->authenticated = true;
  network_.answers["/me/friends"].dictionary["data"] = {{{"id", "5"}, {"name", "Ann"}}};
  // Forget the result of signing in.
  results_.clear();
  // Facebook answers well in both rounds and only the other platform fails in the second, so the
  // results are true and then false.
  for (const bool success : {true, false}) {
    other.user->success = success;
    manager.LoadAllFriends(RecordResult());
    RunFrames(1);
  }
  EXPECT_EQ(results_, Answers({true, false})) << "One failure must make the whole request fail.";
  const IBrumboldLocalUser::Friends friends = manager.GetAllFriends();
  // Two loads have run. A size of 4 would mean that loading again adds to the lists instead of
  // replacing them.
  ASSERT_EQ(friends.size(), 2u);
  EXPECT_EQ(friends[0]->GetUserName(), "Ann");
  EXPECT_TRUE(friends[0]->IsFriend());
  EXPECT_EQ(friends[0]->GetSocialPlatform(), GetFacebook());
  EXPECT_EQ(friends[1]->GetUserName(), "Other friend") << "This is the friend on OtherPlatform.";
}

TEST_F(SocialTest, OnlyAValidAnswerReplacesTheFriends) {
  Start();
  SignIn();
  // Forget the result of signing in.
  results_.clear();
  FacebookLocalUser& user = *GetFacebook()->GetLocalUser();
  // Signing in does not load the friends, so there is no list yet, not even an empty one.
  EXPECT_FALSE(user.GetFriends());
  const Json oneFriend = {{"data", {{{"id", "5"}}}}};
  const engine::SocialNetworkResult success{oneFriend};
  // Holds the same usable data as `success`, so the error text alone must be enough to reject it.
  const engine::SocialNetworkResult failure{oneFriend, "offline"};
  const engine::SocialNetworkResult answerWithoutData{Json::object()};
  // The good answer has to come first, because the size check in the loop needs a list to exist.
  // The two bad answers must then leave its one friend in place.
  for (const engine::SocialNetworkResult& answer : {success, failure, answerWithoutData}) {
    network_.answers["/me/friends"] = answer;
    user.LoadFriends(RecordResult());
    RunFrames(1);
    EXPECT_EQ(user.GetFriends()->size(), 1u);
  }
  EXPECT_EQ(results_, Answers({true, false, false}));

  // An empty list is a valid answer.
  network_.answers["/me/friends"] = {{{"data", Json::array()}}};
  user.LoadFriends(RecordResult());
  RunFrames(1);
  EXPECT_TRUE(user.GetFriends()->empty());
  EXPECT_EQ(results_, Answers({true, false, false, true}));
}

TEST_F(SocialTest, FetchesProfilePictures) {
  Start();
  SignIn();
  // Forget the result of signing in.
  results_.clear();
  FacebookLocalUser& user = *GetFacebook()->GetLocalUser();
  // The player's ID is 1.
  network_.answers["/1/picture"].texture = engine::CreateDataAsset<engine::Texture>();
  user.FetchImage(RecordResult());
  RunFrames(1);
  EXPECT_TRUE(user.HasImage());
  // With no answer stored for the picture's path, the next request fails.
  network_.answers.clear();
  user.FetchImage(RecordResult());
  RunFrames(1);
  EXPECT_TRUE(user.HasImage()) << "A failed request must not remove the picture.";
  EXPECT_EQ(results_, Answers({true, false}));
}

TEST_F(SocialTest, FindsPlatformsByTheirExactClassOrACondition) {
  Start();
  SocialManager& manager = Get<SocialManager>();
  // Both platforms derive from SocialPlatform, so a search that accepted derived classes would
  // return one of them instead of null.
  EXPECT_EQ(manager.GetMatchingSocialPlatform<SocialPlatform>(), nullptr)
      << "Only the exact class of a platform must match.";
  // The manager has a FacebookSocialPlatform and an OtherPlatform.
  EXPECT_EQ(manager.GetMatchingSocialPlatforms([](const auto&) { return true; }).size(), 2u);
  EXPECT_EQ(manager.GetFirstMatchingSocialPlatform(
                [](const SocialPlatform& platform) { return platform.CanPubliclyPost(); }),
            GetFacebook());
}

TEST(FacebookSocialPlatformTest, HasNoLeaderboards) {
  // Needs neither a manager nor InitialiseSocialPlatform, since the call is refused in any state.
  EXPECT_THROW(FacebookSocialPlatform().ShowLeaderboardUi(), engine::NotSupportedError);
}

}  // namespace SocialManagerTests
}  // namespace Brumbold
