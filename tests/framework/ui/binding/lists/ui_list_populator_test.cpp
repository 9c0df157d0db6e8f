#include "framework/ui/binding/lists/ui_list_populator.h"

#include "engine/assets/instantiate.h"
#include "engine/ui/rect_transform.h"
#include "framework/ui/binding/layout/screen_position_nodes.h"
#include "framework/ui/binding/lists/ui_cell_populator.h"
#include "framework/ui/binding/ui_enable_populator.h"
#include "tests/framework/ui/binding/populator_fixture.h"

namespace Brumbold::Ui {
namespace UiListPopulatorTests {

using engine::Ref;
using engine::SceneObject;
using Element = UiDataStorageNodeList::Element;
using Names = std::vector<std::string>;

// Calls a function when its object is activated for the first time.
class ActivationListener final : public engine::Component {
 public:
  ENGINE_BASES(ActivationListener, engine::Component);
  void OnCreated() override { onActivated(); }
  inline static std::function<void()> onActivated;
};
ENGINE_REGISTER_TYPE(ActivationListener);

// A list of cells. In each cell, "Inside" gets a node of its own, while "Fixed" has the same node
// in all cells.
class UiListPopulatorTest : public tests::PopulatorFixture {
 protected:
  // Opens a panel with an empty list. `settings` are further members of the UiListPopulator, each
  // after a comma.
  void Open(const std::string& settings = "") {
    OpenPanel(R"([
        { "key": "UiDataStorageNodeTransformInset", "value": [
            { "identifier": "inset" }, { "identifier": "fixed" } ] },
        { "key": "UiDataStorageNodeCell", "value": [
            { "identifier": "cell", "components": [ "#inset" ] } ] },
        { "key": "UiDataStorageNodeListOrder", "value": [ { "identifier": "order" } ] },
        { "key": "UiDataStorageNodeList", "value": [
            { "identifier": "list", "element": "#cell", "order": "#order" } ] } ])");
    const std::string listPopulator =
        R"({ "type": "UiListPopulator", "listData": "panel#list", "element": "#List/Cell")" +
        settings + " }";
    Show(R"([
        { "name": "List", "transform": { "type": "RectTransform" }, "components": [ )" +
         listPopulator + R"( ],
          "children": [ { "name": "Cell", "transform": { "type": "RectTransform" },
            "components": [ { "type": "UiCellPopulator", "cellData": "panel#cell",
                "cellElementList": [ "#List/Cell/Inside", "#List/Cell/Fixed" ] } ],
            "children": [
              { "name": "Inside", "transform": { "type": "RectTransform" }, "components": [
                { "type": "UiTransformInsetPopulator", "transformInsetData": "panel#inset" } ] },
              { "name": "Fixed", "transform": { "type": "RectTransform" }, "components": [
                { "type": "UiTransformInsetPopulator", "transformInsetData": "panel#fixed" } ] }
            ] } ] },
        { "name": "Order", "components": [
            { "type": "UiListOrderPopulator", "orderData": "panel#order" } ] } ])");
    populator_ = FindComponent<UiListPopulator>("List");
    list_ = Find<UiDataStorageNodeList>("list");
  }

  Ref<UiDataStorageNodeCell> Add(const std::string& id, Element state = Element::Enabled) {
    ReferenceMap map;
    const auto cell = container_->AddNode(map, Find<UiDataStorageNodeCell>("cell"), id);
    list_->AddNode(cell, state);
    return cell;
  }
  void Remove(const Ref<UiDataStorageNodeCell>& cell) {
    list_->RemoveNode(cell);
    container_->RemoveNode(engine::TypeOf<UiDataStorageNodeCell>(), cell);
  }

  // Returns the identifiers of the visible elements in their order. Also contains "template" for
  // the object that is copied for each element.
  Names GetShownElementsAndTemplate() const {
    Names names;
    const Ref<SceneObject> parent = populator_->GetSceneObject();
    for (std::size_t index = 0; index < parent->GetChildCount(); ++index) {
      const auto cell = parent->GetChild(index)->GetComponent<UiCellPopulator>();
      if (cell->GetNode() == Find<UiDataStorageNodeCell>("cell")) {
        names.push_back("template");
      } else if (cell->GetSceneObject()->IsActiveSelf()) {
        names.push_back(cell->GetId());
      }
    }
    return names;
  }

  void SortByName() const {
    Find<UiDataStorageNodeListOrder>("order")->Sort([](const auto& left, const auto& right) {
      return left->customIdentifier.compare(right->customIdentifier);
    });
  }

  Ref<UiListPopulator> populator_;
  Ref<UiDataStorageNodeList> list_;
};

TEST_F(UiListPopulatorTest, ShowsEnabledElementsInListOrder) {
  Open();
  Add("a");
  Add("b");
  Add("hidden", Element::Disabled);
  Add("c");
  RunFrames(1);
  EXPECT_EQ(GetShownElementsAndTemplate(), (Names{"a", "b", "c", "template"}));
}

TEST_F(UiListPopulatorTest, RemovesTheElementOfARemovedNode) {
  Open();
  Add("a");
  const auto removed = Add("b");
  Add("c");
  RunFrames(1);
  Remove(removed);
  // The populators of the removed cell refresh once more before they are destroyed.
  RunFrames(3);
  EXPECT_EQ(GetShownElementsAndTemplate(), (Names{"a", "c", "template"}));
}

TEST_F(UiListPopulatorTest, MovesAnElementToTheEndWhenItsNodeIsAddedAgain) {
  Open();
  const auto moved = Add("a");
  Add("b");
  RunFrames(1);
  list_->RemoveNode(moved);
  list_->AddNode(moved);
  RunFrames(1);
  EXPECT_EQ(GetShownElementsAndTemplate(), (Names{"b", "a", "template"}));
}

TEST_F(UiListPopulatorTest, HidesAndShowsAnElement) {
  Open();
  Add("a");
  const auto node = Add("b", Element::Disabled);
  RunFrames(1);
  EXPECT_EQ(GetShownElementsAndTemplate(), (Names{"a", "template"}));
  list_->EnableNode(node);
  RunFrames(1);
  EXPECT_EQ(GetShownElementsAndTemplate(), (Names{"a", "b", "template"}));

  const auto element = populator_->GetLocators().at("b");
  list_->DisableNode(node);
  RunFrames(1);
  EXPECT_EQ(GetShownElementsAndTemplate(), (Names{"a", "template"}));
  EXPECT_FALSE(element->IsActive());

  list_->EnableNode(node);
  RunFrames(1);
  EXPECT_TRUE(element->IsActive()) << "The same element must appear again, not a new one.";
}

TEST_F(UiListPopulatorTest, RemovesAllElements) {
  Open();
  Add("a");
  Add("b");
  RunFrames(1);
  EXPECT_EQ(GetShownElementsAndTemplate(), (Names{"a", "b", "template"}));
  list_->RemoveAll();
  RunFrames(2);
  EXPECT_EQ(GetShownElementsAndTemplate(), Names{"template"});
}

TEST_F(UiListPopulatorTest, CanKeepElementsAfterTheTemplate) {
  Open(R"(, "orderAfterElement": true)");
  const auto first = Add("a");
  Add("b");
  const auto hidden = Add("c", Element::Disabled);
  RunFrames(1);
  EXPECT_EQ(GetShownElementsAndTemplate(), (Names{"template", "a", "b"}));

  // An element that is added again moves to the end.
  list_->RemoveNode(first);
  list_->AddNode(first);
  list_->EnableNode(hidden);
  RunFrames(1);
  EXPECT_EQ(GetShownElementsAndTemplate(), (Names{"template", "b", "c", "a"}));

  list_->DisableNode(hidden);
  RunFrames(1);
  EXPECT_EQ(GetShownElementsAndTemplate(), (Names{"template", "b", "a"}));

  list_->RemoveAll();
  RunFrames(2);
  EXPECT_EQ(GetShownElementsAndTemplate(), Names{"template"});
}

TEST_F(UiListPopulatorTest, ClosesWithoutErrors) {
  Open();
  Add("a");
  RunFrames(1);
  // The panel's data is unloaded before the scene that shows it.
  container_->Shutdown();
  container_->Unload();
  auto& scenes = engine::GetService<engine::Scenes>();
  scenes.Unload(scenes.Find("Panel"));
  RunFrames(3);
  EXPECT_EQ(TakeExceptions(), Names());
}

TEST_F(UiListPopulatorTest, SortsElementsByAnOrderNode) {
  Open(R"(, "order": "#Order")");
  Add("c");
  Add("a");
  SortByName();
  RunFrames(2);
  EXPECT_EQ(GetShownElementsAndTemplate(), (Names{"a", "c", "template"}));
}

TEST_F(UiListPopulatorTest, SortsOldAndNewElementsTogether) {
  Open(R"(, "order": "#Order")");
  Add("b");
  const auto removed = Add("d");
  RunFrames(2);
  Remove(removed);
  Add("c");
  Add("a");
  SortByName();
  RunFrames(2);
  EXPECT_EQ(GetShownElementsAndTemplate(), (Names{"a", "b", "c", "template"}));
}

TEST_F(UiListPopulatorTest, BindsPartsOfAnElementToTheNodesOfItsCell) {
  Open();
  const auto cell = Add("a");
  RunFrames(1);
  const auto element = populator_->GetLocators().at("a").As<UiCellPopulator>()->GetSceneObject();
  const Ref<SceneObject> inside = element->GetChild(0);
  const Ref<SceneObject> fixed = element->GetChild(1);
  EXPECT_EQ(inside->GetComponent<UiPopulator>()->GetNode(), cell->components.at(0));
  EXPECT_EQ(fixed->GetComponent<UiPopulator>()->GetNode(),
            Find<UiDataStorageNodeTransformInset>("fixed"))
      << "The cell has no node for this part, so the part must keep its old node.";
}

TEST_F(UiListPopulatorTest, RejectsANodeThatIsNotAList) {
  Open();
  EXPECT_THROW(populator_->Register(Add("a")), engine::InvalidCastError);
}

TEST_F(UiListPopulatorTest, ADisabledElementStaysHiddenDespiteItsOwnPopulator) {
  OpenPanel(R"([
      { "key": "UiDataStorageNodeEnable", "value": [ { "identifier": "row" } ] },
      { "key": "UiDataStorageNodeList", "value": [
          { "identifier": "list", "element": "#row" } ] } ])");
  Show(R"([
      { "name": "Rows", "transform": { "type": "RectTransform" }, "components": [
          { "type": "UiListPopulator", "listData": "panel#list", "element": "#Rows/Row" } ],
        "children": [ { "name": "Row", "transform": { "type": "RectTransform" }, "components": [
          { "type": "UiEnablePopulator", "enableData": "panel#row",
            "enableSceneObject": "#Rows/Row" } ] } ] } ])");
  ReferenceMap map;
  const auto node = container_->AddNode(map, Find<UiDataStorageNodeEnable>("row"), "a");
  const auto list = Find<UiDataStorageNodeList>("list");
  list->AddNode(node, Element::Disabled);
  RunFrames(1);
  const Ref<SceneObject> element = FindObject("Rows")->GetChild(0);
  EXPECT_EQ(element->GetComponent<UiPopulator>()->GetNode(), node);
  EXPECT_FALSE(element->IsActiveSelf());

  list->EnableNode(node);
  RunFrames(2);
  EXPECT_TRUE(element->IsActiveSelf());
}

TEST_F(UiListPopulatorTest, CreatingAnElementCanAddADisabledOne) {
  OpenPanel(R"([
      { "key": "UiDataStorageNodeEnable", "value": [
          { "identifier": "row" }, { "identifier": "first" }, { "identifier": "added" } ] },
      { "key": "UiDataStorageNodeList", "value": [
          { "identifier": "list", "element": "#row" } ] } ])");
  // Each element has an ActivationListener, which runs while the element is being created, because
  // the UiEnablePopulator activates the element once.
  Show(R"([
      { "name": "Rows", "transform": { "type": "RectTransform" }, "components": [
          { "type": "UiListPopulator", "listData": "panel#list", "element": "#Rows/Row" } ],
        "children": [ { "name": "Row", "active": false, "transform": { "type": "RectTransform" },
          "components": [ { "type": "ActivationListener" },
            { "type": "UiEnablePopulator", "enableData": "panel#row",
              "enableSceneObject": "#Rows/Row" } ] } ] } ])");
  const auto list = Find<UiDataStorageNodeList>("list");
  ActivationListener::onActivated = [this, list] {
    const bool isFirstElement = list->GetCount() == 1;
    if (isFirstElement) {
      list->AddNode(Find<UiDataStorageNodeEnable>("added"), Element::Disabled);
    }
  };
  list->AddNode(Find<UiDataStorageNodeEnable>("first"));
  RunFrames(2);
  ActivationListener::onActivated = nullptr;
  const Ref<SceneObject> rows = FindObject("Rows");
  ASSERT_EQ(rows->GetChildCount(), 3u) << "There must be two elements and their template.";
  EXPECT_TRUE(rows->GetChild(0)->IsActiveSelf());
  EXPECT_FALSE(rows->GetChild(1)->IsActiveSelf()) << "The second element is disabled.";
}

TEST_F(UiListPopulatorTest, ATrimmedCellIgnoresItsRemovedParts) {
  // The PrefabTrimmer destroys the part "Inside" of each copy. Before that, it tells the cells in
  // cellDereferenceList to forget this part.
  WriteData("resources/Trimmed.json", R"({ "object": { "name": "Trimmed",
      "transform": { "type": "RectTransform" },
      "components": [
        { "type": "PrefabTrimmer", "destroyObjectList": [ "#Trimmed/Inside" ],
          "cellDereferenceList": [ "#Trimmed" ] },
        { "type": "UiCellPopulator", "cellData": "panel#cell",
          "cellElementList": [ "#Trimmed/Inside" ] } ],
      "children": [ { "name": "Inside", "transform": { "type": "RectTransform" }, "components": [
          { "type": "UiTransformInsetPopulator", "transformInsetData": "panel#inset" } ] } ] } })");
  Open();
  const Ref<SceneObject> copy = engine::Instantiate(
      engine::GetService<engine::ResourceLibrary>().Load<SceneObject>("Trimmed"));
  RunFrames(3);
  EXPECT_EQ(copy->GetChildCount(), 0u) << "The part should have been destroyed.";
  // This would throw an exception if the cell still used the part.
  EXPECT_NO_THROW(copy->GetComponent<UiCellPopulator>()->Register(Add("a")));
}

TEST_F(UiListPopulatorTest, LocatesAnElementByItsUpperRightCorner) {
  Open();
  Add("a");
  RunFrames(1);
  const auto locator = populator_->GetLocators().at("a");
  const glm::vec2 size(80, 60);
  locator.As<UiCellPopulator>()->GetComponent<engine::RectTransform>()->SetSizeDelta(size);
  // The element's centre is at (0, 0).
  EXPECT_EQ(locator->GetPosition(), size / 2.0f);
}

}  // namespace UiListPopulatorTests
}  // namespace Brumbold::Ui
