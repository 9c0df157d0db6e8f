#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string_view>
#include <type_traits>

#include "engine/base/errors.h"
#include "engine/base/object.h"

namespace engine {

// `signature` is the caller's __PRETTY_FUNCTION__, which contains the name of the class.
[[noreturn]] void ThrowNullReferenceError(std::string_view signature);

// A reference to an engine object, or to an interface that such an object implements. It does not
// keep the object alive, and converts to false as soon as the object is destroyed.
//
// The members of a destroyed object can still be read for at least a frame. After that, using the
// reference throws NullReferenceError, as it does for an empty reference.
template <typename Target>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}  // NOLINT: implicit on purpose.

  Ref(Target* target) : target_(target) {  // NOLINT: implicit on purpose.
    if (target != nullptr) {
      const Object& object = AsObject(*target);
      place_ = object.place_;
      number_ = object.number_;
    }
  }

  template <typename Other>
  requires(!std::is_same_v<Other, Target> && std::is_convertible_v<Other*, Target*>)
      Ref(const Ref<Other>& other)  // NOLINT: implicit on purpose.
      : target_(other.target_), place_(other.place_), number_(other.number_) {}

  explicit operator bool() const { return place_->alive == number_; }

  Target* operator->() const { return &**this; }
  Target& operator*() const {
    if (place_->readable != number_) [[unlikely]] {
      ThrowNullReferenceError(__PRETTY_FUNCTION__);
    }
    return *target_;
  }

  // The live target, or nullptr. Use the pointer at once, and never keep it across frames.
  Target* Get() const { return *this ? target_ : nullptr; }

  // The target as another class; empty if it does not have that class.
  template <typename Other>
  Ref<Other> As() const {
    if (place_->readable != number_) {
      return {};
    }
    return Ref<Other>(dynamic_cast<Other*>(target_));
  }

  // References to the same target are equal, even after the target was destroyed, so that they can
  // still be found in maps.
  template <typename Other>
  bool operator==(const Ref<Other>& other) const {
    return place_ == other.place_ && number_ == other.number_;
  }
  bool operator==(std::nullptr_t) const { return !*this; }

  std::size_t Hash() const {
    return std::hash<const void*>()(place_) ^
           (static_cast<std::size_t>(number_) * 0x9e3779b97f4a7c15u);
  }

 private:
  template <typename Other>
  friend class Ref;

  static const Object& AsObject(Target& target) {
    if constexpr (std::is_base_of_v<Object, Target>) {
      return target;
    } else {
      return dynamic_cast<const Object&>(target);
    }
  }

  inline static ObjectPlace emptyPlace_{};

  Target* target_ = nullptr;
  ObjectPlace* place_ = GetEmptyPlace();
  // The target's number. The target exists as long as `place_->alive` is the same number. In an
  // empty reference, this is 1 and `place_->alive` is 0, so they never match.
  std::uint32_t number_ = 1;

  // All empty references point to the same ObjectPlace, whatever their class, so that they compare
  // equal.
  static ObjectPlace* GetEmptyPlace() { return &Ref<Object>::emptyPlace_; }
};

}  // namespace engine

template <typename Target>
struct std::hash<engine::Ref<Target>> {
  std::size_t operator()(const engine::Ref<Target>& reference) const { return reference.Hash(); }
};
