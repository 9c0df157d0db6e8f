#include "framework/persistence/assets/asset_bundle_manager.h"

#include <zlib.h>

#include <algorithm>
#include <mutex>

#include "engine/base/platform_queue.h"
#include "engine/pictures/picture_file.h"
#include "engine/platform/cryptography.h"
#include "engine/text/encoding.h"
#include "engine/text/text.h"
#include "engine/type/json.h"
#include "engine/type/type_builder.h"
#include "engine/world/mesh.h"
#include "engine/world/renderer.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/assets/asset_manager.h"
#include "tests/framework/manager_fixture.h"
#include "tests/loopback_server.h"

namespace Brumbold::AssetManagement {
namespace AssetBundleManagerTests {

using Mesh = engine::Ref<engine::Mesh>;
using Names = std::vector<std::string>;

// The delay before the first retry of a failed download. Each further delay is twice as long.
constexpr double firstRetrySeconds = 5;

// An asset that can refer to another coat.
class TestCoat final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<TestCoat>& type) {
    type.Base<DataAsset>();
    ENGINE_MEMBERS(TestCoat, lining, source);
  }

  engine::Ref<TestCoat> lining;
  // The bundle that contains this coat, or "resources".
  std::string source;
};
ENGINE_REGISTER_TYPE(TestCoat);

using Coat = engine::Ref<TestCoat>;

// Returns the bundle with the mapping, which tells where each asset is.
std::string MakeMappingBundle() {
  struct Place {
    std::string asset, bundle, extension;
  };
  engine::Json keys;
  engine::Json values;
  for (const Place& place : {
           Place{"Hat", "hats", "mesh"},
           Place{"Doll", "hats", ""},
           Place{"Coat", "hats", ""},
           Place{"Silk", "hats", ""},
           Place{"TornCoat", "hats", ""},
           Place{"Missing", "hats", ""},
           Place{"Cape", "colours", ""},
           Place{"BadPatch", "colours", ""},
           Place{"Badge", "colours", "png"},
           Place{"BadPicture", "colours", "png"},
           Place{"BadSound", "colours", "ogg"},
       }) {
    engine::Json value;
    value["bundleName"] = place.bundle;
    value["extension"] = place.extension;
    keys.push_back(place.asset);
    values.push_back(value);
  }
  return R"({ "data_assetbundle_mapping": { "type": "AssetBundleMapping", "keyList": )" +
         keys.dump() + R"(, "valueList": )" + values.dump() + " } }";
}

// A server with the bundles "hats" and "colours", which depend on each other.
class AssetBundleManagerTest : public tests::ManagerFixture {
 protected:
  AssetBundleManagerTest()
      : server_([this](const std::string& request) { return Answer(request); }) {
    WriteData("resources/Configuration/AppConfig.json",
              R"({ "type": "ApplicationConfiguration", "CurrentPlatformName": "Android" })");
    // Both bundles and the resources contain a coat called "Silk".
    WriteData("resources/Silk.json", R"({ "type": "TestCoat", "source": "resources" })");
    WriteData("resources/Wool.json",
              R"({ "type": "TestCoat", "source": "resources", "lining": "Silk" })");
    files_["hats"] = R"({
        "Hat.mesh": { "type": "Mesh", "parts": [ { "shape": "Cube" } ] },
        "Doll": { "object": { "name": "Doll", "components": [
            { "type": "MeshRenderer", "mesh": "Hat" },
            { "type": "SpriteRenderer", "sprite": "Badge" } ] } },
        "Coat": { "type": "TestCoat", "source": "hats", "lining": "Lining" },
        "Silk": { "type": "TestCoat", "source": "hats" },
        "TornCoat": { "type": "TestCoat", "source": "hats", "lining": "BadPatch" } })";
    const std::string badge =
        engine::EncodeBase64(engine::EncodePng({2, 1, {255, 0, 0, 0, 0, 255}}));
    files_["colours"] = R"({ "Badge.png": ")" + badge + R"(",
        "Lining": { "type": "TestCoat", "source": "colours", "lining": "Silk" },
        "Silk": { "type": "TestCoat", "source": "colours" },
        "Cape": { "type": "TestCoat", "source": "colours", "lining": "Wool" },
        "BadPatch": { "type": "TestCoat", "source": [ "not a text" ], "lining": "TornCoat" },
        "BadPicture.png": "iVBORw0K",
        "BadSound.ogg": "T2dnUw==" })";
    files_["assetbundle_mapping"] = MakeMappingBundle();
    engine::Json bundles;
    for (const char* const name : {"hats", "colours", "assetbundle_mapping"}) {
      bundles[name]["hash"] = GetHash(name);
    }
    bundles["hats"]["dependencies"].push_back("colours");
    bundles["colours"]["dependencies"].push_back("hats");
    // The manifest's bundle has the name of the platform.
    files_["Android"] = R"({ "AssetBundleManifest": { "type": "AssetBundleManifest", "bundles": )" +
                        bundles.dump() + " } }";
  }

  std::string GetHash(const std::string& name) const {
    return engine::EncodeHex(engine::ComputeMd5(engine::AsBytes(files_.at(name))));
  }
  // Called on the server's thread. A request begins with a line such as "GET /hats HTTP/1.1".
  std::string Answer(const std::string& request) {
    const std::lock_guard lock(mutex_);
    const std::size_t start = request.find('/') + 1;
    const std::string name = request.substr(start, request.find(' ', start) - start);
    requests_.push_back(name);
    const auto other = answers_.find(name);
    return other != answers_.end() ? other->second
                                   : tests::LoopbackServer::MakeResponse("200 OK", files_.at(name));
  }
  // Lets the server send this answer instead of the file, until RestoreAnswer is called.
  void SetAnswer(const std::string& name, const std::string& answer) {
    const std::lock_guard lock(mutex_);
    answers_[name] = answer;
  }
  void RestoreAnswer(const std::string& name) {
    const std::lock_guard lock(mutex_);
    answers_.erase(name);
  }
  // Returns the names of the files that the server was asked for since the last call.
  Names TakeRequests() {
    const std::lock_guard lock(mutex_);
    return std::exchange(requests_, {});
  }

  // Starts the managers in a new scene.
  AssetBundleManager& Start() {
    StartScene<SceneManager, AssetManager, AssetBundleManager>();
    const std::string& manifest = files_.at("Android");
    const auto crc = static_cast<std::uint32_t>(
        crc32_z(0, reinterpret_cast<const Bytef*>(manifest.data()), manifest.size()));
    AssetBundleManager& bundles = Get<AssetBundleManager>();
    bundles.Setup(server_.GetAddress(), crc);
    return bundles;
  }
  // Also waits for the manifest and the mapping, so that assets can be loaded.
  AssetBundleManager& StartAndWait() {
    AssetBundleManager& bundles = Start();
    RunUntilIdle();
    return bundles;
  }
  void ShutDownBundleManager() { StartScene<SceneManager>(); }
  // Waits for all downloads, and for those that follow from them.
  void RunUntilIdle() {
    for (int round = 0; round < 12; ++round) {
      RunFrames(1, 0.01);
      engine::GetService<engine::PlatformQueue>().WaitForReserved(std::chrono::seconds(10));
    }
  }
  // Runs a single frame of this length, and waits for the downloads that it starts.
  void PassTime(double seconds) {
    RunFrames(1, seconds);
    RunUntilIdle();
  }
  // Runs enough time for a retry, if one was planned.
  void WaitForRetry() {
    RunFrames(3, firstRetrySeconds);
    RunUntilIdle();
  }
  Coat LoadCoat(const std::string& name) {
    Coat coat;
    Get<AssetBundleManager>().LoadAsset(
        name, DefaultAsynchronousOperation<Coat>([&coat](const Coat& asset) { coat = asset; }));
    RunUntilIdle();
    return coat;
  }
  // Returns callbacks that add the outcome to results_, such as "first loaded".
  DefaultAsynchronousOperation<Mesh> Record(const std::string& name) {
    DefaultAsynchronousOperation<Mesh> operation([this, name](const Mesh& mesh) {
      results_.push_back(name + (mesh ? " loaded" : " empty"));
    });
    operation.failedAction.Add([this, name](const auto&) { results_.push_back(name + " failed"); });
    operation.cancelAction.Add([this, name] { results_.push_back(name + " cancelled"); });
    return operation;
  }

  std::map<std::string, std::string> files_;
  std::mutex mutex_;
  std::map<std::string, std::string> answers_;
  Names requests_;
  Names results_;
  tests::LoopbackServer server_;
};

TEST_F(AssetBundleManagerTest, IsReadyOnceManifestAndMappingAreLoaded) {
  AssetBundleManager& bundles = Start();
  EXPECT_FALSE(bundles.IsReady());
  EXPECT_THROW(static_cast<void>(bundles.ContainsAsset("Hat")), engine::InvalidOperationError);
  RunUntilIdle();
  ASSERT_TRUE(bundles.IsReady());
  // The manifest is in the bundle that is called like the platform, "Android".
  EXPECT_EQ(TakeRequests(), (Names{"Android", "assetbundle_mapping"}));
  EXPECT_EQ(bundles.GetAssetBundleDependencies("Hat"), (Names{"hats", "colours"}));
}

TEST_F(AssetBundleManagerTest, DownloadsEachBundleAndItsDependenciesOnce) {
  AssetBundleManager& bundles = StartAndWait();
  TakeRequests();  // Ignore the requests for the manifest and the mapping.
  bundles.LoadAsset("Hat", Record("first"));
  bundles.LoadAsset("Hat", Record("second"));
  RunUntilIdle();
  EXPECT_EQ(results_, (Names{"first loaded", "second loaded"}));
  Names requests = TakeRequests();
  std::ranges::sort(requests);  // Both downloads start at the same time.
  EXPECT_EQ(requests, (Names{"colours", "hats"}));
}

TEST_F(AssetBundleManagerTest, ACancelledRequestDoesNotCancelOthersForTheSameAsset) {
  AssetBundleManager& bundles = StartAndWait();
  bundles.LoadAsset("Hat", Record("first"));
  const std::shared_ptr<IHandle> second = bundles.LoadAsset("Hat", Record("second"));
  bundles.LoadAsset("Hat", Record("third"));
  EXPECT_TRUE(second->Cancel());
  EXPECT_FALSE(second->Cancel()) << "The request was already cancelled.";
  RunUntilIdle();
  EXPECT_EQ(results_, (Names{"second cancelled", "first loaded", "third loaded"}));
}

TEST_F(AssetBundleManagerTest, ReportsAnAssetThatIsMissingInItsBundle) {
  AssetBundleManager& bundles = StartAndWait();
  // The mapping lists "Missing" in the bundle "hats", which doesn't contain it.
  bundles.LoadAsset("Missing", Record("missing"));
  RunUntilIdle();
  EXPECT_EQ(results_, Names{"missing failed"});
}

TEST_F(AssetBundleManagerTest, FindsBundlesThatAreStoredOnTheDevice) {
  AssetBundleManager& bundles = StartAndWait();
  bundles.LoadAsset("Hat", Record("downloaded"));
  RunUntilIdle();
  EXPECT_NE(TakeRequests(), Names());

  ShutDownBundleManager();
  StartAndWait();
  // The asset manager passes on requests for assets in bundles to the bundle manager.
  Get<AssetManager>().LoadAsset<engine::Mesh>("Hat", Record("stored"));
  RunUntilIdle();
  EXPECT_EQ(results_, (Names{"downloaded loaded", "stored loaded"}));
  EXPECT_EQ(TakeRequests(), Names()) << "Nothing should be downloaded again.";
}

TEST_F(AssetBundleManagerTest, AssetsCanReferToAssetsInDependencies) {
  AssetBundleManager& bundles = StartAndWait();
  engine::Ref<engine::SceneObject> doll;
  bundles.LoadAsset("Doll",
                    DefaultAsynchronousOperation<engine::Ref<engine::SceneObject>>(
                        [&doll](const engine::Ref<engine::SceneObject>& asset) { doll = asset; }));
  RunUntilIdle();
  ASSERT_TRUE(doll);
  EXPECT_TRUE(doll->GetComponent<engine::MeshRenderer>()->mesh) << "from the same bundle";
  EXPECT_TRUE(doll->GetComponent<engine::SpriteRenderer>()->sprite) << "from the other bundle";
}

TEST_F(AssetBundleManagerTest, ReferencesPreferAssetsOfTheSameBundle) {
  StartAndWait();
  // Both bundles and the resources contain an asset "Silk". `source` tells which one was found.
  // The coat's lining is in "colours", and is lined with "Silk" itself.
  const Coat coat = LoadCoat("Coat");
  ASSERT_TRUE(coat);
  const Coat liningInColours = coat->lining;
  EXPECT_EQ(liningInColours->lining->source, "colours");
  // The cape's lining is in the resources, and is lined with "Silk", too.
  const Coat cape = LoadCoat("Cape");
  ASSERT_TRUE(cape);
  const Coat liningInResources = cape->lining;
  EXPECT_EQ(liningInResources->source, "resources");
  EXPECT_EQ(liningInResources->lining->source, "resources");
  // Without a reference, the mapping decides. It lists "Silk" in "hats".
  EXPECT_EQ(LoadCoat("Silk")->source, "hats") << "Must not use a silk that was read before.";
}

TEST_F(AssetBundleManagerTest, AssetsOutliveTheManager) {
  StartAndWait();
  const Coat coat = LoadCoat("Coat");
  ASSERT_TRUE(coat);
  ShutDownBundleManager();
  RunFrames(3);  // Objects are destroyed at the end of a frame.
  EXPECT_EQ(coat->lining->lining->source, "colours");
  StartAndWait();
  const Coat newCoat = LoadCoat("Coat");
  ASSERT_TRUE(newCoat);
  EXPECT_NE(newCoat, coat) << "The new manager must load the bundle again.";
}

TEST_F(AssetBundleManagerTest, ADamagedAssetDoesNotAffectOthers) {
  StartAndWait();
  // "TornCoat" and "BadPatch" refer to each other across two bundles, and "BadPatch" is invalid.
  // Load "TornCoat" twice, because nothing of it may be left after the first error.
  for (const char* const name : {"TornCoat", "BadPatch", "TornCoat", "BadPicture", "BadSound"}) {
    EXPECT_FALSE(LoadCoat(name));
    EXPECT_EQ(TakeExceptions().size(), 1u) << name;
  }
  EXPECT_TRUE(LoadCoat("Coat"));
}

TEST_F(AssetBundleManagerTest, RetriesAFailedDownloadWithGrowingDelays) {
  AssetBundleManager& bundles = StartAndWait();
  bundles.LoadAsset("Hat", Record("hat"));

  const std::string hats = files_.at("hats");
  const std::string complete = tests::LoopbackServer::MakeResponse("200 OK", hats);
  const std::pair<std::string, std::string> failures[] = {
      {"not found", tests::LoopbackServer::MakeResponse("404 Not Found", hats)},
      {"login page", tests::LoopbackServer::MakeResponse("200 OK", "<html>Please sign in.</html>")},
      {"wrong hash", tests::LoopbackServer::MakeResponse("200 OK", hats.substr(1))},
      {"interrupted", complete.substr(0, complete.size() / 2)}};
  double retrySeconds = firstRetrySeconds;
  for (const auto& [failure, answer] : failures) {
    SCOPED_TRACE(failure);
    SetAnswer("hats", answer);
    // Start the first download, or pass the end of the delay, of which one second is left. PassTime
    // runs a single frame, so the next delay begins at the end of these two seconds.
    PassTime(2);
    EXPECT_EQ(std::ranges::count(TakeRequests(), std::string("hats")), 1);
    PassTime(retrySeconds - 1);
    EXPECT_EQ(TakeRequests(), Names()) << "Has retried too early.";
    retrySeconds *= 2;
  }
  EXPECT_EQ(results_, Names());

  RestoreAnswer("hats");
  PassTime(2);
  EXPECT_EQ(results_, Names{"hat loaded"});
}

TEST_F(AssetBundleManagerTest, StopsRetryingWhenNobodyWaitsForTheBundle) {
  AssetBundleManager& bundles = StartAndWait();
  SetAnswer("hats", tests::LoopbackServer::MakeResponse("404 Not Found", ""));
  const std::shared_ptr<IHandle> handle = bundles.LoadAsset("Hat", Record("hat"));
  RunUntilIdle();
  EXPECT_TRUE(handle->Cancel());
  TakeRequests();  // Ignore the requests before the cancellation.
  WaitForRetry();
  EXPECT_EQ(TakeRequests(), Names());

  RestoreAnswer("hats");
  bundles.LoadAsset("Hat", Record("again"));
  RunUntilIdle();
  EXPECT_EQ(results_, (Names{"hat cancelled", "again loaded"}));
}

TEST_F(AssetBundleManagerTest, StopsRetryingWhenTheManagerShutsDown) {
  SetAnswer("Android", tests::LoopbackServer::MakeResponse("404 Not Found", ""));
  Start();
  RunUntilIdle();
  EXPECT_EQ(TakeRequests(), Names{"Android"});
  ShutDownBundleManager();
  WaitForRetry();
  EXPECT_EQ(TakeRequests(), Names());
  // End this test while a retry is pending, because the game may do so, too.
  Start();
  RunUntilIdle();
}

class StoredBundlesTest : public AssetBundleManagerTest {
 protected:
  static std::ptrdiff_t CountStoredFiles() {
    const std::filesystem::path folder =
        engine::GetService<engine::ApplicationFacts>().persistentDataFolder / "AssetBundles";
    return std::ranges::count_if(std::filesystem::recursive_directory_iterator(folder),
                                 [](const auto& entry) { return entry.is_regular_file(); });
  }
  // Returns whether the bundle was downloaded, or found on the device.
  bool Download(const std::string& name, const std::string& contents) {
    const engine::AssetBundleDownload bundleDownload(server_.GetAddress() + "/" + name,
                                                     engine::ComputeMd5(engine::AsBytes(contents)));
    RunUntilIdle();
    return bundleDownload.GetBundle() != nullptr;
  }
  void Serve(const std::string& name, const std::string& contents) {
    SetAnswer(name, tests::LoopbackServer::MakeResponse("200 OK", contents));
  }

  // Both versions are empty bundles, but their hashes differ.
  const std::string oldVersion_ = "{}";
  const std::string newVersion_ = "{ }";
};

TEST_F(StoredBundlesTest, OnlyTheLatestVersionOfEachBundleIsKept) {
  Serve("news", oldVersion_);
  Serve("weather", oldVersion_);
  EXPECT_TRUE(Download("news", oldVersion_));
  EXPECT_TRUE(Download("weather", oldVersion_));
  EXPECT_EQ(CountStoredFiles(), 2);
  Serve("news", newVersion_);
  EXPECT_TRUE(Download("news", newVersion_));
  EXPECT_EQ(CountStoredFiles(), 2) << "The old news should be deleted.";

  TakeRequests();  // Ignore the requests for the first downloads.
  EXPECT_TRUE(Download("news", newVersion_));
  EXPECT_TRUE(Download("weather", oldVersion_));
  EXPECT_EQ(TakeRequests(), Names()) << "Both bundles should be found on the device.";
}

TEST_F(StoredBundlesTest, TheOldVersionStaysUntilTheNewOneIsDownloaded) {
  Serve("news", oldVersion_);
  EXPECT_TRUE(Download("news", oldVersion_));
  // The server sends the right contents, but reports an error, so they must be ignored.
  SetAnswer("news", tests::LoopbackServer::MakeResponse("500 Error", newVersion_));
  EXPECT_FALSE(Download("news", newVersion_));
  EXPECT_TRUE(Download("news", oldVersion_)) << "The old news should be found on the device.";
  Serve("news", newVersion_);
  EXPECT_TRUE(Download("news", newVersion_));
  EXPECT_EQ(CountStoredFiles(), 1) << "The old news should be deleted.";
}

class TestErrorHandler final : public AssetBundleManager::IErrorHandler {
 public:
  void OnError(BaseManager&, const std::string& text, std::function<void()> retry) override {
    message = text;
    recovery = std::move(retry);
  }

  std::string message;
  std::function<void()> recovery;
};

TEST_F(AssetBundleManagerTest, TheErrorHandlerDecidesWhenToRetry) {
  AssetBundleManager& bundles = StartAndWait();
  const auto handler = std::make_shared<TestErrorHandler>();
  bundles.SetDownloadErrorHandler(handler);
  const std::string bundleWithWrongHash = "{}";
  SetAnswer("hats", tests::LoopbackServer::MakeResponse("200 OK", bundleWithWrongHash));
  bundles.LoadAsset("Hat", Record("hat"));
  RunUntilIdle();
  EXPECT_EQ(handler->message, "Download of asset bundle failed: hats");
  EXPECT_EQ(results_, Names());
  RestoreAnswer("hats");
  handler->recovery();
  RunUntilIdle();
  EXPECT_EQ(results_, Names{"hat loaded"});
}

}  // namespace AssetBundleManagerTests
}  // namespace Brumbold::AssetManagement
