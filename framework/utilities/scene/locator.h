#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "engine/type/type.h"
#include "framework/utilities/maths/normal.h"

namespace Brumbold::Hierarchy {

// A position, rotation and scale in the world.
class ILocator {
 public:
  virtual ~ILocator() = default;

  virtual glm::vec3 GetPosition() const = 0;
  virtual glm::quat GetRotation() const = 0;
  virtual glm::vec3 GetScale() const = 0;
  virtual Maths::Normal GetForward() const = 0;
};

class IMutableLocator : public ILocator {
 public:
  virtual void SetPosition(const glm::vec3& position) = 0;
  virtual void SetRotation(const glm::quat& rotation) = 0;
  virtual void SetScale(const glm::vec3& scale) = 0;
};

// A locator that can have components and child objects.
class IComponentLocator : public IMutableLocator {
 public:
  virtual engine::Ref<engine::SceneObject> InstantiateChild(
      const engine::Ref<engine::SceneObject>& sceneObjectTemplate) = 0;
  virtual engine::Ref<engine::SceneObject> InstantiateChild(
      const engine::Ref<engine::SceneObject>& sceneObjectTemplate, const glm::vec3& position,
      const glm::quat& rotation) = 0;

  // Returns the object's component of this type. Adds the component if the object has none.
  template <typename TComponent>
  engine::Ref<TComponent> AcquireComponent() {
    return AcquireComponent(engine::TypeOf<TComponent>()).template As<TComponent>();
  }
  virtual engine::Ref<engine::Component> AcquireComponent(const engine::Type& type) = 0;

  virtual void LinkChild(const engine::Ref<engine::Transform>& childTransform) = 0;
};

// A locator that stores its own values instead of belonging to a scene object.
class DummyLocator final : public IMutableLocator {
 public:
  explicit DummyLocator(const glm::vec3& position, const glm::quat& rotation = {1, 0, 0, 0},
                        const glm::vec3& scale = glm::vec3(1))
      : position_(position), rotation_(rotation), scale_(scale) {}

  glm::vec3 GetPosition() const override { return position_; }
  glm::quat GetRotation() const override { return rotation_; }
  glm::vec3 GetScale() const override { return scale_; }
  Maths::Normal GetForward() const override {
    return Maths::QuaternionExtensions::GetForward(rotation_);
  }

  void SetPosition(const glm::vec3& position) override { position_ = position; }
  void SetRotation(const glm::quat& rotation) override { rotation_ = rotation; }
  void SetScale(const glm::vec3& scale) override { scale_ = scale; }

 private:
  glm::vec3 position_;
  glm::quat rotation_;
  glm::vec3 scale_;
};

}  // namespace Brumbold::Hierarchy
