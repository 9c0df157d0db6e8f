#include "framework/persistence/assets/asset_bundle_manager.h"

#include <zlib.h>

#include <algorithm>
#include <mutex>

#include "engine/base/platform_queue.h"
#include "engine/pictures/picture_file.h"
#include "engine/platform/cryptography.h"
#include "engine/text/encoding.h"
#include "engine/text/text.h"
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

// An asset that can refer to another coat.
class TestCoat final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<TestCoat>& type) {
    type.Base<DataAsset>();
    ENGINE_MEMBERS(TestCoat, lining, size);
  }

  engine::Ref<TestCoat> lining;
  int size = 0;
};
ENGINE_REGISTER_TYPE(TestCoat);

using Coat = engine::Ref<TestCoat>;

// Serves the bundles "hats" and "colours", which depend on each other.
class AssetBundleManagerTest : public tests::ManagerFixture {
 protected:
  AssetBundleManagerTest()
      : server_([this](const std::string& request) { return Answer(request); }) {
    WriteData("resources/Configuration/AppConfig.json",
              R"({ "type": "ApplicationConfiguration", "CurrentPlatformName": "Android" })");
    files_["hats"] = R"({ "Hat.mesh": { "type": "Mesh", "parts": [ { "shape": "Cube" } ] },
        "Doll": { "object": { "name": "Doll", "components": [
            { "type": "MeshRenderer", "mesh": "Hat" },
            { "type": "SpriteRenderer", "sprite": "Badge" } ] } },
        "Coat": { "type": "TestCoat", "lining": "Lining" },
        "Silk": { "type": "TestCoat", "size": 1 },
        "Torn": { "type": "TestCoat", "lining": "Patch" } })";
    files_["colours"] = R"({ "Badge.png": ")" +
                        engine::EncodeBase64(engine::EncodePng({2, 1, {255, 0, 0, 0, 0, 255}})) +
                        R"(", "Spot.png": "iVBORw0K", "Noise.ogg": "T2dnUw==",
        "Lining": { "type": "TestCoat", "lining": "Silk" },
        "Silk": { "type": "TestCoat", "size": 2 },
        "Patch": { "type": "TestCoat", "lining": "Torn", "size": "large" },
        "Cape": { "type": "TestCoat", "lining": "Wool" } })";
    WriteData("resources/Silk.json", R"({ "type": "TestCoat", "size": 3 })");
    WriteData("resources/Wool.json", R"({ "type": "TestCoat", "size": 4, "lining": "Silk" })");
    files_["assetbundle_mapping"] = R"({ "data_assetbundle_mapping": { "type": "AssetBundleMapping",
        "keyList": [ "Hat", "Cap", "Doll", "Badge", "Coat", "Silk", "Torn", "Patch", "Cape",
            "Spot", "Noise" ], "valueList": [
            { "bundleName": "hats", "extension": "mesh" }, { "bundleName": "hats" },
            { "bundleName": "hats" }, { "bundleName": "colours", "extension": "png" },
            { "bundleName": "hats" }, { "bundleName": "hats" }, { "bundleName": "hats" },
            { "bundleName": "colours" }, { "bundleName": "colours" },
            { "bundleName": "colours", "extension": "png" },
            { "bundleName": "colours", "extension": "ogg" } ] } })";
    files_["Android"] =
        R"({ "AssetBundleManifest": { "type": "AssetBundleManifest", "bundles": {
        "hats": { "hash": ")" +
        GetHash("hats") + R"(", "dependencies": [ "colours" ] },
        "colours": { "hash": ")" +
        GetHash("colours") + R"(", "dependencies": [ "hats" ] },
        "assetbundle_mapping": { "hash": ")" +
        GetHash("assetbundle_mapping") + R"(" } } } })";
  }

  std::string GetHash(const std::string& name) const {
    return engine::EncodeHex(engine::ComputeMd5(engine::AsBytes(files_.at(name))));
  }
  std::string Answer(const std::string& request) {
    const std::lock_guard lock(mutex_);
    const std::size_t start = request.find('/') + 1;
    const std::string name = request.substr(start, request.find(' ', start) - start);
    log_ += name + " ";
    const auto other = answers_.find(name);
    return other != answers_.end() ? other->second
                                   : tests::LoopbackServer::MakeResponse("200 OK", files_.at(name));
  }
  // Replaces the server's answer for this file. An empty answer restores the file.
  void SetAnswer(const std::string& name, const std::string& answer) {
    const std::lock_guard lock(mutex_);
    answers_.erase(name);
    if (!answer.empty()) {
      answers_[name] = answer;
    }
  }
  std::string TakeLog() {
    const std::lock_guard lock(mutex_);
    return std::exchange(log_, {});
  }

  AssetBundleManager& Start() {
    StartScene<SceneManager, AssetManager, AssetBundleManager>();
    const std::string& manifest = files_.at("Android");
    AssetBundleManager& bundles = Get<AssetBundleManager>();
    bundles.Setup(server_.GetAddress(),
                  static_cast<std::uint32_t>(crc32_z(
                      0, reinterpret_cast<const Bytef*>(manifest.data()), manifest.size())));
    return bundles;
  }
  void RunUntilIdle() {
    for (int round = 0; round < 12; ++round) {
      RunFrames(1, 0.01);
      engine::GetService<engine::PlatformQueue>().WaitForReserved(std::chrono::seconds(10));
    }
  }
  Coat LoadCoat(const std::string& name) {
    Coat coat;
    Get<AssetBundleManager>().LoadAsset(
        name, DefaultAsynchronousOperation<Coat>([&coat](const Coat& asset) { coat = asset; }));
    RunUntilIdle();
    return coat;
  }
  DefaultAsynchronousOperation<Mesh> Record(const std::string& name) {
    DefaultAsynchronousOperation<Mesh> operation(
        [this, name](const Mesh& mesh) { results_ += name + (mesh ? ":mesh " : ":none "); });
    operation.failedAction.Add([this, name](const auto&) { results_ += name + ":failed "; });
    operation.cancelAction.Add([this, name] { results_ += name + ":cancelled "; });
    return operation;
  }

  std::map<std::string, std::string> files_;
  std::mutex mutex_;
  std::map<std::string, std::string> answers_;
  std::string log_;
  std::string results_;
  tests::LoopbackServer server_;
};

TEST_F(AssetBundleManagerTest, DownloadsEachBundleAndItsDependenciesOnce) {
  AssetBundleManager& bundles = Start();
  EXPECT_THROW(static_cast<void>(bundles.ContainsAsset("Hat")), engine::InvalidOperationError);
  RunUntilIdle();
  ASSERT_TRUE(bundles.IsReady());
  EXPECT_EQ(TakeLog(), "Android assetbundle_mapping ");
  EXPECT_EQ(bundles.GetAssetBundleDependencies("Hat"),
            (std::vector<std::string>{"hats", "colours"}));

  bundles.LoadAsset("Hat", Record("first"));
  const std::shared_ptr<IHandle> second = bundles.LoadAsset("Hat", Record("second"));
  bundles.LoadAsset("Hat", Record("third"));
  bundles.LoadAsset("Cap", Record("cap"));
  EXPECT_TRUE(second->Cancel());
  EXPECT_FALSE(second->Cancel());
  RunUntilIdle();
  EXPECT_EQ(std::exchange(results_, {}), "second:cancelled cap:failed first:mesh third:mesh ");
  EXPECT_EQ(TakeLog().size(), std::string("hats colours ").size());

  // The asset manager finds assets in bundles too. Bundles stored on the device need no server.
  StartScene<SceneManager>();
  Start();
  RunUntilIdle();
  Get<AssetManager>().LoadAsset<engine::Mesh>("Hat", Record("late"));
  RunUntilIdle();
  EXPECT_EQ(results_, "late:mesh ");
  EXPECT_EQ(TakeLog(), "");
}

TEST_F(AssetBundleManagerTest, AssetsCanReferToAssetsInDependencies) {
  AssetBundleManager& bundles = Start();
  RunUntilIdle();
  engine::Ref<engine::SceneObject> doll;
  bundles.LoadAsset("Doll",
                    DefaultAsynchronousOperation<engine::Ref<engine::SceneObject>>(
                        [&doll](const engine::Ref<engine::SceneObject>& asset) { doll = asset; }));
  RunUntilIdle();
  ASSERT_TRUE(doll);
  EXPECT_TRUE(doll->GetComponent<engine::MeshRenderer>()->mesh);
  EXPECT_TRUE(doll->GetComponent<engine::SpriteRenderer>()->sprite);
}

TEST_F(AssetBundleManagerTest, ReferencesPreferAssetsOfTheSameBundle) {
  Start();
  RunUntilIdle();
  // Loading the coat also reads the "Silk" of the bundle "colours". The name "Silk" must still lead
  // to the one in "hats".
  const Coat coat = LoadCoat("Coat");
  ASSERT_TRUE(coat);
  EXPECT_EQ(coat->lining->lining->size, 2);
  EXPECT_EQ(LoadCoat("Silk")->size, 1);
  const Coat cape = LoadCoat("Cape");
  ASSERT_TRUE(cape);
  EXPECT_EQ(cape->lining->size, 4);
  EXPECT_EQ(cape->lining->lining->size, 3);

  // Assets outlive the manager, with everything they refer to.
  StartScene<SceneManager>();
  RunFrames(3);
  EXPECT_EQ(coat->lining->lining->size, 2);
  Start();
  RunUntilIdle();
  EXPECT_NE(LoadCoat("Coat"), coat);
}

TEST_F(AssetBundleManagerTest, ADamagedAssetDoesNotAffectOthers) {
  Start();
  RunUntilIdle();
  // "Torn" and "Patch" refer to each other across two bundles, and "Patch" is invalid.
  for (const char* const name : {"Torn", "Patch", "Torn", "Spot", "Noise"}) {
    EXPECT_FALSE(LoadCoat(name));
    EXPECT_EQ(TakeExceptions().size(), 1u) << name;
  }
  EXPECT_TRUE(LoadCoat("Coat"));
}

TEST_F(AssetBundleManagerTest, RetriesAFailedDownloadWithGrowingDelays) {
  const std::string hats = files_.at("hats");
  AssetBundleManager& bundles = Start();
  RunUntilIdle();
  double rest = 5;
  for (const std::string& answer :
       {tests::LoopbackServer::MakeResponse("404 Not Found", hats),
        tests::LoopbackServer::MakeResponse("200 OK", "<html>Please sign in.</html>"),
        tests::LoopbackServer::MakeResponse("200 OK", hats.substr(1)),
        tests::LoopbackServer::MakeResponse("200 OK", hats).substr(0, hats.size() / 2)}) {
    SetAnswer("hats", answer);
    if (rest == 5) {
      bundles.LoadAsset("Hat", Record("hat"));
    } else {
      RunFrames(1, 2);
    }
    RunUntilIdle();
    EXPECT_NE(TakeLog().find("hats "), std::string::npos) << rest;
    RunFrames(1, rest - 1);
    RunUntilIdle();
    EXPECT_EQ(TakeLog(), "") << rest;
    rest *= 2;
  }
  EXPECT_EQ(results_, "");
  SetAnswer("hats", "");
  RunFrames(1, 2);
  RunUntilIdle();
  EXPECT_EQ(results_, "hat:mesh ");
}

TEST_F(AssetBundleManagerTest, StopsRetryingWhenNobodyWaitsForTheBundle) {
  AssetBundleManager& bundles = Start();
  RunUntilIdle();
  SetAnswer("hats", tests::LoopbackServer::MakeResponse("404 Not Found", ""));
  const std::shared_ptr<IHandle> handle = bundles.LoadAsset("Hat", Record("hat"));
  RunUntilIdle();
  EXPECT_TRUE(handle->Cancel());
  TakeLog();
  RunFrames(3, 5);
  RunUntilIdle();
  EXPECT_EQ(TakeLog(), "");
  SetAnswer("hats", "");
  bundles.LoadAsset("Hat", Record("again"));
  RunUntilIdle();
  EXPECT_EQ(results_, "hat:cancelled again:mesh ");

  // Doesn't retry after the manager has been shut down either.
  SetAnswer("Android", tests::LoopbackServer::MakeResponse("404 Not Found", ""));
  engine::DeleteFolder(
      engine::GetService<engine::ApplicationFacts>().persistentDataFolder / "AssetBundles",
      engine::FolderDeletion::WithContents);
  StartScene<SceneManager>();
  Start();
  RunUntilIdle();
  EXPECT_EQ(TakeLog(), "hats Android ");
  StartScene<SceneManager>();
  RunFrames(3, 5);
  RunUntilIdle();
  EXPECT_EQ(TakeLog(), "");
  // The game may also end while a retry is pending.
  Start();
  RunUntilIdle();
}

TEST_F(AssetBundleManagerTest, KeepsOnlyTheLatestVersionOfABundle) {
  const std::filesystem::path folder =
      engine::GetService<engine::ApplicationFacts>().persistentDataFolder / "AssetBundles";
  const auto download = [this](const std::string& name, const std::string& contents) {
    const engine::AssetBundleDownload coming(server_.GetAddress() + "/" + name,
                                             engine::ComputeMd5(engine::AsBytes(contents)));
    RunUntilIdle();
    return coming.GetBundle() != nullptr;
  };
  const auto countFiles = [&folder] {
    return std::ranges::count_if(std::filesystem::recursive_directory_iterator(folder),
                                 [](const auto& entry) { return entry.is_regular_file(); });
  };
  const auto serve = [this](const std::string& name, const std::string& contents) {
    SetAnswer(name, tests::LoopbackServer::MakeResponse("200 OK", contents));
  };
  serve("news", "{}");
  serve("olds", "{}");
  EXPECT_TRUE(download("news", "{}"));
  EXPECT_TRUE(download("olds", "{}"));
  EXPECT_EQ(countFiles(), 2);
  // The old version stays until the new one has been downloaded.
  SetAnswer("news", tests::LoopbackServer::MakeResponse("500 Error", "{ }"));
  EXPECT_FALSE(download("news", "{ }"));
  EXPECT_TRUE(download("news", "{}"));
  serve("news", "{ }");
  EXPECT_TRUE(download("news", "{ }"));
  EXPECT_EQ(countFiles(), 2);
  TakeLog();
  EXPECT_TRUE(download("news", "{ }"));
  EXPECT_TRUE(download("olds", "{}"));
  EXPECT_EQ(TakeLog(), "");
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

TEST_F(AssetBundleManagerTest, ReportsADamagedBundleAndCanRetry) {
  AssetBundleManager& bundles = Start();
  RunUntilIdle();
  const auto handler = std::make_shared<TestErrorHandler>();
  bundles.SetDownloadErrorHandler(handler);
  SetAnswer("hats", tests::LoopbackServer::MakeResponse("200 OK", "{}"));
  bundles.LoadAsset("Hat", Record("hat"));
  RunUntilIdle();
  EXPECT_EQ(handler->message, "Download of asset bundle failed: hats");
  EXPECT_EQ(results_, "");
  SetAnswer("hats", "");
  handler->recovery();
  RunUntilIdle();
  EXPECT_EQ(results_, "hat:mesh ");
}

}  // namespace AssetBundleManagerTests
}  // namespace Brumbold::AssetManagement
