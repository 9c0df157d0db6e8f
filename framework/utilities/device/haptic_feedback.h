#pragma once

#include <string_view>

#include "engine/type/enumeration.h"

// Short vibrations that answer the player's touches. A new one takes the place of one that still
// plays. Main thread only.
namespace Brumbold::HapticFeedback {

inline constexpr std::string_view logCategory = "Brumbold.HapticFeedback";

enum class ImpactStyle { Light = 0, Medium = 1, Heavy = 2 };
ENGINE_ENUMERATION(ImpactStyle, Light, Medium, Heavy);

enum class NotificationType { Success = 0, Warning = 1, Error = 2 };
ENGINE_ENUMERATION(NotificationType, Success, Warning, Error);

// The player's switch for the three below, on at start.
bool IsEnabled();
void SetEnabled(bool enabled);

void ImpactVibrate(ImpactStyle style);
void NotificationVibrate(NotificationType type);
void SelectionVibrate();

bool IsAvailable();

// The same whatever the switch says. Silent on a device without a vibrator.
void HapticFeedbackImpactVibrate(ImpactStyle style);
void HapticFeedbackNotificationVibrate(NotificationType type);
void HapticFeedbackSelectionVibrate();

// Vibrates as the device does by default.
void ForceVibrationPermission();

}  // namespace Brumbold::HapticFeedback
