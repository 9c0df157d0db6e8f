#pragma once

#include "engine/ui/canvas.h"
#include "engine/world/sorting_group.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/layout/drawing_order_nodes.h"

namespace Brumbold::Ui {

// Sets the drawing order of a canvas. Shows or hides the canvas by activating or deactivating its
// whole object.
class UiCanvasPopulator final : public BoundPopulator<UiDataStorageNodeCanvas> {
 public:
  static void Describe(engine::TypeBuilder<UiCanvasPopulator>& type);

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override;
  void Refresh() override;
  void RegisterObservers() override;

 private:
  engine::Ref<engine::Canvas> canvas_;
  BooleanValue disabled_;
  BooleanValue overrideSorting_;
  IntegerValue sortOrder_;
};

class UiSortingGroupPopulator final : public BoundPopulator<UiDataStorageNodeSortingGroup> {
 public:
  static void Describe(engine::TypeBuilder<UiSortingGroupPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  engine::Ref<engine::SortingGroup> sortingGroup_;
  IntegerValue sortingOrder_;
};

}  // namespace Brumbold::Ui
