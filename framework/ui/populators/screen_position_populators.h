#pragma once

#include <string>

#include "engine/ui/canvas.h"
#include "framework/ui/data/ui_populator.h"
#include "framework/ui/populators/screen_position_nodes.h"
#include "framework/ui/toolkit/rect_transform_follower.h"

// Each binds one element to a node that says where it is, or is told.
namespace Brumbold::Ui {

// Moves the element to the node's position. The node learns of the place at which the element was
// authored, and of where it is when it has changed its size.
class UiScreenPositionPopulator final : public UiPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiScreenPositionPopulator>& type);

  engine::Ref<UiDataStorageNode> GetNode() const override { return screenPositionData_; }
  void Register(const engine::Ref<UiDataStorageNode>& node) override;

  void OnRectTransformChanged() override;

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override;
  void RegisterObservers() override { RegisterForObservation(screenPosition_); }
  void Refresh() override;

 private:
  engine::Ref<UiDataStorageNodeScreenPosition> screenPositionData_;
  Vector3Value screenPosition_;
};

// The same with the rotation about the z axis; the element has no other one.
class UiScreenPositionAndRotationPopulator final : public UiPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiScreenPositionAndRotationPopulator>& type);

  engine::Ref<UiDataStorageNode> GetNode() const override { return screenPositionAndRotationData_; }
  void Register(const engine::Ref<UiDataStorageNode>& node) override;

  void OnRectTransformChanged() override;

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override;
  void RegisterObservers() override;
  void Refresh() override;

 private:
  engine::Ref<UiDataStorageNodeScreenPositionAndRotation> screenPositionAndRotationData_;
  Vector3Value screenPosition_;
  FloatValue rotation_;
};

// Tells the node which part of the screen the element covers: at its start, and whenever it is
// enabled.
class UiScreenRectanglePopulator final : public UiPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiScreenRectanglePopulator>& type);

  engine::Ref<UiDataStorageNode> GetNode() const override { return screenRectangleData_; }
  void Register(const engine::Ref<UiDataStorageNode>& node) override;

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override { return static_cast<bool>(screenRectangleData_); }
  void Refresh() override;

 private:
  engine::Ref<UiDataStorageNodeScreenRectangle> screenRectangleData_;
  engine::Ref<engine::Canvas> canvas_;
};

// Gives the element itself to the node.
class UiRectTransformPopulator final : public UiPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiRectTransformPopulator>& type);

  engine::Ref<UiDataStorageNode> GetNode() const override { return rectTransformData_; }
  void Register(const engine::Ref<UiDataStorageNode>& node) override;

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override;
  void Refresh() override {}

 private:
  engine::Ref<UiDataStorageNodeRectTransform> rectTransformData_;
  // By which the node knows the element. Required.
  std::string id_;
};

class UiRectTransformFollowerPopulator final : public UiPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiRectTransformFollowerPopulator>& type);

  engine::Ref<UiDataStorageNode> GetNode() const override { return followerData_; }
  void Register(const engine::Ref<UiDataStorageNode>& node) override;

 protected:
  bool Setup() override { return followerData_ && follower_; }
  void Refresh() override;

 private:
  engine::Ref<UiDataStorageNodeRectTransformFollower> followerData_;
  // Switched off while there is nothing to follow.
  engine::Ref<RectTransformFollower> follower_;
};

class UiTransformInsetPopulator final : public UiPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiTransformInsetPopulator>& type);

  engine::Ref<UiDataStorageNode> GetNode() const override { return transformInsetData_; }
  void Register(const engine::Ref<UiDataStorageNode>& node) override;

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  engine::Ref<UiDataStorageNodeTransformInset> transformInsetData_;
  TransformInsetValue inset_;
};

}  // namespace Brumbold::Ui
