#include "engine/ui/controls/recycling_scroll_list.h"

#include <set>

#include "engine/assets/resource_library.h"
#include "engine/type/type_builder.h"
#include "tests/engine/ui/pointer_fixture.h"

namespace engine {
namespace RecyclingScrollListTests {

std::set<int> shown;
int fills = 0;

class Row final : public Component, public IRecycledCell {
 public:
  ENGINE_BASES(Row, Component, IRecycledCell);
  void ScrollCellIndex(int index) override {
    shown.erase(index_);
    index_ = index;
    shown.insert(index);
    ++fills;
  }
  void CellCleared() override {
    shown.erase(index_);
    index_ = -1;
  }

 private:
  int index_ = -1;
};
ENGINE_REGISTER_TYPE(Row);

// A view of 100 units, with cells of 20 and gaps of 5.
class RecyclingScrollListTest : public tests::PointerFixture {
 protected:
  void Show(const char* direction) {
    shown.clear();
    fills = 0;
    WriteData("resources/row.json", R"({ "object": { "name": "Row",
        "transform": { "type": "RectTransform", "sizeDelta": [20, 20] },
        "components": [ { "type": "Row" } ] } })");
    WriteData("scenes/List.json", std::string(R"({ "objects": [ { "name": "Canvas",
        "transform": { "type": "RectTransform" }, "components": [ { "type": "Canvas" } ],
        "children": [ { "name": "List",
          "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
          "components": [
            { "type": "ScrollView", "content": "#Canvas/List/Content", )") +
                                      direction + R"( },
            { "type": "RecyclingScrollList", "cell": "row", "spacing": 5 } ],
          "children": [ { "name": "Content",
            "transform": { "type": "RectTransform", "sizeDelta": [100, 100] } } ] } ] } ] })");
    GetService<Scenes>().LoadAdditive("List");
    RunFrames(1);
    list_ = GetService<Scenes>().FindComponent<RecyclingScrollList>();
    view_ = list_->GetComponent<ScrollView>();
  }
  std::size_t CountObjects() const {
    return view_->GetContent()->GetSceneObject()->GetChildCount();
  }

  Ref<RecyclingScrollList> list_;
  Ref<ScrollView> view_;
};

TEST_F(RecyclingScrollListTest, CreatesOnlyVisibleCells) {
  Show(R"("horizontal": false)");
  list_->SetItemCount(1000);
  EXPECT_TRUE(shown.empty());
  RunFrames(1);
  EXPECT_EQ(shown, (std::set{0, 1, 2, 3}));
  EXPECT_EQ(view_->GetContent()->GetRectangle().height, 1000 * 25 - 5);

  // The view now begins within cell 40 and ends within cell 44.
  view_->GetContent()->SetAnchoredPosition(view_->GetContent()->GetAnchoredPosition() +
                                           glm::vec2(0, 1010));
  RunFrames(1);
  EXPECT_EQ(shown, (std::set{40, 41, 42, 43, 44}));
  EXPECT_EQ(CountObjects(), 5u);
  const Ref<SceneObject> cell = list_->FindCell(41);
  EXPECT_NEAR(cell->GetTransform()->GetPosition().y - list_->GetTransform()->GetPosition().y,
              50 - 15 - 10, 0.01);

  // The remaining cells are filled again, and those beyond the new end are cleared.
  fills = 0;
  list_->SetItemCount(43);
  RunFrames(1);
  EXPECT_EQ(shown, (std::set{40, 41, 42}));
  EXPECT_EQ(fills, 3);
  list_->ClearCells();
  EXPECT_TRUE(shown.empty());
  list_->SetItemCount(2);
  RunFrames(1);
  EXPECT_EQ(shown, (std::set{0, 1}));
  EXPECT_EQ(CountObjects(), 5u);
}

TEST_F(RecyclingScrollListTest, ScrollsToACellUntilTheListIsMoved) {
  Show(R"("vertical": false)");
  list_->SetItemCount(20);
  list_->ScrollToCell(4, 500);
  RunFrames(1);
  EXPECT_EQ(shown, (std::set{2, 3, 4, 5}));
  RunFrames(3);
  EXPECT_EQ(shown, (std::set{4, 5, 6, 7}));
  list_->ScrollToCell(19, 0);
  RunFrames(1);
  EXPECT_TRUE(shown.contains(19));
  EXPECT_EQ(view_->GetNormalisedPosition().x, 1);

  list_->ScrollToCell(0, 100);
  RunFrames(1);
  view_->SetNormalisedPosition({0.5f, 0});
  RunFrames(5);
  EXPECT_NEAR(view_->GetNormalisedPosition().x, 0.5f, 1e-3);
}

}  // namespace RecyclingScrollListTests
}  // namespace engine
