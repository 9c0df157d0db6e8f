/*
 * Builds the keys under which texts are looked up and hands them to a converter for translation.
 * Each LocaliseKey overload formats its key with the FormatLocalisationKey overload that takes the
 * same parts, so callers pass the raw key. A key that already has the prefix would get it twice:
 * "loc_a" becomes "loc_loc_a".
 */
#include "framework/persistence/tables/localisation_helper.h"

#include "engine/text/text.h"

namespace Brumbold::Localisation::LocalisationHelper {

const std::set<std::string, std::less<>>& GetSupportedLocalisationKeys() {
  // Built on the first call and kept, so the returned reference stays valid. std::less<> allows
  // lookups with a std::string_view.
  static const std::set<std::string, std::less<>> keys = {
      "en", "fr", "es", "pt", "it", "de", "zh", "zh-hans", "zh-hant", "nl", "ja", "ko",
      "vi", "ru", "sv", "da", "fi", "nb", "tr", "el",      "id",      "ms", "th", "hi",
      "hu", "pl", "cs", "sk", "uk", "hr", "ca", "ro",      "he",      "ar"};
  return keys;
}

std::string FormatLocalisationKey(std::string_view unformattedKey) {
  return std::string(prefix) + engine::ToLower(unformattedKey);
}

std::string FormatLocalisationKey(std::string_view sheet, std::string_view unformattedKey) {
  return std::string(prefix) + std::string(sheet) + "_" + engine::ToLower(unformattedKey);
}

std::string LocaliseKey(const ILocalisationConverter& converter, std::string_view unformattedKey) {
  return converter.ConvertLocalisationText(FormatLocalisationKey(unformattedKey));
}

std::string LocaliseKey(const ILocalisationConverter& converter, std::string_view sheet,
                        std::string_view unformattedKey) {
  return converter.ConvertLocalisationText(FormatLocalisationKey(sheet, unformattedKey));
}

}  // namespace Brumbold::Localisation::LocalisationHelper
