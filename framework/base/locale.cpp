/*
 * Combines facts about the device with a stored preference to get the player's language and
 * region, and checks regions against fixed lists of country codes. The language is read again at
 * each call, and the combined codes are built from it each time. The formatting culture, in
 * contrast, is chosen once from the language code and then kept.
 */
#include "framework/base/locale.h"

#include <algorithm>
#include <array>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/clock.h"
#include "engine/platform/device_facts.h"
#include "engine/platform/preference_store.h"
#include "engine/text/text.h"

namespace Brumbold::Locale {

namespace {

constexpr std::string_view languageKey = "Locale_Language";

constexpr std::array<std::string_view, 27> euRegions = {
    "AT", "BE", "BG", "CY", "CZ", "DE", "DK", "EE", "ES", "FI", "FR", "GR", "HR", "HU",
    "IE", "IT", "LT", "LU", "LV", "MT", "NL", "PL", "PT", "RO", "SE", "SI", "SK"};
// Holds only the countries that aren't in euRegions, so a check for the whole area has to search
// both lists.
constexpr std::array<std::string_view, 3> otherEeaRegions = {"IS", "LI", "NO"};

template <typename Regions>
bool Contains(const Regions& regions, std::string_view region) {
  // The lists are in upper case, so "de" has to become "DE" before it can match.
  return std::find(regions.begin(), regions.end(), engine::ToUpper(region)) != regions.end();
}

const engine::Culture& ChooseCulture() {
  try {
    if (const engine::Culture* const culture = engine::Culture::Find(GetLanguageCode())) {
      // Check that the culture can format dates. If it can't, FormatDate throws.
      culture->FormatDate(engine::GetService<engine::Clock>().GetLocalNow());
      return *culture;
    }
  } catch (const engine::Error&) {
    // Use the default culture instead.
  }
  // The engine always has this culture.
  return *engine::Culture::Find(defaultLanguageCode);
}

// Chosen at the first use, and kept until the game ends.
struct FormattingCulture {
  // The initialiser runs when the object is constructed. A later SetLanguage changes the language
  // code but not this reference.
  const engine::Culture& culture = ChooseCulture();
};

}  // namespace

std::string GetRegion() {
  return engine::ToUpper(engine::GetService<engine::DeviceFacts>().GetOr(
      &engine::DeviceFacts::GetCountry, std::string(defaultRegion)));
}

std::string GetDeviceLanguage() {
  return engine::ToLower(engine::GetService<engine::DeviceFacts>().GetOr(
      &engine::DeviceFacts::GetLanguage, std::string(defaultLanguage)));
}

std::string GetLanguage() {
  // The device's language is passed as the fallback value, so it is looked up even if the player
  // has made a choice.
  return engine::GetService<engine::PreferenceStore>().GetString(languageKey, GetDeviceLanguage());
}

void SetLanguage(std::string language) {
  engine::GetService<engine::PreferenceStore>().SetString(languageKey, std::move(language));
}

std::string GetIdentifier() {
  return GetLanguage() + "_" + GetRegion();
}

std::string GetLanguageCode() {
  return GetLanguage() + "-" + GetRegion();
}

const engine::Culture& GetCultureInfo() {
  return engine::GetService<FormattingCulture>().culture;
}

bool IsEuRegion(std::string_view region) {
  return Contains(euRegions, region);
}

bool IsEeaRegion(std::string_view region) {
  return Contains(otherEeaRegions, region) || IsEuRegion(region);
}

bool IsDpa18Region(std::string_view region) {
  return engine::ToUpper(region) == "GB";
}

bool IsGdprRegion(std::string_view region) {
  // "GB" is in neither of the two lists, so it needs its own check here.
  return IsDpa18Region(region) || IsEeaRegion(region);
}

bool IsCcpaRegion(std::string_view region) {
  return engine::ToUpper(region) == "US";
}

}  // namespace Brumbold::Locale
