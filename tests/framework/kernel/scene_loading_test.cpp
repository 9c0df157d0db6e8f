/*
 * Drives scene loads frame by frame in a test application and checks the order in which managers,
 * load callbacks and scenes report. The base fixture writes small JSON scenes and assets before
 * the application starts; a main scene holds an initialiser component, which acquires the
 * managers. Callbacks append text to one global list, so a test starts the application, runs
 * enough frames and then takes and compares the steps. The later fixtures build on the first one:
 * they start in "Plain", empty the list and then work with asset loads, additive scenes or a scene
 * change made by hand.
 */
#include <string>
#include <utility>
#include <vector>

#include "engine/base/errors.h"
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
using Hierarchy::HierarchyHelper;
using Names = std::vector<std::string>;
using Steps = std::vector<std::string>;

// What has happened since the last call of TakeSteps.
Steps loadingSteps;

// Moves the list out and leaves an empty one, so a second check in the same test sees just the
// steps that came after the first check.
Steps TakeSteps() {
  return std::exchange(loadingSteps, {});
}

class LoadedSettings : public engine::DataAsset {
 public:
  // The JSON files of the fixture use this type's name and the key "title", so a rename here has
  // to be repeated there.
  static void Describe(engine::TypeBuilder<LoadedSettings>& type) {
    type.Base<engine::DataAsset>();
    ENGINE_MEMBERS(LoadedSettings, title);
  }
  std::string title;
};
ENGINE_REGISTER_TYPE(LoadedSettings);

// Records each loading phase, and loads an asset of its own together with the scene.
class Loader : public Manager {
 public:
  static void Describe(engine::TypeBuilder<Loader>& type) { type.Base<Manager>(); }

  // Reads the manager's own configuration, ManagerAssets/loader.json.
  void OnInitialise() override { configurationTitle = LoadAsset<LoadedSettings>()->title; }
  std::string configurationTitle;

  // Listens with the manager itself as the owner. OnDeactivate uses the same owner to remove the
  // listener.
  void OnRegister() override {
    Listen<NotificationSceneTransitionComplete>(
        *this, [](const NotificationSceneTransitionComplete& notification) {
          // The first scene has no predecessor, so its step reads "from '' to 'WithAssets'".
          loadingSteps.push_back("from '" + notification.previousScene + "' to '" +
                                 notification.loadedScene + "'");
        });
  }
  void OnDeactivate() override {
    StopListener(*this);
    Manager::OnDeactivate();
  }
  // Passing parentHandle makes this load part of the scene's own load. The scene therefore waits
  // for it, and "got settings" comes before the scene transition, "complete" and "ready".
  void OnLoadSceneAssets(const AssetManager::Handle& parentHandle) override {
    loadingSteps.push_back("load assets");
    GetInitialiser()->GetManager<AssetManager>()->LoadAsset<LoadedSettings>(
        "settings",
        [](const engine::Ref<LoadedSettings>& settings) {
          loadingSteps.push_back("got " + settings->title);
        },
        parentHandle);
  }
  // Runs when an asset scene has really been loaded, so neither "Plain" nor "Broken" leads to this
  // step.
  void OnAssetSceneLoaded(const AssetManager::Scene& scene, const AssetManager::Handle&) override {
    loadingSteps.push_back("got asset scene " + scene->GetName());
  }
  // The scene is null if the main scene named an asset scene that could not be loaded, as "Broken"
  // does.
  void OnAssetLoadingComplete(const AssetManager::Scene& scene) override {
    loadingSteps.push_back(scene != nullptr ? "complete" : "complete without an asset scene");
  }
};

// The main scenes name this type in their JSON, while DirectSceneChangeTest adds it to an object
// in code. In both cases it brings the managers of the scene with it.
class LoadingInitialiser : public Hierarchy::SceneInitialiser {
 public:
  static void Describe(engine::TypeBuilder<LoadingInitialiser>& type) {
    type.Base<SceneInitialiser>();
  }
  engine::Ref<SaveGameManager> GetSaveGameManager() const override { return saveGameManager_; }
  // The save game manager is kept in a member because GetSaveGameManager has to return it. The
  // Loader needs no member: tests reach it through GetManager.
  void OnInitialise() override {
    SceneInitialiser::OnInitialise();
    saveGameManager_ = AcquireManager<SaveGameManager>();
    AcquireManager<Loader>();
  }
  // This is the last step of each completed load whose steps are compared here, so it marks the
  // end of the whole sequence.
  void OnLoadingComplete() override { loadingSteps.push_back("ready"); }

 private:
  engine::Ref<SaveGameManager> saveGameManager_;
};
ENGINE_REGISTER_TYPE(LoadingInitialiser);

class SceneLoadingTest : public tests::ApplicationFixture {
 protected:
  // The step list is global and outlives a single test, so steps left by the previous test have to
  // be dropped. The files have to exist before a test starts the application, which is why they
  // are written in the constructor.
  SceneLoadingTest() {
    loadingSteps.clear();
    WriteMainScene("WithAssets", "Assets");
    WriteMainScene("Plain", "");
    // No file is written for a scene called "Missing", so this main scene asks for an asset scene
    // that cannot be loaded.
    WriteMainScene("Broken", "Missing");
    WriteData("scenes/Assets.json", R"({ "objects": [ { "name": "Field" } ] })");
    WriteData("scenes/Extra.json", R"({ "objects": [] })");
    WriteData("resources/ManagerAssets/loader.json",
              R"({ "type": "LoadedSettings", "title": "configuration" })");
    // The loads ask for "settings" in lower case and are expected to find this file.
    WriteData("resources/Settings.json", R"({ "type": "LoadedSettings", "title": "settings" })");
  }

  // If assetSceneName isn't empty, the main scene loads that scene as well.
  void WriteMainScene(const std::string& name, const std::string& assetSceneName) {
    // The name is put into the JSON text without escaping, so it must not contain quotes or
    // backslashes.
    const std::string initialiser =
        R"({ "type": "LoadingInitialiser", "assetSceneName": ")" + assetSceneName + R"(" })";
    WriteData(
        "scenes/" + name + ".json",
        R"({ "objects": [ { "name": "Initialiser", "components": [ )" + initialiser + " ] } ] }");
  }

  // Runs more frames than any load in these tests needs.
  void FinishLoading() { RunFrames(10); }

  // Searches the loaded scenes anew on each call, because a new main scene brings its own
  // initialiser. Callers use the result without a check, so a scene with an initialiser must
  // already be loaded.
  static engine::Ref<LoadingInitialiser> GetInitialiser() {
    return engine::GetService<engine::Scenes>().FindComponent<LoadingInitialiser>();
  }
  static engine::Ref<SceneManager> GetSceneManager() { return GetInitialiser()->GetSceneManager(); }
  // This can be the asset scene instead of the main one: after a load of "WithAssets", it is
  // "Assets".
  static std::string GetActiveScene() {
    return engine::GetService<engine::Scenes>().GetActive()->GetName();
  }
  // Keeps the order in which the engine lists its scenes, and the tests compare that order too.
  static Names GetLoadedScenes() {
    Names names;
    for (const std::shared_ptr<engine::Scene>& scene :
         engine::GetService<engine::Scenes>().GetLoaded()) {
      names.push_back(scene->GetName());
    }
    return names;
  }
};

TEST_F(SceneLoadingTest, LoadsTheAssetsOfTheFirstScene) {
  // This main scene also loads the scene "Assets".
  application_.Start("WithAssets");
  FinishLoading();
  // The asset and the asset scene arrive in the same frame, in the order of their requests.
  EXPECT_EQ(TakeSteps(), (Steps{"load assets", "got asset scene Assets", "got settings",
                                "from '' to 'WithAssets'", "complete", "ready"}));
  // The asset scene has become the active one, but the scene manager still has to report the main
  // scene that the application was started with.
  EXPECT_EQ(GetActiveScene(), "Assets");
  EXPECT_EQ(GetSceneManager()->GetFirstSceneName(), "WithAssets");
}

// The Loader reads the title in OnInitialise straight from the returned asset, without a callback.
// The configuration must therefore be available at once, not some frames later.
TEST_F(SceneLoadingTest, AManagerCanLoadItsOwnConfiguration) {
  application_.Start("Plain");
  FinishLoading();
  EXPECT_EQ(GetInitialiser()->GetManager<Loader>()->configurationTitle, "configuration");
}

TEST_F(SceneLoadingTest, SwitchesToAnotherSceneAndBack) {
  application_.Start("WithAssets");
  FinishLoading();
  TakeSteps();  // Ignore the steps of the first scene.

  // LoadScene only begins the change. The old scene and its managers go and the new ones arrive
  // during the following frames, so GetSceneManager has to be called again for the next change.
  GetSceneManager()->LoadScene("Plain");
  FinishLoading();
  // Without an asset scene, the managers are not told that loading is complete.
  EXPECT_EQ(TakeSteps(),
            (Steps{"load assets", "got settings", "from 'WithAssets' to 'Plain'", "ready"}));
  EXPECT_EQ(GetActiveScene(), "Plain");
  // Both scenes of the previous load, "WithAssets" and its asset scene "Assets", must be gone.
  EXPECT_EQ(GetLoadedScenes(), Names{"Plain"});

  GetSceneManager()->LoadScene("WithAssets");
  FinishLoading();
  // The last step is enough to show that the way back was completed, including the asset scene
  // that is active afterwards.
  EXPECT_EQ(TakeSteps().back(), "ready");
  EXPECT_EQ(GetActiveScene(), "Assets");
}

TEST_F(SceneLoadingTest, RefusesToSwitchWhileASceneIsLoading) {
  application_.Start("WithAssets");
  // One frame is enough for the initialiser and its scene manager to exist, but not for the load
  // to end. With more frames, the scene manager might no longer be busy and would accept the
  // request.
  RunFrames(1);
  EXPECT_TRUE(GetSceneManager()->IsBusy());
  EXPECT_THROW(GetSceneManager()->LoadScene("Plain"), engine::InvalidOperationError);
}

// The call itself refuses both requests, so no frames have to run before the checks. The type of
// the error tells the cases apart: a scene that does not exist, or the scene that is already
// loaded.
TEST_F(SceneLoadingTest, RefusesToSwitchToAMissingSceneOrTheCurrentOne) {
  application_.Start("Plain");
  FinishLoading();
  EXPECT_THROW(GetSceneManager()->LoadScene("Missing"), engine::InvalidOperationError);
  EXPECT_THROW(GetSceneManager()->LoadScene("Plain"), engine::ArgumentError);
}

TEST_F(SceneLoadingTest, AMissingAssetSceneDoesNotStopTheStart) {
  application_.Start("Broken");
  FinishLoading();
  EXPECT_EQ(TakeSteps(), (Steps{"load assets", "got settings", "from '' to 'Broken'",
                                "complete without an asset scene", "ready"}));
  // A failed asset scene must also release the scene manager, because a busy one refuses the next
  // LoadScene.
  EXPECT_FALSE(GetSceneManager()->IsBusy());
}

TEST_F(SceneLoadingTest, AListenerCanRequestTheNextScene) {
  application_.Start("WithAssets");
  // After one frame the scene manager exists, and the first load is still running, so the listener
  // is in place before the notification is sent.
  RunFrames(1);
  const engine::Ref<SceneManager> scenes = GetSceneManager();
  scenes->Listen<NotificationLoadSceneAssetsComplete>(
      *scenes, [&scenes](const NotificationLoadSceneAssetsComplete&) {
        // Only the first scene must lead to another one.
        scenes->StopListener(*scenes);
        // At this point the assets of the first scene are complete, so the request must be
        // accepted, unlike one made during the load, which throws.
        scenes->LoadScene("Plain");
      });
  // Load the first scene, and then the one that the listener has requested.
  FinishLoading();
  FinishLoading();
  EXPECT_EQ(GetActiveScene(), "Plain");
}

// Starts in the scene "Plain".
class AssetManagerTest : public SceneLoadingTest {
 protected:
  using SettingsOperation = DefaultAsynchronousOperation<engine::Ref<LoadedSettings>>;

  // The initialiser can be found only after the start and some frames, so assets_ is set last. The
  // steps of loading "Plain" are dropped, and each test sees just its own.
  AssetManagerTest() {
    application_.Start("Plain");
    FinishLoading();
    loadingSteps.clear();
    assets_ = GetInitialiser()->GetAssetManager();
  }

  // The callback keeps its own copy of the text, since it may run in a later frame, when the
  // caller's string no longer exists.
  static std::function<void()> RecordStep(const std::string& step) {
    return [step] { loadingSteps.push_back(step); };
  }
  // Records whether the load succeeds, fails or is cancelled.
  static SettingsOperation RecordResult(const std::string& name) {
    // The constructor takes the callback for success; the ones for failure and cancellation are
    // added afterwards. For the name "outer", a successful load records "outer loaded".
    SettingsOperation operation(
        [name](const engine::Ref<LoadedSettings>&) { loadingSteps.push_back(name + " loaded"); });
    operation.failedAction.Add([name](const auto&) { loadingSteps.push_back(name + " failed"); });
    operation.cancelAction.Add(RecordStep(name + " cancelled"));
    return operation;
  }
  // Creates a group that records when all of its loads have ended.
  AssetManager::Handle CreateGroup() {
    // No start action is given, so a test sees "group ended" but no step for the start of the
    // group.
    return assets_->CreateAssetLoadGroup({}, nullptr, RecordStep("group ended"));
  }

  engine::Ref<AssetManager> assets_;
};

TEST_F(AssetManagerTest, ALoadGroupEndsAfterAllItsLoads) {
  const AssetManager::Handle group = assets_->CreateAssetLoadGroup(
      RecordStep("group started"), nullptr, RecordStep("group ended"));
  // The inner load belongs to the outer one, which therefore ends later.
  const AssetManager::Handle outer = assets_->LoadAsset<LoadedSettings>(
      "settings", RecordResult("outer"), group, RecordStep("outer ended"));
  // Both loads ask for the same asset, yet each has its own handle, result and end action.
  assets_->LoadAsset<LoadedSettings>("settings", RecordResult("inner"), outer,
                                     RecordStep("inner ended"));
  assets_->LoadAsset<LoadedSettings>("missing", RecordResult("missing"), group,
                                     RecordStep("missing ended"));
  FinishLoading();
  // The outer load has its asset before the inner one, but stays open until "inner ended". A
  // failed load ends as well, so "missing" does not keep the group open, and the group comes last.
  EXPECT_EQ(TakeSteps(), (Steps{"group started", "outer loaded", "inner loaded", "inner ended",
                                "outer ended", "missing failed", "missing ended", "group ended"}));
  EXPECT_TRUE(group->IsFinalised());
  // The test still holds the handles of the group and of the outer load, but the asset manager
  // must no longer manage them.
  EXPECT_EQ(assets_->GetManagedCount(), 0);
}

TEST_F(AssetManagerTest, ACancelledLoadEndsAtOnceAndDoesNotBlockItsGroup) {
  const AssetManager::Handle group = CreateGroup();
  const AssetManager::Handle load = assets_->LoadAsset<LoadedSettings>(
      "settings", RecordResult("settings"), group, RecordStep("load ended"));
  // The result tells whether the call had an effect. The second call returns false and must not
  // run the callbacks again.
  EXPECT_TRUE(load->Cancel());
  EXPECT_FALSE(load->Cancel()) << "The load was already cancelled.";
  // No frame has run yet, so Cancel itself must have called both callbacks. The group is still
  // open and ends during the frames below.
  EXPECT_EQ(TakeSteps(), (Steps{"settings cancelled", "load ended"}));
  FinishLoading();
  EXPECT_EQ(TakeSteps(), Steps{"group ended"});
}

TEST_F(AssetManagerTest, AnEndedGroupAcceptsNoMoreLoads) {
  // A group without loads ends by itself.
  const AssetManager::Handle group = CreateGroup();
  FinishLoading();
  ASSERT_TRUE(group->IsFinalised());
  EXPECT_THROW(assets_->LoadAsset<LoadedSettings>("settings", RecordResult("late"), group),
               engine::InvalidOperationError);
  // The refused load must not stay behind among the managed ones, where it would never end.
  EXPECT_EQ(assets_->GetManagedCount(), 0);
}

TEST_F(AssetManagerTest, ACallbackCanAddFurtherLoads) {
  // Declared before the request so that the callback can capture it by reference. This relies on
  // the callback running in a later frame, after the handle has been assigned.
  AssetManager::Handle load;
  load = assets_->LoadAsset<LoadedSettings>(
      "settings",
      [&](const engine::Ref<LoadedSettings>&) {
        EXPECT_FALSE(load->Cancel()) << "A load that has succeeded cannot be cancelled.";
        // With load as its parent, the clone keeps the outer load open, although the outer asset
        // has already arrived. Unlike an ended group, a load that has succeeded but not ended
        // still accepts children.
        assets_->CloneAsset<LoadedSettings>("settings", RecordResult("child"), load);
      },
      nullptr, RecordStep("parent ended"));
  // The outer callback records no step of its own, so the list must stay empty until the child has
  // been loaded.
  RunFrames(1);
  EXPECT_EQ(TakeSteps(), Steps()) << "The parent must not end before its child.";
  RunFrames(1);
  EXPECT_EQ(TakeSteps(), (Steps{"child loaded", "parent ended"}));
}

TEST_F(AssetManagerTest, AGroupEndsDespiteAThrowingFinaliseAction) {
  const AssetManager::Handle group = CreateGroup();
  // The empty operation has no callbacks for the result. The exception comes from the action that
  // runs when the load ends, just before the group could learn of it.
  assets_->LoadAsset<LoadedSettings>("settings", {}, group,
                                     [] { throw engine::FormatError("broken"); });
  FinishLoading();
  EXPECT_EQ(TakeSteps(), Steps{"group ended"});
  // The exception must not be lost either: the fixture has to have received it exactly once.
  EXPECT_EQ(TakeExceptions().size(), 1u);
}

TEST_F(AssetManagerTest, ALoadEndsDespiteAThrowingCancelCallback) {
  SettingsOperation operation;
  operation.cancelAction.Add([] { throw engine::FormatError("broken"); });
  const AssetManager::Handle load =
      assets_->LoadAsset<LoadedSettings>("settings", operation, nullptr, RecordStep("ended"));
  // A scene change deactivates the asset manager, which cancels its loads.
  assets_->OnDeactivate();
  // The end action must run even though the cancel callback threw. No frame has run since the
  // request, so OnDeactivate itself must have ended the load.
  EXPECT_EQ(TakeSteps(), Steps{"ended"});
  EXPECT_TRUE(load->IsFinalised());
  EXPECT_EQ(TakeExceptions().size(), 1u);
}

// The application quits without shutting down the managers. If the load leaked, the sanitizer would
// report it.
TEST_F(AssetManagerTest, DoesNotLeakWhenQuittingDuringALoad) {
  const AssetManager::Handle load = assets_->LoadAssetScene("Assets", {});
  // No frame has run since the request, so the load is still open when the test ends and the
  // fixture is destroyed.
  EXPECT_FALSE(load->IsFinalised());
}

TEST_F(AssetManagerTest, ARefusedLoadDoesNotBlockItsGroup) {
  const AssetManager::Handle group = CreateGroup();
  const auto loadAssetScene = [&] {
    return assets_->LoadAssetScene("Assets", {}, group, RecordStep("scene ended"));
  };
  loadAssetScene();
  loadAssetScene();
  // One load of this scene is running and another one is waiting, so a third one is refused.
  EXPECT_THROW(loadAssetScene(), engine::DuplicateKeyError);
  FinishLoading();
  // The third load was refused, so it records no end and the group must not wait for it. The two
  // accepted loads of the same scene end one after the other.
  EXPECT_EQ(TakeSteps(), (Steps{"scene ended", "scene ended", "group ended"}));
  EXPECT_EQ(assets_->GetManagedCount(), 0);
}

// Starts in the scene "Plain", and loads other scenes in addition.
class AdditiveSceneTest : public AssetManagerTest {
 protected:
  // The callback gets a null scene if the load fails, so the captured name is used then. On
  // success the name comes from the scene itself, which also shows that the right scene has
  // arrived.
  std::shared_ptr<SceneManager::ISceneLoadHandle> LoadAdditive(const std::string& name) {
    return scenes_->LoadSceneAdditive(
        name,
        [name](const AssetManager::Scene& scene) {
          loadingSteps.push_back(scene != nullptr ? scene->GetName() + " loaded"
                                                  : name + " failed");
        },
        RecordStep(name + " cancelled"));
  }

  // The base class constructor has started "Plain" before this member is initialised, so the scene
  // manager can already be found.
  const engine::Ref<SceneManager> scenes_ = GetSceneManager();
};

TEST_F(AdditiveSceneTest, LoadsScenesInTheOrderOfTheRequests) {
  // There is no file for the scene "Missing".
  const Names names = {"Assets", "Missing", "Extra"};
  for (const std::string& name : names) {
    LoadAdditive(name);
    // A request counts as managed from the moment it is made, even for "Missing", whose load fails
    // later.
    EXPECT_TRUE(scenes_->IsManagedSceneLoad(name)) << name;
  }
  FinishLoading();
  // The failure in the middle must not stop the queue: "Extra" is still loaded after it.
  EXPECT_EQ(TakeSteps(), (Steps{"Assets loaded", "Missing failed", "Extra loaded"}));
  EXPECT_EQ(GetLoadedScenes(), (Names{"Plain", "Assets", "Extra"}));
  for (const std::string& name : names) {
    EXPECT_FALSE(scenes_->IsManagedSceneLoad(name)) << name;
  }
}

TEST_F(AdditiveSceneTest, CancelsRunningAndQueuedLoads) {
  // The first request starts to load, and the second one has to wait for it, so the test covers
  // both kinds of cancellation.
  const auto running = LoadAdditive("Assets");
  const auto queued = LoadAdditive("Extra");
  EXPECT_TRUE(running->Cancel());
  EXPECT_FALSE(running->Cancel()) << "The load was already cancelled.";
  EXPECT_TRUE(queued->Cancel());
  FinishLoading();
  EXPECT_EQ(TakeSteps(), (Steps{"Assets cancelled", "Extra cancelled"}));
  // Even the load that was already running must leave no scene behind.
  EXPECT_EQ(GetLoadedScenes(), Names{"Plain"});
  EXPECT_FALSE(scenes_->IsManagedSceneLoad("Assets"));
  EXPECT_FALSE(scenes_->IsManagedSceneLoad("Extra"));
}

TEST_F(AdditiveSceneTest, AQueuedSceneCanBeRequestedAgainOnlyAfterItsCancellation) {
  LoadAdditive("Assets");
  const auto queued = LoadAdditive("Extra");
  // The name is taken while its first request waits, so a second request for it is refused.
  EXPECT_THROW(LoadAdditive("Extra"), engine::DuplicateKeyError);
  queued->Cancel();
  LoadAdditive("Extra");
  FinishLoading();
  // The new request waits behind "Assets" like the first one did, and "Extra" is loaded just once.
  EXPECT_EQ(TakeSteps(), (Steps{"Extra cancelled", "Assets loaded", "Extra loaded"}));
  EXPECT_EQ(GetLoadedScenes(), (Names{"Plain", "Assets", "Extra"}));
}

TEST_F(AdditiveSceneTest, TheNextMainSceneUnloadsAdditiveScenes) {
  LoadAdditive("Extra");
  FinishLoading();
  EXPECT_EQ(GetLoadedScenes(), (Names{"Plain", "Extra"}));
  scenes_->LoadScene("WithAssets");
  FinishLoading();
  // "Extra" goes together with the old main scene, although it was loaded on its own. The new main
  // scene brings its own asset scene.
  EXPECT_EQ(GetLoadedScenes(), (Names{"WithAssets", "Assets"}));
}

TEST_F(AdditiveSceneTest, ReactivatingASceneKeepsInactiveObjectsInactive) {
  const std::vector<engine::Ref<engine::SceneObject>> noObjects;
  const std::shared_ptr<SceneManager::IScene> scene =
      scenes_->CreateScene("Made", SceneManager::Persistence::UntilNextScene, noObjects);
  const engine::Ref<engine::SceneObject> active = scene->CreateSceneObject("Active");
  const engine::Ref<engine::SceneObject> inactive = scene->CreateSceneObject("Inactive");
  inactive->SetActive(false);
  scene->SetActive(false);
  // Deactivating the scene clears the objects' own flags, so afterwards both objects look the
  // same.
  EXPECT_FALSE(active->IsActiveSelf());
  // The scene has to remember which objects were active before. If it simply activated all of
  // them, "Inactive" would be switched on as well.
  scene->SetActive(true);
  EXPECT_TRUE(active->IsActiveSelf());
  EXPECT_FALSE(inactive->IsActiveSelf());
}

// Starts in the scene "Plain", and switches to another one without SceneManager::LoadScene.
class DirectSceneChangeTest : public AssetManagerTest {
 protected:
  // Tells the manager root and the scene manager about the new scene by hand, because no load does
  // it here. Both objects date from "Plain" and were fetched before the change.
  void SwitchToNewScene(const std::string& name) {
    engine::Scenes& scenes = engine::GetService<engine::Scenes>();
    const std::shared_ptr<engine::Scene> scene = scenes.CreateScene(name);
    scenes.SetActive(scene);
    managerRoot_->OnSceneLoaded(scene);
    sceneManager_->OnSceneLoaded(scene);
  }

  // Taken while "Plain" is loaded, so the tests can watch whether these same objects outlive the
  // change.
  const engine::Ref<Hierarchy::ManagerRoot> managerRoot_ =
      HierarchyHelper::GetChildOfBrumboldRoot<Hierarchy::ManagerRoot>();
  const engine::Ref<SceneManager> sceneManager_ = GetSceneManager();
};

TEST_F(DirectSceneChangeTest, LoadsTheAssetsOfASceneWithAnInitialiser) {
  // This changes the scene without SceneManager::LoadScene.
  SwitchToNewScene("Made");
  engine::GetService<engine::Scenes>()
      .CreateObject("Initialiser")
      ->AddComponent<LoadingInitialiser>();
  FinishLoading();
  // The initialiser added here has no asset scene, so "complete" is missing, as it is for "Plain".
  EXPECT_EQ(TakeSteps(), (Steps{"load assets", "got settings", "from 'Plain' to 'Made'", "ready"}));
  EXPECT_TRUE(sceneManager_) << "The new scene needs the scene manager, too.";
}

TEST_F(DirectSceneChangeTest, DestroysAllManagersIfTheSceneHasNoInitialiser) {
  SwitchToNewScene("Empty");
  RunFrames(2);
  // A reference to a destroyed object tests as false. The managers do not have to be gone at once,
  // so two frames run first.
  EXPECT_FALSE(sceneManager_);
  EXPECT_FALSE(managerRoot_);
}

}  // namespace SceneLoadingTests
}  // namespace Brumbold
