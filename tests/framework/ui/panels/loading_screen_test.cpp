#include "framework/ui/panels/loading_screen_manager.h"

#include "tests/framework/ui/panels/ui_manager_fixture.h"

namespace Brumbold::Ui {
namespace LoadingScreenTests {

using engine::Ref;
using Flags = LoadingScreen::DisplayFlags;

class TestLoadingScreenManager final : public LoadingScreenManager {
 public:
  ENGINE_BASES(TestLoadingScreenManager, LoadingScreenManager);

 protected:
  std::string GetLoadingScreenSceneName() const override { return "Loading"; }
  Ref<UiManager> AcquireUiManager() override {
    return GetInitialiser()->AcquireManager<tests::TestUiManager>();
  }
};

class LoadingScreenTest : public tests::UiManagerFixture,
                          public NotificationManagement::INotificationListener {
 protected:
  LoadingScreenTest() {
    for (const char* name : {"Loading", "Other"}) {
      WritePanel(name, R"(
          { "key": "UiDataPanelLoadingScreen", "value": [ { "identifier": "Data",
              "mainLoadingTransition": "#Transition", "canvas": "#Canvas" } ] },
          { "key": "UiDataStorageNodeAnimate", "value": [ { "identifier": "Transition" } ] },
          { "key": "UiDataStorageNodeCanvas", "value": [ { "identifier": "Canvas" } ] })",
                 R"(, "secondaryDataStorageList": [])");
    }
  }

  void Start() {
    StartScene<SceneManager, AssetManagement::AssetManager, Cache::CacheManager,
               tests::TestUiManager, TestLoadingScreenManager>();
    Listen<NotificationLoadingScreenStart>("start ");
    Listen<NotificationOnLoadingScreenFullyVisible>("visible ");
    Listen<NotificationOnLoadingScreenFullyHidden>("hidden ");
    GetUi().Listen<NotificationUiPanel>(*this, [this](const NotificationUiPanel& notification) {
      if (notification.panelState == NotificationUiPanel::State::Closed) {
        events_ += "closed ";
      }
    });
  }
  template <typename TNotification>
  void Listen(const char* text) {
    GetUi().Listen<TNotification>(*this, [this, text](const TNotification&) { events_ += text; });
  }

  LoadingScreen::Callback RecordCallback(const std::string& text) {
    return [this, text](const Ref<LoadingScreen>& screen) {
      events_ += text + (screen ? screen->GetName() : "nobody") + " ";
    };
  }

  Ref<UiDataPanelLoadingScreen> GetData(const char* name) {
    const Ref<UiDataPanelLoadingScreen> data =
        GetUi().GetPanelByName(name)->GetPanelData<UiDataPanelLoadingScreen>();
    // In a real scene, a populator sets this length.
    data->mainLoadingTransition->SetAnimationTimeValues(0.1f);
    return data;
  }

  std::string events_;
};

TEST_F(LoadingScreenTest, ShowsAndHidesWithATransition) {
  Start();
  TestLoadingScreenManager& manager = Get<TestLoadingScreenManager>();
  manager.Hide(RecordCallback("hidden:"));
  EXPECT_EQ(std::exchange(events_, {}), "hidden:nobody ");
  manager.Initialise(LoadingScreenManager::WhenLoaded::StayHidden);
  EXPECT_THROW(manager.Initialise(LoadingScreenManager::WhenLoaded::Display),
               engine::InvalidOperationError);
  EXPECT_FALSE(manager.IsReady());
  RunFrames(4);
  ASSERT_TRUE(manager.IsReady());
  const Ref<UiDataPanelLoadingScreen> data = GetData("Loading");
  EXPECT_TRUE(data->canvas->disabled.GetValue());

  manager.Display(Flags::Instant, RecordCallback("shown:"));
  EXPECT_EQ(std::exchange(events_, {}), "start shown:Loading visible ");
  EXPECT_FALSE(data->canvas->disabled.GetValue());
  RunFrames(4);
  manager.Hide(RecordCallback("hidden:"));
  RunFrames(4);
  EXPECT_EQ(std::exchange(events_, {}), "hidden:Loading hidden ");
  EXPECT_TRUE(data->canvas->disabled.GetValue());

  // Both callbacks are called after the same transition.
  manager.Display(Flags::None, RecordCallback("first:"));
  manager.Display(Flags::None, RecordCallback("second:"));
  RunFrames(4);
  EXPECT_NE(events_.find("first:Loading second:Loading visible "), std::string::npos) << events_;
}

TEST_F(LoadingScreenTest, ASingleUseScreenClosesItsPanelWhenHidden) {
  Start();
  const Ref<LoadingScreen> screen =
      LoadingScreen::Create(initialiser_, Ref<UiManager>(&GetUi()), "Other");
  RunFrames(4);
  ASSERT_TRUE(screen->IsReady());
  GetData("Other");
  screen->Display(Flags::DisposeWhenHidden);
  RunFrames(4);
  events_.clear();
  screen->Hide();
  RunFrames(4);
  EXPECT_EQ(std::exchange(events_, {}), "hidden closed ");
  EXPECT_FALSE(GetUi().TryGetPanelByName("Other"));

  DefaultAsynchronousOperation<Ref<LoadingScreen>> callbacks;
  callbacks.cancelAction.Add([this] { events_ += "cancelled "; });
  LoadingScreen::Create(initialiser_, Ref<UiManager>(&GetUi()), "Other", callbacks)->Dispose();
  RunFrames(4);
  EXPECT_EQ(events_, "cancelled ");
  EXPECT_FALSE(GetUi().IsInputBlocked());
}

}  // namespace LoadingScreenTests
}  // namespace Brumbold::Ui
