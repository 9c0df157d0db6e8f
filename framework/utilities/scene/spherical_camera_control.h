#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

#include "engine/animation/animator.h"
#include "engine/scene/transform.h"
#include "engine/world/camera.h"
#include "framework/kernel/engine_behaviour.h"
#include "framework/utilities/maths/angle.h"
#include "framework/utilities/maths/normal.h"

namespace Brumbold {

namespace Pattern {

// A marker interface for classes that stand in for another object.
class IProxy {
 public:
  virtual ~IProxy() = default;
};

}  // namespace Pattern

namespace CameraManagement {

// Access to a camera. Viewport points are from 0 to 1 across the view, screen points are in pixels.
// In both, z is the distance from the camera.
class ICameraProxy : public virtual Pattern::IProxy {
 public:
  virtual const engine::Ref<engine::Camera>& GetCameraComponent() const = 0;

  virtual glm::vec3 GetCameraPosition() const = 0;
  virtual glm::quat GetCameraRotation() const = 0;
  virtual Maths::Angle GetCameraFieldOfView() const = 0;

  // Copies the position, rotation and field of view.
  virtual void CopyFromCamera(const engine::Camera& otherCamera) = 0;

  virtual glm::vec3 WorldToViewportPoint(const glm::vec3& worldPoint) const = 0;
  virtual glm::vec3 ViewportToWorldPoint(const glm::vec3& viewportPoint) const = 0;
  virtual glm::vec3 WorldSpaceToLocalSpace(const glm::vec3& worldSpace) const = 0;
  virtual glm::vec3 LocalSpaceToWorldSpace(const glm::vec3& localSpace) const = 0;
  virtual glm::vec3 WorldSpaceToScreenSpace(const glm::vec3& worldSpace) const = 0;
  virtual glm::vec3 ScreenSpaceToWorldSpace(const glm::vec3& screenSpace) const = 0;
  virtual Maths::Normal WorldSpaceToLocalSpace(const Maths::Normal& worldSpace) const = 0;
  virtual Maths::Normal LocalSpaceToWorldSpace(const Maths::Normal& localSpace) const = 0;
  virtual engine::Ray ScreenPointToRay(const glm::vec2& screenSpace) const = 0;
};

class ICameraControlProxy : public ICameraProxy {
 public:
  virtual void UpdateCamera(const glm::vec3& position, const glm::quat& rotation) = 0;
  virtual void UpdateCamera(const glm::vec3& position, const glm::quat& rotation,
                            Maths::Angle fieldOfView) = 0;
};

class ISphericalCameraControlProxy : public ICameraControlProxy {
 public:
  using ICameraControlProxy::UpdateCamera;
  // Looks at the pivot from a distance of `sphereRadius`. If the radius is negative, the camera is
  // on the other side of the pivot and looks away from it.
  virtual void UpdateCamera(const glm::vec3& pivotPosition, const Maths::Normal& lookAtDirection,
                            float sphereRadius) = 0;
  virtual void UpdateCamera(const glm::vec3& pivotPosition, const Maths::Normal& lookAtDirection,
                            float sphereRadius, Maths::Angle fieldOfview) = 0;
};

// Controls the animator of a camera. `id` is a parameter's ID from
// engine::Animator::GetParameterId.
class IAnimatableCameraProxy : public virtual Pattern::IProxy {
 public:
  virtual void SetRuntimeAnimatorController(
      const engine::Ref<engine::AnimatorController>& controller) = 0;
  virtual void SetAnimationTrigger(int id) = 0;
  virtual void SetAnimationValue(int id, bool value) = 0;
  virtual void SetAnimationValue(int id, float value) = 0;
  virtual void SetAnimationValue(int id, int value) = 0;
};

// Places a camera on a sphere around a pivot, by moving this component's scene object. Uses the
// camera on or below this object, or creates one.
class SphericalCameraControl final : public EngineBehaviour,
                                     public ISphericalCameraControlProxy,
                                     public IAnimatableCameraProxy {
 public:
  ENGINE_BASES(SphericalCameraControl, EngineBehaviour);

  static glm::vec3 CalculatePositionOnSphere(const glm::vec3& pivotPosition,
                                             const Maths::Normal& lookAtDirection,
                                             float sphereRadius) {
    return pivotPosition - lookAtDirection * sphereRadius;
  }

  void MarkAsMain();
  void MarkAsAnimatable();

  void SetHDREnabled(bool enabled) { mainCamera_->allowsHighDynamicRange = enabled; }
  void SetMSAAEnabled(bool enabled) { mainCamera_->allowsMultisampling = enabled; }
  void SetOcclusionCullingEnabled(bool enabled) { mainCamera_->usesOcclusionCulling = enabled; }
  engine::DepthTextureMode GetDepthTextureMode() const { return mainCamera_->depthTextureMode; }
  void SetDepthTextureMode(engine::DepthTextureMode mode) { mainCamera_->depthTextureMode = mode; }

  void UpdateCamera(const glm::vec3& pivotPosition, const Maths::Normal& lookAtDirection,
                    float sphereRadius) override;
  void UpdateCamera(const glm::vec3& pivotPosition, const Maths::Normal& lookAtDirection,
                    float sphereRadius, Maths::Angle fieldOfview) override;
  void UpdateCamera(const glm::vec3& position, const glm::quat& rotation) override;
  void UpdateCamera(const glm::vec3& position, const glm::quat& rotation,
                    Maths::Angle fieldOfView) override;

  const engine::Ref<engine::Camera>& GetCameraComponent() const override { return mainCamera_; }
  glm::vec3 GetCameraPosition() const override { return GetTransform()->GetPosition(); }
  glm::quat GetCameraRotation() const override { return GetTransform()->GetRotation(); }
  Maths::Angle GetCameraFieldOfView() const override {
    return Maths::Angle::FromDegrees(mainCamera_->fieldOfView);
  }
  void CopyFromCamera(const engine::Camera& otherCamera) override;
  glm::vec3 WorldToViewportPoint(const glm::vec3& worldPoint) const override {
    return mainCamera_->WorldToViewport(worldPoint);
  }
  glm::vec3 ViewportToWorldPoint(const glm::vec3& viewportPoint) const override {
    return mainCamera_->ViewportToWorld(viewportPoint);
  }
  glm::vec3 WorldSpaceToLocalSpace(const glm::vec3& worldSpace) const override {
    return mainCamera_->GetTransform()->ToLocal(worldSpace);
  }
  glm::vec3 LocalSpaceToWorldSpace(const glm::vec3& localSpace) const override {
    return mainCamera_->GetTransform()->ToWorld(localSpace);
  }
  glm::vec3 WorldSpaceToScreenSpace(const glm::vec3& worldSpace) const override {
    return mainCamera_->WorldToScreen(worldSpace);
  }
  glm::vec3 ScreenSpaceToWorldSpace(const glm::vec3& screenSpace) const override {
    return mainCamera_->ScreenToWorld(screenSpace);
  }
  Maths::Normal WorldSpaceToLocalSpace(const Maths::Normal& worldSpace) const override;
  Maths::Normal LocalSpaceToWorldSpace(const Maths::Normal& localSpace) const override;
  engine::Ray ScreenPointToRay(const glm::vec2& screenSpace) const override {
    return mainCamera_->ScreenPointToRay(screenSpace);
  }

  // These functions throw NullReferenceError if the camera has no animator. MarkAsAnimatable adds
  // one.
  void SetRuntimeAnimatorController(
      const engine::Ref<engine::AnimatorController>& controller) override {
    animator_->SetController(controller);
  }
  void SetAnimationTrigger(int id) override { animator_->SetTrigger(id); }
  void SetAnimationValue(int id, bool value) override { animator_->SetBool(id, value); }
  void SetAnimationValue(int id, float value) override { animator_->SetFloat(id, value); }
  void SetAnimationValue(int id, int value) override { animator_->SetInteger(id, value); }

  void OnCreated() override;

 private:
  engine::Ref<engine::Camera> mainCamera_;
  // On the camera's object. May be empty.
  engine::Ref<engine::Animator> animator_;
};

}  // namespace CameraManagement

}  // namespace Brumbold
