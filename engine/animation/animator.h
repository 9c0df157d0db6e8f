#pragma once

#include <cstdint>
#include <string_view>
#include <unordered_map>

#include "engine/scene/component.h"

namespace engine {

// Moves its object from one state to the next, as the parameters say that others set here.
class Animator final : public Component {
 public:
  ENGINE_BASES(Animator, Component);

  // Parameters go by the number that belongs to their name.
  static constexpr int GetParameterId(std::string_view name) {
    std::uint32_t hash = 2166136261u;
    for (const char character : name) {
      hash = (hash ^ static_cast<std::uint8_t>(character)) * 16777619u;
    }
    return static_cast<int>(hash);
  }

  bool GetBool(int parameterId) const;
  void SetBool(int parameterId, bool value);

 private:
  std::unordered_map<int, bool> booleans_;
};

}  // namespace engine
