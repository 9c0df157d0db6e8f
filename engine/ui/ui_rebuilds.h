#pragma once

#include <vector>

#include "engine/base/ref.h"

namespace engine {

class Canvas;
class Graphic;
class RectTransform;

// Updates everything in the user interface that has been marked dirty since the last frame: first
// the layouts, from the outermost inwards, then meshes and materials. Get it with
// GetService<UiRebuilds>().
class UiRebuilds {
 public:
  UiRebuilds();

  // Marks the element's layout dirty. If layout groups place the element, marks the outermost group
  // instead, because a new size can affect all of them.
  void MarkLayoutDirty(const Ref<RectTransform>& element);
  void MarkGraphicDirty(Graphic& graphic);

  // Updates the layout of one element and everything below it now.
  void RebuildLayoutNow(const Ref<RectTransform>& element);

  // True while layout groups place their children. An element that is resized during this time
  // doesn't have to mark the layout dirty again.
  bool IsRebuildingLayout() const { return rebuildingLayout_; }

  // Called in each frame. If a rebuild marks more elements dirty, updates them in another pass of
  // the same call. The number of passes is limited.
  void Run();

 private:
  friend class Canvas;

  // `canvases_` contains all canvases, in the order of their creation. `layouts_` and `graphics_`
  // contain what has been marked dirty.
  std::vector<Ref<Canvas>> canvases_;
  std::vector<Ref<RectTransform>> layouts_;
  std::vector<Ref<Graphic>> graphics_;
  // The elements and graphics that the current pass updates.
  std::vector<Ref<RectTransform>> currentLayouts_;
  std::vector<Ref<Graphic>> currentGraphics_;
  bool rebuildingLayout_ = false;
};

}  // namespace engine
