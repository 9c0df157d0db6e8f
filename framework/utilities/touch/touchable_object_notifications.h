#pragma once

#include <memory>
#include <string>
#include <type_traits>
#include <typeindex>

#include "engine/type/type.h"
#include "framework/kernel/engine_behaviour.h"
#include "framework/kernel/notification.h"

namespace Brumbold {

enum class TouchableObjectInteraction { TouchDown, Touched };

// Makes notifications whose class belongs to a behaviour's class that is only known at run time.
// The result is empty when the program names no such notification class, and so cannot listen for
// it.
namespace TouchableObjectNotificationHelper {

using Behaviour = engine::Ref<EngineBehaviour>;
using Notification = std::unique_ptr<NotificationManagement::INotification>;
using Factory = Notification (*)(const Behaviour& linkedBehaviour);

// For the behaviour's own class.
Notification CreateNotification(TouchableObjectInteraction interaction, const Behaviour& behaviour);
// For the class above it that has this short name, or for the next one when the name is empty. An
// argument error when there is none.
Notification CreateNotificationFromParentName(TouchableObjectInteraction interaction,
                                              const Behaviour& behaviour,
                                              const std::string& parentClassName);
Notification CreateNotificationFromType(TouchableObjectInteraction interaction,
                                        const engine::Type& type, const Behaviour& linkedBehaviour);

bool AddFactory(TouchableObjectInteraction interaction, std::type_index behaviourClass,
                Factory factory);

}  // namespace TouchableObjectNotificationHelper

template <typename LinkedBehaviour>
class NotificationTouchableObjectInteraction : public NotificationManagement::BaseNotification {
 public:
  const engine::Ref<EngineBehaviour> touchLinkedBehaviour;

 protected:
  explicit NotificationTouchableObjectInteraction(
      const engine::Ref<EngineBehaviour>& linkedBehaviour)
      : touchLinkedBehaviour(linkedBehaviour) {}

  // Whoever names the derived class, be it only to listen, thereby registers its factory before the
  // program starts.
  template <typename Derived, TouchableObjectInteraction interaction>
  struct Registration {
    static inline const bool done = TouchableObjectNotificationHelper::AddFactory(
        interaction, typeid(LinkedBehaviour),
        [](const engine::Ref<EngineBehaviour>& linkedBehaviour)
            -> TouchableObjectNotificationHelper::Notification {
          return std::make_unique<Derived>(linkedBehaviour);
        });
    using Used = std::integral_constant<const bool*, &done>;
  };
};

// A finger went down on a touchable object of the behaviour.
template <typename LinkedBehaviour>
class NotificationTouchDownOnTouchableObject final
    : public NotificationTouchableObjectInteraction<LinkedBehaviour> {
  using Base = NotificationTouchableObjectInteraction<LinkedBehaviour>;
  using Registered =
      typename Base::template Registration<NotificationTouchDownOnTouchableObject,
                                           TouchableObjectInteraction::TouchDown>::Used;

 public:
  explicit NotificationTouchDownOnTouchableObject(
      const engine::Ref<EngineBehaviour>& linkedBehaviour)
      : Base(linkedBehaviour) {}
};

// The object was touched as it asks for, and the behaviour has no method for that.
template <typename LinkedBehaviour>
class NotificationTouchableObjectTouched final
    : public NotificationTouchableObjectInteraction<LinkedBehaviour> {
  using Base = NotificationTouchableObjectInteraction<LinkedBehaviour>;
  using Registered =
      typename Base::template Registration<NotificationTouchableObjectTouched,
                                           TouchableObjectInteraction::Touched>::Used;

 public:
  explicit NotificationTouchableObjectTouched(const engine::Ref<EngineBehaviour>& linkedBehaviour)
      : Base(linkedBehaviour) {}
};

}  // namespace Brumbold
