#pragma once

#include <vector>

#include "engine/base/ref.h"

namespace engine {

class Canvas;
class Graphic;
class RectTransform;

// Updates everything in the user interface that has been marked since the last frame: first the
// layouts, from the outermost inwards, then meshes and materials. A service.
class UiRebuilds {
 public:
  UiRebuilds();

  // Marks the outermost layout group that is connected to the element by an unbroken chain of
  // groups. Without a group above, marks the element itself.
  void MarkLayoutDirty(const Ref<RectTransform>& element);
  void MarkGraphicDirty(Graphic& graphic);

  // Updates the layout of one element and everything below it now.
  void RebuildLayoutNow(const Ref<RectTransform>& element);

  // True while groups place their children. Changes of size don't need another layout then.
  bool IsRebuildingLayout() const { return rebuildingLayout_; }

  // Called in each frame. What a rebuild marks is updated in the same call too, up to a limit.
  void Run();

 private:
  friend class Canvas;

  // In the order of their creation.
  std::vector<Ref<Canvas>> canvases_;
  std::vector<Ref<RectTransform>> layouts_;
  std::vector<Ref<Graphic>> graphics_;
  // What the current pass works on.
  std::vector<Ref<RectTransform>> running_;
  std::vector<Ref<Graphic>> drawn_;
  bool rebuildingLayout_ = false;
};

}  // namespace engine
