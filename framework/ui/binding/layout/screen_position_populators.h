#pragma once

#include <optional>
#include <string>

#include "engine/ui/canvas.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/layout/screen_position_nodes.h"
#include "framework/ui/layout/rect_transform_follower.h"

// Each binds one element to a node that says where it is, or is told.
namespace Brumbold::Ui {

// Tells pixels of the present window from those of before it was resized: there an element may have
// another place by now.
class PlacedPixels {
 public:
  // Whether the element was put there when the window had another size.
  bool AreOutdated(const glm::vec3& position);

 private:
  std::optional<glm::vec3> position_;
  glm::ivec2 screenSize_{0};
};

// Moves the element to the node's position. The node learns of the place at which the element was
// authored, and of where it is when it has changed its size.
class UiScreenPositionPopulator final : public BoundPopulator<UiDataStorageNodeScreenPosition> {
 public:
  static void Describe(engine::TypeBuilder<UiScreenPositionPopulator>& type);

  void OnRectTransformChanged() override;

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override;
  void RegisterObservers() override { RegisterForObservation(screenPosition_); }
  void Refresh() override;

 private:
  Vector3Value screenPosition_;
  PlacedPixels pixels_;
};

// The same with the rotation about the z axis; the element has no other one.
class UiScreenPositionAndRotationPopulator final
    : public BoundPopulator<UiDataStorageNodeScreenPositionAndRotation> {
 public:
  static void Describe(engine::TypeBuilder<UiScreenPositionAndRotationPopulator>& type);

  void OnRectTransformChanged() override;

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override;
  void RegisterObservers() override;
  void Refresh() override;

 private:
  Vector3Value screenPosition_;
  FloatValue rotation_;
  PlacedPixels pixels_;
};

// Tells the node which part of the screen the element covers: at its start, and whenever it is
// enabled.
class UiScreenRectanglePopulator final : public BoundPopulator<UiDataStorageNodeScreenRectangle> {
 public:
  static void Describe(engine::TypeBuilder<UiScreenRectanglePopulator>& type);

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override { return static_cast<bool>(node_); }
  void Refresh() override;

 private:
  engine::Ref<engine::Canvas> canvas_;
};

// Gives the element itself to the node.
class UiRectTransformPopulator final : public BoundPopulator<UiDataStorageNodeRectTransform> {
 public:
  static void Describe(engine::TypeBuilder<UiRectTransformPopulator>& type);

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override;
  void Refresh() override {}

 private:
  // By which the node knows the element. Required.
  std::string id_;
};

class UiRectTransformFollowerPopulator final
    : public BoundPopulator<UiDataStorageNodeRectTransformFollower> {
 public:
  static void Describe(engine::TypeBuilder<UiRectTransformFollowerPopulator>& type);

 protected:
  bool Setup() override { return node_ && follower_; }
  void Refresh() override;

 private:
  // Switched off while there is nothing to follow.
  engine::Ref<RectTransformFollower> follower_;
};

class UiTransformInsetPopulator final : public BoundPopulator<UiDataStorageNodeTransformInset> {
 public:
  static void Describe(engine::TypeBuilder<UiTransformInsetPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  TransformInsetValue inset_;
};

}  // namespace Brumbold::Ui
