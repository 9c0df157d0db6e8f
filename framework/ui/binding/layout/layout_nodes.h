#pragma once

#include "engine/type/enumeration.h"
#include "framework/ui/data/ui_data_storage_node_selector_enumeration.h"

// Data nodes through which the game controls layout elements and layout groups.
namespace Brumbold::Ui {

// The sizes that an element requests from its layout. Where no value is set, the element keeps its
// original size.
class UiDataStorageNodeLayoutElement final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeLayoutElement>& type);

  BooleanValue ignoreLayout;
  FloatValue minimumWidth;
  FloatValue minimumHeight;
  FloatValue preferredWidth;
  FloatValue preferredHeight;
  FloatValue flexibleWidth;
  FloatValue flexibleHeight;
  IntegerValue layoutPriority;
};

class UiDataStorageNodeLayoutGroup final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeLayoutGroup>& type);

  TextAnchorValue childAlignment;
};

class UiDataStorageNodeRadialLayoutGroup final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeRadialLayoutGroup>& type);

  // Can be set in data files, but has no effect.
  FloatValue rotation;
};

enum class ResizableLayoutState { Contracted = 0, Uncontracted = 1 };
ENGINE_ENUMERATION(ResizableLayoutState, Contracted, Uncontracted);

// Expands and contracts an element. The state is Contracted while the element is fully contracted.
// At any larger size, even during the animation, it is Uncontracted.
class UiDataStorageNodeResizableLayoutElement final
    : public UiDataStorageNodeSelectorEnumeration<ResizableLayoutState> {
 public:
  using State = ResizableLayoutState;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeResizableLayoutElement>& type);

  // Called by UiResizableLayoutElementPopulator.
  void OnResized(bool isExpanded);
  void OnResizing() { SetCurrentState(State::Uncontracted); }

  // Raised at the end of a resize: with true if the element is fully expanded, false if it is fully
  // contracted.
  engine::Event<bool>& ElementHasResized() { return elementHasResized_; }

  BooleanValue expanded;

 private:
  engine::EventSource<bool> elementHasResized_;
};

class UiDataStorageNodeAspectRatioFitter final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeAspectRatioFitter>& type);

  AspectModeValue aspectMode;
  FloatValue aspectRatio;
};

}  // namespace Brumbold::Ui
