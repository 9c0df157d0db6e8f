/*
 * Finds the notification class that matches a behaviour's run-time class, using a map from
 * interaction and class to a factory function. AddFactory fills the map before main(), and the
 * Create functions only read it. Both public routes choose a class, the behaviour's own or one of
 * its bases, and end in CreateNotificationFromType.
 */
#include "framework/utilities/touch/touchable_object_notifications.h"

#include <map>
#include <utility>

#include "engine/base/errors.h"

namespace Brumbold::TouchableObjectNotificationHelper {

namespace {

using Factories = std::map<std::pair<TouchableObjectInteraction, std::type_index>, Factory>;

Factories& GetFactories() {
  // A local static is constructed on first use, so the map exists even when another source file's
  // static initialiser calls AddFactory first.
  static Factories factories;
  return factories;
}

// Returns the base class, ignoring the interfaces that the class implements.
const engine::Type* FindParent(const engine::Type& type) {
  for (const engine::Type* const base : type.GetBases()) {
    if (base->IsA(engine::TypeOf<engine::Object>())) {
      return base;
    }
  }
  return nullptr;
}

}  // namespace

Notification CreateNotification(TouchableObjectInteraction interaction,
                                const Behaviour& behaviour) {
  return CreateNotificationFromType(interaction, behaviour->GetType(), behaviour);
}

Notification CreateNotificationFromParentName(TouchableObjectInteraction interaction,
                                              const Behaviour& behaviour,
                                              const std::string& parentClassName) {
  // Without a name, the direct base class is meant.
  const engine::Type* parent = FindParent(behaviour->GetType());
  // The search starts at the direct base, so the behaviour's own class name never matches. For a
  // SlidingDoor derived from Door derived from Prop, "Prop" skips Door, and "SlidingDoor" throws.
  while (parent != nullptr && !parentClassName.empty() &&
         parent->GetShortName() != parentClassName) {
    parent = FindParent(*parent);
  }
  if (parent == nullptr) {
    throw engine::ArgumentError("Class: '" + behaviour->GetName() + "' does not have a parent: '" +
                                parentClassName + "' within its hierarchy");
  }
  return CreateNotificationFromType(interaction, *parent, behaviour);
}

Notification CreateNotificationFromType(TouchableObjectInteraction interaction,
                                        const engine::Type& type,
                                        const Behaviour& linkedBehaviour) {
  const auto factory = GetFactories().find({interaction, type.GetCppType()});
  // The class must match exactly, with no fallback to a base class. The notification still carries
  // the original behaviour.
  return factory != GetFactories().end() ? factory->second(linkedBehaviour) : nullptr;
}

bool AddFactory(TouchableObjectInteraction interaction, std::type_index behaviourClass,
                Factory factory) {
  // The first factory for a key stays; a duplicate is ignored and returns false.
  return GetFactories().emplace(std::pair(interaction, behaviourClass), factory).second;
}

}  // namespace Brumbold::TouchableObjectNotificationHelper
