#include "framework/persistence/assets/asset_bundle_manager.h"

#include <zlib.h>

#include <mutex>

#include "engine/base/platform_queue.h"
#include "engine/pictures/picture_file.h"
#include "engine/platform/cryptography.h"
#include "engine/text/encoding.h"
#include "engine/text/text.h"
#include "engine/world/mesh.h"
#include "engine/world/renderer.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/assets/asset_manager.h"
#include "tests/framework/manager_fixture.h"
#include "tests/loopback_server.h"

namespace Brumbold::AssetManagement {
namespace AssetBundleManagerTests {

using Mesh = engine::Ref<engine::Mesh>;

// A server with hats, which need a bundle of colours that needs the hats in turn.
class AssetBundleManagerTest : public tests::ManagerFixture {
 protected:
  AssetBundleManagerTest()
      : server_([this](const std::string& request) { return Answer(request); }) {
    WriteData("resources/Configuration/AppConfig.json",
              R"({ "type": "ApplicationConfiguration", "CurrentPlatformName": "Android" })");
    files_["hats"] = R"({ "Hat.mesh": { "type": "Mesh", "parts": [ { "shape": "Cube" } ] },
        "Doll": { "object": { "name": "Doll", "components": [
            { "type": "MeshRenderer", "mesh": "Hat" },
            { "type": "SpriteRenderer", "sprite": "Badge" } ] } } })";
    files_["colours"] = R"({ "Badge.png": ")" +
                        engine::EncodeBase64(engine::EncodePng({2, 1, {255, 0, 0, 0, 0, 255}})) +
                        R"(" })";
    files_["assetbundle_mapping"] = R"({ "data_assetbundle_mapping": { "type": "AssetBundleMapping",
        "keyList": [ "Hat", "Cap", "Doll", "Badge" ], "valueList": [
            { "bundleName": "hats", "extension": "mesh" }, { "bundleName": "hats" },
            { "bundleName": "hats" }, { "bundleName": "colours", "extension": "png" } ] } })";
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
    return tests::LoopbackServer::Respond("200 OK", name == damaged_ ? "{}  " : files_.at(name));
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
  void Settle() {
    for (int round = 0; round < 12; ++round) {
      RunFrames(1);
      engine::GetService<engine::PlatformQueue>().WaitForReserved(std::chrono::seconds(10));
    }
  }
  DefaultAsynchronousOperation<Mesh> Record(const std::string& name) {
    DefaultAsynchronousOperation<Mesh> operation(
        [this, name](const Mesh& mesh) { heard_ += name + (mesh ? ":mesh " : ":none "); });
    operation.failedAction.Add([this, name](const auto&) { heard_ += name + ":failed "; });
    operation.cancelAction.Add([this, name] { heard_ += name + ":cancelled "; });
    return operation;
  }

  std::map<std::string, std::string> files_;
  std::mutex mutex_;
  std::string damaged_;
  std::string log_;
  std::string heard_;
  tests::LoopbackServer server_;
};

TEST_F(AssetBundleManagerTest, EachBundleComesOnceWithAllThatItNeeds) {
  AssetBundleManager& bundles = Start();
  EXPECT_THROW(static_cast<void>(bundles.ContainsAsset("Hat")), engine::InvalidOperationError);
  Settle();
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
  Settle();
  EXPECT_EQ(std::exchange(heard_, {}), "second:cancelled cap:failed first:mesh third:mesh ");
  EXPECT_EQ(TakeLog().size(), std::string("hats colours ").size());

  // The asset manager finds them there; what the device has needs no server.
  StartScene<SceneManager>();
  Start();
  Settle();
  Get<AssetManager>().LoadAsset<engine::Mesh>("Hat", Record("late"));
  Settle();
  EXPECT_EQ(heard_, "late:mesh ");
  EXPECT_EQ(TakeLog(), "");
}

TEST_F(AssetBundleManagerTest, AssetsReferToThoseOfTheirBundleAndOfTheNeededOnes) {
  AssetBundleManager& bundles = Start();
  Settle();
  engine::Ref<engine::SceneObject> doll;
  bundles.LoadAsset("Doll",
                    DefaultAsynchronousOperation<engine::Ref<engine::SceneObject>>(
                        [&doll](const engine::Ref<engine::SceneObject>& asset) { doll = asset; }));
  Settle();
  ASSERT_TRUE(doll);
  EXPECT_TRUE(doll->GetComponent<engine::MeshRenderer>()->mesh);
  EXPECT_TRUE(doll->GetComponent<engine::SpriteRenderer>()->sprite);
}

TEST_F(AssetBundleManagerTest, AServerThatFailsHasSomeSecondsOfRest) {
  AssetBundleManager& bundles = Start();
  Settle();
  TakeLog();
  damaged_ = "hats";
  bundles.LoadAsset("Hat", Record("hat"));
  Settle();
  EXPECT_EQ(TakeLog().size(), std::string("hats colours ").size());
  {
    const std::lock_guard lock(mutex_);
    damaged_.clear();
  }
  RunFrames(1, 5);
  Settle();
  EXPECT_EQ(heard_, "hat:mesh ");
}

TEST_F(AssetBundleManagerTest, TheDeviceKeepsOnlyTheLatestVersion) {
  for (const std::string contents : {"{}", "{ }"}) {
    {
      const std::lock_guard lock(mutex_);
      files_["news"] = contents;
    }
    const engine::AssetBundleDownload download(server_.GetAddress() + "/news",
                                               engine::ComputeMd5(engine::AsBytes(contents)));
    Settle();
    EXPECT_NE(download.GetBundle(), nullptr);
  }
  int files = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(
           engine::GetService<engine::ApplicationFacts>().persistentDataFolder / "AssetBundles")) {
    files += entry.is_regular_file() ? 1 : 0;
  }
  EXPECT_EQ(files, 1);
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

TEST_F(AssetBundleManagerTest, ADamagedBundleIsRefusedAndNotKept) {
  AssetBundleManager& bundles = Start();
  Settle();
  const auto handler = std::make_shared<TestErrorHandler>();
  bundles.SetDownloadErrorHandler(handler);
  damaged_ = "hats";
  bundles.LoadAsset("Hat", Record("hat"));
  Settle();
  EXPECT_EQ(handler->message, "Download of asset bundle failed: hats");
  EXPECT_EQ(heard_, "");
  {
    const std::lock_guard lock(mutex_);
    damaged_.clear();
  }
  handler->recovery();
  Settle();
  EXPECT_EQ(heard_, "hat:mesh ");
}

}  // namespace AssetBundleManagerTests
}  // namespace Brumbold::AssetManagement
