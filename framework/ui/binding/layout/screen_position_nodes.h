#pragma once

#include <string>

#include "framework/persistence/values/insertion_ordered_map.h"
#include "framework/ui/data/ui_data_storage_node.h"

// Where single elements are.
namespace Brumbold::Ui {

class UiDataStorageNodeTransform;

class UiDataStorageNodeScreenPosition : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeScreenPosition>& type);

  // Has a value from the first frame of its element on.
  Vector3Value screenPosition;
};

class UiDataStorageNodeScreenPositionAndRotation final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeScreenPositionAndRotation>& type);

  // Both have a value from the first frame of their element on.
  Vector3Value screenPosition;
  // Degrees about the z axis.
  FloatValue rotation;
};

// Told by its element whenever that is enabled.
class UiDataStorageNodeScreenRectangle final : public UiDataStorageNodeScreenPosition {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeScreenRectangle>& type);

  RectangleValue screenRectangle;
};

// Elements by their identifiers. They stay here when they are destroyed.
class UiDataStorageNodeRectTransform final : public UiDataStorageNode {
 public:
  ENGINE_BASES(UiDataStorageNodeRectTransform, UiDataStorageNode);

  // Takes the place of an earlier one.
  void SetInstance(const std::string& id, const engine::Ref<engine::RectTransform>& element);
  bool TryGetInstance(const std::string& id, engine::Ref<engine::RectTransform>& element) const;
  // An invalid-operation error when there is none.
  const engine::Ref<engine::RectTransform>& GetFirstInstance() const;

 private:
  InsertionOrderedMap<engine::Ref<engine::RectTransform>> map_;
};

// Glides an element over the first object of another node.
class UiDataStorageNodeRectTransformFollower final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeRectTransformFollower>& type);

  void RemapReferences(const ReferenceMap& referenceMap) override;

  engine::Ref<UiDataStorageNodeTransform> followedTransform;
};

// Stretches an element over its parent, but for these edges.
class UiDataStorageNodeTransformInset final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeTransformInset>& type);

  TransformInsetValue inset;
};

}  // namespace Brumbold::Ui
