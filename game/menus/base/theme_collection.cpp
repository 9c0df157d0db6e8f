#include "game/menus/base/theme_collection.h"

#include <algorithm>

#include "engine/type/type_builder.h"

namespace Game {

namespace {

template <typename Theme, typename Key, typename Value>
const Theme& FindTheme(const std::vector<Theme>& themes, Key Theme::*key, const Value& value) {
  const auto found = std::find_if(themes.begin(), themes.end(),
                                  [&](const Theme& theme) { return theme.*key == value; });
  return found != themes.end() ? *found : themes.at(0);
}

}  // namespace

void ThemeCollection::Theme::Describe(engine::TypeBuilder<Theme>& type) {
  type.Member("id", &Theme::id);
  type.Member("upgradeId", &Theme::upgradeId);
  type.Member("areaId", &Theme::areaId);
  type.Member("themeIcon", &Theme::themeIcon);
  type.Member("primaryColour", &Theme::primaryColour);
  type.Member("secondaryColour", &Theme::secondaryColour);
}

void ThemeCollection::Describe(engine::TypeBuilder<ThemeCollection>& type) {
  type.Base<engine::DataAsset>();
  type.Member("themes", &ThemeCollection::themes_);
}
ENGINE_REGISTER_TYPE(ThemeCollection);

const ThemeCollection::Theme& ThemeCollection::GetTheme(std::string_view id) const {
  return FindTheme(themes_, &Theme::id, id);
}

const ThemeCollection::Theme& ThemeCollection::GetTheme(AreaId id) const {
  return FindTheme(themes_, &Theme::areaId, id);
}

const ThemeCollection::Theme& ThemeCollection::GetTheme(IdleUpgrade id) const {
  return FindTheme(themes_, &Theme::upgradeId, id);
}

void IAPThemeData::Theme::Describe(engine::TypeBuilder<Theme>& type) {
  type.Member("id", &Theme::id);
  type.Member("primaryColour", &Theme::primaryColour);
  type.Member("secondaryColour", &Theme::secondaryColour);
  type.Member("tertiaryColour", &Theme::tertiaryColour);
}

void IAPThemeData::Describe(engine::TypeBuilder<IAPThemeData>& type) {
  type.Base<engine::DataAsset>();
  type.Member("themes", &IAPThemeData::themes_);
}
ENGINE_REGISTER_TYPE(IAPThemeData);

const engine::Colour& IAPThemeData::Theme::GetColour(ColourEnum colour) const {
  switch (colour) {
    case ColourEnum::Secondary:
      return secondaryColour;
    case ColourEnum::Tertiary:
      return tertiaryColour;
    default:
      return primaryColour;
  }
}

const IAPThemeData::Theme& IAPThemeData::GetTheme(std::string_view id) const {
  return FindTheme(themes_, &Theme::id, id);
}

}  // namespace Game
