#pragma once

#include <vector>

#include "engine/ui/image.h"
#include "framework/kernel/engine_behaviour.h"

namespace Brumbold::Ui {

class ScrollViewPageSnap;

// Shows a dot for each page of a scroll view, and highlights the active page's dot.
class ScrollViewPageDots final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<ScrollViewPageDots>& type);

  int GetDotCount() const { return static_cast<int>(dotList_.size()); }

  void OnCreated() override;
  void OnFrame() override;

 private:
  void AddDot();
  void ColourDot(int index) const;

  engine::Ref<ScrollViewPageSnap> scrollView_;
  // The template of the dots, which is itself hidden. Its clones get the same parent.
  engine::Ref<engine::Image> dot_;
  engine::Colour activeColour_;
  engine::Colour inactiveColour_;
  std::vector<engine::Ref<engine::Image>> dotList_;
  int activePage_ = 0;
};

}  // namespace Brumbold::Ui
