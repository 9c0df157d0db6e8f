#include "engine/ui/controls/recycling_scroll_list.h"

#include <set>

#include "engine/assets/resource_library.h"
#include "engine/type/type_builder.h"
#include "tests/engine/ui/pointer_fixture.h"

namespace engine {
namespace RecyclingScrollListTests {

// The items that the cells show at present.
std::set<int> shownItems;
// How often a cell was filled.
int fillCount = 0;

class Row final : public Component, public IRecycledCell {
 public:
  ENGINE_BASES(Row, Component, IRecycledCell);
  void ScrollCellIndex(int index) override {
    shownItems.erase(index_);
    index_ = index;
    shownItems.insert(index);
    ++fillCount;
  }
  void CellCleared() override {
    shownItems.erase(index_);
    index_ = -1;
  }

 private:
  int index_ = -1;
};
ENGINE_REGISTER_TYPE(Row);

class RecyclingScrollListTest : public tests::PointerFixture {
 protected:
  // Loads a list with a view of 100 units, cells of 20 and gaps of 5. So the cells begin at 0, 25,
  // 50 and so on.
  void LoadList(LayoutAxis axis) {
    shownItems.clear();
    fillCount = 0;
    WriteData("resources/row.json", R"({ "object": { "name": "Row",
        "transform": { "type": "RectTransform", "sizeDelta": [20, 20] },
        "components": [ { "type": "Row" } ] } })");
    const std::string otherAxis = axis == LayoutAxis::Vertical ? "horizontal" : "vertical";
    WriteData("scenes/List.json", R"({ "objects": [ { "name": "Canvas",
        "transform": { "type": "RectTransform" }, "components": [ { "type": "Canvas" } ],
        "children": [ { "name": "List",
          "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
          "components": [
            { "type": "ScrollView", "content": "#Canvas/List/Content", ")" +
                                      otherAxis + R"(": false },
            { "type": "RecyclingScrollList", "cell": "row", "spacing": 5 } ],
          "children": [ { "name": "Content",
            "transform": { "type": "RectTransform", "sizeDelta": [100, 100] } } ] } ] } ] })");
    GetService<Scenes>().LoadAdditive("List");
    RunFrames(1);
    list_ = GetService<Scenes>().FindComponent<RecyclingScrollList>();
    view_ = list_->GetComponent<ScrollView>();
  }
  void ScrollDown(float distance) {
    const Ref<RectTransform>& content = view_->GetContent();
    content->SetAnchoredPosition(content->GetAnchoredPosition() + glm::vec2(0, distance));
    RunFrames(1);
  }
  std::size_t CountCells() const { return view_->GetContent()->GetSceneObject()->GetChildCount(); }

  Ref<RecyclingScrollList> list_;
  Ref<ScrollView> view_;
};

TEST_F(RecyclingScrollListTest, CreatesOnlyVisibleCells) {
  // The view is 100 units high. Each cell is 20 units high, with a gap of 5 after it.
  LoadList(LayoutAxis::Vertical);
  list_->SetItemCount(1000);
  EXPECT_TRUE(shownItems.empty());
  RunFrames(1);
  EXPECT_EQ(shownItems, (std::set{0, 1, 2, 3}));
  // There is no gap after the last cell.
  EXPECT_EQ(view_->GetContent()->GetRectangle().height, 1000 * 25 - 5);

  // The view now reaches from 1010, within cell 40, to 1110, within cell 44.
  ScrollDown(1010);
  EXPECT_EQ(shownItems, (std::set{40, 41, 42, 43, 44}));
  EXPECT_EQ(CountCells(), 5u);

  // Positions are measured from the middle, so the view begins at 50. Cell 41 begins 15 units
  // below, and its own middle is another 10 units lower.
  const Ref<SceneObject> cell = list_->FindCell(41);
  EXPECT_NEAR(cell->GetTransform()->GetPosition().y - list_->GetTransform()->GetPosition().y,
              50 - 15 - 10, 0.01);
}

TEST_F(RecyclingScrollListTest, NewItemCountRefillsOnlyVisibleCells) {
  LoadList(LayoutAxis::Vertical);
  list_->SetItemCount(1000);
  RunFrames(1);
  // Each cell takes 25 units, so the view now begins within cell 40.
  ScrollDown(1010);
  ASSERT_EQ(shownItems, (std::set{40, 41, 42, 43, 44}));

  // The remaining cells are filled again, and those beyond the new end are cleared.
  fillCount = 0;
  list_->SetItemCount(43);
  RunFrames(1);
  EXPECT_EQ(shownItems, (std::set{40, 41, 42}));
  EXPECT_EQ(fillCount, 3);
}

TEST_F(RecyclingScrollListTest, ReusesItsCellsAfterItWasCleared) {
  LoadList(LayoutAxis::Vertical);
  list_->SetItemCount(1000);
  RunFrames(1);
  ScrollDown(1010);
  ASSERT_EQ(CountCells(), 5u) << "The view shows parts of five cells.";

  list_->ClearCells();
  EXPECT_TRUE(shownItems.empty());
  list_->SetItemCount(2);
  RunFrames(1);
  EXPECT_EQ(shownItems, (std::set{0, 1}));
  EXPECT_EQ(CountCells(), 5u) << "The list must neither create nor destroy cells.";
}

TEST_F(RecyclingScrollListTest, ScrollsToACellAtTheGivenSpeed) {
  LoadList(LayoutAxis::Horizontal);
  list_->SetItemCount(20);
  // Each frame takes 0.1 seconds, so the list moves by 50 units, or two cells.
  list_->ScrollToCell(4, 500);
  RunFrames(1);
  EXPECT_EQ(shownItems, (std::set{2, 3, 4, 5}));
  RunFrames(3);
  EXPECT_EQ(shownItems, (std::set{4, 5, 6, 7}));

  // Without a speed, the list jumps there at once. It can't scroll beyond its last cell.
  constexpr float jumpsAtOnce = 0;
  list_->ScrollToCell(19, jumpsAtOnce);
  RunFrames(1);
  EXPECT_TRUE(shownItems.contains(19));
  EXPECT_EQ(view_->GetNormalisedPosition().x, 1);
}

TEST_F(RecyclingScrollListTest, StopsScrollingToACellWhenOtherCodeMovesTheList) {
  LoadList(LayoutAxis::Horizontal);
  list_->SetItemCount(20);
  list_->ScrollToCell(19, 100);
  RunFrames(1);
  EXPECT_GT(view_->GetNormalisedPosition().x, 0);
  view_->SetNormalisedPosition({0.5f, 0});
  RunFrames(5);
  EXPECT_NEAR(view_->GetNormalisedPosition().x, 0.5f, 1e-3);
}

}  // namespace RecyclingScrollListTests
}  // namespace engine
