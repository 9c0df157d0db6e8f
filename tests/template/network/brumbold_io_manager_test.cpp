#include "template/network/brumbold_io_manager.h"

#include <mutex>

#include "engine/base/platform_queue.h"
#include "engine/platform/device_facts.h"
#include "engine/text/encoding.h"
#include "tests/loopback_server.h"
#include "tests/template/template_fixture.h"

namespace Template {
namespace BrumboldIoManagerTests {

using Lines = std::vector<std::string>;

// Replaces the game manager.
class Host final : public Brumbold::Manager, public ICrossPromotionHost {
 public:
  ENGINE_BASES(Host, Brumbold::Manager);

  void OnRegister() override { client = GetInitialiser()->AcquireManager<IdleTemplateIoManager>(); }
  double GetAdvertShownTime() const override { return advertShownTime; }
  bool SupportsCrossPromotion() const override { return true; }
  engine::Subscription RegisterOfflineHasEndedAction(std::function<void()> action) override {
    return offlineHasEnded.Subscribe(std::move(action));
  }

  engine::Ref<IdleTemplateIoManager> client;
  double advertShownTime = 0;
  engine::EventSource<> offlineHasEnded;
};

constexpr const char* ok = "200 OK";
constexpr const char* serverError = "500 Internal Server Error";

// After an advert, no video is shown for this many seconds. The start of the game counts as an
// advert.
constexpr double blockSecondsAfterAdvert = 120;
constexpr double blockSecondsAfterVideo = 60;
constexpr double displaySeconds = 60;

// Only the second video can be shown. The first one advertises a game that is already installed,
// and the third one has no URL.
constexpr const char* videos = R"([
  {"creative":1,"url":"u","store_link":"s","android_bundle_id":"installed","to_app":"A"},
  {"creative":2,"url":"u","store_link":"s","android_bundle_id":"b","to_app":"B"},
  {"creative":3,"store_link":"s","android_bundle_id":"c","to_app":"C"}])";

const std::string storedMetricsKey = "BrumboldIoManager_StoredMetricsDataList";
const Lines reportOfOneImpressionAndClick = {
    R"(POST /metrics {"from_app":"ballpark","platform":"G","data":)"
    R"([{"creative":2,"to_app":"B","impressions":1,"clicks":1}]})"};

class BrumboldIoManagerTest : public tests::TemplateFixture {
 protected:
  BrumboldIoManagerTest() {
    configuration_->metricsServerUrl = server_.GetAddress();
    configuration_->deepLinkIdentifier = "ballpark";
  }

  Host& Start() {
    StartSession<tests::RecordingAnalyticsManager, Host>();
    return *initialiser_->GetManager<Host>();
  }
  // Starts a session and waits until it has fetched the list of videos.
  Host& StartWithVideos() {
    Host& host = Start();
    EXPECT_EQ(TakeRequests(1), fetchRequest_);
    return host;
  }

  // Each call of Check tries only one video, and only the second one can be shown.
  static void TryFirstTwoVideos(IdleTemplateIoManager& client) {
    client.Check();
    client.Check();
  }

  // Waits for this many requests, and returns everything that the server has received. Each entry
  // holds the method and the path, then the body.
  Lines TakeRequests(std::size_t count) {
    WaitUntil([&] {
      const std::lock_guard lock(mutex_);
      return requests_.size() >= count;
    });
    // Wait for the answers, and for requests that should not be there.
    for (int round = 0; round < 5; ++round) {
      engine::GetService<engine::PlatformQueue>().WaitForReserved(std::chrono::seconds(10));
      RunFrames(1, 0.001);
    }
    const std::lock_guard lock(mutex_);
    return std::exchange(requests_, {});
  }

  std::string Answer(const std::string& request) {
    const std::lock_guard lock(mutex_);
    requests_.push_back(request.substr(0, request.find(" HTTP/")) + " " +
                        request.substr(request.find("\r\n\r\n") + 4));
    return tests::LoopbackServer::MakeResponse(status_, request.starts_with("GET") ? videos : "",
                                               "Content-Type: application/json\r\n");
  }
  void SetStatus(std::string status) {
    const std::lock_guard lock(mutex_);
    status_ = std::move(status);
  }

  const Lines fetchRequest_ = {"GET /waterfall/ballpark "};

  // Protects the two members below, because the server calls Answer on its own thread.
  std::mutex mutex_;
  std::string status_ = ok;
  Lines requests_;
  tests::LoopbackServer server_{[this](const std::string& request) { return Answer(request); }};
};

TEST_F(BrumboldIoManagerTest, FetchesTheVideosOnceADayAndRetriesAfterAnError) {
  SetStatus(serverError);
  Host& host = Start();
  EXPECT_EQ(TakeRequests(1), fetchRequest_);

  // When the player returns after a long absence, a new session begins and tries again.
  SetStatus(ok);
  host.offlineHasEnded.Raise();
  EXPECT_EQ(TakeRequests(1), fetchRequest_);
  host.offlineHasEnded.Raise();
  EXPECT_EQ(TakeRequests(0), Lines()) << "The videos have already been fetched today.";

  constexpr double secondsPerDay = 86400;
  PassTime(secondsPerDay);
  host.offlineHasEnded.Raise();
  EXPECT_EQ(TakeRequests(1), fetchRequest_);
}

TEST_F(BrumboldIoManagerTest, ShowsTheFirstSuitableVideoAfterAPause) {
  IdleTemplateIoManager& client = *StartWithVideos().client;
  PassTime(blockSecondsAfterAdvert - 1);
  TryFirstTwoVideos(client);
  EXPECT_EQ(client.GetCurrentVideo(), nullptr) << "The pause after the last advert is not over.";

  // Each call of Check tries only one video.
  PassTime(1);
  client.Check();
  EXPECT_EQ(client.GetCurrentVideo(), nullptr) << "The first advertised game is already installed.";
  client.Check();
  ASSERT_NE(client.GetCurrentVideo(), nullptr);
  EXPECT_EQ(client.GetCurrentVideo()->creativeId, 2);
}

TEST_F(BrumboldIoManagerTest, HidesAVideoAfterAWhileAndContinuesWithTheNextOne) {
  IdleTemplateIoManager& client = *StartWithVideos().client;
  PassTime(blockSecondsAfterAdvert);
  TryFirstTwoVideos(client);
  ASSERT_NE(client.GetCurrentVideo(), nullptr);

  PassTime(displaySeconds - 1);
  client.Check();
  EXPECT_NE(client.GetCurrentVideo(), nullptr);
  PassTime(1);
  client.Check();
  EXPECT_EQ(client.GetCurrentVideo(), nullptr);

  // The client skips the third video, which has no URL, and the first one. Then it shows the second
  // one again.
  PassTime(blockSecondsAfterVideo);
  for (int frame = 0; frame < 3; ++frame) {
    EXPECT_EQ(client.GetCurrentVideo(), nullptr);
    client.Check();
  }
  EXPECT_NE(client.GetCurrentVideo(), nullptr);
}

TEST_F(BrumboldIoManagerTest, ShowsVideosOnlyWithAnInternetConnection) {
  IdleTemplateIoManager& client = *StartWithVideos().client;
  PassTime(blockSecondsAfterAdvert);
  engine::DeviceFacts::Values& device = engine::GetService<engine::DeviceFacts>().values;
  device.internetReachability = engine::InternetReachability::None;
  // Without a connection, Check doesn't even try the first video.
  for (int frame = 0; frame < 5; ++frame) {
    client.Check();
  }
  EXPECT_EQ(client.GetCurrentVideo(), nullptr);

  device.internetReachability = engine::InternetReachability::CarrierNetwork;
  TryFirstTwoVideos(client);
  EXPECT_NE(client.GetCurrentVideo(), nullptr);
}

TEST_F(BrumboldIoManagerTest, AReportRemovesOnlyTheCountsItSent) {
  IdleTemplateIoManager& client = *StartWithVideos().client;
  PassTime(blockSecondsAfterAdvert);
  TryFirstTwoVideos(client);
  const auto video = client.GetCurrentVideo();
  ASSERT_NE(video, nullptr);
  video->impressionAction();
  EXPECT_EQ(TakeRequests(0), Lines()) << "Impressions are only reported together with clicks.";

  // The second impression comes too late for the report, so it stays stored.
  video->clickedAction();
  video->impressionAction();
  EXPECT_EQ(TakeRequests(1), reportOfOneImpressionAndClick);
  EXPECT_EQ(initialiser_->saves->GetString(storedMetricsKey, ""),
            R"([{"creative":2,"to_app":"B","impressions":1,"clicks":0}])");
}

TEST_F(BrumboldIoManagerTest, TheNextSessionSendsTheCountsThatTheServerHasNotAccepted) {
  IdleTemplateIoManager& client = *StartWithVideos().client;
  PassTime(blockSecondsAfterAdvert);
  TryFirstTwoVideos(client);
  const auto video = client.GetCurrentVideo();
  ASSERT_NE(video, nullptr);
  SetStatus(serverError);
  video->impressionAction();
  video->clickedAction();
  EXPECT_EQ(TakeRequests(1), reportOfOneImpressionAndClick);

  SetStatus(ok);
  Start();
  EXPECT_EQ(TakeRequests(1), reportOfOneImpressionAndClick);
  EXPECT_EQ(initialiser_->saves->GetString(storedMetricsKey, ""), "[]");
}

TEST_F(BrumboldIoManagerTest, FirstSessionLinksReportTheInstallSource) {
  StartWithVideos();
  const std::string noReport;
  const std::vector<std::pair<std::string, std::string>> cases = {
      // These links contain the whole report as escaped JSON.
      {"s://SLINK?x=1&_p=%7B%22a%22%3A%22b%26c%22%7D", R"({"a":"b&c"})"},
      {"s://slink?_p=text", noReport},
      {"s://slink?_p=", noReport},
      {"s://slink/42", noReport},
      // These links contain the game that showed the video, and the video's number.
      {"s://promo/42/x", R"({"to_app":"ballpark","from_app":"PROMO","creative":42})"},
      {"s://promo/x", noReport},
      {"s://promo", noReport},
      {"s:/42", noReport}};
  for (const auto& [link, report] : cases) {
    Lines expected;
    if (report != noReport) {
      expected.push_back("POST /v2/install?platform=G " + report);
    }
    initialiser_->RegisterDeepLink(link);
    EXPECT_EQ(TakeRequests(expected.size()), expected) << link;
  }

  initialiser_->isFirstSession = false;
  initialiser_->RegisterDeepLink("s://promo/42");
  EXPECT_EQ(TakeRequests(0), Lines())
      << "Links in later sessions don't tell about the installation.";
}

TEST_F(BrumboldIoManagerTest, NoInstallReportIsLost) {
  const std::string storedKey = "BrumboldIoManager_StoredInstall";
  StartWithVideos();
  // The other links arrive while the report for the first one is being sent. The second link is the
  // same, so it needs no report. The report for video 2 is stored.
  initialiser_->RegisterDeepLink("s://promo/1");
  initialiser_->RegisterDeepLink("s://promo/1");
  initialiser_->RegisterDeepLink("s://promo/2");
  EXPECT_EQ(TakeRequests(1).size(), 1u);
  EXPECT_NE(initialiser_->saves->GetString(storedKey, "").find("\"creative\":2"),
            std::string::npos);

  // Later sessions send it until the server accepts it.
  SetStatus(serverError);
  isFirstSession_ = false;
  Start();
  EXPECT_EQ(TakeRequests(1).size(), 1u);
  EXPECT_TRUE(initialiser_->saves->HasKey(storedKey));
  SetStatus(ok);
  Start();
  EXPECT_EQ(TakeRequests(1).size(), 1u);
  EXPECT_FALSE(initialiser_->saves->HasKey(storedKey));
}

TEST_F(BrumboldIoManagerTest, IgnoresDamagedStoredValues) {
  StartSession();
  Brumbold::SaveGameManager& saves = *initialiser_->saves;
  saves.SetString("BrumboldIoManager_StoredVideoList", "[{\"creative\":\"x\"}");
  saves.SetString(storedMetricsKey, "{}");
  // Prevents the client from fetching new videos.
  saves.SetInt("CrossPromotionManager_FetchDay", INT32_MAX);
  Host& host = Start();
  EXPECT_EQ(TakeRequests(0), Lines());
  PassTime(blockSecondsAfterAdvert);
  host.client->Check();
  EXPECT_EQ(host.client->GetCurrentVideo(), nullptr);
}

}  // namespace BrumboldIoManagerTests
}  // namespace Template
