#pragma once

#include <string>
#include <vector>

#include "engine/ui/controls/scroll_view.h"
#include "game/menus/base/base_fullscreen_menu.h"
#include "game/menus/stadium/department_tab.h"
#include "game/menus/stadium/management_cell.h"
#include "game/menus/stadium/type_select_cell.h"

namespace Game {

// The purpose of a menu that lists buildings: to unlock them (Management), or to show information
// about them (Building).
enum class MenuType { Management, Building };
ENGINE_ENUMERATION(MenuType, Management, Building);

// The menu in which the player unlocks new areas. It has a tab for each department. Before buying a
// store, the player chooses what it sells.
class ManagementMenu final : public BaseFullscreenMenu {
 public:
  static void Describe(engine::TypeBuilder<ManagementMenu>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  void OnMenuEnabled() override;
  void CloseOverlay() override { customScreen_->SetActive(false); }
  bool HasOverlay() const override { return customScreen_->IsActiveSelf(); }
  void OnMenuDisabled() override;
  void Refresh() override;
  void UpdateCell(UpgradeCell& cell, int index) override;
  bool BuyPressed(UpgradeCell* cell, const glm::vec2& position, IdleUpgrade idleUpgrade) override;

  // Called when the player presses a tab or chooses a store type.
  void TabChanged(DepartmentId department);
  void SelectCustom(StoreType type);

  // Data files can connect buttons and other controls to these functions.
  void SetToggle(DepartmentId department);
  // Scrolls to the first area of this kind that is not built yet.
  void ScrollTo(AreaClass areaClass);

 private:
  struct Tabs {
    static void Describe(engine::TypeBuilder<Tabs>& type);

    DepartmentId department = DepartmentId::Stands;
    engine::Ref<DepartmentTab> tab;
  };

  bool CanUnlock(AreaId area) const;
  // Shows one row for each area of the current department.
  void ArrangeCells();
  engine::Ref<ManagementCell> CreateCell();
  // Adds a row at the end of the list, if possible one that HideFirstCell has removed.
  void AddCell();
  void HideFirstCell();
  void ShowLockedHint(ManagementCell& cell, AreaId area) const;
  // Shows what doesn't depend on whether the player owns the area or can afford it.
  void ShowDescription(ManagementCell& cell) const;
  UpgradeCell::UpgradeState FindState(AreaId area) const;
  std::string GetTitle(AreaId area) const;
  void ShowStoreTypes();
  // Pays for the area, unlocks it and moves the camera there.
  void Unlock(AreaId area);

  MenuType menuType_ = MenuType::Management;
  engine::Ref<engine::TextGraphic> taglineText_;
  std::vector<Tabs> toggles_;
  engine::Ref<engine::ScrollView> scrollRect_;
  engine::Ref<engine::RectTransform> contentPanel_;
  engine::Ref<engine::SceneObject> customScreen_;
  engine::Ref<engine::Transform> customSelectParent_;
  engine::Ref<TypeSelectCell> customCellPrefab_;

  DepartmentId currentDepartment_ = DepartmentId::Stands;
  std::vector<engine::Ref<UpgradeCell>> hiddenCells_;
  // Shown if the department has no areas yet.
  engine::Ref<UpgradeCell> placeholderCell_;
  std::vector<engine::Ref<TypeSelectCell>> storeTypes_;
  // The store for which the player is choosing a type.
  AreaId currentArea_ = noArea;
};

}  // namespace Game
