#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/call_record.h"

namespace engine {

// Milliseconds, by turns of rest and of vibration, beginning with a rest.
struct Vibration {
  std::vector<std::int64_t> pattern;
  // Where in the pattern to go on from at its end; -1 plays it once.
  std::int32_t repeatIndex = -1;

  bool operator==(const Vibration&) const = default;
};

// The device's vibrator. A service; main thread only. A new vibration takes the place of one that
// still plays.
class Vibrator {
 public:
  bool available = true;
  // Makes everything here raise an invalid-operation error, as a real device may.
  bool failing = false;
  CallRecord<Vibration> vibrations;

  bool HasVibrator() const;
  void Vibrate(std::int64_t milliseconds) { Vibrate({0, milliseconds}, -1); }
  void Vibrate(std::vector<std::int64_t> pattern, std::int32_t repeatIndex);
  // As long as the device thinks fit.
  void VibrateByDefault() { Vibrate(500); }
};

}  // namespace engine
