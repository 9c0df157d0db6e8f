#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/call_record.h"

namespace engine {

// The pattern holds the lengths of pauses and vibrations in turn, in milliseconds. It starts with a
// pause.
struct Vibration {
  std::vector<std::int64_t> pattern;
  // After its end, the pattern repeats from this index. -1 plays it only once.
  std::int32_t repeatIndex = -1;

  bool operator==(const Vibration&) const = default;
};

// Simulates a phone's vibrator: it only records the vibrations. Get it with GetService<Vibrator>(),
// only on the main thread.
class Vibrator {
 public:
  bool available = true;
  // Makes all functions throw an InvalidOperationError, as a real device may do.
  bool failing = false;
  CallRecord<Vibration> vibrations;

  bool HasVibrator() const;
  void Vibrate(std::int64_t milliseconds) { Vibrate({0, milliseconds}, -1); }
  void Vibrate(std::vector<std::int64_t> pattern, std::int32_t repeatIndex);
  // Vibrates for the default time, half a second.
  void VibrateByDefault() { Vibrate(500); }
};

}  // namespace engine
