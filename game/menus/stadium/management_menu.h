#pragma once

#include <string>
#include <vector>

#include "engine/ui/controls/scroll_view.h"
#include "game/menus/base/base_fullscreen_menu.h"
#include "game/menus/stadium/department_tab.h"
#include "game/menus/stadium/management_cell.h"
#include "game/menus/stadium/type_select_cell.h"

namespace Game {

// What a menu of buildings is for.
enum class MenuType { Management, Building };
ENGINE_ENUMERATION(MenuType, Management, Building);

// Where the player opens new areas, a tab for each department. The purchase of a store first asks
// what it is to sell.
class ManagementMenu final : public BaseFullscreenMenu {
 public:
  static void Describe(engine::TypeBuilder<ManagementMenu>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  void OnMenuEnabled() override;
  void Uncover() override { customScreen_->SetActive(false); }
  bool IsCovered() const override { return customScreen_->IsActiveSelf(); }
  void OnMenuDisabled() override;
  void Refresh() override;
  void UpdateCell(UpgradeCell& cell, int index) override;
  bool BuyPressed(UpgradeCell* cell, const glm::vec2& position, IdleUpgrade idleUpgrade) override;

  // Called by the tabs and by the choice of store types.
  void TabChanged(DepartmentId department);
  void SelectCustom(StoreType type);
  // The menu of an area that is open.
  void OpenArea(AreaId area);

  // For authored controls.
  void SetToggle(DepartmentId department);
  // To the first row of the kind that is not built yet.
  void ScrollTo(AreaClass area);

 private:
  struct Tabs {
    static void Describe(engine::TypeBuilder<Tabs>& type);

    DepartmentId department = DepartmentId::Stands;
    engine::Ref<DepartmentTab> tab;
  };

  // Those of the department that stand in the stadium, the cheapest first.
  std::vector<AreaId> GetAreas(DepartmentId department) const;
  // Makes the rows those of the department.
  void ArrangeCells();
  engine::Ref<ManagementCell> CreateCell();
  void ShowCell();
  void ShowLockedHint(ManagementCell& cell, AreaId area) const;
  std::string GetTitle(AreaId area) const;
  // The seats of a stand, what others earn in a minute; of an area that is for sale, what it opens
  // with. Without boosts, which end long before a purchase has paid off.
  std::string GetYield(AreaId area) const;
  void ShowStoreTypes();
  // The area is paid for: it opens, and the camera goes there.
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
  // Stands in where a department has nothing yet.
  engine::Ref<UpgradeCell> endCell_;
  // Made when they are first needed.
  std::vector<engine::Ref<TypeSelectCell>> storeTypes_;
  // The store that waits for its type.
  AreaId currentArea_ = noArea;
};

}  // namespace Game
