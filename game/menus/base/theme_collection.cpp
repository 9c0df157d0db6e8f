/*
 * Looks up the colours and icons of menu rows in lists that are filled in as data assets. Each
 * GetTheme overload picks the member to compare and leaves the search to FindTheme. The result is
 * a reference into the asset's own list, so it is valid only as long as that list is unchanged.
 */
#include "game/menus/base/theme_collection.h"

#include <algorithm>

#include "engine/type/type_builder.h"

namespace Game {

namespace {

// Returns the theme whose member `key` has this value, or the first theme if there is none.
template <typename Theme, typename Key, typename Value>
const Theme& FindTheme(const std::vector<Theme>& themes, Key Theme::*key, const Value& value) {
  // The search runs from the front, so if two themes share a value, the earlier one wins.
  const auto found = std::find_if(themes.begin(), themes.end(),
                                  [&](const Theme& theme) { return theme.*key == value; });
  // With an empty list, at(0) throws std::out_of_range instead of reading past the end.
  return found != themes.end() ? *found : themes.at(0);
}

}  // namespace

void ThemeCollection::Theme::Describe(engine::TypeBuilder<Theme>& type) {
  ENGINE_MEMBERS(Theme, id, upgradeId, areaId, themeIcon, primaryColour, secondaryColour);
}

void ThemeCollection::Describe(engine::TypeBuilder<ThemeCollection>& type) {
  type.Base<engine::DataAsset>();
  ENGINE_MEMBERS(ThemeCollection, themes_);
}
ENGINE_REGISTER_TYPE(ThemeCollection);

const ThemeCollection::Theme& ThemeCollection::GetTheme(std::string_view id) const {
  return FindTheme(themes_, &Theme::id, id);
}

const ThemeCollection::Theme& ThemeCollection::GetTheme(AreaId id) const {
  return FindTheme(themes_, &Theme::areaId, id);
}

const ThemeCollection::Theme& ThemeCollection::GetTheme(IdleUpgrade id) const {
  // A theme that doesn't set its upgradeId keeps the default, InputRate, and so can be found for
  // that upgrade.
  return FindTheme(themes_, &Theme::upgradeId, id);
}

void IAPThemeData::Theme::Describe(engine::TypeBuilder<Theme>& type) {
  ENGINE_MEMBERS(Theme, id, primaryColour, secondaryColour, tertiaryColour);
}

void IAPThemeData::Describe(engine::TypeBuilder<IAPThemeData>& type) {
  type.Base<engine::DataAsset>();
  ENGINE_MEMBERS(IAPThemeData, themes_);
}
ENGINE_REGISTER_TYPE(IAPThemeData);

const engine::Colour& IAPThemeData::Theme::GetColour(ColourEnum colour) const {
  switch (colour) {
    case ColourEnum::Secondary:
      return secondaryColour;
    case ColourEnum::Tertiary:
      return tertiaryColour;
    // Covers Primary and also values outside the enumeration, so that a colour is returned in each
    // case.
    default:
      return primaryColour;
  }
}

const IAPThemeData::Theme& IAPThemeData::GetTheme(std::string_view id) const {
  return FindTheme(themes_, &Theme::id, id);
}

}  // namespace Game
