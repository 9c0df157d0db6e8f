/*
 * Tests that a video player and an onboarding locator follow the data nodes they are bound to.
 * Each fixture first opens a panel with a node, then shows a scene whose populator refers to that
 * node, and a test changes the node and checks the component. Video comes from a clip, a plain URL
 * or a cached download. Downloads go to a loopback server inside the test process, and their
 * results show only after the platform queue has been awaited and frames have run, which
 * FinishDownloads does.
 */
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

using Events = std::vector<std::string>;

// A video player that plays the video of the node "film".
class VideoPopulatorTest : public tests::PopulatorFixture {
 protected:
  VideoPopulatorTest() {
    WriteData("resources/Film.json", R"({ "type": "VideoClip", "file": "f.mp4", "length": 0.5 })");
    StartCacheManager();
    OpenPanel(R"([ { "key": "UiDataStorageNodeVideoPlayer", "value": [
        { "identifier": "film" } ] } ])");
    // Automatic playback is off, so a test that sees the player playing knows that a change of the
    // node started it.
    Show(R"([ { "name": "Screen", "components": [
        { "type": "VideoPlayer", "playsAutomatically": false },
        { "type": "UiVideoPlayerPopulator", "videoPlayer": "#Screen",
          "videoPlayerData": "panel#film" } ] } ])");
    node_ = Find<UiDataStorageNodeVideoPlayer>("film");
    player_ = FindComponent<engine::VideoPlayer>("Screen");
    // Show has already run two frames by now, so events_ holds only what happens after the setup.
    node_->VideoClipIsReady().Add([this] { events_.push_back("ready"); });
    node_->VideoClipHasReachedEnd().Add([this] { events_.push_back("end"); });
  }

  void StartCacheManager() {
    const auto initialiser = engine::GetService<engine::Scenes>()
                                 .CreateObject("Initialiser")
                                 ->AddComponent<tests::TestInitialiser>();
    // The callback must be in place before the frame below runs, and the manager is fetched only
    // after that frame.
    initialiser->acquireManagers = [](tests::TestInitialiser& acquiring) {
      static_cast<void>(acquiring.AcquireManager<Cache::CacheManager>());
    };
    RunFrames(1);
    manager_->cacheManager = initialiser->GetManager<Cache::CacheManager>();
  }

  // Plays a clip that takes 0.5 s.
  void PlayClip() {
    node_->videoClip.SetValue(
        engine::GetService<engine::ResourceLibrary>().Load<engine::VideoClip>("Film"));
  }

  Ref<UiDataStorageNodeVideoPlayer> node_;
  Ref<engine::VideoPlayer> player_;
  Events events_;
};

TEST_F(VideoPopulatorTest, ReportsTheStartAndTheEndOfAClip) {
  player_->loops = false;
  // The clip takes 0.5 s.
  PlayClip();
  // This is 0.2 s of the 0.5 s clip. The six frames below bring the total to 0.8 s, past the end.
  RunFrames(2, 0.1);
  EXPECT_EQ(events_, Events{"ready"});
  EXPECT_TRUE(player_->IsPlaying());
  RunFrames(6, 0.1);
  EXPECT_EQ(events_, (Events{"ready", "end"}));
  EXPECT_FALSE(player_->IsPlaying());
}

TEST_F(VideoPopulatorTest, ReportsTheEndOfEachLoop) {
  player_->loops = true;
  PlayClip();
  // The clip takes 0.5 s, so 1.3 s are two loops and a part of the third.
  RunFrames(13, 0.1);
  EXPECT_EQ(events_, (Events{"ready", "end", "end"}));

  player_->loops = false;
  // Playback goes on from 1.3 s to 1.8 s, so the third loop ends at 1.5 s and adds one more "end".
  RunFrames(5, 0.1);
  EXPECT_EQ(events_, (Events{"ready", "end", "end", "end"}));
  EXPECT_FALSE(player_->IsPlaying()) << "The player must finish the current loop, then stop.";
}

// A server that has all videos except "missing.mp4".
class VideoPopulatorDownloadTest : public VideoPopulatorTest {
 protected:
  // Keeps a proxy configured in the environment from intercepting requests to the loopback server.
  // The 1 overwrites an existing value.
  VideoPopulatorDownloadTest() { setenv("no_proxy", "127.0.0.1", 1); }

  std::shared_ptr<Cache::CacheUrl> MakeUrl(const std::string& file) const {
    return std::make_shared<Cache::CacheUrl>(server_.GetAddress() + "/" + file);
  }
  static std::string ToText(const Io::Path::SystemPath& path) {
    return Io::Path::SystemPath::Manipulator::GetAsString(path);
  }
  void FinishDownloads() {
    // Work that a frame starts can be awaited in the next round. A failed assertion leaves only
    // this helper, so the calling test still runs its remaining checks.
    for (int step = 0; step < 3; ++step) {
      ASSERT_TRUE(engine::GetService<engine::PlatformQueue>().WaitForReserved(
          std::chrono::milliseconds(20000)));
      RunFrames(1);
    }
  }

  // Declared before the server, whose handler increments it, so it is created earlier and
  // destroyed later than the server. It is atomic because the handler may run on another thread.
  std::atomic<int> requests_ = 0;
  tests::LoopbackServer server_{[this](const std::string& request) {
    ++requests_;
    return request.starts_with("GET /missing.mp4")
               ? tests::LoopbackServer::MakeResponse("404 Not Found", "none")
               : tests::LoopbackServer::MakeResponse("200 OK", "content");
  }};
  // MakeUrl reads the server's address, so both URLs must be declared after server_.
  const std::shared_ptr<Cache::CacheUrl> film_ = MakeUrl("film.mp4");
  const std::shared_ptr<Cache::CacheUrl> missing_ = MakeUrl("missing.mp4");
};

TEST_F(VideoPopulatorDownloadTest, PlaysAVideoAfterDownloadingIt) {
  node_->cacheUrl.SetValue(film_);
  EXPECT_FALSE(player_->IsPlaying());
  FinishDownloads();
  EXPECT_TRUE(player_->IsPlaying());
  EXPECT_EQ(player_->GetUrl(), ToText(film_->GetPath()));
  // This is what the server sends for each video.
  EXPECT_EQ(engine::ReadFileText(player_->GetUrl()), "content");
}

TEST_F(VideoPopulatorDownloadTest, DoesNotPlayAMissingVideo) {
  node_->cacheUrl.SetValue(missing_);
  FinishDownloads();
  EXPECT_FALSE(player_->IsPlaying());
  EXPECT_FALSE(missing_->IsComplete());
}

TEST_F(VideoPopulatorDownloadTest, HidingTheVideoPlayerStopsTheDownload) {
  node_->cacheUrl.SetValue(film_);
  player_->GetSceneObject()->SetActive(false);
  FinishDownloads();
  EXPECT_FALSE(film_->IsComplete());
}

TEST_F(VideoPopulatorDownloadTest, ReplacesAnIncompleteFile) {
  engine::CreateFolder(std::filesystem::path(ToText(film_->GetPath())).parent_path());
  // Leaves the start of "content" at the download path, as an interrupted download would. The
  // server always sends the whole text, so appending to this file would give "concontent".
  engine::WriteFile(ToText(film_->GetDownloadPath()), "con");
  node_->cacheUrl.SetValue(film_);
  FinishDownloads();
  EXPECT_EQ(engine::ReadFileText(player_->GetUrl()), "content");
}

TEST_F(VideoPopulatorDownloadTest, PlaysOnlyTheLatestVideo) {
  node_->cacheUrl.SetValue(missing_);
  // No frame runs between the two assignments, so the first request is replaced before its failure
  // can be handled.
  node_->cacheUrl.SetValue(film_);
  FinishDownloads();
  EXPECT_TRUE(player_->IsPlaying());
  EXPECT_EQ(player_->GetUrl(), ToText(film_->GetPath()));
}

TEST_F(VideoPopulatorDownloadTest, PlaysACachedVideoAtOnce) {
  node_->cacheUrl.SetValue(film_);
  FinishDownloads();
  node_->cacheUrl.SetValue(nullptr);
  EXPECT_FALSE(player_->IsPlaying());

  // Discards the count of the first download, so that only requests made from here on matter.
  requests_ = 0;
  node_->cacheUrl.SetValue(film_);
  EXPECT_TRUE(player_->IsPlaying());
  // Gives an unwanted request time to reach the server before the count is checked.
  FinishDownloads();
  EXPECT_EQ(requests_, 0);
}

TEST_F(VideoPopulatorDownloadTest, AnEmptyUrlDoesNotStopThePlayer) {
  node_->url.SetValue("https://example.com/a.mp4");
  EXPECT_TRUE(player_->IsPlaying());
  // The empty text still reaches the player as its URL, but playback isn't stopped, unlike with a
  // null cacheUrl.
  node_->url.SetValue("");
  EXPECT_TRUE(player_->IsPlaying());
  EXPECT_EQ(player_->GetUrl(), "");
}

class OnboardingPopulatorTest : public tests::PopulatorFixture {
 protected:
  OnboardingPopulatorTest() {
    OpenPanel(
        R"([ { "key": "UiDataStorageNodeOnboarding", "value": [ { "identifier": "buy" } ] } ])");
    // The selected component refers to the populator's own object, so "Buy" is also the object
    // that the locator must return.
    Show(R"([ { "name": "Buy", "components": [ { "type": "UiOnboardingPopulator", "_id": "own ID",
        "_selectedComponent": "#Buy", "onboardingData": "panel#buy" } ] } ])");
    locator_ = FindComponent<UiOnboardingPopulator>("Buy");
  }

  Ref<UiOnboardingPopulator> locator_;
};

TEST_F(OnboardingPopulatorTest, UsesItsOwnIdUntilTheNodeHasOne) {
  EXPECT_EQ(locator_->GetId(), "own ID");
  // The node's ID is empty until here, which is why the populator's own ID applied. The new value
  // takes effect without running a frame.
  Find<UiDataStorageNodeOnboarding>("buy")->onboardingElementId.SetValue("node's ID");
  EXPECT_EQ(locator_->GetId(), "node's ID");
}

TEST_F(OnboardingPopulatorTest, LocatesTheObjectOfItsComponent) {
  EXPECT_EQ(locator_->GetLinkedSceneObject(), FindObject("Buy"));
}

TEST_F(OnboardingPopulatorTest, RejectsAnotherClassOfComponent) {
  // A request for the wrong class must throw rather than return an empty reference.
  EXPECT_THROW(locator_->GetLinkedComponent<engine::VideoPlayer>(), engine::InvalidCastError);
}

}  // namespace RemainingPopulatorsTests
}  // namespace Brumbold::Ui
