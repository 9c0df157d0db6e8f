#pragma once

#include <string_view>

#include "engine/type/enumeration.h"

// Short vibrations in response to touches. A new vibration stops the previous one. Main thread
// only.
namespace Brumbold::HapticFeedback {

inline constexpr std::string_view logCategory = "Brumbold.HapticFeedback";

enum class ImpactStyle { Light = 0, Medium = 1, Heavy = 2 };
ENGINE_ENUMERATION(ImpactStyle, Light, Medium, Heavy);

enum class NotificationType { Success = 0, Warning = 1, Error = 2 };
ENGINE_ENUMERATION(NotificationType, Success, Warning, Error);

// Whether the player has enabled vibrations. True by default. Only affects ImpactVibrate,
// NotificationVibrate and SelectionVibrate.
bool IsEnabled();
void SetEnabled(bool enabled);

void ImpactVibrate(ImpactStyle style);
void NotificationVibrate(NotificationType type);
void SelectionVibrate();

bool IsAvailable();

// These functions vibrate even if the player has disabled vibrations. They do nothing on devices
// without a vibrator.
void HapticFeedbackImpactVibrate(ImpactStyle style);
void HapticFeedbackNotificationVibrate(NotificationType type);
void HapticFeedbackSelectionVibrate();

// Despite its name, this doesn't request a permission. It vibrates for the device's default time.
void ForceVibrationPermission();

}  // namespace Brumbold::HapticFeedback
