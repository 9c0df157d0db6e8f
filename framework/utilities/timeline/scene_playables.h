#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/timeline/timeline.h"
#include "engine/type/enumeration.h"
#include "framework/kernel/notification.h"

namespace Brumbold {

// Destroys objects when the clip starts. Assets that only these objects used stay loaded, because
// the engine does not track who uses an asset.
class DestroyObjectsPlayableAsset final : public engine::PlayableAsset {
 public:
  static void Describe(engine::TypeBuilder<DestroyObjectsPlayableAsset>& type);

  struct ObjectRef {
    static void Describe(engine::TypeBuilder<ObjectRef>& type);

    std::string objectReference;
  };

  std::unique_ptr<engine::PlayableBehaviour> CreatePlayable(
      const engine::TimelineDirector& director) override;

 private:
  std::vector<ObjectRef> objectsToDestroy_;
};

// A timeline has started. `timelineId` is the name of the scene object that plays it.
class NotificationTimelineStart final : public NotificationManagement::INotification {
 public:
  explicit NotificationTimelineStart(std::string timelineId) : timelineId(std::move(timelineId)) {}

  const std::string timelineId;
};

class NotificationTimelineEnd final : public NotificationManagement::INotification {
 public:
  explicit NotificationTimelineEnd(std::string timelineId) : timelineId(std::move(timelineId)) {}

  const std::string timelineId;
};

// Triggers a notification when the clip starts. To report that a timeline has ended, place such a
// clip at its end, and set `notification_` to TimelineEnd.
class NotificationTriggerPlayableAsset final : public engine::PlayableAsset {
 public:
  static void Describe(engine::TypeBuilder<NotificationTriggerPlayableAsset>& type);

  enum class NotificationType { TimelineStart = 0, TimelineEnd = 1 };

  std::unique_ptr<engine::PlayableBehaviour> CreatePlayable(
      const engine::TimelineDirector& director) override;

 private:
  std::string initialiser_;
  NotificationType notification_ = NotificationType::TimelineStart;
};
ENGINE_ENUMERATION(NotificationTriggerPlayableAsset::NotificationType, TimelineStart, TimelineEnd);

}  // namespace Brumbold
