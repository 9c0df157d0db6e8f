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

// Creates the notifications below for behaviours whose class is only known at run time. The
// functions return nullptr if the program never uses the notification for this class, because
// nothing can be listening for it then.
namespace TouchableObjectNotificationHelper {

using Behaviour = engine::Ref<EngineBehaviour>;
using Notification = std::unique_ptr<NotificationManagement::INotification>;
using Factory = Notification (*)(const Behaviour& linkedBehaviour);

// Creates the notification for the behaviour's own class, for example
// NotificationTouchableObjectTouched<Door> for a Door.
Notification CreateNotification(TouchableObjectInteraction interaction, const Behaviour& behaviour);
// Like CreateNotification, but for a base class of the behaviour. `parentClassName` is its name
// without the namespace, or empty for the direct base class. Throws ArgumentError if there is no
// such base class.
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

  // If the program uses the notification class `Derived` anywhere, registers a function that
  // creates such notifications. This happens before main().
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

// A finger went down on a touchable object that is linked to a behaviour of the class
// `LinkedBehaviour`.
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

// A touchable object was touched, or double-tapped if it requires that. Not published if the linked
// behaviour implements ITouchableBehaviour or ITouchableBehaviourExtended, because its OnTouched is
// called instead.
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
