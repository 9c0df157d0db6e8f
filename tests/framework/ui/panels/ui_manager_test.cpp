#include "framework/ui/panels/ui_manager.h"

#include "engine/base/object_heap.h"
#include "engine/ui/canvas_group.h"
#include "framework/ui/binding/layout/drawing_order_nodes.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/data/ui_data_storage_node_panel.h"
#include "framework/ui/data/ui_populator.h"
#include "framework/ui/panels/graphic_raycaster.h"
#include "framework/ui/panels/ui_panel.h"
#include "tests/framework/ui/panels/ui_manager_fixture.h"

namespace Brumbold::Ui {
namespace UiManagerTests {

using engine::Ref;

class TestPanelData final : public UiDataStorageNodePanel {
 public:
  static void Describe(engine::TypeBuilder<TestPanelData>& type) {
    type.Base<UiDataStorageNodePanel>();
    ENGINE_MEMBERS(TestPanelData, title, list);
  }

  Ref<UiDataStorageNodeText> title;
  Ref<UiDataStorageNodeList> list;
};
ENGINE_REGISTER_TYPE(TestPanelData);

// Observes a slot of a node and the language.
class TestCanvasPopulator final : public UiPopulator {
 public:
  static void Describe(engine::TypeBuilder<TestCanvasPopulator>& type) {
    type.Base<UiPopulator>();
    ENGINE_MEMBERS(TestCanvasPopulator, node);
  }

  Ref<UiDataStorageNode> GetNode() const override { return node; }
  void Register(const Ref<UiDataStorageNode>& other) override {
    node = CastNode<UiDataStorageNodeCanvas>(other);
  }

  Ref<UiDataStorageNodeCanvas> node;
  int refreshes = 0;

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override {
    AddSubscription(node->GetManager()->LanguageHasChanged().Subscribe([this] { Refresh(); }));
    AddSubscription(node->disabled.OnChanged().Subscribe([this](bool, bool) { Refresh(); }));
    return true;
  }
  void Refresh() override { ++refreshes; }
};
ENGINE_REGISTER_TYPE(TestCanvasPopulator);

class TestPanel final : public UiManager::Panel {
 public:
  using Panel::DelayedAction;
  using Panel::DelayedActionBlocked;
  using Panel::Panel;
};

constexpr const char* panelNodes = R"(
    { "key": "TestPanelData", "value": [
        { "identifier": "Data", "title": "#Title", "list": "#List" } ] },
    { "key": "UiDataStorageNodeText", "value": [
        { "identifier": "Title" }, { "identifier": "Cell" } ] },
    { "key": "UiDataStorageNodeCanvas", "value": [ { "identifier": "Canvas" } ] },
    { "key": "UiDataStorageNodeList", "value": [ { "identifier": "List", "element": "#Cell" } ] })";
constexpr const char* noSecondaryStorages = R"(, "secondaryDataStorageList": [])";

class UiManagerTest : public tests::UiManagerFixture,
                      public NotificationManagement::INotificationListener {
 protected:
  void WriteMenu() {
    WritePanel("Menu", panelNodes, noSecondaryStorages, R"({ "name": "Shown", "components": [
        { "type": "TestCanvasPopulator", "node": "Ui/Menu#Canvas" } ] })");
  }
  void RecordPanelEvents() {
    GetUi().Listen<NotificationUiPanel>(*this, [this](const NotificationUiPanel& notification) {
      events_ +=
          (notification.panelState == NotificationUiPanel::State::Opened ? "opened " : "closed ");
      events_ += notification.panel->GetName() + (notification.panel->IsPersistent() ? "* " : " ");
    });
  }
  bool AreRaycastersEnabled(UiManager::Panel& panel) {
    return panel.GetScene()
        ->GetRootSceneObjectList()
        .front()
        ->GetComponent<UiPanel>()
        ->RaycasterList()
        .front()
        ->IsEnabled();
  }

  std::string events_;
};

TEST_F(UiManagerTest, APanelOpensAndCloses) {
  WriteMenu();
  StartUi();
  RecordPanelEvents();
  EXPECT_FALSE(GetUi().IsHandlingInput());
  std::shared_ptr<TestPanel> panel;
  GetUi().Load<TestPanel>("Menu", [&](const std::shared_ptr<TestPanel>& loaded) {
    panel = loaded;
    events_ += "completed ";
    EXPECT_EQ(GetUi().GetPanelByName("Menu"), loaded);
    EXPECT_FALSE(AreRaycastersEnabled(*loaded));
  });
  while (panel == nullptr) {
    EXPECT_TRUE(GetUi().IsHandlingInput());
    RunFrames(1);
  }
  EXPECT_EQ(std::exchange(events_, {}), "completed opened Menu ");
  EXPECT_TRUE(GetUi().IsInputBlocked());
  RunFrames(1);
  EXPECT_FALSE(GetUi().IsInputBlocked());
  EXPECT_TRUE(AreRaycastersEnabled(*panel));
  EXPECT_EQ(engine::GetService<engine::Scenes>().FindComponents<engine::EventSystem>().size(), 1u);

  const Ref<UiDataStorageNodeText> title = panel->GetPanelData<TestPanelData>()->title;
  EXPECT_TRUE(title->GetManager());
  panel->Close();
  EXPECT_EQ(std::exchange(events_, {}), "closed Menu ");
  EXPECT_FALSE(title);
  EXPECT_THROW(GetUi().GetPanelByName("Menu"), engine::KeyNotFoundError);
  EXPECT_THROW(GetUi().Close(*panel), engine::InvalidOperationError);
}

TEST_F(UiManagerTest, APanelCanReopenWhileItsOldSceneUnloads) {
  WriteMenu();
  StartUi();
  const std::shared_ptr<TestPanel> first = Open<TestPanel>("Menu");
  first->GetPanelData<TestPanelData>()->title->customIdentifier = "changed";
  first->Close();
  // Reopened in the same frame.
  const std::shared_ptr<TestPanel> second = Open<TestPanel>("Menu");
  RunFrames(3);
  const Ref<TestPanelData> data = second->GetPanelData<TestPanelData>();
  ASSERT_TRUE(data);
  EXPECT_TRUE(data->title->customIdentifier.empty());
  EXPECT_TRUE(AreRaycastersEnabled(*second));
}

TEST_F(UiManagerTest, OpeningAndClosingPanelsLeaksNothing) {
  WriteMenu();
  StartUi();
  const auto cycle = [this] { Open("Menu")->Close(); };
  const auto count = [this] {
    RunFrames(4);
    return std::vector<std::size_t>{
        engine::GetService<engine::ObjectHeap>().GetObjectCount(),
        engine::GetService<engine::Scenes>().GetLoaded().size(),
        static_cast<std::size_t>(GetUi().GetManagedCount()),
        static_cast<std::size_t>(Get<SceneManager>().GetManagedCount()),
        static_cast<std::size_t>(Get<AssetManagement::AssetManager>().GetManagedCount())};
  };
  cycle();
  const std::vector<std::size_t> before = count();
  for (int round = 0; round < 1000; ++round) {
    cycle();
  }
  EXPECT_EQ(count(), before);
  EXPECT_FALSE(GetUi().LanguageHasChanged().HasHandlers());
  EXPECT_FALSE(GetUi().IsInputBlocked());
}

TEST_F(UiManagerTest, InputStaysBlockedUntilTheLastBlockerGoes) {
  WriteMenu();
  StartUi();
  const std::shared_ptr<UiManager::InputBlocker> first = GetUi().BlockInput();
  std::shared_ptr<UiManager::InputBlocker> second = GetUi().BlockInput();
  const UiManager::PanelReference panel = Open("Menu");
  EXPECT_FALSE(AreRaycastersEnabled(*panel));
  first->Dispose();
  EXPECT_THROW(first->Dispose(), engine::InvalidOperationError);
  EXPECT_TRUE(GetUi().IsHandlingInput(3));
  EXPECT_FALSE(AreRaycastersEnabled(*panel));
  second.reset();
  EXPECT_FALSE(GetUi().IsHandlingInput(3));
  EXPECT_TRUE(AreRaycastersEnabled(*panel));
}

TEST_F(UiManagerTest, FailedLoadsUnblockTheInput) {
  WriteMenu();
  StartUi();
  const auto load = [this](const std::string& name) {
    events_.clear();
    DefaultAsynchronousOperation<UiManager::PanelReference> operation =
        [this](const UiManager::PanelReference&) { events_ += "completed "; };
    operation.failedAction.Add([this](const auto&) { events_ += "failed "; });
    operation.cancelAction.Add([this] { events_ += "cancelled "; });
    return GetUi().Load(name, operation);
  };

  WriteData("scenes/Bare.json", R"({ "objects": [ { "name": "Root" } ] })");
  WriteData("scenes/Dumb.json", R"({ "objects": [ { "name": "Root", "components": [
      { "type": "UiPanel" } ] } ] })");
  WriteData("resources/Ui/Empty.json", R"({ "type": "UiDataStorageAsset", "mapEntryList": [] })");
  WriteData("scenes/Deaf.json", R"({ "objects": [ { "name": "Root", "components": [
      { "type": "UiDataStorage", "asset": "Ui/Empty" },
      { "type": "UiPanel", "dataStorage": "#Root" } ] } ] })");
  WritePanel("Alone", panelNodes);
  const std::size_t scenes = engine::GetService<engine::Scenes>().GetLoaded().size();
  for (const auto& [name, message] : std::vector<std::pair<const char*, const char*>>{
           {"Bare", "Could not find the UiPanel object in the scene: Bare"},
           {"Dumb", "Panel's dataStorage field is null in the scene: Dumb"},
           {"Deaf", "Panel's eventSystem field is null in scene: Deaf"},
           {"Alone", "Panel's secondard data storage node list is null in scene: Alone"}}) {
    load(name);
    EXPECT_TRUE(GetUi().IsInputBlocked());
    RunFrames(4);
    const std::vector<std::string> exceptions = TakeExceptions();
    ASSERT_EQ(exceptions.size(), 1u) << name;
    EXPECT_NE(exceptions[0].find(message), std::string::npos) << exceptions[0];
    EXPECT_FALSE(GetUi().IsInputBlocked()) << name;
    EXPECT_EQ(engine::GetService<engine::Scenes>().GetLoaded().size(), scenes);
  }

  load("Missing");
  RunFrames(4);
  EXPECT_EQ(events_, "failed ");
  EXPECT_FALSE(GetUi().IsInputBlocked());

  load("Menu")->Cancel();
  EXPECT_EQ(events_, "cancelled ");
  EXPECT_FALSE(GetUi().IsInputBlocked());
  RunFrames(4);

  GetUi().Load("Menu", [](const UiManager::PanelReference&) -> void {
    throw engine::Error("The caller fails.");
  });
  RunFrames(4);
  EXPECT_EQ(TakeExceptions(), std::vector<std::string>{"engine::Error: The caller fails."});
  EXPECT_FALSE(GetUi().IsInputBlocked());
  const UiManager::PanelReference panel = GetUi().GetPanelByName("Menu");
  EXPECT_TRUE(AreRaycastersEnabled(*panel));

  // A panel cannot be loaded while it is open or already loading.
  load("Menu");
  RunFrames(4);
  EXPECT_EQ(events_, "failed ");
  EXPECT_EQ(GetUi().GetPanelByName("Menu"), panel);
  panel->Close();
  load("Menu");
  load("Menu");
  RunFrames(4);
  EXPECT_EQ(events_, "completed failed ");
  EXPECT_FALSE(GetUi().IsInputBlocked());
}

TEST_F(UiManagerTest, RunsDelayedActionsUnlessThePanelCloses) {
  WriteMenu();
  StartUi();
  const std::shared_ptr<TestPanel> panel = Open<TestPanel>("Menu");
  int calls = 0;
  const auto act = [&calls] { ++calls; };
  panel->DelayedAction(0, act);
  EXPECT_EQ(calls, 1);
  panel->DelayedActionBlocked(0.5f, act);
  RunFrames(7, frameSeconds);
  EXPECT_EQ(calls, 1);
  EXPECT_TRUE(GetUi().IsInputBlocked());
  RunFrames(1, frameSeconds);
  EXPECT_EQ(calls, 2);
  EXPECT_FALSE(GetUi().IsInputBlocked());

  RunFrames(1, 0.5);
  EXPECT_FLOAT_EQ(GetUi().GetDeltaTime(), 1.0f / 15);

  panel->DelayedActionBlocked(0.5f, act);
  panel->Close();
  EXPECT_FALSE(GetUi().IsInputBlocked());
  RunFrames(10);
  EXPECT_EQ(calls, 2);
}

TEST_F(UiManagerTest, OnlyPersistentPanelsSurviveTheScene) {
  WriteData("resources/Ui/Shared.json", R"({ "type": "UiDataStorageAsset", "mapEntryList": [
      { "key": "UiDataStorageNodeText", "value": [ { "identifier": "Common" } ] } ] })");
  const std::string shared = R"(, "secondaryDataStorageList": [ "#Root/Shared" ])";
  const std::string storage = R"({ "name": "Shared", "components": [
      { "type": "UiDataStorage", "asset": "Ui/Shared" } ] })";
  WritePanel("Menu", panelNodes, shared, storage);
  WritePanel("Overlay", panelNodes, shared, storage);
  StartUi();
  RecordPanelEvents();
  const UiManager::PanelReference menu = Open("Menu");
  const UiManager::PanelReference overlay = Open("Overlay", PersistDeactivate::Yes);
  const Ref<UiDataStorageNodeText> common = menu->GetSecondaryPanelData<UiDataStorageNodeText>();
  EXPECT_EQ(overlay->GetSecondaryPanelData<UiDataStorageNodeText>(), common);
  EXPECT_EQ(std::exchange(events_, {}), "opened Menu opened Overlay* ");

  StartUi();
  RunFrames(2);
  EXPECT_EQ(std::exchange(events_, {}), "closed Menu ");
  EXPECT_FALSE(common);
  EXPECT_TRUE(overlay->GetPanelData<TestPanelData>());
  EXPECT_EQ(GetUi().GetPanelByName("Overlay"), overlay);
  EXPECT_TRUE(engine::GetService<engine::Scenes>().Find("Overlay"));

  StartScene<SceneManager>();
  RunFrames(2);
  EXPECT_FALSE(engine::GetService<engine::Scenes>().Find("Overlay"));
  EXPECT_FALSE(engine::GetService<engine::Scenes>().FindActiveObject("UiManagerEventSystem"));
}

TEST_F(UiManagerTest, ClosingAPanelRemovesItsElementsFromSharedLists) {
  WriteData("resources/Ui/Shared.json", R"({ "type": "UiDataStorageAsset", "mapEntryList": [
      { "key": "UiDataStorageNodeText", "value": [ { "identifier": "Cell" } ] },
      { "key": "UiDataStorageNodeList", "value": [ { "identifier": "Rows", "element": "#Cell" } ] } ] })");
  const std::string shared = R"(, "secondaryDataStorageList": [ "#Root/Shared" ])";
  const std::string storage = R"({ "name": "Shared", "components": [
      { "type": "UiDataStorage", "asset": "Ui/Shared" } ] })";
  WritePanel("Menu", panelNodes, shared, storage);
  WritePanel("Overlay", panelNodes, shared, storage);
  StartUi();
  const UiManager::PanelReference menu = Open("Menu");
  const UiManager::PanelReference overlay = Open("Overlay");
  const Ref<UiDataStorageNodeList> rows = menu->GetSecondaryPanelData<UiDataStorageNodeList>();
  GetUi().CloneListElement(*menu, *rows);
  const Ref<UiDataStorageNode> kept = GetUi().CloneListElement(*overlay, *rows);
  menu->Close();
  EXPECT_EQ(rows->GetNodeList(), UiDataStorageNodeList::NodeList{kept});
}

TEST_F(UiManagerTest, ReportsWhenPanelsHideTheWorld) {
  WritePanel("Cover", panelNodes,
             R"(, "secondaryDataStorageList": [], "occluders": [ "#Root/Back" ])",
             R"({ "name": "Back", "transform": { "type": "RectTransform", "anchorMin": [0, 0],
                  "anchorMax": [1, 1], "sizeDelta": [0, 0] }, "components": [
                { "type": "CanvasGroup" }, { "type": "Image" },
                { "type": "Occluder", "image": "#Root/Back" } ] })");
  StartUi();
  GetUi().Listen<ScreenHasBecomeOccludedByUiNotification>(
      *this, [this](const auto&) { events_ += "hidden "; });
  GetUi().Listen<ScreenHasStoppedBeingOccludedByUiNotification>(
      *this, [this](const auto&) { events_ += "seen "; });
  const UiManager::PanelReference panel = Open("Cover");
  RunFrames(3);
  EXPECT_EQ(std::exchange(events_, {}), "hidden ");
  EXPECT_TRUE(panel->IsTouchOver({200, 200}));
  EXPECT_FALSE(GetUi().HasCameraCanvas());
  EXPECT_TRUE(GetUi().IsRectangleOccluded({10, 10, 5, 5}));
  EXPECT_FALSE(GetUi().IsRectangleOccluded({400, 10, 5, 5}));
  const Ref<engine::CanvasGroup> group =
      engine::GetService<engine::Scenes>().FindComponent<engine::CanvasGroup>();
  group->SetAlpha(0.99f);
  RunFrames(3);
  EXPECT_EQ(std::exchange(events_, {}), "seen ");
  group->SetAlpha(1);
  RunFrames(1);
  panel->Close();
  RunFrames(3);
  EXPECT_EQ(events_, "hidden seen ");
}

TEST_F(UiManagerTest, FindsNodesAndClonesElements) {
  WriteMenu();
  StartUi();
  const UiManager::PanelReference panel = Open("Menu");
  const Ref<TestPanelData> data = panel->GetPanelData<TestPanelData>("another");
  ASSERT_TRUE(data);
  EXPECT_EQ(panel->GetPanelData<UiDataStorageNodeText>("Title"), data->title);
  EXPECT_FALSE(panel->GetPanelData<UiDataStorageNodeText>("Neither"));
  EXPECT_FALSE(panel->GetPanelData<UiDataStorageNodeRawText>());
  try {
    panel->GetPanelData<UiDataStorageNodeText>();
    FAIL();
  } catch (const engine::ArgumentError& error) {
    EXPECT_STREQ(error.what(),
                 "There are two configs in the data and no identifier was specified: "
                 "UiDataStorageNodeText[Title], UiDataStorageNodeText[Cell]");
  }

  const Ref<UiDataStorageNodeText> clone =
      GetUi().CloneListElement<UiDataStorageNodeText>(*panel, *data->list, "third");
  EXPECT_EQ(data->list->GetCount(), 1);
  EXPECT_EQ(panel->FindDataStorageNode<UiDataStorageNodeText>("Cell", "third"), clone);
  EXPECT_EQ(panel->FindDataStorageNodeList<UiDataStorageNodeText>("Cell").size(), 2u);
  EXPECT_THROW(GetUi().CloneListElement<UiDataStorageNodeCanvas>(*panel, *data->list),
               engine::InvalidCastError);
  GetUi().RemoveListElement(*panel, *data->list, clone);
  EXPECT_FALSE(panel->FindDataStorageNode<UiDataStorageNodeText>("Cell", "third"));

  const engine::Type& type = engine::TypeOf<UiDataStorageNodeText>();
  const Ref<UiDataStorageNode> typed =
      GetUi().CloneListElement(type, *panel, *data->list, "fourth");
  EXPECT_EQ(panel->FindDataStorageNode<UiDataStorageNodeText>("Cell", "fourth"), typed);
}

TEST_F(UiManagerTest, AllowsOneTouchPerFrameAndReportsItsSound) {
  StartUi();
  EXPECT_TRUE(GetUi().AcquireSingleTouch());
  EXPECT_FALSE(GetUi().AcquireSingleTouch());
  RunFrames(1);
  EXPECT_TRUE(GetUi().AcquireSingleTouch());
  GetUi().SoundHasTriggered().Add([this](ButtonSound sound, const std::string& identifier) {
    events_ += engine::GetEnumerationName(sound) + identifier;
  });
  GetUi().TriggerSound(ButtonSound::None, "Buy");
  GetUi().TriggerSound(ButtonSound::Tap, "Buy");
  EXPECT_EQ(events_, "TapBuy");
}

}  // namespace UiManagerTests
}  // namespace Brumbold::Ui
