#pragma once

#include <set>
#include <string>
#include <string_view>

#include "framework/persistence/tables/localisation_converter.h"

// The form of the keys in the translation tables, and the languages that the system knows.
namespace Brumbold::Localisation::LocalisationHelper {

inline constexpr std::string_view prefix = "loc_";

const std::set<std::string, std::less<>>& GetSupportedLocalisationKeys();

// "Coming_Soon" gives "loc_coming_soon", and on the sheet "worlds" "loc_worlds_coming_soon". The
// sheet is taken as it is: the tables have it in lower case.
std::string FormatLocalisationKey(std::string_view unformattedKey);
std::string FormatLocalisationKey(std::string_view sheet, std::string_view unformattedKey);

std::string LocaliseKey(const ILocalisationConverter& converter, std::string_view unformattedKey);
std::string LocaliseKey(const ILocalisationConverter& converter, std::string_view sheet,
                        std::string_view unformattedKey);

}  // namespace Brumbold::Localisation::LocalisationHelper
