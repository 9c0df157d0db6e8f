#pragma once

#include <string>

#include "engine/type/enumeration.h"
#include "engine/world/camera.h"
#include "framework/persistence/values/insertion_ordered_map.h"
#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// A position on the screen to which objects are moved, and the current positions of these objects.
//
// Positions are in pixels from the lower left corner, where z is the distance from the camera.
// Rotations are in degrees about the z axis.
class UiDataStorageNodeTransform final : public UiDataStorageNode {
 public:
  enum class FollowMode { Rectangle = 0, Position = 1 };

  struct Instance {
    bool enabled = false;
    glm::vec3 position{0};
    engine::Rectangle rectangle;
    float rotation = 0;
  };

  static void Describe(engine::TypeBuilder<UiDataStorageNodeTransform>& type);

  // Called by the populators in every frame. Objects without an identifier are not registered.
  void RegisterInstance(const std::string& instanceIdentifier, bool enabled,
                        const glm::vec3& screenPosition, const engine::Rectangle& rectangle,
                        float screenRotation);
  void UnregisterInstance(const std::string& instanceIdentifier);
  using RegisterInstanceEvent =
      engine::Event<const std::string&, const engine::Ref<UiDataStorageNodeTransform>&>;
  RegisterInstanceEvent& OnRegisterInstance() { return registerInstanceEvent_; }

  int GetInstanceCount() const { return static_cast<int>(instanceMap_.GetCount()); }
  // Throws an invalid-operation error if there is none.
  const Instance& GetFirstInstance() const;
  const glm::vec3& GetFirstInstancePosition() const { return GetFirstInstance().position; }
  const engine::Rectangle& GetFirstInstanceRectangle() const {
    return GetFirstInstance().rectangle;
  }
  bool IsFirstInstanceEnabled() const { return GetFirstInstance().enabled; }
  float GetFirstInstanceRotation() const { return GetFirstInstance().rotation; }
  // Throws a key-not-found error for an unknown identifier.
  const Instance& GetInstance(const std::string& instanceIdentifier) const;
  const glm::vec3& GetInstancePosition(const std::string& instanceIdentifier) const {
    return GetInstance(instanceIdentifier).position;
  }
  const engine::Rectangle& GetInstanceRectangle(const std::string& instanceIdentifier) const {
    return GetInstance(instanceIdentifier).rectangle;
  }
  bool TryGetEnabledInstance(std::string& instanceIdentifier) const;
  bool HasEnabledInstance() const;

  // Copies the position or rectangle of an object of another node whenever that object is
  // registered. Without an identifier, copies that of the node's first object. The z of the offset
  // is only used for positions.
  void FollowOtherElement(const engine::Ref<UiDataStorageNodeTransform>& follow, FollowMode mode,
                          const glm::vec3& screenOffset, const std::string& id = {});
  void UnfollowOtherElement();
  bool IsInFollowMode() const { return followUpdate_.IsActive(); }
  void UpdateFollowOtherElement(const std::string& id,
                                const engine::Ref<UiDataStorageNodeTransform>& transform);

  void OnShutdown() override;

  RectangleValue screenRectangle;
  Vector3Value screenPosition;
  FloatValue rotation;
  // At 0, objects stay where they were authored. At 1, they are at the place in the slots.
  float screenPositionWeight = 1;

  // With a camera, objects get smaller with their distance from it: their scale is scaleMultiplier
  // divided by the length that scaleOffset, in pixels, has in the world at their position.
  engine::Ref<engine::Camera> scaleCamera;
  glm::vec3 scaleOffset{0};
  float scaleMultiplier = 0;

 private:
  InsertionOrderedMap<Instance> instanceMap_;
  engine::EventSource<const std::string&, const engine::Ref<UiDataStorageNodeTransform>&>
      registerInstanceEvent_;
  engine::Ref<UiDataStorageNodeTransform> followTransform_;
  FollowMode followMode_ = FollowMode::Rectangle;
  glm::vec3 followScreenOffset_{0};
  std::string followId_;
  engine::Subscription followUpdate_;
};
ENGINE_ENUMERATION(UiDataStorageNodeTransform::FollowMode, Rectangle, Position);

}  // namespace Brumbold::Ui
