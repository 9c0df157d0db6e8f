#pragma once

#include <string>

#include "framework/persistence/values/insertion_ordered_map.h"
#include "framework/ui/data/ui_data_storage_node.h"

// Data nodes with the screen positions of UI elements. The game can read the positions, and set
// some of them to move the elements.
namespace Brumbold::Ui {

class UiDataStorageNodeTransform;

class UiDataStorageNodeScreenPosition : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeScreenPosition>& type);

  // The position of the UI element that uses this node. May have no value before the element's
  // first frame.
  Vector3Value screenPosition;
};

class UiDataStorageNodeScreenPositionAndRotation final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeScreenPositionAndRotation>& type);

  // screenPosition and rotation describe the UI element that uses this node. They may have no value
  // before the element's first frame.
  Vector3Value screenPosition;
  // Degrees about the z axis.
  FloatValue rotation;
};

// The part of the screen that an element covers. Updated when the element is enabled and when the
// window is resized. The inherited screenPosition is not set.
class UiDataStorageNodeScreenRectangle final : public UiDataStorageNodeScreenPosition {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeScreenRectangle>& type);

  RectangleValue screenRectangle;
};

// A map from IDs to elements. Destroyed elements are not removed.
class UiDataStorageNodeRectTransform final : public UiDataStorageNode {
 public:
  ENGINE_BASES(UiDataStorageNodeRectTransform, UiDataStorageNode);

  // Registers `element` under `id`. Replaces the element that was registered under `id` before.
  void SetInstance(const std::string& id, const engine::Ref<engine::RectTransform>& element);
  bool TryGetInstance(const std::string& id, engine::Ref<engine::RectTransform>& element) const;
  // Throws an InvalidOperationError if no element is registered.
  const engine::Ref<engine::RectTransform>& GetFirstInstance() const;

 private:
  InsertionOrderedMap<engine::Ref<engine::RectTransform>> map_;
};

// Makes an element smoothly follow another element.
class UiDataStorageNodeRectTransformFollower final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeRectTransformFollower>& type);

  void RemapReferences(const ReferenceMap& referenceMap) override;

  // The data node of the followed element. If several elements use this node, the first one is
  // followed.
  engine::Ref<UiDataStorageNodeTransform> followedTransform;
};

// Stretches an element over its parent, leaving a margin at each edge.
class UiDataStorageNodeTransformInset final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeTransformInset>& type);

  TransformInsetValue inset;
};

}  // namespace Brumbold::Ui
