#pragma once

#include <optional>
#include <string>

#include "engine/ui/canvas.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/layout/screen_position_nodes.h"
#include "framework/ui/layout/canvas_change_detector.h"
#include "framework/ui/layout/rect_transform_follower.h"
#include "framework/ui/layout/saved_element_layout.h"

// UI components that move an element to the position in its data node, or write the element's
// position to the node.
namespace Brumbold::Ui {

// Base class for UI components whose data node stores the element's position in screen pixels. When
// the window is resized, this class copies the element's new position to the node.
template <typename TNode>
class PixelPopulator : public BoundPopulator<TNode> {
 public:
  ENGINE_BASES(PixelPopulator, BoundPopulator<TNode>);

  void OnCanvasHierarchyChanged() override { canvasChangeDetector_.OnCanvasHierarchyChanged(); }
  void OnLateFrame() override {
    if (this->WasSetup() && this->node_ && canvasChangeDetector_.AcquireCanvasChanged(*this)) {
      engine::Canvas::ForceUpdateCanvases();
      UpdateNodeFromElement();
    }
  }

 protected:
  virtual void UpdateNodeFromElement() = 0;
  // Returns whether the canvas has been resized since the last call. If so, the data node may still
  // contain the position from before the resize.
  bool HasCanvasChanged() { return canvasChangeDetector_.AcquireCanvasChanged(*this); }

 private:
  CanvasChangeDetector canvasChangeDetector_;
};

// Moves a UI element to the position in its data node. If the node has no position yet, or if the
// element has just been resized, the element's position is copied to the node instead.
template <typename TNode>
class ScreenPositionPopulator : public PixelPopulator<TNode> {
 public:
  ENGINE_BASES(ScreenPositionPopulator, PixelPopulator<TNode>);

  void OnRectTransformChanged() override {
    if (this->WasSetup() && this->node_) {
      UpdateNodeFromElement();
    }
  }

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override;
  void RegisterObservers() override { this->RegisterForObservation(screenPosition_); }
  void Refresh() override;
  void UpdateNodeFromElement() override {
    this->node_->screenPosition.SetValue(this->GetTransform()->GetPosition());
  }

 private:
  ElementValueTypes::Vector3Value screenPosition_;
  // The position that the element was last moved to.
  std::optional<glm::vec3> lastPosition_;
};

class UiScreenPositionPopulator final
    : public ScreenPositionPopulator<UiDataStorageNodeScreenPosition> {
 public:
  static void Describe(engine::TypeBuilder<UiScreenPositionPopulator>& type);
};

// Like UiScreenPositionPopulator, but also sets the element's rotation about the z axis, and resets
// its rotation about the x and y axes.
class UiScreenPositionAndRotationPopulator final
    : public ScreenPositionPopulator<UiDataStorageNodeScreenPositionAndRotation> {
 public:
  static void Describe(engine::TypeBuilder<UiScreenPositionAndRotationPopulator>& type);

 protected:
  bool Setup() override;
  void RegisterObservers() override;
  void Refresh() override;

 private:
  FloatValue rotation_;
};

// Writes to the data node which part of the screen the element covers. Updates this when the
// element is enabled and when the window has been resized.
class UiScreenRectanglePopulator final : public PixelPopulator<UiDataStorageNodeScreenRectangle> {
 public:
  static void Describe(engine::TypeBuilder<UiScreenRectanglePopulator>& type);

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override { return static_cast<bool>(node_); }
  void Refresh() override { UpdateNodeFromElement(); }
  void UpdateNodeFromElement() override;

 private:
  engine::Ref<engine::Canvas> canvas_;
};

// Registers its element with the data node under an ID, so that other code can find the element.
class UiRectTransformPopulator final : public BoundPopulator<UiDataStorageNodeRectTransform> {
 public:
  static void Describe(engine::TypeBuilder<UiRectTransformPopulator>& type);

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override;
  void Refresh() override {}

 private:
  // The element's ID in the data node. Required.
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
  // Disabled while there is nothing to follow.
  engine::Ref<RectTransformFollower> follower_;
};

// Stretches the element over its parent, with the margins that the data node specifies. If the node
// has no margins, the element keeps its original position and size.
class UiTransformInsetPopulator final : public BoundPopulator<UiDataStorageNodeTransformInset> {
 public:
  static void Describe(engine::TypeBuilder<UiTransformInsetPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  SavedElementLayout originalPlace_;
};

}  // namespace Brumbold::Ui
