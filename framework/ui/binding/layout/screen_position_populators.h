#pragma once

#include <optional>
#include <string>

#include "engine/ui/canvas.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/layout/screen_position_nodes.h"
#include "framework/ui/layout/canvas_pixels.h"
#include "framework/ui/layout/element_place.h"
#include "framework/ui/layout/rect_transform_follower.h"

// Each binds one element to a node that says where it is, or is told.
namespace Brumbold::Ui {

// For nodes that hold pixels of the screen. The node learns of those that its element has after the
// window has been resized: it is the element that is in the right place then.
template <typename TNode>
class PixelPopulator : public BoundPopulator<TNode> {
 public:
  ENGINE_BASES(PixelPopulator, BoundPopulator<TNode>);

  void OnCanvasHierarchyChanged() override { pixels_.OnCanvasHierarchyChanged(); }
  void OnLateFrame() override {
    if (this->WasSetup() && this->node_ && pixels_.HaveChanged(*this)) {
      engine::Canvas::ForceUpdateCanvases();
      TellPixels();
    }
  }

 protected:
  virtual void TellPixels() = 0;
  // For a refresh, which may come before the late frame: when the element appears.
  bool HavePixelsChanged() { return pixels_.HaveChanged(*this); }

 private:
  CanvasPixels pixels_;
};

// Moves the element to the node's position. The node learns of the place at which the element was
// authored, and of where it is when it has changed its size.
template <typename TNode>
class ScreenPositionPopulator : public PixelPopulator<TNode> {
 public:
  ENGINE_BASES(ScreenPositionPopulator, PixelPopulator<TNode>);

  void OnRectTransformChanged() override {
    if (this->WasSetup() && this->node_) {
      TellPixels();
    }
  }

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override;
  void RegisterObservers() override { this->RegisterForObservation(screenPosition_); }
  void Refresh() override;
  void TellPixels() override {
    this->node_->screenPosition.SetValue(this->GetTransform()->GetPosition());
  }

 private:
  ElementValueKinds::Vector3Value screenPosition_;
  // Where the element was put last.
  std::optional<glm::vec3> placed_;
};

class UiScreenPositionPopulator final
    : public ScreenPositionPopulator<UiDataStorageNodeScreenPosition> {
 public:
  static void Describe(engine::TypeBuilder<UiScreenPositionPopulator>& type);
};

// The same with the rotation about the z axis; the element has no other one.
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

// Tells the node which part of the screen the element covers: at its start, whenever it is enabled,
// and when the window has been resized.
class UiScreenRectanglePopulator final : public PixelPopulator<UiDataStorageNodeScreenRectangle> {
 public:
  static void Describe(engine::TypeBuilder<UiScreenRectanglePopulator>& type);

 protected:
  bool UsesObservers() const override { return true; }
  bool Setup() override { return static_cast<bool>(node_); }
  void Refresh() override { TellPixels(); }
  void TellPixels() override;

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

// Stretches the element over its parent, with the node's distances from the parent's edges. Without
// any, the element stays where it was authored.
class UiTransformInsetPopulator final : public BoundPopulator<UiDataStorageNodeTransformInset> {
 public:
  static void Describe(engine::TypeBuilder<UiTransformInsetPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  ElementPlace home_;
};

}  // namespace Brumbold::Ui
