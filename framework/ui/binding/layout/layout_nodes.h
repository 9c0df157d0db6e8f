#pragma once

#include "engine/type/enumeration.h"
#include "framework/ui/data/ui_data_storage_node_selector_enumeration.h"

// How elements are laid out.
namespace Brumbold::Ui {

// What an element says of its size. Each slot stands in for the authored value.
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

  // Stored with the panel; nothing turns the group by it.
  FloatValue rotation;
};

enum class ResizableLayoutState { Contracted = 0, Uncontracted = 1 };
ENGINE_ENUMERATION(ResizableLayoutState, Contracted, Uncontracted);

// Folds an element out and in, and follows it with its state: uncontracted from the first step on.
class UiDataStorageNodeResizableLayoutElement final
    : public UiDataStorageNodeSelectorEnumeration<ResizableLayoutState> {
 public:
  using State = ResizableLayoutState;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeResizableLayoutElement>& type);

  // For the populator.
  void OnResized(bool isExpanded);
  void OnResizing() { SetCurrentState(State::Uncontracted); }

  // With true when the element has reached its full size, false when it is gone.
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
