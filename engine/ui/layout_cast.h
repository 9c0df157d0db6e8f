#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

#include "engine/scene/component.h"

namespace engine {

// Returns the component as one of the layout interfaces, or nullptr. This is a dynamic_cast with a
// cache for each class, because a layout rebuild asks every component several times. Main thread
// only.
template <typename Interface>
Interface* LayoutCast(Component* component) {
  struct CachedInterface {
    const Type* type = nullptr;
    // The offset in bytes from the component to its interface.
    std::ptrdiff_t distance = 0;
    bool hasInterface = false;
  };
  // Two classes may share an entry and overwrite each other's result. This only costs time, because
  // an entry is used only if its `type` matches.
  static std::array<CachedInterface, 256> cachedInterfaces;

  const Type* const type = &component->GetType();
  CachedInterface& cached = cachedInterfaces[reinterpret_cast<std::uintptr_t>(type) /
                                             alignof(std::max_align_t) % cachedInterfaces.size()];
  std::byte* const start = reinterpret_cast<std::byte*>(component);
  if (cached.type != type) {
    Interface* const role = dynamic_cast<Interface*>(component);
    cached = {type, role != nullptr ? reinterpret_cast<std::byte*>(role) - start : 0,
              role != nullptr};
  }
  return cached.hasInterface ? reinterpret_cast<Interface*>(start + cached.distance) : nullptr;
}

}  // namespace engine
