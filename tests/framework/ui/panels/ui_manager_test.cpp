/*
 * Tests how the UI manager opens and closes panels, blocks input meanwhile, and looks up, clones
 * and removes data nodes. The tests write a panel's JSON files before the load that reads them,
 * and call StartUi before they use GetUi. Loads then progress as frames run, through Open,
 * FinishLoading or RunFrames. Notification handlers and load callbacks append to the shared list
 * events_, so a test that checks a later phase clears the list first and then compares its whole
 * content, including the order.
 */
#include "framework/ui/panels/ui_manager.h"

#include <map>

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
using Events = std::vector<std::string>;

// The main data node of a test panel. The entry in panelNodes fills both references with nodes of
// the same asset, so a test can reach the title and the list from this one node.
class TestPanelData final : public UiDataStorageNodePanel {
 public:
  static void Describe(engine::TypeBuilder<TestPanelData>& type) {
    type.Base<UiDataStorageNodePanel>();
    // The JSON in panelNodes uses these member names as its keys, so renaming a field here means
    // changing the JSON as well.
    ENGINE_MEMBERS(TestPanelData, title, list);
  }

  Ref<UiDataStorageNodeText> title;
  Ref<UiDataStorageNodeList> list;
};
// The JSON refers to the class by this name, as the key of an entry in mapEntryList.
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
    // The slot has the type of a canvas node rather than of any node, because Setup subscribes to
    // its member "disabled".
    node = CastNode<UiDataStorageNodeCanvas>(other);
  }

  Ref<UiDataStorageNodeCanvas> node;

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override {
    // Both subscriptions go through AddSubscription, which ties them to this populator.
    // OpeningAndClosingPanelsLeaksNothing relies on that: it expects no language handlers once its
    // panels are closed.
    AddSubscription(node->GetManager()->LanguageHasChanged().Subscribe([this] { Refresh(); }));
    AddSubscription(node->disabled.OnChanged().Subscribe([this](bool, bool) { Refresh(); }));
    return true;
  }
  // Nothing is drawn, because the tests check just that the subscriptions come and go.
  void Refresh() override {}
};
ENGINE_REGISTER_TYPE(TestCanvasPopulator);

// Makes the delayed actions of a panel callable from the tests. The inherited constructors let
// Load and Open create this class in place of the plain panel.
class TestPanel final : public UiManager::Panel {
 public:
  using Panel::DelayedAction;
  using Panel::DelayedActionBlocked;
  using Panel::Panel;
};

// There is a single TestPanelData and a single list, but two texts. A lookup of a text therefore
// needs an identifier, which FindsNodesByClassAndIdentifier depends on. "Cell" is the template
// that the list clones.
constexpr const char* panelNodes = R"(
    { "key": "TestPanelData", "value": [
        { "identifier": "Data", "title": "#Title", "list": "#List" } ] },
    { "key": "UiDataStorageNodeText", "value": [
        { "identifier": "Title" }, { "identifier": "Cell" } ] },
    { "key": "UiDataStorageNodeCanvas", "value": [ { "identifier": "Canvas" } ] },
    { "key": "UiDataStorageNodeList", "value": [ { "identifier": "List", "element": "#Cell" } ] })";
// It starts with a comma because WritePanel inserts it directly after the "canvases" member. An
// empty list is not the same as no list: without this member the panel does not open, as
// AnIncompletePanelDoesNotOpen shows.
constexpr const char* noSecondaryStorages = R"(, "secondaryDataStorageList": [])";

// The fixture is itself the listener that it passes to Listen, hence the second base class.
class UiManagerTest : public tests::UiManagerFixture,
                      public NotificationManagement::INotificationListener {
 protected:
  void WriteMenu() {
    // The populator finds its node by the path of the asset and the identifier after "#". It makes
    // every opened "Menu" subscribe to the language and to a node, so tests that close this panel
    // also exercise unsubscribing.
    WritePanel("Menu", panelNodes, noSecondaryStorages, R"({ "name": "Shown", "components": [
        { "type": "TestCanvasPopulator", "node": "Ui/Menu#Canvas" } ] })");
  }
  // Writes the panels "Menu" and "Overlay". They share a container with these nodes.
  void WritePanelsWithSharedNodes(const std::string& sharedNodes) {
    WriteData("resources/Ui/Shared.json",
              R"({ "type": "UiDataStorageAsset", "mapEntryList": [ )" + sharedNodes + " ] }");
    // Each panel has its own storage component named "Shared", but both components name the same
    // asset. That is why the two panels get identical nodes from it, not copies.
    for (const char* name : {"Menu", "Overlay"}) {
      WritePanel(name, panelNodes, R"(, "secondaryDataStorageList": [ "#Root/Shared" ])",
                 R"({ "name": "Shared", "components": [
                     { "type": "UiDataStorage", "asset": "Ui/Shared" } ] })");
    }
  }

  // The panel has an opaque background.
  void WritePanelThatFillsTheScreen(const std::string& name) {
    // The anchors span the whole parent and the size delta is zero, so "Back" is exactly as large
    // as the panel's root. Its CanvasGroup lets a test change the opacity later.
    WritePanel(name, panelNodes,
               R"(, "secondaryDataStorageList": [], "occluders": [ "#Root/Back" ])",
               R"({ "name": "Back", "transform": { "type": "RectTransform", "anchorMin": [0, 0],
                    "anchorMax": [1, 1], "sizeDelta": [0, 0] }, "components": [
                  { "type": "CanvasGroup" }, { "type": "Image" },
                  { "type": "Occluder", "image": "#Root/Back" } ] })");
  }

  void RecordPanelEvents() {
    GetUi().Listen<NotificationUiPanel>(*this, [this](const NotificationUiPanel& notification) {
      // Any state other than Opened is recorded as "closed". A persistent panel gives, for
      // example, "opened Overlay (persistent)".
      const bool isOpen = notification.panelState == NotificationUiPanel::State::Opened;
      events_.push_back((isOpen ? "opened " : "closed ") + notification.panel->GetName() +
                        (notification.panel->IsPersistent() ? " (persistent)" : ""));
    });
  }
  // Starts to load the panel, and records only how this load ends.
  AssetManagement::AssetManager::Handle LoadAndRecord(const std::string& panel) {
    // This also drops what RecordPanelEvents has noted so far, as both write to the same list.
    events_.clear();
    // The three handlers are in place before Load is called, so even an outcome that is reported
    // during that call is recorded.
    DefaultAsynchronousOperation<UiManager::PanelReference> operation =
        [this](const UiManager::PanelReference&) { events_.push_back("completed"); };
    operation.failedAction.Add([this](const auto&) { events_.push_back("failed"); });
    operation.cancelAction.Add([this] { events_.push_back("cancelled"); });
    // The caller needs the handle to cancel the load. Other callers can ignore it.
    return GetUi().Load(panel, operation);
  }

  // Looks at the first root object and its first raycaster. This works for scenes from WritePanel,
  // which puts "Root" with the UiPanel before "Events".
  bool AreRaycastersEnabled(UiManager::Panel& panel) {
    return panel.GetScene()
        ->GetRootSceneObjectList()
        .front()
        ->GetComponent<UiPanel>()
        ->RaycasterList()
        .front()
        ->IsEnabled();
  }

  // Holds the outcomes in the order in which they were reported, so comparing it with a list also
  // checks that nothing else happened.
  Events events_;
};

TEST_F(UiManagerTest, BlocksInputUntilThePanelHasOpened) {
  WriteMenu();
  StartUi();
  RecordPanelEvents();
  EXPECT_FALSE(GetUi().IsHandlingInput());
  std::shared_ptr<TestPanel> panel;
  GetUi().Load<TestPanel>("Menu", [&](const std::shared_ptr<TestPanel>& loaded) {
    panel = loaded;
    events_.push_back("completed");
    // Inside the callback the panel can already be found by its name, although its raycasters are
    // still off.
    EXPECT_EQ(GetUi().GetPanelByName("Menu"), loaded);
    EXPECT_FALSE(AreRaycastersEnabled(*loaded));
  });
  // While the panel loads, the UI manager blocks all input, so the game must not handle it either.
  for (int frame = 0; frame < 10 && panel == nullptr; ++frame) {
    EXPECT_TRUE(GetUi().IsHandlingInput());
    RunFrames(1);
  }
  // The caller's callback runs before the listeners hear that the panel is open. The limit of 10
  // frames above makes a load that hangs fail here instead of looping forever.
  EXPECT_EQ(events_, (Events{"completed", "opened Menu"}));
  ASSERT_TRUE(panel);
  // Input stays blocked for another frame, so that the player sees the panel before they can use
  // it.
  EXPECT_TRUE(GetUi().IsInputBlocked());
  // After this one frame the block is lifted and the raycasters work. Open runs the same extra
  // frame, so panels that it returns accept input unless something else blocks it.
  RunFrames(1);
  EXPECT_FALSE(GetUi().IsInputBlocked());
  EXPECT_TRUE(AreRaycastersEnabled(*panel));
}

TEST_F(UiManagerTest, DestroysThePanelsOwnEventSystem) {
  // The panel's scene contains an event system, so that the panel can also be opened alone.
  WriteMenu();
  StartUi();
  Open("Menu");
  const std::vector<Ref<engine::EventSystem>> systems =
      engine::GetService<engine::Scenes>().FindComponents<engine::EventSystem>();
  // Comparing with a list of one element checks two things: the panel's event system is gone, and
  // the one that remains belongs to the UI manager.
  EXPECT_EQ(systems, std::vector{GetUi().GetUiEventSystem()});
}

TEST_F(UiManagerTest, ClosingAPanelDestroysItsNodes) {
  WriteMenu();
  StartUi();
  RecordPanelEvents();
  const UiManager::PanelReference panel = Open("Menu");
  // The reference is taken before closing, to show afterwards that the node itself was destroyed
  // and not merely removed from the panel.
  const Ref<UiDataStorageNodeText> title = panel->GetPanelData<TestPanelData>()->title;
  EXPECT_TRUE(title->GetManager());
  events_.clear();
  panel->Close();
  EXPECT_EQ(events_, Events{"closed Menu"});
  EXPECT_FALSE(title);
  EXPECT_THROW(GetUi().GetPanelByName("Menu"), engine::KeyNotFoundError);
  // The shared pointer keeps the panel object alive after closing, so it can be passed to Close
  // again. A second close is an error, not a silent no-op.
  EXPECT_THROW(GetUi().Close(*panel), engine::InvalidOperationError);
}

TEST_F(UiManagerTest, APanelCanReopenWhileItsOldSceneUnloads) {
  WriteMenu();
  StartUi();
  const std::shared_ptr<TestPanel> first = Open<TestPanel>("Menu");
  // Marks the node of the first panel. If the second panel reused it, the mark would still be
  // there below.
  first->GetPanelData<TestPanelData>()->title->customIdentifier = "changed";
  first->Close();
  // Reopened in the same frame.
  const std::shared_ptr<TestPanel> second = Open<TestPanel>("Menu");
  // Gives the old scene time to unload. Its end must not take away the nodes or the raycasters of
  // the new panel, which has the same name.
  RunFrames(3);
  const Ref<TestPanelData> data = second->GetPanelData<TestPanelData>();
  ASSERT_TRUE(data);
  EXPECT_TRUE(data->title->customIdentifier.empty());
  EXPECT_TRUE(AreRaycastersEnabled(*second));
}

TEST_F(UiManagerTest, OpeningAndClosingPanelsLeaksNothing) {
  WriteMenu();
  StartUi();
  const auto openAndClose = [this] { Open("Menu")->Close(); };
  const auto countObjects = [this] {
    // Let the scenes of closed panels unload.
    RunFrames(4);
    // The names in the map show in a failure message which kind of object has leaked.
    return std::map<std::string, std::size_t>{
        {"objects", engine::GetService<engine::ObjectHeap>().GetObjectCount()},
        {"scenes", engine::GetService<engine::Scenes>().GetLoaded().size()},
        {"panels", GetUi().GetManagedCount()},
        {"managed scenes", Get<SceneManager>().GetManagedCount()},
        {"assets", Get<AssetManagement::AssetManager>().GetManagedCount()}};
  };
  // The first panel also creates objects that stay, such as cached assets.
  openAndClose();
  // The baseline is taken after one complete cycle. Taken earlier, it would lack the objects that
  // stay, and the comparison would fail without a leak.
  const std::map<std::string, std::size_t> before = countObjects();
  // With this many rounds, even one object left behind per round makes the count differ by 1000.
  for (int round = 0; round < 1000; ++round) {
    openAndClose();
  }
  EXPECT_EQ(countObjects(), before);
  EXPECT_FALSE(GetUi().LanguageHasChanged().HasHandlers()) << "The populators must unsubscribe.";
  EXPECT_FALSE(GetUi().IsInputBlocked());
}

TEST_F(UiManagerTest, InputStaysBlockedUntilTheLastBlockerGoes) {
  WriteMenu();
  StartUi();
  const int finger = 3;
  const std::shared_ptr<UiManager::InputBlocker> first = GetUi().BlockInput();
  std::shared_ptr<UiManager::InputBlocker> second = GetUi().BlockInput();
  // Open waits for the frame that normally lifts the block, yet the raycasters stay off because
  // the two blockers are still held.
  const UiManager::PanelReference panel = Open("Menu");
  EXPECT_FALSE(AreRaycastersEnabled(*panel));
  first->Dispose();
  // Disposing twice throws, and it must not release the hold of the second blocker, which the next
  // two checks confirm.
  EXPECT_THROW(first->Dispose(), engine::InvalidOperationError);
  EXPECT_TRUE(GetUi().IsHandlingInput(finger));
  EXPECT_FALSE(AreRaycastersEnabled(*panel));
  // Dropping the last pointer to a blocker releases it just as Dispose does.
  second.reset();
  EXPECT_FALSE(GetUi().IsHandlingInput(finger));
  EXPECT_TRUE(AreRaycastersEnabled(*panel));
}

TEST_F(UiManagerTest, AnIncompletePanelDoesNotOpen) {
  StartUi();
  WriteData("resources/Ui/Empty.json", R"({ "type": "UiDataStorageAsset", "mapEntryList": [] })");
  WriteData("scenes/NoPanel.json", R"({ "objects": [ { "name": "Root" } ] })");
  WriteData("scenes/NoStorage.json", R"({ "objects": [ { "name": "Root", "components": [
      { "type": "UiPanel" } ] } ] })");
  WriteData("scenes/NoEventSystem.json", R"({ "objects": [ { "name": "Root", "components": [
      { "type": "UiDataStorage", "asset": "Ui/Empty" },
      { "type": "UiPanel", "dataStorage": "#Root" } ] } ] })");
  // This panel has a storage and an event system, and lacks just the list of secondary storages,
  // because panelMembers keeps its empty default. The four scenes thus each fail at a different
  // check.
  WritePanel("NoSecondaryList", panelNodes);
  // Counted before the first load, so that each round can show that the failed panel left no scene
  // behind.
  const std::size_t sceneCount = engine::GetService<engine::Scenes>().GetLoaded().size();
  for (const auto& [name, message] : std::vector<std::pair<const char*, const char*>>{
           {"NoPanel", "Could not find the UiPanel object in the scene: NoPanel"},
           {"NoStorage", "Panel's dataStorage field is null in the scene: NoStorage"},
           {"NoEventSystem", "Panel's eventSystem field is null in scene: NoEventSystem"},
           // The message really says "secondard".
           {"NoSecondaryList",
            "Panel's secondard data storage node list is null in scene: NoSecondaryList"}}) {
    LoadAndRecord(name);
    EXPECT_TRUE(GetUi().IsInputBlocked());
    FinishLoading();
    const std::vector<std::string> exceptions = TakeExceptions();
    // Exactly one exception is expected in each round, so TakeExceptions has to empty the record,
    // or the second round would already see two.
    ASSERT_EQ(exceptions.size(), 1u) << name;
    EXPECT_NE(exceptions[0].find(message), std::string::npos) << exceptions[0];
    EXPECT_FALSE(GetUi().IsInputBlocked()) << name;
    EXPECT_EQ(engine::GetService<engine::Scenes>().GetLoaded().size(), sceneCount)
        << "The scene must be unloaded: " << name;
  }
}

TEST_F(UiManagerTest, AFailedLoadUnblocksInput) {
  StartUi();
  // No file exists for this name, so the load itself fails, unlike the incomplete panels above
  // whose scenes can be loaded.
  LoadAndRecord("Missing");
  EXPECT_TRUE(GetUi().IsInputBlocked());
  FinishLoading();
  EXPECT_EQ(events_, Events{"failed"});
  EXPECT_FALSE(GetUi().IsInputBlocked());
}

TEST_F(UiManagerTest, ACancelledLoadUnblocksInput) {
  WriteMenu();
  StartUi();
  const AssetManagement::AssetManager::Handle load = LoadAndRecord("Menu");
  EXPECT_TRUE(GetUi().IsInputBlocked());
  load->Cancel();
  // No frame has run since Cancel, so the outcome is reported and the input is released during
  // that call.
  EXPECT_EQ(events_, Events{"cancelled"});
  EXPECT_FALSE(GetUi().IsInputBlocked());
  FinishLoading();
  EXPECT_EQ(events_, Events{"cancelled"}) << "The load must not complete later.";
}

TEST_F(UiManagerTest, APanelStaysOpenIfTheCompletionCallbackThrows) {
  WriteMenu();
  StartUi();
  GetUi().Load("Menu", [](const UiManager::PanelReference&) -> void {
    throw engine::Error("The caller fails.");
  });
  FinishLoading();
  // The exception from the callback is recorded, but it does not undo the opening: the panel can
  // be found and used afterwards.
  EXPECT_EQ(TakeExceptions(), std::vector<std::string>{"engine::Error: The caller fails."});
  EXPECT_FALSE(GetUi().IsInputBlocked());
  EXPECT_TRUE(AreRaycastersEnabled(*GetUi().GetPanelByName("Menu")));
}

TEST_F(UiManagerTest, AnOpenPanelCannotBeLoadedAgain) {
  WriteMenu();
  StartUi();
  const UiManager::PanelReference panel = Open("Menu");
  LoadAndRecord("Menu");
  FinishLoading();
  EXPECT_EQ(events_, Events{"failed"});
  // The rejected load must leave the existing panel object in place, not replace it.
  EXPECT_EQ(GetUi().GetPanelByName("Menu"), panel);
}

TEST_F(UiManagerTest, ALoadingPanelCannotBeLoadedAgain) {
  WriteMenu();
  StartUi();
  // This load has no callbacks, so whatever ends up in events_ comes from the second one.
  GetUi().Load("Menu");
  LoadAndRecord("Menu");
  FinishLoading();
  EXPECT_EQ(events_, Events{"failed"});
  EXPECT_TRUE(GetUi().TryGetPanelByName("Menu")) << "The first load must still open the panel.";
  EXPECT_FALSE(GetUi().IsInputBlocked());
}

TEST_F(UiManagerTest, ADelayedActionCanBlockInputUntilItRuns) {
  WriteMenu();
  StartUi();
  int calls = 0;
  constexpr int framesOfDelay = 8;
  // The delay is 8 * 1/16 = 0.5 seconds. After 7 frames 0.4375 seconds have passed and nothing may
  // run; the eighth frame reaches 0.5 exactly. A frame of 1/16 second is also below the cap of
  // 1/15, so no time is cut off.
  Open<TestPanel>("Menu")->DelayedActionBlocked(framesOfDelay * frameSeconds, [&] { ++calls; });
  RunFrames(framesOfDelay - 1, frameSeconds);
  EXPECT_EQ(calls, 0);
  EXPECT_TRUE(GetUi().IsInputBlocked());
  RunFrames(1, frameSeconds);
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(GetUi().IsInputBlocked());
}

TEST_F(UiManagerTest, AnActionWithoutDelayRunsAtOnce) {
  WriteMenu();
  StartUi();
  int calls = 0;
  // No frame runs between this call and the check, so the action has to run inside the call.
  Open<TestPanel>("Menu")->DelayedAction(0, [&calls] { ++calls; });
  EXPECT_EQ(calls, 1);
}

TEST_F(UiManagerTest, ClosingAPanelCancelsItsDelayedActions) {
  WriteMenu();
  StartUi();
  const std::shared_ptr<TestPanel> panel = Open<TestPanel>("Menu");
  int calls = 0;
  constexpr int framesOfDelay = 8;
  panel->DelayedActionBlocked(framesOfDelay * frameSeconds, [&calls] { ++calls; });
  EXPECT_TRUE(GetUi().IsInputBlocked());
  panel->Close();
  EXPECT_FALSE(GetUi().IsInputBlocked());
  // Runs one frame more than the delay needs, so an action that was still pending would have been
  // called.
  RunFrames(framesOfDelay + 1, frameSeconds);
  EXPECT_EQ(calls, 0);
}

TEST_F(UiManagerTest, CapsTheLengthOfLongFrames) {
  StartUi();
  RunFrames(1, 0.5);
  // The frame lasted half a second, but the UI sees only 1/15 of a second, about 0.067.
  EXPECT_FLOAT_EQ(GetUi().GetDeltaTime(), 1.0f / 15);
}

TEST_F(UiManagerTest, OnlyPersistentPanelsSurviveTheScene) {
  WritePanelsWithSharedNodes(
      R"({ "key": "UiDataStorageNodeText", "value": [ { "identifier": "Common" } ] })");
  StartUi();
  RecordPanelEvents();
  const UiManager::PanelReference menu = Open("Menu");
  const UiManager::PanelReference overlay = Open("Overlay", PersistDeactivate::Yes);
  EXPECT_EQ(events_, (Events{"opened Menu", "opened Overlay (persistent)"}));
  const Ref<UiDataStorageNodeText> common = menu->GetSecondaryPanelData<UiDataStorageNodeText>();
  // Both panels see the same node, so it is clear below that the shared node goes away even though
  // the persistent panel was using it too.
  EXPECT_EQ(overlay->GetSecondaryPanelData<UiDataStorageNodeText>(), common);

  // The next scene uses the same UI manager.
  events_.clear();
  // The listener from RecordPanelEvents stays registered across this change of scene, so it still
  // hears that "Menu" closes.
  StartUi();
  RunFrames(2);
  EXPECT_EQ(events_, Events{"closed Menu"});
  EXPECT_FALSE(common) << "The shared container isn't persistent.";
  EXPECT_TRUE(overlay->GetPanelData<TestPanelData>());
  EXPECT_EQ(GetUi().GetPanelByName("Overlay"), overlay);
  EXPECT_TRUE(engine::GetService<engine::Scenes>().Find("Overlay"));
}

TEST_F(UiManagerTest, PersistentPanelsCloseInASceneWithoutAUiManager) {
  WritePanelsWithSharedNodes("");
  StartUi();
  Open("Overlay", PersistDeactivate::Yes);
  ASSERT_TRUE(engine::GetService<engine::Scenes>().Find("Overlay"));
  // This scene has just a scene manager, so no UI manager takes over the persistent panel, and it
  // has to close despite its flag.
  StartScene<SceneManager>();
  RunFrames(2);
  EXPECT_FALSE(engine::GetService<engine::Scenes>().Find("Overlay"));
  EXPECT_FALSE(engine::GetService<engine::Scenes>().FindActiveObject("UiManagerEventSystem"))
      << "The former UI manager's event system must be gone, too.";
}

TEST_F(UiManagerTest, ClosingAPanelRemovesItsElementsFromSharedLists) {
  WritePanelsWithSharedNodes(R"(
      { "key": "UiDataStorageNodeText", "value": [ { "identifier": "Cell" } ] },
      { "key": "UiDataStorageNodeList", "value": [
          { "identifier": "Rows", "element": "#Cell" } ] })");
  StartUi();
  const UiManager::PanelReference menu = Open("Menu");
  const UiManager::PanelReference overlay = Open("Overlay");
  // Either panel could supply this node, as the list is shared. It outlives "Menu" because
  // "Overlay" is still open.
  const Ref<UiDataStorageNodeList> rows = menu->GetSecondaryPanelData<UiDataStorageNodeList>();
  GetUi().CloneListElement(*menu, *rows);
  // The panel passed as the first argument owns the clone. Closing "Menu" therefore removes the
  // first element and leaves this one in the list.
  const Ref<UiDataStorageNode> kept = GetUi().CloneListElement(*overlay, *rows);
  menu->Close();
  EXPECT_EQ(rows->GetNodeList(), UiDataStorageNodeList::NodeList{kept});
}

TEST_F(UiManagerTest, KnowsWhichAreaAPanelCovers) {
  WritePanelThatFillsTheScreen("Cover");
  StartUi();
  const UiManager::PanelReference panel = Open("Cover");
  RunFrames(3);
  // The panel covers the whole screen of 400 x 400 pixels.
  EXPECT_TRUE(panel->IsTouchOver({200, 200}));
  EXPECT_TRUE(GetUi().IsRectangleOccluded({10, 10, 5, 5}));
  // The screen covers x from 0 up to 400, so a rectangle that starts at 400 lies just beyond its
  // right edge.
  EXPECT_FALSE(GetUi().IsRectangleOccluded({400, 10, 5, 5})) << "This is outside the screen.";
}

TEST_F(UiManagerTest, ReportsWhenPanelsHideTheWorld) {
  WritePanelThatFillsTheScreen("Cover");
  StartUi();
  GetUi().Listen<ScreenHasBecomeOccludedByUiNotification>(
      *this, [this](const auto&) { events_.push_back("hidden"); });
  GetUi().Listen<ScreenHasStoppedBeingOccludedByUiNotification>(
      *this, [this](const auto&) { events_.push_back("visible"); });
  const UiManager::PanelReference panel = Open("Cover");
  RunFrames(3);
  EXPECT_EQ(events_, Events{"hidden"});

  // The world shines through a panel that is slightly transparent.
  events_.clear();
  const Ref<engine::CanvasGroup> group =
      engine::GetService<engine::Scenes>().FindComponent<engine::CanvasGroup>();
  // Even an opacity of 0.99 ends the occlusion. There is no tolerance down to this value.
  group->SetAlpha(0.99f);
  RunFrames(3);
  EXPECT_EQ(events_, Events{"visible"});

  events_.clear();
  // Makes the panel opaque again, so that the second half can check the other way to reveal the
  // world: closing the panel rather than fading it.
  group->SetAlpha(1);
  RunFrames(1);
  panel->Close();
  RunFrames(3);
  EXPECT_EQ(events_, (Events{"hidden", "visible"}));
}

TEST_F(UiManagerTest, FindsCanvasesThatACameraDraws) {
  WriteMenu();
  StartUi();
  Open("Menu");
  EXPECT_FALSE(GetUi().HasCameraCanvas());
  // The mode changes while the panel is already open, so HasCameraCanvas must not rely on what it
  // saw when the panel was loaded.
  engine::GetService<engine::Scenes>().FindComponent<engine::Canvas>()->SetRenderMode(
      engine::RenderMode::ScreenSpaceCamera);
  EXPECT_TRUE(GetUi().HasCameraCanvas());
}

TEST_F(UiManagerTest, FindsNodesByClassAndIdentifier) {
  WriteMenu();
  StartUi();
  const UiManager::PanelReference panel = Open("Menu");
  const Ref<TestPanelData> data = panel->GetPanelData<TestPanelData>("another");
  ASSERT_TRUE(data) << "The identifier doesn't matter if there is only one such node.";
  EXPECT_EQ(panel->GetPanelData<UiDataStorageNodeText>("Title"), data->title);
  // With two texts to choose from, the identifier has to match, and an unknown one gives an empty
  // reference.
  EXPECT_FALSE(panel->GetPanelData<UiDataStorageNodeText>("Neither"));
  // A class without any node also gives an empty reference. An exception is reserved for the
  // ambiguous case below.
  EXPECT_FALSE(panel->GetPanelData<UiDataStorageNodeRawText>());
  // The exception is caught by hand because the test also compares its text, which lists the
  // candidates in the order of panelNodes. FAIL ends the test if nothing is thrown.
  try {
    panel->GetPanelData<UiDataStorageNodeText>();
    FAIL() << "There are two texts, so an identifier is needed.";
  } catch (const engine::ArgumentError& error) {
    EXPECT_STREQ(error.what(),
                 "There are two configs in the data and no identifier was specified: "
                 "UiDataStorageNodeText[Title], UiDataStorageNodeText[Cell]");
  }
}

TEST_F(UiManagerTest, ClonesAndRemovesListElements) {
  WriteMenu();
  StartUi();
  const UiManager::PanelReference panel = Open("Menu");
  UiDataStorageNodeList& list = *panel->GetPanelData<TestPanelData>()->list;
  const Ref<UiDataStorageNodeText> clone =
      GetUi().CloneListElement<UiDataStorageNodeText>(*panel, list, "clone");
  EXPECT_EQ(list.GetCount(), 1);
  // A clone keeps the identifier of its template, "Cell", and is told apart by the second one,
  // "clone".
  EXPECT_EQ(panel->FindDataStorageNode<UiDataStorageNodeText>("Cell", "clone"), clone);
  EXPECT_EQ(panel->FindDataStorageNodeList<UiDataStorageNodeText>("Cell").size(), 2u)
      << "The template and its clone have the same identifier.";
  EXPECT_THROW(GetUi().CloneListElement<UiDataStorageNodeCanvas>(*panel, list),
               engine::InvalidCastError)
      << "The list's elements are texts.";
  GetUi().RemoveListElement(*panel, list, clone);
  // Removing the element from the list also takes it out of the panel's lookup.
  EXPECT_FALSE(panel->FindDataStorageNode<UiDataStorageNodeText>("Cell", "clone"));
}

TEST_F(UiManagerTest, TheClassOfAListElementCanBeAnArgument) {
  WriteMenu();
  StartUi();
  const UiManager::PanelReference panel = Open("Menu");
  UiDataStorageNodeList& list = *panel->GetPanelData<TestPanelData>()->list;
  const engine::Type& type = engine::TypeOf<UiDataStorageNodeText>();
  // This overload takes the class as a value at run time, so it returns a reference to the base
  // class instead of the concrete one.
  const Ref<UiDataStorageNode> typed = GetUi().CloneListElement(type, *panel, list, "typed");
  EXPECT_EQ(panel->FindDataStorageNode<UiDataStorageNodeText>("Cell", "typed"), typed);
}

TEST_F(UiManagerTest, AllowsOneTouchPerFrame) {
  StartUi();
  EXPECT_TRUE(GetUi().AcquireSingleTouch());
  EXPECT_FALSE(GetUi().AcquireSingleTouch());
  // The first caller in a frame gets the touch and the second is refused. A new frame makes it
  // available again.
  RunFrames(1);
  EXPECT_TRUE(GetUi().AcquireSingleTouch());
}

TEST_F(UiManagerTest, ReportsTheSoundsOfButtons) {
  StartUi();
  GetUi().SoundHasTriggered().Add([this](ButtonSound sound, const std::string& identifier) {
    events_.push_back(engine::GetEnumerationName(sound) + " from " + identifier);
  });
  // A button without a sound must not notify the handlers, so the list below holds just the second
  // call.
  GetUi().TriggerSound(ButtonSound::None, "Buy");
  GetUi().TriggerSound(ButtonSound::Tap, "Buy");
  EXPECT_EQ(events_, Events{"Tap from Buy"});
}

}  // namespace UiManagerTests
}  // namespace Brumbold::Ui
