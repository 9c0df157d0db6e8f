#pragma once

#include "engine/ui/layout/aspect_ratio_fitter.h"
#include "engine/ui/layout/layout_element.h"
#include "engine/ui/layout/layout_group.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/layout/layout_nodes.h"
#include "framework/ui/layout/resizable_layout_element.h"
#include "framework/utilities/ui/radial_layout_group.h"

namespace Brumbold::Ui {

// Copies the sizes from a data node to a layout element. An element that scales its own sizes, such
// as a ScaledLayoutElement, also scales the sizes from the node.
class UiLayoutElementPopulator final : public BoundPopulator<UiDataStorageNodeLayoutElement> {
 public:
  static void Describe(engine::TypeBuilder<UiLayoutElementPopulator>& type);

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override;
  void RegisterObservers() override;
  void Refresh() override;

 private:
  engine::Ref<engine::LayoutElement> layoutElement_;
  BooleanValue ignoreLayout_;
  FloatValue minimumWidth_;
  FloatValue minimumHeight_;
  FloatValue preferredWidth_;
  FloatValue preferredHeight_;
  FloatValue flexibleWidth_;
  FloatValue flexibleHeight_;
  IntegerValue layoutPriority_;
};

class UiLayoutGroupPopulator final : public BoundPopulator<UiDataStorageNodeLayoutGroup> {
 public:
  static void Describe(engine::TypeBuilder<UiLayoutGroupPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  engine::Ref<engine::LayoutGroup> layoutGroup_;
  ElementValue<engine::TextAnchor> childAlignment_;
};

// Has no effect: the data node of a radial layout group only contains `rotation`, which isn't used.
class UiRadialLayoutGroupPopulator final
    : public BoundPopulator<UiDataStorageNodeRadialLayoutGroup> {
 public:
  static void Describe(engine::TypeBuilder<UiRadialLayoutGroupPopulator>& type);

 protected:
  bool Setup() override { return radialLayoutGroup_ && node_; }
  void Refresh() override {}

 private:
  engine::Ref<RadialLayoutGroup> radialLayoutGroup_;
};

// Expands and contracts an element. The animation ignores the game's time scale.
class UiResizableLayoutElementPopulator final
    : public BoundPopulator<UiDataStorageNodeResizableLayoutElement> {
 public:
  static void Describe(engine::TypeBuilder<UiResizableLayoutElementPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;
  void Shutdown() override;

 private:
  void RefreshLayoutElement();

  engine::Ref<ResizableLayoutElement> layoutElement_;
  BooleanValue expanded_;
};

class UiAspectRatioFitterPopulator final
    : public BoundPopulator<UiDataStorageNodeAspectRatioFitter> {
 public:
  static void Describe(engine::TypeBuilder<UiAspectRatioFitterPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  engine::Ref<engine::AspectRatioFitter> aspectRatioFitter_;
  ElementValue<engine::AspectMode> aspectMode_;
  FloatValue aspectRatio_;
};

}  // namespace Brumbold::Ui
