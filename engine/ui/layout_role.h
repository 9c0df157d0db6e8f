#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

#include "engine/scene/component.h"

namespace engine {

// The component as one of the layout's interfaces, or nullptr. A rebuild asks this of every
// component several times, and a dynamic cast between unrelated bases is slow; within one class the
// answer is always the same, so it is kept. Main thread only.
template <typename Interface>
Interface* FindLayoutRole(Component* component) {
  struct Answer {
    const Type* type = nullptr;
    // From the component to its interface.
    std::ptrdiff_t distance = 0;
    bool isRole = false;
  };
  // Two classes with one place take turns, which costs time but nothing else.
  static std::array<Answer, 256> answers;

  const Type* const type = &component->GetType();
  Answer& answer =
      answers[reinterpret_cast<std::uintptr_t>(type) / alignof(std::max_align_t) % answers.size()];
  std::byte* const start = reinterpret_cast<std::byte*>(component);
  if (answer.type != type) {
    Interface* const role = dynamic_cast<Interface*>(component);
    answer = {type, role != nullptr ? reinterpret_cast<std::byte*>(role) - start : 0,
              role != nullptr};
  }
  return answer.isRole ? reinterpret_cast<Interface*>(start + answer.distance) : nullptr;
}

}  // namespace engine
