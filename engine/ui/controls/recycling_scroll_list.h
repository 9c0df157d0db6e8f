#pragma once

#include <map>
#include <optional>
#include <vector>

#include "engine/scene/component.h"
#include "engine/ui/controls/scroll_view.h"

namespace engine {

// What a RecyclingScrollList tells the components on a cell.
struct IRecycledCell {
  virtual ~IRecycledCell() = default;
  // The cell shows this item from now on. Its object is active, in its place below the list.
  virtual void ScrollCellIndex(int index) = 0;
  // The cell shows nothing any more, until the list hands it out again.
  virtual void CellCleared() = 0;
};

// A long list of equal cells in the scroll view on its object, of which only those in the window
// exist: what leaves on one side comes back on the other. It runs down where the view scrolls
// vertically, else to the right.
//
// It fills its cells late in the frame, so that whoever sets the count may go on preparing.
class RecyclingScrollList final : public Component {
 public:
  static void Describe(TypeBuilder<RecyclingScrollList>& type);

  int GetItemCount() const { return itemCount_; }
  // All cells are filled anew, whether or not the number is another one.
  void SetItemCount(int count);
  // Takes all cells back at once, and begins again at the start.
  void ClearCells();

  // Moves until the item is the first in the window, or the end is reached. In units per second;
  // a speed of 0 or less jumps there. It ends when something else moves the content.
  void ScrollToCell(int index, float speed);

  // The cell that shows the item; empty for one outside of the window.
  Ref<SceneObject> FindCell(int index) const;

  void OnCreated() override;
  void OnLateFrame() override;
  // Behind the scroll view.
  int GetFrameOrder() const override { return 1; }

 private:
  struct Scrolling {
    int index;
    float speed;
    // Where the last step left the content; nothing before the first.
    std::optional<glm::vec2> position;
  };

  LayoutAxis GetAxis() const;
  float GetCellLength() const;
  // From the start of the content to the start of the item.
  float GetStart(int index) const;
  // How far the content has moved through the start of the window.
  float GetScrolledLength() const;
  void MoveContent(float length);
  void FitContent();
  void Scroll(float seconds);
  void ShowCell(int index);
  void TakeBack(const Ref<SceneObject>& cell);

  Ref<SceneObject> cellTemplate_;
  // Between two cells, and before the first and after the last.
  float spacing_ = 0;
  float padding_ = 0;

  Ref<ScrollView> view_;
  int itemCount_ = 0;
  bool refills_ = false;
  std::optional<Scrolling> scrolling_;
  std::map<int, Ref<SceneObject>> cells_;
  std::vector<Ref<SceneObject>> spare_;
};

}  // namespace engine
