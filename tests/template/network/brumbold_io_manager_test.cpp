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

constexpr const char* videos = R"([
  {"creative":1,"url":"u","store_link":"s","android_bundle_id":"installed","to_app":"A"},
  {"creative":2,"url":"u","store_link":"s","android_bundle_id":"b","to_app":"B"},
  {"creative":3,"store_link":"s","android_bundle_id":"c","to_app":"C"}])";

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

  std::mutex mutex_;
  std::string status_ = "200 OK";
  Lines requests_;
  tests::LoopbackServer server_{[this](const std::string& request) { return Answer(request); }};
};

TEST_F(BrumboldIoManagerTest, FetchesPromotionsDailyAndShowsThemInTurn) {
  SetStatus("500 Oh");
  Host& host = Start();
  EXPECT_EQ(TakeRequests(1), (Lines{"GET /waterfall/ballpark "}));
  SetStatus("200 OK");
  host.offlineHasEnded.Raise();
  EXPECT_EQ(TakeRequests(1), (Lines{"GET /waterfall/ballpark "}));
  host.offlineHasEnded.Raise();
  EXPECT_EQ(TakeRequests(0), Lines());

  // Promotions are blocked for two minutes after an advert, and the start of the game counts as
  // one.
  IdleTemplateIoManager& client = *host.client;
  PassTime(119);
  client.Check();
  client.Check();
  EXPECT_EQ(client.GetCurrentVideo(), nullptr);
  PassTime(1);
  client.Check();
  EXPECT_EQ(client.GetCurrentVideo(), nullptr) << "The first promoted game is already installed.";
  client.Check();
  ASSERT_NE(client.GetCurrentVideo(), nullptr);
  EXPECT_EQ(client.GetCurrentVideo()->creativeId, 2);

  PassTime(59);
  client.Check();
  EXPECT_NE(client.GetCurrentVideo(), nullptr);
  PassTime(1);
  client.Check();
  EXPECT_EQ(client.GetCurrentVideo(), nullptr);
  PassTime(60);
  engine::GetService<engine::DeviceFacts>().values.internetReachability =
      engine::InternetReachability::None;
  for (int frame = 0; frame < 5; ++frame) {
    client.Check();
  }
  EXPECT_EQ(client.GetCurrentVideo(), nullptr);
  engine::GetService<engine::DeviceFacts>().values.internetReachability =
      engine::InternetReachability::CarrierNetwork;
  // The client skips the third video, which has no URL, and the first one, whose game is already
  // installed. Then it shows the second one again.
  for (int frame = 0; frame < 3; ++frame) {
    EXPECT_EQ(client.GetCurrentVideo(), nullptr);
    client.Check();
  }
  EXPECT_NE(client.GetCurrentVideo(), nullptr);

  PassTime(86400);
  host.offlineHasEnded.Raise();
  EXPECT_EQ(TakeRequests(1).size(), 1u);
}

TEST_F(BrumboldIoManagerTest, AReportRemovesOnlyTheCountsItSent) {
  Host& host = Start();
  TakeRequests(1);
  PassTime(120);
  host.client->Check();
  host.client->Check();
  const auto video = host.client->GetCurrentVideo();
  ASSERT_NE(video, nullptr);
  video->impressionAction();
  EXPECT_EQ(TakeRequests(0), Lines());

  video->clickedAction();
  video->impressionAction();
  EXPECT_EQ(TakeRequests(1),
            (Lines{R"(POST /metrics {"from_app":"ballpark","platform":"G","data":)"
                   R"([{"creative":2,"to_app":"B","impressions":1,"clicks":1}]})"}));
  EXPECT_EQ(initialiser_->saves->GetString("BrumboldIoManager_StoredMetricsDataList", ""),
            R"([{"creative":2,"to_app":"B","impressions":1,"clicks":0}])");

  SetStatus("500 Oh");
  video->clickedAction();
  TakeRequests(1);
  // The next session sends what the server has not accepted.
  SetStatus("200 OK");
  Start();
  EXPECT_EQ(TakeRequests(1),
            (Lines{R"(POST /metrics {"from_app":"ballpark","platform":"G","data":)"
                   R"([{"creative":2,"to_app":"B","impressions":1,"clicks":1}]})"}));
  EXPECT_EQ(initialiser_->saves->GetString("BrumboldIoManager_StoredMetricsDataList", ""), "[]");
}

TEST_F(BrumboldIoManagerTest, FirstSessionLinksReportTheInstallSource) {
  Start();
  TakeRequests(1);
  const std::vector<std::pair<std::string, std::string>> cases = {
      {"s://SLINK?x=1&_p=%7B%22a%22%3A%22b%26c%22%7D", R"({"a":"b&c"})"},
      {"s://slink?_p=text", ""},
      {"s://slink?_p=", ""},
      {"s://slink/42", ""},
      {"s://promo/42/x", R"({"to_app":"ballpark","from_app":"PROMO","creative":42})"},
      {"s://promo/x", ""},
      {"s://promo", ""},
      {"s:/42", ""}};
  for (const auto& [link, body] : cases) {
    initialiser_->RegisterDeepLink(link);
    EXPECT_EQ(TakeRequests(body.empty() ? 0 : 1),
              body.empty() ? Lines() : Lines{"POST /v2/install?platform=G " + body})
        << link;
  }
  initialiser_->isFirstSession = false;
  initialiser_->RegisterDeepLink("s://promo/42");
  EXPECT_EQ(TakeRequests(0), Lines());
}

TEST_F(BrumboldIoManagerTest, NoInstallReportIsLost) {
  const std::string storedKey = "BrumboldIoManager_StoredInstall";
  Start();
  TakeRequests(1);
  // The other links arrive while the first report is being sent.
  initialiser_->RegisterDeepLink("s://promo/1");
  initialiser_->RegisterDeepLink("s://promo/1");
  initialiser_->RegisterDeepLink("s://promo/2");
  EXPECT_EQ(TakeRequests(1).size(), 1u);
  EXPECT_NE(initialiser_->saves->GetString(storedKey, "").find("\"creative\":2"),
            std::string::npos);

  SetStatus("500 Oh");
  isFirstSession_ = false;
  Start();
  EXPECT_EQ(TakeRequests(1).size(), 1u);
  EXPECT_TRUE(initialiser_->saves->HasKey(storedKey));
  SetStatus("200 OK");
  Start();
  EXPECT_EQ(TakeRequests(1).size(), 1u);
  EXPECT_FALSE(initialiser_->saves->HasKey(storedKey));
}

TEST_F(BrumboldIoManagerTest, IgnoresDamagedStoredValues) {
  StartSession();
  Brumbold::SaveGameManager& saves = *initialiser_->saves;
  saves.SetString("BrumboldIoManager_StoredVideoList", "[{\"creative\":\"x\"}");
  saves.SetString("BrumboldIoManager_StoredMetricsDataList", "{}");
  saves.SetInt("CrossPromotionManager_FetchDay", INT32_MAX);
  Host& host = Start();
  EXPECT_EQ(TakeRequests(0), Lines());
  PassTime(1000);
  host.client->Check();
  EXPECT_EQ(host.client->GetCurrentVideo(), nullptr);
}

}  // namespace BrumboldIoManagerTests
}  // namespace Template
