#pragma once

#include <vector>

#include "engine/ui/controls/scroll_view.h"

namespace Game {

// Shrinks a menu's window to the height of its list. Belongs on the window, which never gets taller
// than in its prefab.
class MenuWindowFitter final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<MenuWindowFitter>& type);

  void OnCreated() override;
  void OnEnabled() override { isFitted_ = false; }
  void OnLateFrame() override;

 private:
  // Returns where the window's lower edge must be so that the window fits the list.
  float GetTargetBottom(const engine::ScrollView& list) const;

  // The lists in the window. The window adapts its height to the last visible one.
  std::vector<engine::Ref<engine::ScrollView>> lists_;
  float lowestHeight_ = 560;

  // The lowest position of the window's lower edge, taken from the prefab.
  float minBottom_ = 0;
  bool isFitted_ = false;
};

}  // namespace Game
