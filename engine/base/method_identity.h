#pragma once

#include <cstddef>
#include <cstring>
#include <functional>
#include <string_view>

namespace engine {

// Identifies the object and the method that a callback calls. An empty identity is not equal to any
// other, not even to another empty one.
struct MethodIdentity {
  MethodIdentity() = default;

  template <typename Owner, typename Method>
  MethodIdentity(const Owner* owner, Method method) : owner(owner) {
    static_assert(sizeof method <= sizeof bytes);
    std::memcpy(bytes, &method, sizeof method);
  }

  bool operator==(const MethodIdentity& other) const {
    return owner != nullptr && owner == other.owner &&
           std::memcmp(bytes, other.bytes, sizeof bytes) == 0;
  }

  std::size_t Hash() const {
    const std::string_view text(reinterpret_cast<const char*>(bytes), sizeof bytes);
    return std::hash<const void*>()(owner) ^ std::hash<std::string_view>()(text);
  }

  const void* owner = nullptr;
  // The bytes of the method pointer. Pointers to methods of different classes have different types,
  // but their bytes can be compared.
  unsigned char bytes[2 * sizeof(void*)] = {};
};

}  // namespace engine
