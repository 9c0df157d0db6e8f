#pragma once

#include <vector>

#include "framework/ui/binding/lists/ui_cell_populator.h"
#include "framework/ui/binding/ui_selector_populator.h"

namespace Brumbold::Ui {

// Removes unneeded parts from each new copy of a prefab, by destroying the objects in
// destroyObjectList_. Before that, tells other components of the copy, such as cells and selectors,
// to drop their references to these objects.
class PrefabTrimmer final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<PrefabTrimmer>& type);

  void OnCreated() override;

 private:
  void DropReferences() const;
  void DestroyObjects() const;

  std::vector<engine::Ref<engine::Object>> destroyObjectList_;
  std::vector<engine::Ref<UiCellPopulator>> cellDereferenceList_;
  std::vector<engine::Ref<UiSelectorPopulator>> selectorDereferenceList_;
};

}  // namespace Brumbold::Ui
