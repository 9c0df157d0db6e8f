#pragma once

#include <set>
#include <string>
#include <string_view>

#include "framework/persistence/tables/localisation_converter.h"

// The format of keys in the translation tables, and the supported languages.
namespace Brumbold::Localisation::LocalisationHelper {

inline constexpr std::string_view prefix = "loc_";

const std::set<std::string, std::less<>>& GetSupportedLocalisationKeys();

// Converts "Coming_Soon" to "loc_coming_soon" or, with the sheet "worlds", to
// "loc_worlds_coming_soon". The name of the sheet isn't converted, so pass it in lower case.
std::string FormatLocalisationKey(std::string_view unformattedKey);
std::string FormatLocalisationKey(std::string_view sheet, std::string_view unformattedKey);

std::string LocaliseKey(const ILocalisationConverter& converter, std::string_view unformattedKey);
std::string LocaliseKey(const ILocalisationConverter& converter, std::string_view sheet,
                        std::string_view unformattedKey);

}  // namespace Brumbold::Localisation::LocalisationHelper
