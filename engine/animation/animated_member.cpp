/*
 * Finds the member that an animation changes, and applies the changes to it. The constructor first
 * determines the owner, which is the object or one of its components, then searches the table of
 * setters, and only then the members described for the owner's type. Change later takes the route
 * that was found: a setter passes a local copy of the value to the callback and gives the result
 * to the owner's method, while other members are changed through their Member and the stored
 * address.
 */
#include "engine/animation/animated_member.h"

#include <string>

#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

// Changes a member by calling a method of its owner, such as SceneObject::SetActive, because the
// owner has to react to the change.
struct AnimatedMember::Setter {
  const Type* owner;
  std::string_view member;
  const ValueType* valueType;
  // Casts `owner` without a check, so it must be of the type above or derived from it. The inner
  // `change` gets a pointer to a value of `valueType`.
  void (*change)(Object& owner, FunctionRef<void(void*)> change);
};

const AnimatedMember::Setter* AnimatedMember::FindSetter(const Type& type,
                                                         std::string_view member) {
  // Built once and never changed, so pointers to its entries stay valid and operator== can compare
  // them.
  static const Setter setters[] = {
      {&TypeOf<SceneObject>(), "active", &ValueTypeOf<bool>(),
       [](Object& owner, FunctionRef<void(void*)> change) {
         SceneObject& object = static_cast<SceneObject&>(owner);
         bool active = object.IsActiveSelf();
         change(&active);
         object.SetActive(active);
       }},
      {&TypeOf<Component>(), "enabled", &ValueTypeOf<bool>(),
       [](Object& owner, FunctionRef<void(void*)> change) {
         Component& component = static_cast<Component&>(owner);
         bool enabled = component.IsEnabled();
         change(&enabled);
         component.SetEnabled(enabled);
       }},
      {&TypeOf<Transform>(), "position", &ValueTypeOf<glm::vec3>(),
       [](Object& owner, FunctionRef<void(void*)> change) {
         Transform& transform = static_cast<Transform&>(owner);
         // Read the current value first, because `change` may set only one part: when "position.x"
         // is animated, y and z must go back as they were.
         glm::vec3 position = transform.GetLocalPosition();
         change(&position);
         transform.SetLocalPosition(position);
       }},
      {&TypeOf<Transform>(), "rotation", &ValueTypeOf<glm::vec3>(),
       [](Object& owner, FunctionRef<void(void*)> change) {
         Transform& transform = static_cast<Transform&>(owner);
         glm::vec3 angles = transform.GetLocalAngles();
         change(&angles);
         transform.SetLocalAngles(angles);
       }},
      {&TypeOf<Transform>(), "scale", &ValueTypeOf<glm::vec3>(),
       [](Object& owner, FunctionRef<void(void*)> change) {
         Transform& transform = static_cast<Transform&>(owner);
         glm::vec3 scale = transform.GetLocalScale();
         change(&scale);
         transform.SetLocalScale(scale);
       }},
  };
  for (const Setter& setter : setters) {
    // IsA also accepts derived types, so "enabled" is found for every class of component.
    if (setter.member == member && type.IsA(*setter.owner)) {
      return &setter;
    }
  }
  return nullptr;
}

AnimatedMember::AnimatedMember(const SceneObject& object, std::string_view component,
                               std::string_view member) {
  if (component.empty()) {
    // This cast is safe, because objects are never created as constants.
    owner_ = Ref<Object>(const_cast<SceneObject*>(&object));
  } else if (const Type* const type = Type::Find(component, TypeOf<Component>())) {
    owner_ = object.GetComponent(*type);
  }
  // Still empty if the class is unknown or the object has no such component.
  if (!owner_) {
    throw FormatError("\"" + object.GetName() + "\" has no component \"" + std::string(component) +
                      "\".");
  }
  // Uses the owner's own class, so members of a derived class are found even if `component` names
  // a base class.
  const TypedAddress located = GetTypedAddress(*owner_);
  address_ = located.address;
  setter_ = FindSetter(*located.type, member);
  if (setter_ == nullptr) {
    member_ = located.type->FindMember(member);
    if (member_ == nullptr || member_->IsComputed()) {
      throw FormatError(located.type->GetShortName() + " has no \"" + std::string(member) +
                        "\" that can be animated.");
    }
  }
}

Transform* AnimatedMember::FindRotatedTransform() const {
  // Only transforms have a setter for "rotation".
  const bool isRotation = setter_ != nullptr && setter_->member == "rotation";
  return isRotation ? static_cast<Transform*>(owner_.Get()) : nullptr;
}

const ValueType& AnimatedMember::GetValueType() const {
  return setter_ != nullptr ? *setter_->valueType : member_->GetValueType();
}

void AnimatedMember::Change(FunctionRef<void(void*)> change) const {
  // `address_` is a plain pointer and is not reset when the owner is destroyed, so it must not be
  // used after that.
  if (!owner_) {
    return;
  }
  if (setter_ != nullptr) {
    setter_->change(*owner_, change);
  } else {
    member_->Change(address_, change);
  }
}

}  // namespace engine
