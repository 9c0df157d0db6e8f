#pragma once

#include <string>
#include <string_view>

#include "engine/text/culture.h"

// Which language and region the player has, and which privacy laws hold there. Main thread only.
namespace Brumbold::Locale {

inline constexpr std::string_view logCategory = "Brumbold.Locale";
inline constexpr std::string_view defaultRegion = "US";
inline constexpr std::string_view defaultLanguage = "en";
inline constexpr std::string_view defaultLanguageCode = "en-US";

// As the device is set, "GB" and "en"; the defaults when it does not tell.
std::string GetRegion();
std::string GetDeviceLanguage();

// The player's choice, else the device's language. A choice is kept with the next flush of the
// preference store.
std::string GetLanguage();
void SetLanguage(std::string language);

// Language and region: "fr_CA" and "fr-CA".
std::string GetIdentifier();
std::string GetLanguageCode();

// How numbers and dates are written. Another language takes effect on it at once: ask anew rather
// than keep the answer.
const engine::Culture& GetCultureInfo();

// Codes of two letters in any case; without one, the device's region. A device that does not tell
// its region counts as one in the United States.
bool IsEuRegion(std::string_view region = GetRegion());
bool IsEeaRegion(std::string_view region = GetRegion());
// The United Kingdom, by its Data Protection Act of 2018.
bool IsDpa18Region(std::string_view region = GetRegion());
bool IsGdprRegion(std::string_view region = GetRegion());
bool IsCcpaRegion(std::string_view region = GetRegion());

}  // namespace Brumbold::Locale
