#include "framework/utilities/device/haptic_feedback.h"

#include <cstdint>
#include <string>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/vibrator.h"

namespace Brumbold::HapticFeedback {

namespace {

// The player's setting.
struct Switch {
  bool enabled = true;
};

engine::Vibrator& GetVibrator() {
  return engine::GetService<engine::Vibrator>();
}

// Throws if the value is not a member of the enumeration, since it may have been cast from any
// number.
template <typename Preset>
void RequireMember(Preset preset) {
  const auto value = static_cast<std::int64_t>(preset);
  if (engine::GetEnumerationTable<Preset>().FindName(value).empty()) {
    throw engine::NotImplementedError("There is no such vibration: " + std::to_string(value));
  }
}

}  // namespace

bool IsEnabled() {
  return engine::GetService<Switch>().enabled;
}

void SetEnabled(bool enabled) {
  engine::GetService<Switch>().enabled = enabled;
}

void ImpactVibrate(ImpactStyle style) {
  if (IsEnabled()) {
    HapticFeedbackImpactVibrate(style);
  }
}

void NotificationVibrate(NotificationType type) {
  if (IsEnabled()) {
    HapticFeedbackNotificationVibrate(type);
  }
}

void SelectionVibrate() {
  if (IsEnabled()) {
    HapticFeedbackSelectionVibrate();
  }
}

bool IsAvailable() {
  return GetVibrator().HasVibrator();
}

void HapticFeedbackImpactVibrate(ImpactStyle style) {
  if (IsAvailable()) {
    RequireMember(style);
    // 15 ms for Light, 20 ms for Medium and 25 ms for Heavy.
    const std::int64_t milliseconds = 15 + 5 * static_cast<std::int64_t>(style);
    GetVibrator().Vibrate(milliseconds);
  }
}

void HapticFeedbackNotificationVibrate(NotificationType type) {
  if (IsAvailable()) {
    RequireMember(type);
    // Two pulses, each of 15 ms for Success, 25 ms for Warning or 35 ms for Error. The second pulse
    // begins 200 ms after the start of the first.
    const std::int64_t pulse = 15 + 10 * static_cast<std::int64_t>(type);
    const std::int64_t pause = 200 - pulse;
    constexpr std::int32_t dontRepeat = -1;
    GetVibrator().Vibrate({0, pulse, pause, pulse}, dontRepeat);
  }
}

void HapticFeedbackSelectionVibrate() {
  if (IsAvailable()) {
    GetVibrator().Vibrate(10);
  }
}

void ForceVibrationPermission() {
  GetVibrator().VibrateByDefault();
}

}  // namespace Brumbold::HapticFeedback
