#pragma once

namespace Game::Soak {

// In seconds.
inline constexpr double minute = 60;
inline constexpr double hour = 60 * minute;
inline constexpr double day = 24 * hour;

}  // namespace Game::Soak
