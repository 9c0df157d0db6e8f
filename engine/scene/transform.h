#pragma once

#include <cstdint>
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
#include <optional>

#include "engine/maths/rotation.h"
#include "engine/scene/component.h"

namespace engine {

// The position, rotation and scale of a scene object. It is always the object's first component.
// Elements of the user interface have a RectTransform instead. The world is left-handed with Y up.
class Transform : public Component {
 public:
  static void Describe(TypeBuilder<Transform>& type);

  const glm::vec3& GetLocalPosition() const { return localPosition_; }
  virtual void SetLocalPosition(const glm::vec3& position);
  const glm::quat& GetLocalRotation() const { return localRotation_; }
  void SetLocalRotation(const glm::quat& rotation);
  // Returns Euler angles in degrees, as for RotationFromEuler. Different angles can mean the same
  // rotation, so the angles that were set are kept. Code can then change one angle without
  // affecting the others.
  glm::vec3 GetLocalAngles() const;
  void SetLocalAngles(const glm::vec3& degrees) {
    SetLocalRotation(RotationFromEuler(degrees), degrees);
  }
  // Sets the rotation, and also the Euler angles that GetLocalAngles returns. Both must describe
  // the same rotation.
  void SetLocalRotation(const glm::quat& rotation, const glm::vec3& degrees);
  const glm::vec3& GetLocalScale() const { return localScale_; }
  void SetLocalScale(const glm::vec3& scale);

  glm::vec3 GetPosition() const { return glm::vec3(GetLocalToWorld()[3]); }
  void SetPosition(const glm::vec3& position);
  glm::quat GetRotation() const;
  void SetRotation(const glm::quat& rotation);
  // Only approximate if the object is rotated and an ancestor has a non-uniform scale.
  glm::vec3 GetScale() const;

  enum class Axes { World, Own };
  void Translate(const glm::vec3& way, Axes axes);
  // Rotates the object about one of its own axes, through its own position.
  void Rotate(const glm::vec3& ownAxis, float degrees);
  // Moves and rotates the object about an axis of the world that goes through the point.
  void RotateAround(const glm::vec3& point, const glm::vec3& axis, float degrees);
  // Turns the object to face this direction, and keeps it upright. Does nothing if the direction is
  // zero.
  void SetForward(const glm::vec3& direction);
  void LookAt(const glm::vec3& point) { SetForward(point - GetPosition()); }

  glm::vec3 GetForward() const { return GetRotation() * glm::vec3(0, 0, 1); }
  glm::vec3 GetRight() const { return GetRotation() * glm::vec3(1, 0, 0); }
  glm::vec3 GetUp() const { return GetRotation() * glm::vec3(0, 1, 0); }

  const glm::mat4& GetLocalToWorld() const;
  // Returns a number that changes whenever the world matrix has changed.
  std::uint32_t GetVersion() const {
    GetLocalToWorld();
    return version_;
  }
  glm::vec3 ToWorld(const glm::vec3& localPoint) const;
  // Returns 0 for an axis whose scale is 0.
  glm::vec3 ToLocal(const glm::vec3& worldPoint) const;

  Ref<Transform> GetParent() const;

 protected:
  // Override this if the position depends on the parent. Called when the object has a new parent,
  // or when the parent's rectangle has changed.
  virtual void Arrange() {}
  void ArrangeChildren() const;

  const Transform* FindParent() const;

 private:
  friend class SceneObject;

  // Marks the world matrices of this transform and its descendants as outdated.
  void Invalidate() const;

  glm::vec3 localPosition_{0};
  glm::quat localRotation_{1, 0, 0, 0};
  glm::vec3 localScale_{1};
  std::optional<glm::vec3> localAngles_{glm::vec3(0)};
  mutable glm::mat4 localToWorld_{1};
  mutable bool isUpToDate_ = false;
  mutable std::uint32_t version_ = 0;
};

}  // namespace engine
