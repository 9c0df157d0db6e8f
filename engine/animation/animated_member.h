#pragma once

#include <string_view>

#include "engine/base/function_ref.h"
#include "engine/scene/scene_object.h"

namespace engine {

class Member;
class Transform;
class ValueType;

// A member of a live object that was looked up by name once, to be changed often.
class AnimatedMember {
 public:
  // The component's class may be a base of the real one; without a class it is the object itself.
  // A format error when there is no such component or member.
  AnimatedMember(const SceneObject& object, std::string_view component, std::string_view member);

  const ValueType& GetValueType() const;

  // The transform whose rotation this is; empty for every other member.
  Transform* FindTurned() const;

  // Hands out the present value to be changed, then sets it. Nothing happens once the object is
  // gone.
  void Change(FunctionRef<void(void* value)> change) const;

  bool operator==(const AnimatedMember& other) const {
    return owner_ == other.owner_ && setter_ == other.setter_ && member_ == other.member_;
  }

 private:
  struct Setter;
  static const Setter* FindSetter(const Type& type, std::string_view member);

  Ref<Object> owner_;
  // Of the two, one is there.
  const Setter* setter_ = nullptr;
  const Member* member_ = nullptr;
  // The owner as its run-time class.
  void* address_ = nullptr;
};

}  // namespace engine
