#include "framework/utilities/device/haptic_feedback.h"

#include <cstdint>
#include <string>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/vibrator.h"

namespace Brumbold::HapticFeedback {

namespace {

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
    GetVibrator().Vibrate(15 + 5 * static_cast<std::int64_t>(style));
  }
}

void HapticFeedbackNotificationVibrate(NotificationType type) {
  if (IsAvailable()) {
    RequireMember(type);
    // Two equal pulses. The second one begins 200 ms after the first.
    const std::int64_t pulse = 15 + 10 * static_cast<std::int64_t>(type);
    GetVibrator().Vibrate({0, pulse, 200 - pulse, pulse}, -1);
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
