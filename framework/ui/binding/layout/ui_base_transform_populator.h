#pragma once

#include <string>

#include "engine/animation/animation_curve.h"
#include "framework/ui/binding/layout/ui_data_storage_node_transform.h"
#include "framework/ui/data/ui_populator.h"

namespace Brumbold::Ui {

// Moves its object between the place at which it was set up and that of its node, by the node's
// weight, and tells the node where the object is.
class UiBaseTransformPopulator : public UiPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiBaseTransformPopulator>& type);

  engine::Ref<UiDataStorageNode> GetNode() const override { return transformData_; }
  void Register(const engine::Ref<UiDataStorageNode>& node) override;

  void OnDisabled() override;
  Execution::UpdateState OnLateUpdate() override;

 protected:
  enum class Movement { Allowed, Refused };

  bool Setup() override;
  void Refresh() override { RefreshTransform(); }
  void OnNodeAnimate() override;
  void Shutdown() override;
  void RegisterForUpdate() override;
  void UnregisterForUpdate() override;

  // In the node's units; of the object's own transform here.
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

  // Where the object is without the node: its home, kept in a way that outlives a resize of the
  // window, and its pixels on the present screen.
  virtual void NoteHome() = 0;
  virtual void ReturnHome() = 0;
  virtual void MeasureHome();
  // To be called before the next movement when the pixels have changed.
  void OnPixelsChanged();

  virtual void RefreshTransform() = 0;
  void RefreshTransform(Movement movement);

  engine::Ref<UiDataStorageNodeTransform> transformData_;
  bool ignoreMovement_ = false;

 private:
  void RegisterInstance(bool enabled) const;
  void Scale(const glm::vec3& position);

  bool ignoreRotation_ = false;
  // By which the node knows the object. Without one, nobody learns where it is.
  std::string id_;
  // The scale by the inverse of the depth.
  engine::AnimationCurve scaleCurve_;
  // Moves the object once more late in the frame, when others have moved theirs.
  bool lateRefresh_ = true;
  Vector3Value screenPosition_;
  FloatValue rotation_;
};

}  // namespace Brumbold::Ui
