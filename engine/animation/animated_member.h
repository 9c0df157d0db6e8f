#pragma once

#include <string_view>

#include "engine/base/function_ref.h"
#include "engine/scene/scene_object.h"

namespace engine {

class Member;
class Transform;
class ValueType;

// A member of a scene object or component that an animation changes in every frame. To save time,
// the member is looked up by its name only once, in the constructor.
class AnimatedMember {
 public:
  // `component` is the name of the component's class or of a base class. Leave it empty for a
  // member of the scene object itself. Throws FormatError if the component or the member does not
  // exist.
  AnimatedMember(const SceneObject& object, std::string_view component, std::string_view member);

  const ValueType& GetValueType() const;

  // If this member is the rotation of a transform, returns that transform, otherwise nullptr.
  Transform* FindRotatedTransform() const;

  // Passes the member's value to `change`, which can modify it, then sets the member to the result.
  // Does nothing if the object was destroyed.
  void Change(FunctionRef<void(void* value)> change) const;

  bool operator==(const AnimatedMember& other) const {
    return owner_ == other.owner_ && setter_ == other.setter_ && member_ == other.member_;
  }

 private:
  struct Setter;
  static const Setter* FindSetter(const Type& type, std::string_view member);

  Ref<Object> owner_;
  // Exactly one of `setter_` and `member_` is set. `setter_` is for members that must be changed by
  // calling a method of their owner.
  const Setter* setter_ = nullptr;
  const Member* member_ = nullptr;
  // `owner_`, cast from Object to its own class, because `member_` needs a pointer to that class.
  void* address_ = nullptr;
};

}  // namespace engine
