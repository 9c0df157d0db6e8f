#include <atomic>
#include <chrono>

#include "engine/base/platform_queue.h"
#include "engine/world/video_player.h"
#include "framework/persistence/files/cache_manager.h"
#include "framework/persistence/files/cache_url.h"
#include "framework/persistence/files/file.h"
#include "framework/ui/binding/controls/ui_onboarding_populator.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_video_player.h"
#include "tests/framework/manager_fixture.h"
#include "tests/framework/ui/binding/populator_fixture.h"
#include "tests/loopback_server.h"

namespace Brumbold::Ui {
namespace RemainingPopulatorsTests {

using engine::Ref;

std::string GetText(const Io::Path::SystemPath& path) {
  return Io::Path::SystemPath::Manipulator::GetAsString(path);
}

class VideoPopulatorTest : public tests::PopulatorFixture {
 protected:
  VideoPopulatorTest() {
    setenv("no_proxy", "127.0.0.1", 1);
    WriteData("resources/Film.json", R"({ "type": "VideoClip", "file": "f.mp4", "length": 0.5 })");
    const auto initialiser = engine::GetService<engine::Scenes>()
                                 .CreateObject("Initialiser")
                                 ->AddComponent<tests::TestInitialiser>();
    initialiser->acquireManagers = [](tests::TestInitialiser& acquiring) {
      static_cast<void>(acquiring.AcquireManager<Cache::CacheManager>());
    };
    RunFrames(1);
    manager_->cacheManager = initialiser->GetManager<Cache::CacheManager>();
    OpenPanel(R"([ { "key": "UiDataStorageNodeVideoPlayer", "value": [
        { "identifier": "film" } ] } ])");
    Show(R"([ { "name": "Screen", "components": [
        { "type": "VideoPlayer", "playsAutomatically": false },
        { "type": "UiVideoPlayerPopulator", "videoPlayer": "#Screen",
          "videoPlayerData": "panel#film" } ] } ])");
    node_ = Find<UiDataStorageNodeVideoPlayer>("film");
    player_ = FindComponent<engine::VideoPlayer>("Screen");
  }

  void FinishDownloads() {
    for (int step = 0; step < 3; ++step) {
      ASSERT_TRUE(engine::GetService<engine::PlatformQueue>().WaitForReserved(
          std::chrono::milliseconds(20000)));
      RunFrames(1);
    }
  }

  Ref<UiDataStorageNodeVideoPlayer> node_;
  Ref<engine::VideoPlayer> player_;
};

TEST_F(VideoPopulatorTest, ReportsTheStartAndEachEndOfAClip) {
  std::string events;
  node_->VideoClipIsReady().Add([&events] { events += "ready "; });
  node_->VideoClipHasReachedEnd().Add([&events] { events += "end "; });
  player_->loops = true;
  node_->videoClip.SetValue(
      engine::GetService<engine::ResourceLibrary>().Load<engine::VideoClip>("Film"));
  RunFrames(5);
  EXPECT_EQ(events, "ready ");
  RunFrames(8);
  EXPECT_EQ(events, "ready end end ");
  player_->loops = false;
  RunFrames(5);
  EXPECT_EQ(events, "ready end end end ");
  EXPECT_FALSE(player_->IsPlaying());
}

TEST_F(VideoPopulatorTest, PlaysADownloadedVideoFromTheCache) {
  std::atomic<int> requests = 0;
  tests::LoopbackServer server([&requests](const std::string& request) {
    ++requests;
    return request.starts_with("GET /missing")
               ? tests::LoopbackServer::MakeResponse("404 Not Found", "none")
               : tests::LoopbackServer::MakeResponse("200 OK", "film");
  });
  const auto missing = std::make_shared<Cache::CacheUrl>(server.GetAddress() + "/missing.mp4");
  const auto film = std::make_shared<Cache::CacheUrl>(server.GetAddress() + "/film.mp4");
  node_->cacheUrl.SetValue(missing);
  FinishDownloads();
  EXPECT_FALSE(player_->IsPlaying());
  EXPECT_FALSE(missing->IsComplete());

  // A partial download of an earlier run is ignored.
  engine::CreateFolder(std::filesystem::path(GetText(film->GetPath())).parent_path());
  engine::WriteFile(GetText(film->GetDownloadPath()), "fi");
  // The second URL cancels the first download.
  node_->cacheUrl.SetValue(missing);
  node_->cacheUrl.SetValue(film);
  EXPECT_FALSE(player_->IsPlaying());
  FinishDownloads();
  EXPECT_TRUE(player_->IsPlaying());
  EXPECT_EQ(player_->GetUrl(), GetText(film->GetPath()));
  EXPECT_EQ(engine::ReadFileText(player_->GetUrl()), "film");

  node_->cacheUrl.SetValue(nullptr);
  EXPECT_FALSE(player_->IsPlaying());
  requests = 0;
  node_->cacheUrl.SetValue(film);
  EXPECT_TRUE(player_->IsPlaying());
  FinishDownloads();
  EXPECT_EQ(requests, 0);
  node_->url.SetValue("https://example.com/a.mp4");
  node_->url.SetValue("");
  EXPECT_TRUE(player_->IsPlaying());
  EXPECT_EQ(player_->GetUrl(), "");
}

class OnboardingPopulatorTest : public tests::PopulatorFixture {};

TEST_F(OnboardingPopulatorTest, UsesTheNodesIdOrItsOwn) {
  OpenPanel(
      R"([ { "key": "UiDataStorageNodeOnboarding", "value": [ { "identifier": "buy" } ] } ])");
  Show(R"([ { "name": "Buy", "components": [ { "type": "UiOnboardingPopulator", "_id": "plain",
      "_selectedComponent": "#Buy", "onboardingData": "panel#buy" } ] } ])");
  const auto locator = FindComponent<UiOnboardingPopulator>("Buy");
  EXPECT_EQ(locator->GetId(), "plain");
  Find<UiDataStorageNodeOnboarding>("buy")->onboardingElementId.SetValue("first");
  EXPECT_EQ(locator->GetId(), "first");
  EXPECT_EQ(locator->GetLinkedSceneObject(), FindObject("Buy"));
  EXPECT_THROW(locator->GetLinkedComponent<engine::VideoPlayer>(), engine::InvalidCastError);
}

}  // namespace RemainingPopulatorsTests
}  // namespace Brumbold::Ui
