#pragma once

#include <cstdint>
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
#include <optional>

#include "engine/maths/rotation.h"
#include "engine/scene/component.h"

namespace engine {

// Where a scene object is. Every scene object has one, its first component. The world is
// left-handed with Y up. Elements of the user interface have a RectTransform in its place.
class Transform : public Component {
 public:
  static void Describe(TypeBuilder<Transform>& type);

  const glm::vec3& GetLocalPosition() const { return localPosition_; }
  virtual void SetLocalPosition(const glm::vec3& position);
  const glm::quat& GetLocalRotation() const { return localRotation_; }
  void SetLocalRotation(const glm::quat& rotation);
  // In degrees, as RotationFromEuler takes them. One rotation has many such angles: those by which
  // it was set are kept, so that one of them can be changed without turning the others.
  glm::vec3 GetLocalAngles() const;
  void SetLocalAngles(const glm::vec3& degrees) {
    SetLocalRotation(RotationFromEuler(degrees), degrees);
  }
  // For a rotation whose angles are known already.
  void SetLocalRotation(const glm::quat& rotation, const glm::vec3& degrees);
  const glm::vec3& GetLocalScale() const { return localScale_; }
  void SetLocalScale(const glm::vec3& scale);

  glm::vec3 GetPosition() const { return glm::vec3(GetLocalToWorld()[3]); }
  void SetPosition(const glm::vec3& position);
  glm::quat GetRotation() const;
  void SetRotation(const glm::quat& rotation);
  // Exact only where no turned parent is scaled unevenly.
  glm::vec3 GetScale() const;

  enum class Axes { World, Own };
  void Translate(const glm::vec3& way, Axes axes);
  // About an axis of its own through its own place.
  void Rotate(const glm::vec3& ownAxis, float degrees);
  // Turns with its place about an axis of the world through the point.
  void RotateAround(const glm::vec3& point, const glm::vec3& axis, float degrees);
  // Upright. A direction without a length changes nothing.
  void SetForward(const glm::vec3& direction);
  void LookAt(const glm::vec3& point) { SetForward(point - GetPosition()); }

  glm::vec3 GetForward() const { return GetRotation() * glm::vec3(0, 0, 1); }
  glm::vec3 GetRight() const { return GetRotation() * glm::vec3(1, 0, 0); }
  glm::vec3 GetUp() const { return GetRotation() * glm::vec3(0, 1, 0); }

  const glm::mat4& GetLocalToWorld() const;
  // Another number whenever the matrix has been another one meanwhile.
  std::uint32_t GetVersion() const {
    GetLocalToWorld();
    return version_;
  }
  glm::vec3 ToWorld(const glm::vec3& localPoint) const;
  // 0 along an axis that a scale of 0 squeezes to nothing.
  glm::vec3 ToLocal(const glm::vec3& worldPoint) const;

  Ref<Transform> GetParent() const;

 protected:
  // For transforms whose place depends on the parent: called when the parent is another one or has
  // changed its shape.
  virtual void Arrange() {}
  void ArrangeChildren() const;

  const Transform* FindParent() const;

 private:
  friend class SceneObject;

  // The world matrix of this transform and of all below it must be computed anew.
  void Invalidate() const;

  glm::vec3 localPosition_{0};
  glm::quat localRotation_{1, 0, 0, 0};
  glm::vec3 localScale_{1};
  std::optional<glm::vec3> localAngles_{glm::vec3(0)};
  mutable glm::mat4 localToWorld_{1};
  mutable bool current_ = false;
  mutable std::uint32_t version_ = 0;
};

}  // namespace engine
