#pragma once

#include <vector>

#include "engine/ui/image.h"
#include "framework/kernel/engine_behaviour.h"

namespace Brumbold::Ui {

class ScrollViewPageSnap;

// Shows a dot for each page of a scroll view, and which page is the active one.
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
  // The dots are copies of it and stand beside it; it is not seen itself.
  engine::Ref<engine::Image> dot_;
  engine::Colour activeColour_;
  engine::Colour inactiveColour_;
  std::vector<engine::Ref<engine::Image>> dotList_;
  int activePage_ = 0;
};

}  // namespace Brumbold::Ui
