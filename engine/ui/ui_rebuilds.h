#pragma once

#include <vector>

#include "engine/base/ref.h"

namespace engine {

class Canvas;
class Graphic;
class RectTransform;

// What the user interface has to bring up to date before the next picture: first layouts, outermost
// first, then meshes and materials. A service. A frame in which nothing was marked does nothing.
class UiRebuilds {
 public:
  UiRebuilds();

  // Marks the outermost layout group that is reached from the element without a gap, or the
  // element.
  void MarkLayout(const Ref<RectTransform>& element);
  void MarkGraphic(Graphic& graphic);

  // One element's layout with everything below it, now.
  void RebuildLayoutNow(const Ref<RectTransform>& element);

  // While groups place their children, whose changed sizes call for no further layout.
  bool IsRebuildingLayout() const { return rebuildingLayout_; }

  // The frame's step. What a rebuild marks again is done in the same call, up to a limit.
  void Run();

 private:
  friend class Canvas;

  // In the order of their creation.
  std::vector<Ref<Canvas>> canvases_;
  std::vector<Ref<RectTransform>> layouts_;
  std::vector<Ref<Graphic>> graphics_;
  // Those that the present pass works on.
  std::vector<Ref<RectTransform>> running_;
  std::vector<Ref<Graphic>> drawn_;
  bool rebuildingLayout_ = false;
};

}  // namespace engine
