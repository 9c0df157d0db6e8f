#include <string>
#include <vector>

#include "engine/base/errors.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/debug_manager.h"
#include "framework/kernel/hierarchy_helper.h"
#include "framework/kernel/notification_manager.h"
#include "framework/kernel/scene_manager.h"
#include "framework/kernel/scene_notifications.h"
#include "framework/persistence/assets/asset_manager.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/startup/scene_initialiser.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace SceneLoadingTests {

using AssetManagement::AssetManager;
using LoadingSteps = std::vector<std::string>;
LoadingSteps loadingSteps;

class LoadedSettings : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<LoadedSettings>& type) {
    type.Base<engine::DataAsset>();
    ENGINE_MEMBERS(LoadedSettings, speed);
  }
  int speed = 0;
};
ENGINE_REGISTER_TYPE(LoadedSettings);

// Records each loading phase, and loads an asset of its own together with the scene.
class Loader : public Manager {
 public:
  static void Describe(engine::TypeBuilder<Loader>& type) { type.Base<Manager>(); }

  // Reads the manager's own configuration, ManagerAssets/loader.json.
  void OnInitialise() override { ownSpeed = LoadAsset<LoadedSettings>()->speed; }
  int ownSpeed = 0;

  void OnRegister() override {
    Listen<NotificationSceneTransitionComplete>(
        *this, [](const NotificationSceneTransitionComplete& notification) {
          loadingSteps.push_back(notification.previousScene + " > " + notification.loadedScene);
        });
  }
  void OnDeactivate() override {
    StopListener(*this);
    Manager::OnDeactivate();
  }
  void OnLoadSceneAssets(const AssetManager::Handle& parentHandle) override {
    loadingSteps.push_back("load");
    GetInitialiser()->GetManager<AssetManager>()->LoadAsset<LoadedSettings>(
        "settings",
        [](const engine::Ref<LoadedSettings>& settings) {
          loadingSteps.push_back("speed " + std::to_string(settings->speed));
        },
        parentHandle);
  }
  void OnAssetSceneLoaded(const AssetManager::Scene& scene, const AssetManager::Handle&) override {
    loadingSteps.push_back("scene " + scene->GetName());
  }
  void OnAssetLoadingComplete(const AssetManager::Scene& scene) override {
    loadingSteps.push_back(scene != nullptr ? "complete" : "complete without a scene");
  }
};

class LoadingInitialiser : public Hierarchy::SceneInitialiser {
 public:
  static void Describe(engine::TypeBuilder<LoadingInitialiser>& type) {
    type.Base<SceneInitialiser>();
  }
  engine::Ref<SaveGameManager> GetSaveGameManager() const override { return saveGameManager_; }
  void OnInitialise() override {
    SceneInitialiser::OnInitialise();
    saveGameManager_ = AcquireManager<SaveGameManager>();
    AcquireManager<Loader>();
  }
  void OnLoadingComplete() override { loadingSteps.push_back("ready"); }

 private:
  engine::Ref<SaveGameManager> saveGameManager_;
};
ENGINE_REGISTER_TYPE(LoadingInitialiser);

class SceneLoadingTest : public tests::ApplicationFixture {
 protected:
  SceneLoadingTest() {
    loadingSteps.clear();
    WriteScene("First", R"(, "assetSceneName": "Assets")");
    WriteScene("Restart", "");
    WriteScene("Broken", R"(, "assetSceneName": "Gone")");
    WriteData("scenes/Assets.json", R"({ "objects": [ { "name": "Field" } ] })");
    WriteData("scenes/Second.json", R"({ "objects": [] })");
    WriteData("resources/ManagerAssets/loader.json", R"({ "type": "LoadedSettings", "speed": 7 })");
    WriteData("resources/Settings.json", R"({ "type": "LoadedSettings", "speed": 5 })");
  }

  void WriteScene(const std::string& name, const std::string& members) {
    WriteData("scenes/" + name + ".json", R"({ "objects": [ { "name": "Initialiser",
        "components": [ { "type": "LoadingInitialiser")" +
                                              members + " } ] } ] }");
  }

  static engine::Ref<LoadingInitialiser> GetInitialiser() {
    return engine::GetService<engine::Scenes>().FindComponent<LoadingInitialiser>();
  }
  static engine::Ref<SceneManager> GetSceneManager() { return GetInitialiser()->GetSceneManager(); }
  static std::string GetActiveScene() {
    return engine::GetService<engine::Scenes>().GetActive()->GetName();
  }
};

TEST_F(SceneLoadingTest, SwitchesToAnotherSceneAndBack) {
  application_.Start("First");
  RunFrames(1);
  EXPECT_TRUE(GetSceneManager()->IsBusy());
  EXPECT_THROW(GetSceneManager()->LoadScene("Restart"), engine::InvalidOperationError);
  RunFrames(5);
  // The asset and the asset scene arrive in the same frame, in the order of their requests.
  EXPECT_EQ(loadingSteps,
            (LoadingSteps{"load", "scene Assets", "speed 5", " > First", "complete", "ready"}));
  EXPECT_EQ(GetActiveScene(), "Assets");
  EXPECT_EQ(GetSceneManager()->GetFirstSceneName(), "First");
  EXPECT_EQ(GetInitialiser()->GetManager<Loader>()->ownSpeed, 7);

  loadingSteps.clear();
  EXPECT_THROW(GetSceneManager()->LoadScene("Nowhere"), engine::InvalidOperationError);
  EXPECT_THROW(GetSceneManager()->LoadScene("First"), engine::ArgumentError);
  GetSceneManager()->LoadScene("Restart");
  RunFrames(10);
  // Without an asset scene, the managers are not told that loading is complete.
  EXPECT_EQ(loadingSteps, (LoadingSteps{"load", "speed 5", "First > Restart", "ready"}));
  EXPECT_EQ(GetActiveScene(), "Restart");
  EXPECT_EQ(engine::GetService<engine::Scenes>().GetLoaded().size(), 1u);

  loadingSteps.clear();
  GetSceneManager()->LoadScene("First");
  RunFrames(10);
  EXPECT_EQ(loadingSteps.back(), "ready");
  EXPECT_EQ(GetActiveScene(), "Assets");
}

TEST_F(SceneLoadingTest, AMissingAssetSceneDoesNotStopTheStart) {
  application_.Start("Broken");
  RunFrames(10);
  EXPECT_EQ(loadingSteps,
            (LoadingSteps{"load", "speed 5", " > Broken", "complete without a scene", "ready"}));
  EXPECT_FALSE(GetSceneManager()->IsBusy());
}

class AssetManagerTest : public SceneLoadingTest {
 protected:
  AssetManagerTest() {
    application_.Start("Restart");
    RunFrames(5);
    loadingSteps.clear();
    assets_ = GetInitialiser()->GetAssetManager();
  }

  static std::function<void()> RecordStep(const std::string& step) {
    return [step] { loadingSteps.push_back(step); };
  }
  DefaultAsynchronousOperation<engine::Ref<LoadedSettings>> Report(const std::string& name) {
    DefaultAsynchronousOperation<engine::Ref<LoadedSettings>> operation(
        [name](const engine::Ref<LoadedSettings>&) { loadingSteps.push_back(name); });
    operation.failedAction.Add([name](const auto&) { loadingSteps.push_back(name + " failed"); });
    operation.cancelAction.Add(RecordStep(name + " cancelled"));
    return operation;
  }

  engine::Ref<AssetManager> assets_;
};

TEST_F(AssetManagerTest, ALoadGroupEndsAfterAllItsLoads) {
  const AssetManager::Handle group =
      assets_->CreateAssetLoadGroup(RecordStep("group"), nullptr, RecordStep("all ended"));
  const AssetManager::Handle outer = assets_->LoadAsset<LoadedSettings>(
      "settings", Report("outer"), group, RecordStep("outer ended"));
  assets_->LoadAsset<LoadedSettings>("settings", Report("inner"), outer, RecordStep("inner ended"));
  assets_->LoadAsset<LoadedSettings>("gone", Report("gone"), group, RecordStep("gone ended"));
  const AssetManager::Handle cancelled = assets_->LoadAsset<LoadedSettings>(
      "settings", Report("third"), group, RecordStep("third ended"));
  EXPECT_TRUE(cancelled->Cancel());
  EXPECT_FALSE(cancelled->Cancel());
  EXPECT_EQ(loadingSteps, (LoadingSteps{"third cancelled", "third ended"}));
  loadingSteps.clear();
  RunFrames(3);
  EXPECT_EQ(loadingSteps, (LoadingSteps{"group", "outer", "inner", "inner ended", "outer ended",
                                        "gone failed", "gone ended", "all ended"}));
  EXPECT_TRUE(group->IsFinalised());
  EXPECT_THROW(assets_->LoadAsset<LoadedSettings>("settings", Report("late"), group),
               engine::InvalidOperationError);
  EXPECT_EQ(assets_->GetManagedCount(), 0);
}

TEST_F(AssetManagerTest, ACallbackCanAddFurtherLoads) {
  AssetManager::Handle handle;
  handle = assets_->LoadAsset<LoadedSettings>(
      "settings",
      [&](const engine::Ref<LoadedSettings>&) {
        EXPECT_FALSE(handle->Cancel());
        assets_->CloneAsset<LoadedSettings>("settings", Report("added"), handle);
      },
      nullptr, RecordStep("ended"));
  RunFrames(1);
  EXPECT_EQ(loadingSteps, (LoadingSteps{}));
  RunFrames(1);
  EXPECT_EQ(loadingSteps, (LoadingSteps{"added", "ended"}));
}

TEST_F(AssetManagerTest, TheNextSceneUnloadsAdditiveScenes) {
  GetSceneManager()->LoadSceneAdditive("Assets", [](const AssetManager::Scene& scene) {
    loadingSteps.push_back("got " + scene->GetName());
  });
  RunFrames(3);
  GetSceneManager()->LoadScene("First");
  RunFrames(10);
  const std::vector<std::shared_ptr<engine::Scene>>& loaded =
      engine::GetService<engine::Scenes>().GetLoaded();
  // Only "First" and its asset scene are left. The additive "Assets" has gone.
  EXPECT_EQ(loaded.size(), 2u);
  EXPECT_EQ(loadingSteps.front(), "got Assets");
}

TEST_F(AssetManagerTest, LoadsEndDespiteAThrowingCallback) {
  const AssetManager::Handle group =
      assets_->CreateAssetLoadGroup({}, nullptr, RecordStep("all ended"));
  assets_->LoadAsset<LoadedSettings>("settings", {}, group,
                                     [] { throw engine::FormatError("broken"); });
  RunFrames(3);
  EXPECT_EQ(loadingSteps, (LoadingSteps{"all ended"}));
  EXPECT_EQ(TakeExceptions().size(), 1u);

  loadingSteps.clear();
  DefaultAsynchronousOperation<engine::Ref<LoadedSettings>> operation;
  operation.cancelAction.Add([] { throw engine::FormatError("broken"); });
  const AssetManager::Handle child =
      assets_->LoadAsset<LoadedSettings>("settings", operation, nullptr, RecordStep("ended"));
  // A scene change deactivates the asset manager, which cancels its loads.
  assets_->OnDeactivate();
  EXPECT_EQ(loadingSteps, (LoadingSteps{"ended"}));
  EXPECT_TRUE(child->IsFinalised());
  EXPECT_EQ(TakeExceptions().size(), 1u);
}

// The application quits without shutting down the managers. If the load leaked, the sanitizer would
// report it.
TEST_F(AssetManagerTest, DoesNotLeakWhenQuittingDuringALoad) {
  const AssetManager::Handle load = assets_->LoadAssetScene("Assets", {});
  EXPECT_FALSE(load->IsFinalised());
}

TEST_F(AssetManagerTest, ARefusedLoadDoesNotBlockItsGroup) {
  const AssetManager::Handle group =
      assets_->CreateAssetLoadGroup({}, nullptr, RecordStep("all ended"));
  const auto load = [&] {
    return assets_->LoadAssetScene("Assets", {}, group, RecordStep("ended"));
  };
  load();
  load();
  // One load of this scene is running and another one is waiting, so a third one is refused.
  EXPECT_THROW(load(), engine::DuplicateKeyError);
  RunFrames(10);
  EXPECT_EQ(loadingSteps, (LoadingSteps{"ended", "ended", "all ended"}));
  EXPECT_EQ(assets_->GetManagedCount(), 0);
}

TEST_F(AssetManagerTest, RunsAdditiveLoadsOneByOne) {
  const engine::Ref<SceneManager> scenes = GetSceneManager();
  const auto load = [&](const std::string& name) {
    return scenes->LoadSceneAdditive(
        name,
        [](const AssetManager::Scene& scene) {
          loadingSteps.push_back(scene != nullptr ? scene->GetName() : "none");
        },
        RecordStep(name + " cancelled"));
  };
  const auto running = load("Assets");
  const auto queued = load("Second");
  EXPECT_THROW(load("Second"), engine::DuplicateKeyError);
  load("Gone");
  EXPECT_TRUE(running->Cancel());
  EXPECT_FALSE(running->Cancel());
  EXPECT_TRUE(queued->Cancel());
  load("Second");
  RunFrames(10);
  EXPECT_EQ(loadingSteps, (LoadingSteps{"Assets cancelled", "Second cancelled", "none", "Second"}));
  for (const char* name : {"Assets", "Second", "Gone"}) {
    EXPECT_FALSE(scenes->IsManagedSceneLoad(name)) << name;
  }
  EXPECT_EQ(engine::GetService<engine::Scenes>().GetLoaded().size(), 2u);
}

TEST_F(AssetManagerTest, ReactivatingASceneKeepsInactiveObjectsInactive) {
  const std::shared_ptr<SceneManager::IScene> scene =
      GetSceneManager()->CreateScene("Made", SceneManager::Persistence::UntilNextScene, {});
  const engine::Ref<engine::SceneObject> on = scene->CreateSceneObject("On");
  const engine::Ref<engine::SceneObject> off = scene->CreateSceneObject("Off");
  off->SetActive(false);
  scene->SetActive(false);
  EXPECT_FALSE(on->IsActiveSelf());
  scene->SetActive(true);
  EXPECT_TRUE(on->IsActiveSelf());
  EXPECT_FALSE(off->IsActiveSelf());
}

TEST_F(AssetManagerTest, HandlesScenesLoadedDirectlyByTheEngine) {
  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  const auto root = Hierarchy::HierarchyHelper::GetChildOfBrumboldRoot<Hierarchy::ManagerRoot>();
  const engine::Ref<SceneManager> manager = GetSceneManager();
  const auto change = [&](const std::shared_ptr<engine::Scene>& scene) {
    scenes.SetActive(scene);
    root->OnSceneLoaded(scene);
    manager->OnSceneLoaded(scene);
  };
  change(scenes.CreateScene("Made"));
  scenes.CreateObject("Initialiser")->AddComponent<LoadingInitialiser>();
  RunFrames(5);
  EXPECT_EQ(loadingSteps, (LoadingSteps{"load", "speed 5", "Restart > Made", "ready"}));
  EXPECT_TRUE(manager);

  change(scenes.CreateScene("Without an initialiser"));
  RunFrames(2);
  EXPECT_FALSE(manager);
  EXPECT_FALSE(root);
}

TEST_F(SceneLoadingTest, AListenerCanRequestTheNextScene) {
  application_.Start("First");
  RunFrames(1);
  const engine::Ref<SceneManager> scenes = GetSceneManager();
  scenes->Listen<NotificationLoadSceneAssetsComplete>(
      *scenes, [&scenes](const NotificationLoadSceneAssetsComplete&) {
        scenes->StopListener(*scenes);
        scenes->LoadScene("Restart");
      });
  while (scenes->GetState() != SceneManager::State::LoadingScene) {
    ASSERT_LT(engine::GetService<engine::FrameTime>().frameCount, 20);
    RunFrames(1);
  }
  RunFrames(10);
  EXPECT_EQ(GetActiveScene(), "Restart");
}

}  // namespace SceneLoadingTests
}  // namespace Brumbold
