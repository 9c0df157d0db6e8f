#pragma once

#include <vector>

#include "engine/ui/controls/scroll_view.h"

namespace Game {

// Makes a menu's window shorter when its list doesn't fill it. Lies on the window, which is never
// higher than in its prefab.
class MenuWindowFitter final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<MenuWindowFitter>& type);

  void OnCreated() override;
  void OnEnabled() override { isFitted_ = false; }
  void OnLateFrame() override;

 private:
  // The window fits the last of these lists that is visible.
  std::vector<engine::Ref<engine::ScrollView>> lists_;
  float lowestHeight_ = 560;

  // The lowest position of the window's lower edge, measured from that of the parent.
  float minBottom_ = 0;
  bool isFitted_ = false;
};

}  // namespace Game
