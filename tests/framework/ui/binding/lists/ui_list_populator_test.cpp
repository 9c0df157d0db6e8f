#include "framework/ui/binding/lists/ui_list_populator.h"

#include "engine/assets/instantiate.h"
#include "engine/ui/rect_transform.h"
#include "framework/ui/binding/layout/screen_position_nodes.h"
#include "framework/ui/binding/lists/ui_cell_populator.h"
#include "framework/ui/binding/ui_enable_populator.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace UiListPopulatorTests {

// A list of cells. In each cell, "Inside" gets a node of its own, while "Fixed" has the same node
// in all cells.
class UiListPopulatorTest : public tests::UiDataFixture {
 protected:
  void Open(const std::string& settings) {
    WriteData("scenes/List.json", R"({ "objects": [
        { "name": "List", "transform": { "type": "RectTransform" }, "components": [
            { "type": "UiListPopulator", "listData": "panel#list", "element": "#List/Cell")" +
                                      settings + R"( } ],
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
            { "type": "UiListOrderPopulator", "orderData": "panel#order" } ] } ] })");
    OpenPanel(R"([
        { "key": "UiDataStorageNodeTransformInset", "value": [
            { "identifier": "inset" }, { "identifier": "fixed" } ] },
        { "key": "UiDataStorageNodeCell", "value": [
            { "identifier": "cell", "components": [ "#inset" ] } ] },
        { "key": "UiDataStorageNodeListOrder", "value": [ { "identifier": "order" } ] },
        { "key": "UiDataStorageNodeList", "value": [
            { "identifier": "list", "element": "#cell", "order": "#order" } ] } ])");
    engine::GetService<engine::Scenes>().LoadAdditive("List");
    RunFrames(2);
    populator_ = engine::GetService<engine::Scenes>().FindComponent<UiListPopulator>();
    list_ = Find<UiDataStorageNodeList>("list");
  }

  engine::Ref<UiDataStorageNodeCell> Add(
      const std::string& id,
      UiDataStorageNodeList::Element state = UiDataStorageNodeList::Element::Enabled) {
    ReferenceMap map;
    const auto cell = container_->AddNode(map, Find<UiDataStorageNodeCell>("cell"), id);
    list_->AddNode(cell, state);
    return cell;
  }
  void Remove(const engine::Ref<UiDataStorageNodeCell>& cell) {
    list_->RemoveNode(cell);
    container_->RemoveNode(engine::TypeOf<UiDataStorageNodeCell>(), cell);
  }

  // The identifiers of the active elements, with "-" for the template.
  std::string GetShown() const {
    std::string shown;
    const engine::Ref<engine::SceneObject> parent = populator_->GetSceneObject();
    for (std::size_t index = 0; index < parent->GetChildCount(); ++index) {
      const auto cell = parent->GetChild(index)->GetComponent<UiCellPopulator>();
      if (cell->GetNode() == Find<UiDataStorageNodeCell>("cell")) {
        shown += "-";
      } else if (cell->GetSceneObject()->IsActiveSelf()) {
        shown += cell->GetId();
      }
    }
    return shown;
  }

  engine::Ref<UiListPopulator> populator_;
  engine::Ref<UiDataStorageNodeList> list_;
};

TEST_F(UiListPopulatorTest, ShowsEnabledNodesInListOrder) {
  for (const bool isAfter : {false, true}) {
    Open(isAfter ? R"(, "orderAfterElement": true)" : "");
    const std::string front = isAfter ? "-" : "";
    const std::string back = isAfter ? "" : "-";
    const auto first = Add("a");
    const auto middle = Add("b");
    Add("c");
    const auto hidden = Add("d", UiDataStorageNodeList::Element::Disabled);
    RunFrames(1);
    EXPECT_EQ(GetShown(), front + "abc" + back);

    // The populators of the removed cell refresh once more before they are destroyed.
    Remove(middle);
    list_->RemoveNode(first);
    list_->AddNode(first);
    list_->EnableNode(hidden);
    RunFrames(3);
    EXPECT_EQ(GetShown(), front + "cda" + back);

    const auto copy = populator_->GetLocators().at("d");
    list_->DisableNode(hidden);
    RunFrames(1);
    EXPECT_EQ(GetShown(), front + "ca" + back);
    EXPECT_FALSE(copy->IsActive());
    list_->EnableNode(hidden);
    RunFrames(1);
    EXPECT_TRUE(copy->IsActive());

    list_->RemoveAll();
    RunFrames(2);
    EXPECT_EQ(GetShown(), "-");
    container_->Shutdown();
    container_->Unload();
    engine::GetService<engine::Scenes>().Unload(engine::GetService<engine::Scenes>().Find("List"));
    RunFrames(3);
  }
}

TEST_F(UiListPopulatorTest, SortsElementsByAnOrderNode) {
  Open(R"(, "order": "#Order")");
  const auto sort = [this] {
    Find<UiDataStorageNodeListOrder>("order")->Sort([](const auto& left, const auto& right) {
      return left->customIdentifier.compare(right->customIdentifier);
    });
  };
  const auto last = Add("c");
  Add("a");
  sort();
  RunFrames(2);
  EXPECT_EQ(GetShown(), "ac-");
  // The list appends "b" and "0", but the order node moves "0" to the front.
  Remove(last);
  Add("b");
  Add("0");
  sort();
  RunFrames(2);
  EXPECT_EQ(GetShown(), "0ab-");
}

TEST_F(UiListPopulatorTest, BindsElementsInACellToTheCellsNodes) {
  Open("");
  const auto cell = Add("a");
  RunFrames(1);
  const auto shown = populator_->GetLocators().at("a").As<UiCellPopulator>()->GetSceneObject();
  EXPECT_EQ(shown->GetChild(0)->GetComponent<UiPopulator>()->GetNode(), cell->components.at(0));
  EXPECT_EQ(shown->GetChild(1)->GetComponent<UiPopulator>()->GetNode(),
            Find<UiDataStorageNodeTransformInset>("fixed"));
  EXPECT_THROW(populator_->Register(cell), engine::InvalidCastError);
}

TEST_F(UiListPopulatorTest, ADisabledElementStaysHiddenDespiteItsOwnPopulator) {
  WriteData("scenes/Rows.json", R"({ "objects": [
      { "name": "Rows", "transform": { "type": "RectTransform" }, "components": [
          { "type": "UiListPopulator", "listData": "panel#list", "element": "#Rows/Row" } ],
        "children": [ { "name": "Row", "transform": { "type": "RectTransform" }, "components": [
          { "type": "UiEnablePopulator", "enableData": "panel#row",
            "enableSceneObject": "#Rows/Row" } ] } ] } ] })");
  OpenPanel(R"([
      { "key": "UiDataStorageNodeEnable", "value": [ { "identifier": "row" } ] },
      { "key": "UiDataStorageNodeList", "value": [
          { "identifier": "list", "element": "#row" } ] } ])");
  engine::GetService<engine::Scenes>().LoadAdditive("Rows");
  RunFrames(2);
  ReferenceMap map;
  const auto row = container_->AddNode(map, Find<UiDataStorageNodeEnable>("row"), "a");
  const auto list = Find<UiDataStorageNodeList>("list");
  list->AddNode(row, UiDataStorageNodeList::Element::Disabled);
  RunFrames(1);
  const auto copy = engine::GetService<engine::Scenes>()
                        .FindComponent<UiListPopulator>()
                        ->GetSceneObject()
                        ->GetChild(0);
  EXPECT_EQ(copy->GetComponent<UiPopulator>()->GetNode(), row);
  EXPECT_FALSE(copy->IsActiveSelf());
  list->EnableNode(row);
  RunFrames(2);
  EXPECT_TRUE(copy->IsActiveSelf());
}

TEST_F(UiListPopulatorTest, ATrimmedCellIgnoresItsRemovedParts) {
  WriteData("resources/Trimmed.json", R"({ "object": { "name": "Trimmed",
      "transform": { "type": "RectTransform" },
      "components": [
        { "type": "PrefabTrimmer", "destroyObjectList": [ "#Trimmed/Inside" ],
          "cellDereferenceList": [ "#Trimmed" ] },
        { "type": "UiCellPopulator", "cellData": "panel#cell", "cellElementList": [ "#Trimmed/Inside" ] } ],
      "children": [ { "name": "Inside", "transform": { "type": "RectTransform" }, "components": [
          { "type": "UiTransformInsetPopulator", "transformInsetData": "panel#inset" } ] } ] } })");
  Open("");
  const auto copy = engine::Instantiate(
      engine::GetService<engine::ResourceLibrary>().Load<engine::SceneObject>("Trimmed"));
  RunFrames(1);
  EXPECT_EQ(copy->GetChildCount(), 0u);
  // Must not throw, although the cell has no parts left to bind.
  copy->GetComponent<UiCellPopulator>()->Register(Add("a"));
}

TEST_F(UiListPopulatorTest, LocatesAnElementByItsUpperRightCorner) {
  Open("");
  Add("a");
  RunFrames(1);
  const auto locator = populator_->GetLocators().at("a");
  locator.As<UiCellPopulator>()->GetComponent<engine::RectTransform>()->SetSizeDelta({80, 60});
  // The position of the upper right corner. Scrolling to the element aligns this corner with the
  // upper right corner of the window.
  EXPECT_EQ(locator->GetPosition(), glm::vec2(40, 30));
}

}  // namespace UiListPopulatorTests
}  // namespace Brumbold::Ui
