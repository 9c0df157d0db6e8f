#pragma once

#include <string>
#include <string_view>

#include "engine/text/culture.h"

// The player's language and region, and the privacy laws that apply there. Main thread only.
namespace Brumbold::Locale {

inline constexpr std::string_view logCategory = "Brumbold.Locale";
inline constexpr std::string_view defaultRegion = "US";
inline constexpr std::string_view defaultLanguage = "en";
inline constexpr std::string_view defaultLanguageCode = "en-US";

// Return the device's region and language, such as "GB" and "en". If the device doesn't provide
// them, return defaultRegion and defaultLanguage.
std::string GetRegion();
std::string GetDeviceLanguage();

// Returns the language that the player has chosen, or the device's if they haven't chosen any. The
// choice is written to the disk with the next flush of the preference store.
std::string GetLanguage();
void SetLanguage(std::string language);

// Return the language and region. GetIdentifier writes them as "fr_CA", GetLanguageCode as "fr-CA".
std::string GetIdentifier();
std::string GetLanguageCode();

// The culture for formatting numbers and dates. A new language changes it at the next start of the
// game.
const engine::Culture& GetCultureInfo();

// The region is a two-letter code in upper or lower case. By default, it is the device's region, or
// "US" if the device doesn't provide one.
bool IsEuRegion(std::string_view region = GetRegion());
bool IsEeaRegion(std::string_view region = GetRegion());
// Whether the region is the United Kingdom, where the Data Protection Act 2018 applies.
bool IsDpa18Region(std::string_view region = GetRegion());
bool IsGdprRegion(std::string_view region = GetRegion());
bool IsCcpaRegion(std::string_view region = GetRegion());

}  // namespace Brumbold::Locale
