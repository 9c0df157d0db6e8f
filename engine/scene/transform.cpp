/*
 * Stores position, rotation and scale relative to the parent and derives the world values from
 * them. Local setters end in Invalidate; world setters first convert into the parent's space and
 * then go through the local ones. GetLocalToWorld rebuilds an outdated matrix on demand and brings
 * the ancestors up to date first. The caching rests on this rule: a transform is up to date only
 * if its ancestors are, which lets Invalidate stop early.
 */
#include "engine/scene/transform.h"

#include "engine/scene/scene_object.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

// A rotation in a data file: either three Euler angles in degrees, or a quaternion in the order x,
// y, z, w. The game itself always writes a quaternion.
struct AuthoredRotation {
  glm::quat value = noRotation;
  std::optional<glm::vec3> angles;
  bool operator==(const AuthoredRotation&) const = default;
};

}  // namespace

template <>
struct ValueTraits<AuthoredRotation> {
  static std::string GetName() { return "rotation"; }
  static Json Write(const AuthoredRotation& rotation, JsonContext& context) {
    return WriteValue(rotation.value, context);
  }
  static void Read(AuthoredRotation& rotation, const Json& json, JsonContext& context) {
    // [0, 90, 0] is read as angles; anything else, such as four numbers, goes to the reader for
    // quaternions.
    const bool hasEulerAngles = json.is_array() && json.size() == 3;
    if (hasEulerAngles) {
      rotation.angles = ReadValue<glm::vec3>(json, context);
      rotation.value = RotationFromEuler(*rotation.angles);
    } else {
      // Angles left from before would no longer fit the new value.
      rotation.angles.reset();
      ReadValue(rotation.value, json, context);
    }
  }
};

void Transform::Describe(TypeBuilder<Transform>& type) {
  type.Base<Component>();
  type.Member("position", &Transform::localPosition_);
  // Also copy the Euler angles, because a quaternion fits several of them. Animations that change a
  // single angle need the original ones.
  type.Property(
      "rotation",
      [](const Transform& transform) {
        return AuthoredRotation{transform.localRotation_, transform.localAngles_};
      },
      [](Transform& transform, const AuthoredRotation& rotation) {
        transform.SetLocalRotation(rotation.value);
        // Must follow SetLocalRotation, which clears the angles.
        transform.localAngles_ = rotation.angles;
      });
  type.Member("scale", &Transform::localScale_);
}

void Transform::SetLocalPosition(const glm::vec3& position) {
  localPosition_ = position;
  Invalidate();
}

void Transform::SetLocalRotation(const glm::quat& rotation) {
  localRotation_ = rotation;
  localAngles_.reset();
  Invalidate();
}

void Transform::SetLocalRotation(const glm::quat& rotation, const glm::vec3& degrees) {
  SetLocalRotation(rotation);
  localAngles_ = degrees;
}

// An angle that was set to 450 is returned as 450, although 90 gives the same rotation. Without
// stored angles, the result is just one set that fits the quaternion.
glm::vec3 Transform::GetLocalAngles() const {
  return localAngles_ ? *localAngles_ : EulerFromRotation(localRotation_);
}

void Transform::SetLocalScale(const glm::vec3& scale) {
  localScale_ = scale;
  Invalidate();
}

// With the parent at (10, 0, 0), unrotated and with scale 2, the world position (14, 0, 0) is
// stored as (2, 0, 0).
void Transform::SetPosition(const glm::vec3& position) {
  const Transform* parent = FindParent();
  SetLocalPosition(parent != nullptr ? parent->ToLocal(position) : position);
}

// Multiplies the quaternions up to the root instead of reading the world matrix, whose axes also
// contain the scale.
glm::quat Transform::GetRotation() const {
  const Transform* parent = FindParent();
  return parent != nullptr ? parent->GetRotation() * localRotation_ : localRotation_;
}

void Transform::SetRotation(const glm::quat& rotation) {
  const Transform* parent = FindParent();
  // Takes the parent's turn out of the wanted one: 90 degrees about Y under a parent turned by 30
  // gives 60.
  SetLocalRotation(parent != nullptr ? glm::inverse(parent->GetRotation()) * rotation : rotation);
}

void Transform::Translate(const glm::vec3& way, Axes axes) {
  const glm::vec3 worldWay = axes == Axes::Own ? GetRotation() * way : way;
  SetPosition(GetPosition() + worldWay);
}

void Transform::Rotate(const glm::vec3& ownAxis, float degrees) {
  // The turn stands on the right, so it uses the object's own axes. Normalizing keeps rounding
  // errors from adding up over many calls.
  SetLocalRotation(glm::normalize(localRotation_ * AngleAxis(degrees, ownAxis)));
}

void Transform::RotateAround(const glm::vec3& point, const glm::vec3& axis, float degrees) {
  const glm::quat turn = AngleAxis(degrees, axis);
  SetPosition(point + turn * (GetPosition() - point));
  SetRotation(glm::normalize(turn * GetRotation()));
}

void Transform::SetForward(const glm::vec3& direction) {
  if (direction != glm::vec3(0)) {
    SetRotation(LookRotation(direction));
  }
}

// Ignores rotations in between: a parent scale of (2, 1, 1) above an unscaled child turned by 90
// degrees about Z gives (2, 1, 1), although the child is stretched along its own Y.
glm::vec3 Transform::GetScale() const {
  const Transform* parent = FindParent();
  return parent != nullptr ? parent->GetScale() * localScale_ : localScale_;
}

const glm::mat4& Transform::GetLocalToWorld() const {
  if (isUpToDate_) {
    return localToWorld_;
  }
  // The columns of a transformation matrix are the three axes and the position.
  const glm::mat3 axes = glm::mat3_cast(localRotation_);
  const glm::mat4 localToParent(
      glm::vec4(axes[0] * localScale_.x, 0), glm::vec4(axes[1] * localScale_.y, 0),
      glm::vec4(axes[2] * localScale_.z, 0), glm::vec4(localPosition_, 1));
  const Transform* parent = FindParent();
  localToWorld_ = parent != nullptr ? parent->GetLocalToWorld() * localToParent : localToParent;
  isUpToDate_ = true;
  // Counts rebuilds, not setter calls: several changes between two reads raise it by one.
  ++version_;
  return localToWorld_;
}

glm::vec3 Transform::ToWorld(const glm::vec3& localPoint) const {
  return glm::vec3(GetLocalToWorld() * glm::vec4(localPoint, 1));
}

glm::vec3 Transform::ToLocal(const glm::vec3& worldPoint) const {
  const glm::mat4& localToWorld = GetLocalToWorld();
  // The determinant is the product of all scales up to the root, so a single 0 makes it 0.
  const bool hasInverse = glm::determinant(glm::mat3(localToWorld)) != 0;
  if (hasInverse) {
    return glm::vec3(glm::inverse(localToWorld) * glm::vec4(worldPoint, 1));
  }
  // This transform or an ancestor has a scale of 0, which can't be inverted. Undo the position,
  // rotation and scale of each transform separately instead.
  const Transform* parent = FindParent();
  const glm::vec3 pointInParent = parent != nullptr ? parent->ToLocal(worldPoint) : worldPoint;
  glm::vec3 local = glm::inverse(localRotation_) * (pointInParent - localPosition_);
  for (int axis = 0; axis < 3; ++axis) {
    // With scale (2, 0, 1), the offset (4, 5, 6) becomes (2, 0, 6).
    local[axis] = localScale_[axis] != 0 ? local[axis] / localScale_[axis] : 0;
  }
  return local;
}

Ref<Transform> Transform::GetParent() const {
  return Ref<Transform>(const_cast<Transform*>(FindParent()));
}

void Transform::ArrangeChildren() const {
  // Reaches only the direct children; deeper ones follow if an override of Arrange calls
  // ArrangeChildren again.
  for (const SceneObject* child : GetSceneObject()->children_) {
    child->transform_->Arrange();
  }
}

const Transform* Transform::FindParent() const {
  const SceneObject* parent = GetSceneObject()->parent_;
  return parent != nullptr ? &*parent->transform_ : nullptr;
}

// Only sets marks, so moving a parent many times between two reads costs a single rebuild of each
// matrix that is read.
void Transform::Invalidate() const {
  // If this transform's world matrix is already outdated, those of all descendants are outdated,
  // too.
  if (!isUpToDate_) {
    return;
  }
  isUpToDate_ = false;
  for (const SceneObject* child : GetSceneObject()->children_) {
    child->transform_->Invalidate();
  }
}

}  // namespace engine
