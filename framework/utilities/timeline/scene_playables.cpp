/*
 * Runs one-time actions at the start of a clip: destroying scene objects, or sending a
 * notification about the timeline. Each asset does its lookups when the playable is created, so
 * the playable holds everything it needs before its clip starts. The playables override only
 * OnClipStart, so later frames and the end of the clip have no effect here. They are local to this
 * source, and other code gets them only as engine::PlayableBehaviour.
 */
#include "framework/utilities/timeline/scene_playables.h"

#include "engine/timeline/timeline_director.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/hierarchy_helper.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/notification_manager.h"

namespace Brumbold {

using NotificationManagement::INotification;

namespace {

// Holds the objects from its creation until the clip starts, and destroys them in the order of the
// asset's list.
class DestroyObjectsPlayable final : public engine::PlayableBehaviour {
 public:
  explicit DestroyObjectsPlayable(std::vector<engine::Ref<engine::SceneObject>> objectsToDestroy)
      : objectsToDestroy_(std::move(objectsToDestroy)) {}

  void OnClipStart(const Moment& /*moment*/) override {
    for (const engine::Ref<engine::SceneObject>& object : objectsToDestroy_) {
      Hierarchy::HierarchyHelper::Destroy(object);
    }
    // If the same playable starts again, for example after a jump back, there is nothing left to
    // destroy.
    objectsToDestroy_.clear();
  }

 private:
  std::vector<engine::Ref<engine::SceneObject>> objectsToDestroy_;
};

// Owns its notification and keeps it after triggering, so each further start of the clip sends the
// same object again.
class NotificationTriggerPlayable final : public engine::PlayableBehaviour {
 public:
  NotificationTriggerPlayable(engine::Ref<Hierarchy::Initialiser> initialiser,
                              std::unique_ptr<INotification> notification)
      : initialiser_(initialiser), notification_(std::move(notification)) {}

  void OnClipStart(const Moment& /*moment*/) override {
    // Without an initialiser there is no way to reach a notification manager, so the clip does
    // nothing.
    if (initialiser_) {
      // Passes a reference, so the notification still belongs to this playable afterwards.
      initialiser_->GetNotificationManager()->Trigger(*notification_);
    }
  }

 private:
  engine::Ref<Hierarchy::Initialiser> initialiser_;
  // Never null, because CreatePlayable makes a notification in both of its branches.
  std::unique_ptr<INotification> notification_;
};

}  // namespace

void DestroyObjectsPlayableAsset::Describe(engine::TypeBuilder<DestroyObjectsPlayableAsset>& type) {
  type.Base<engine::PlayableAsset>();
  ENGINE_MEMBERS(DestroyObjectsPlayableAsset, objectsToDestroy_);
}
ENGINE_REGISTER_TYPE(DestroyObjectsPlayableAsset);

void DestroyObjectsPlayableAsset::ObjectRef::Describe(engine::TypeBuilder<ObjectRef>& type) {
  ENGINE_MEMBERS(ObjectRef, objectReference);
}

std::unique_ptr<engine::PlayableBehaviour> DestroyObjectsPlayableAsset::CreatePlayable(
    const engine::TimelineDirector& director) {
  // The names are resolved here and not when the clip starts. The clip thus destroys the objects
  // that the director found when the playable was created.
  std::vector<engine::Ref<engine::SceneObject>> objects;
  for (const ObjectRef& object : objectsToDestroy_) {
    objects.push_back(director.FindReference(object.objectReference));
  }
  return std::make_unique<DestroyObjectsPlayable>(std::move(objects));
}

void NotificationTriggerPlayableAsset::Describe(
    engine::TypeBuilder<NotificationTriggerPlayableAsset>& type) {
  type.Base<engine::PlayableAsset>();
  ENGINE_MEMBERS(NotificationTriggerPlayableAsset, initialiser_, notification_);
}
ENGINE_REGISTER_TYPE(NotificationTriggerPlayableAsset);

std::unique_ptr<engine::PlayableBehaviour> NotificationTriggerPlayableAsset::CreatePlayable(
    const engine::TimelineDirector& director) {
  // The type and the director's name are fixed here. A later change of `notification_` only
  // affects playables that are created afterwards.
  std::unique_ptr<INotification> notification;
  if (notification_ == NotificationType::TimelineStart) {
    // The director's name becomes the `timelineId`, by which receivers can tell timelines apart.
    notification = std::make_unique<NotificationTimelineStart>(director.GetName());
  } else {
    notification = std::make_unique<NotificationTimelineEnd>(director.GetName());
  }
  return std::make_unique<NotificationTriggerPlayable>(
      director.FindReference<Hierarchy::Initialiser>(initialiser_), std::move(notification));
}

}  // namespace Brumbold
