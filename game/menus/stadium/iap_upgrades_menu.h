/*
 * Declares the gem shop menu, whose pictures and themes come from data and whose rows live in a
 * scroll list found among its children.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/ui/controls/recycling_scroll_list.h"
#include "game/menus/base/base_fullscreen_menu.h"
#include "game/menus/stadium/iap_upgrade_cell.h"

namespace Game {

// Sells upgrades for hard currency (gems). They apply to all worlds (stadiums).
class IAPUpgradesMenu final : public BaseFullscreenMenu {
 public:
  static void Describe(engine::TypeBuilder<IAPUpgradesMenu>& type);

  void OnMenuEnabled() override;
  void Refresh() override;
  void OnMenuDisabled() override;
  void UpdateCell(UpgradeCell& cell, int index) override;
  bool BuyPressed(UpgradeCell* cell, const glm::vec2& position, IdleUpgrade idleUpgrade) override;

 private:
  struct SpriteReference {
    static void Describe(engine::TypeBuilder<SpriteReference>& type);

    // Compared with the item's id in UpdateCell. The first match wins, and an item without a match
    // gets no picture.
    std::string id;
    engine::Ref<engine::Sprite> sprite;
  };

  // Levels are numbered from 0.
  void ShowLevel(const IapUpgradeCell& cell, int level, int lastLevel) const;

  std::vector<SpriteReference> spriteList_;
  engine::Ref<IAPThemeData> iapThemeData_;

  // Looked up again each time the menu is enabled.
  engine::Ref<engine::RecyclingScrollList> scrollRect_;
};

}  // namespace Game
