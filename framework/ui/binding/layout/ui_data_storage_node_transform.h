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

  // Called by UiBaseTransformPopulator in every frame. Objects without an identifier are not
  // registered.
  void RegisterInstance(const std::string& instanceIdentifier, bool enabled,
                        const glm::vec3& screenPosition, const engine::Rectangle& rectangle,
                        float screenRotation);
  void UnregisterInstance(const std::string& instanceIdentifier);
  using RegisterInstanceEvent =
      engine::Event<const std::string&, const engine::Ref<UiDataStorageNodeTransform>&>;
  RegisterInstanceEvent& OnRegisterInstance() { return registerInstanceEvent_; }

  int GetInstanceCount() const { return static_cast<int>(instanceMap_.GetCount()); }
  // Throws an InvalidOperationError if no object is registered.
  const Instance& GetFirstInstance() const;
  const glm::vec3& GetFirstInstancePosition() const { return GetFirstInstance().position; }
  const engine::Rectangle& GetFirstInstanceRectangle() const {
    return GetFirstInstance().rectangle;
  }
  bool IsFirstInstanceEnabled() const { return GetFirstInstance().enabled; }
  float GetFirstInstanceRotation() const { return GetFirstInstance().rotation; }
  // Throws a KeyNotFoundError for an unknown identifier.
  const Instance& GetInstance(const std::string& instanceIdentifier) const;
  const glm::vec3& GetInstancePosition(const std::string& instanceIdentifier) const {
    return GetInstance(instanceIdentifier).position;
  }
  const engine::Rectangle& GetInstanceRectangle(const std::string& instanceIdentifier) const {
    return GetInstance(instanceIdentifier).rectangle;
  }
  // Sets `instanceIdentifier` to that of the first enabled object. Returns false if there is none.
  bool TryGetEnabledInstance(std::string& instanceIdentifier) const;
  bool HasEnabledInstance() const;

  // Makes this node follow the position or the rectangle of an object that belongs to the data node
  // `follow`. If `follow` has several objects, `id` selects one of them. Without an `id`, the first
  // object is followed.
  void FollowOtherElement(const engine::Ref<UiDataStorageNodeTransform>& follow, FollowMode mode,
                          const glm::vec3& screenOffset, const std::string& id = {});
  void UnfollowOtherElement();
  bool IsInFollowMode() const { return followSubscription_.IsActive(); }
  void UpdateFollowOtherElement(const std::string& id,
                                const engine::Ref<UiDataStorageNodeTransform>& transform);

  void OnShutdown() override;

  RectangleValue screenRectangle;
  Vector3Value screenPosition;
  FloatValue rotation;
  // Blends between an object's original position (0) and screenPosition (1). Also blends the
  // rotation.
  float screenPositionWeight = 1;

  // If set, objects get smaller with their distance from this camera.
  engine::Ref<engine::Camera> scaleCamera;
  // scaleCamera converts this offset in screen pixels to a length in the world, at the distance of
  // the object. The object's scale is scaleMultiplier divided by this length.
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
  engine::Subscription followSubscription_;
};
ENGINE_ENUMERATION(UiDataStorageNodeTransform::FollowMode, Rectangle, Position);

}  // namespace Brumbold::Ui
