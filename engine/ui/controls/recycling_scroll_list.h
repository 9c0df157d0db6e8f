#pragma once

#include <map>
#include <optional>
#include <vector>

#include "engine/scene/component.h"
#include "engine/ui/controls/scroll_view.h"

namespace engine {

// Callbacks from a RecyclingScrollList to the components on its cells.
struct IRecycledCell {
  virtual ~IRecycledCell() = default;
  // Called when the list assigns an item to the cell. The cell's object is already active and in
  // its new position.
  virtual void ScrollCellIndex(int index) = 0;
  // Called when the cell no longer shows an item. It stays unused until the next call of
  // ScrollCellIndex.
  virtual void CellCleared() = 0;
};

// Shows a long list of equally large cells in the scroll view on its object. Cells that scroll out
// of view are reused for other items. The list runs downwards if the view scrolls vertically,
// otherwise to the right.
class RecyclingScrollList final : public Component {
 public:
  static void Describe(TypeBuilder<RecyclingScrollList>& type);

  int GetItemCount() const { return itemCount_; }
  // Refills all cells late in the frame, even if the count is the same. Until then, you can still
  // prepare their data.
  void SetItemCount(int count);
  // Removes all items at once and scrolls back to the start.
  void ClearCells();

  // Scrolls until the item is the first visible one, or to the end of the list. `speed` is in units
  // per second; 0 jumps there at once. The player can interrupt the scrolling.
  void ScrollToCell(int index, float speed);

  // Returns the cell that shows the item, or an empty reference if the item is not visible.
  Ref<SceneObject> FindCell(int index) const;

  void OnCreated() override;
  void OnLateFrame() override;
  // Makes the list run after the scroll view in each frame.
  int GetFrameOrder() const override { return 1; }

 private:
  struct Scrolling {
    int index;
    float speed;
    // The position to which ScrollToCell's animation last moved the content. If the content is
    // somewhere else in the next frame, something else has moved it, and the animation ends. Empty
    // before the first movement.
    std::optional<glm::vec2> position;
  };

  // The items from `first` to the one before `end`.
  struct ItemRange {
    int first;
    int end;
  };

  LayoutAxis GetAxis() const;
  float GetCellLength() const;
  // The distance from the start of the content to the start of the item.
  float GetStart(int index) const;
  // How far the list is scrolled, measured from its start.
  float GetScrollOffset() const;
  ItemRange FindVisibleItems() const;
  // Scrolls the list forwards by this distance.
  void MoveContent(float distance);
  // Makes the content long enough for all items.
  void ResizeContent();
  // Continues the movement that ScrollToCell has started.
  void ContinueScrolling(float seconds);
  void ShowCell(int index);
  // Returns an unused cell, or creates one.
  Ref<SceneObject> TakeCell();
  void ReleaseCell(const Ref<SceneObject>& cell);

  Ref<SceneObject> cellTemplate_;
  // The spacing is between two cells, the padding before the first and after the last cell.
  float spacing_ = 0;
  float padding_ = 0;

  Ref<ScrollView> view_;
  int itemCount_ = 0;
  bool needsRefill_ = false;
  std::optional<Scrolling> scrolling_;
  // The cells in use, by the index of the item that they show.
  std::map<int, Ref<SceneObject>> cells_;
  std::vector<Ref<SceneObject>> unusedCells_;
};

}  // namespace engine
