#pragma once

#include <vector>

#include "engine/ui/controls/scroll_view.h"

namespace Game {

// Ends a menu's window below its list where the list is shorter than the screen. Lies on the
// window, whose authored height is the largest.
class MenuWindowFitter final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<MenuWindowFitter>& type);

  void OnCreated() override;
  void OnEnabled() override { isFitted_ = false; }
  void OnLateFrame() override;

 private:
  // The last of them that is shown counts.
  std::vector<engine::Ref<engine::ScrollView>> lists_;
  float lowestHeight_ = 560;

  // Above the parent's lower edge.
  float lowestEnd_ = 0;
  bool isFitted_ = false;
};

}  // namespace Game
