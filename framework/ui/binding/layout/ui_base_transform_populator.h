#pragma once

#include <string>

#include "engine/animation/animation_curve.h"
#include "framework/ui/binding/layout/ui_data_storage_node_transform.h"
#include "framework/ui/data/ui_populator.h"

namespace Brumbold::Ui {

// Moves an object to the position in its data node, and reports to the node where the object is. If
// the node's screenPositionWeight is below 1, the object stays between its original place and that
// position.
class UiBaseTransformPopulator : public UiPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiBaseTransformPopulator>& type);

  engine::Ref<UiDataStorageNode> GetNode() const override { return transformData_; }
  void Register(const engine::Ref<UiDataStorageNode>& node) override;

  void OnDisabled() override;
  Execution::UpdateState OnLateUpdate() override;

 protected:
  enum class Movement { Allowed, Forbidden };

  bool Setup() override;
  void Refresh() override { RefreshTransform(); }
  void OnNodeAnimate() override;
  void Shutdown() override;
  void RegisterForUpdate() override;
  void UnregisterForUpdate() override;

  // All positions are in screen pixels. This base class uses the object's world position as its
  // screen position. Subclasses override these functions if the object's world position and screen
  // position differ.
  virtual glm::vec3 GetDefaultScreenPosition() const { return GetCurrentScreenPosition(); }
  virtual float GetDefaultRotation() const { return GetCurrentRotation(); }
  virtual bool UsesPosition() const { return !id_.empty(); }
  virtual glm::vec3 GetCurrentScreenPosition() const;
  virtual void SetCurrentScreenPosition(const glm::vec3& position);
  virtual engine::Rectangle GetCurrentScreenRectangle() const = 0;
  virtual void SetCurrentScreenRectangle(const engine::Rectangle& rectangle) = 0;
  virtual float GetCurrentRotation() const;
  virtual void SetCurrentRotation(float rotation);
  virtual float GetWeight() const { return transformData_->screenPositionWeight; }

  // The original place is where the object would be if the data node didn't move it. Subclasses
  // store it in a form that stays valid when the window is resized.
  virtual void SaveOriginalPlace() = 0;
  virtual void RestoreOriginalPlace() = 0;
  // Stores the original place as a position on the screen, which is only valid until the window is
  // resized.
  virtual void SaveOriginalPlaceInPixels();
  // Moves the object back to its original place, and stores the new screen position of that place.
  // Call this when the window has been resized, before moving the object.
  void OnScreenResized();

  virtual void RefreshTransform() = 0;
  void RefreshTransform(Movement movement);

  engine::Ref<UiDataStorageNodeTransform> transformData_;
  bool ignoreMovement_ = false;

 private:
  enum class InstanceState { Enabled, Disabled };
  void RegisterInstance(InstanceState state) const;
  void Scale(const glm::vec3& position);

  bool ignoreRotation_ = false;
  // Identifies this object in the data node, which several objects may share. If empty, the
  // object's position isn't reported to the node.
  std::string id_;
  // Optional. Corrects how much the object shrinks with its distance from the data node's
  // scaleCamera. Maps the calculated scale to the scale to use, both without the factor
  // scaleMultiplier.
  engine::AnimationCurve scaleCurve_;
  // Whether to move the object again in the late update, after other objects have moved.
  bool lateRefresh_ = true;
  Vector3Value screenPosition_;
  FloatValue rotation_;
};

}  // namespace Brumbold::Ui
