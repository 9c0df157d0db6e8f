#include "framework/ui/panels/loading_screen_manager.h"

#include "tests/framework/ui/panels/ui_manager_fixture.h"

namespace Brumbold::Ui {
namespace LoadingScreenTests {

using engine::Ref;
using Events = std::vector<std::string>;
using Flags = LoadingScreen::DisplayFlags;

class TestLoadingScreenManager final : public LoadingScreenManager {
 public:
  ENGINE_BASES(TestLoadingScreenManager, LoadingScreenManager);

 protected:
  std::string GetLoadingScreenSceneName() const override { return "Default"; }
  Ref<UiManager> AcquireUiManager() override {
    return GetInitialiser()->AcquireManager<tests::TestUiManager>();
  }
};

// Records notifications and callbacks in notificationsAndCallbacks_.
class LoadingScreenTest : public tests::UiManagerFixture,
                          public NotificationManagement::INotificationListener {
 protected:
  LoadingScreenTest() {
    for (const char* name : {"Default", "Other"}) {
      WritePanel(name, R"(
          { "key": "UiDataPanelLoadingScreen", "value": [ { "identifier": "Data",
              "mainLoadingTransition": "#Transition", "canvas": "#Canvas" } ] },
          { "key": "UiDataStorageNodeAnimate", "value": [ { "identifier": "Transition" } ] },
          { "key": "UiDataStorageNodeCanvas", "value": [ { "identifier": "Canvas" } ] })",
                 R"(, "secondaryDataStorageList": [])");
    }
    StartScene<SceneManager, AssetManagement::AssetManager, Cache::CacheManager,
               tests::TestUiManager, TestLoadingScreenManager>();
    Record<NotificationLoadingScreenStart>("start");
    Record<NotificationOnLoadingScreenFullyVisible>("visible");
    Record<NotificationOnLoadingScreenFullyHidden>("hidden");
    GetUi().Listen<NotificationUiPanel>(*this, [this](const NotificationUiPanel& notification) {
      if (notification.panelState == NotificationUiPanel::State::Closed) {
        notificationsAndCallbacks_.push_back("panel closed");
      }
    });
  }

  template <typename TNotification>
  void Record(const char* event) {
    GetUi().Listen<TNotification>(*this, [this, event](const TNotification&) {
      notificationsAndCallbacks_.push_back(event);
    });
  }
  LoadingScreen::Callback RecordCallback(const std::string& name) {
    return [this, name](const Ref<LoadingScreen>& screen) {
      notificationsAndCallbacks_.push_back(name + " with " +
                                           (screen ? screen->GetName() : "no screen"));
    };
  }

  // Loads the manager's default screen, but doesn't display it.
  TestLoadingScreenManager& LoadDefaultScreen() {
    TestLoadingScreenManager& manager = Get<TestLoadingScreenManager>();
    manager.Initialise(LoadingScreenManager::WhenLoaded::StayHidden);
    FinishLoading();
    SetTransitionLength("Default");
    return manager;
  }

  Ref<UiDataPanelLoadingScreen> GetData(const char* panel) {
    return GetUi().GetPanelByName(panel)->GetPanelData<UiDataPanelLoadingScreen>();
  }
  // The transition doesn't play before its length is set. In a real scene, a populator does that.
  void SetTransitionLength(const char* panel) {
    GetData(panel)->mainLoadingTransition->SetAnimationTimeValues(0.1f);
  }
  void FinishTransition() { RunFrames(4); }

  Events notificationsAndCallbacks_;
};

TEST_F(LoadingScreenTest, TheDefaultScreenLoadsOnlyOnceAndStaysHidden) {
  TestLoadingScreenManager& manager = Get<TestLoadingScreenManager>();
  manager.Initialise(LoadingScreenManager::WhenLoaded::StayHidden);
  EXPECT_THROW(manager.Initialise(LoadingScreenManager::WhenLoaded::Display),
               engine::InvalidOperationError);
  EXPECT_FALSE(manager.IsReady());
  FinishLoading();
  ASSERT_TRUE(manager.IsReady());
  EXPECT_TRUE(GetData("Default")->canvas->disabled.GetValue());
}

TEST_F(LoadingScreenTest, DisplaysInstantlyAndHidesWithATransition) {
  TestLoadingScreenManager& manager = LoadDefaultScreen();
  const Ref<UiDataPanelLoadingScreen> data = GetData("Default");
  manager.Display(Flags::Instant, RecordCallback("displayed"));
  EXPECT_EQ(notificationsAndCallbacks_, (Events{"start", "displayed with Default", "visible"}));
  EXPECT_FALSE(data->canvas->disabled.GetValue());
  notificationsAndCallbacks_.clear();
  FinishTransition();
  EXPECT_EQ(notificationsAndCallbacks_, Events()) << "There must be no transition that ends later.";

  manager.Hide(RecordCallback("hidden"));
  EXPECT_EQ(notificationsAndCallbacks_, Events()) << "The transition must play first.";
  FinishTransition();
  EXPECT_EQ(notificationsAndCallbacks_, (Events{"hidden with Default", "hidden"}));
  EXPECT_TRUE(data->canvas->disabled.GetValue());
}

TEST_F(LoadingScreenTest, OneTransitionCallsTheCallbacksOfAllDisplayCalls) {
  TestLoadingScreenManager& manager = LoadDefaultScreen();
  manager.Display(Flags::None, RecordCallback("first"));
  manager.Display(Flags::None, RecordCallback("second"));
  FinishTransition();
  // Each call sends its own "start" notification.
  EXPECT_EQ(notificationsAndCallbacks_,
            (Events{"start", "start", "first with Default", "second with Default", "visible"}));
}

TEST_F(LoadingScreenTest, HidingWithoutAScreenCallsTheCallbackAtOnce) {
  Get<TestLoadingScreenManager>().Hide(RecordCallback("hidden"));
  EXPECT_EQ(notificationsAndCallbacks_, Events{"hidden with no screen"});
}

TEST_F(LoadingScreenTest, ASingleUseScreenClosesItsPanelWhenHidden) {
  const Ref<LoadingScreen> screen =
      LoadingScreen::Create(initialiser_, Ref<UiManager>(&GetUi()), "Other");
  FinishLoading();
  ASSERT_TRUE(screen->IsReady());
  SetTransitionLength("Other");
  screen->Display(Flags::DisposeWhenHidden);
  FinishTransition();
  notificationsAndCallbacks_.clear();
  screen->Hide();
  FinishTransition();
  EXPECT_EQ(notificationsAndCallbacks_, (Events{"hidden", "panel closed"}));
  EXPECT_FALSE(GetUi().TryGetPanelByName("Other"));
}

TEST_F(LoadingScreenTest, DisposingAScreenCancelsItsLoad) {
  DefaultAsynchronousOperation<Ref<LoadingScreen>> callbacks;
  callbacks.cancelAction.Add([this] { notificationsAndCallbacks_.push_back("cancelled"); });
  LoadingScreen::Create(initialiser_, Ref<UiManager>(&GetUi()), "Other", callbacks)->Dispose();
  FinishLoading();
  EXPECT_EQ(notificationsAndCallbacks_, Events{"cancelled"});
  EXPECT_FALSE(GetUi().IsInputBlocked());
}

}  // namespace LoadingScreenTests
}  // namespace Brumbold::Ui
