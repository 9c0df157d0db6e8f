#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/maths/colour.h"
#include "engine/pictures/sprite.h"
#include "game/rules/area_id.h"
#include "game/rules/upgrades.h"

namespace Game {

// The themes (colours and icons) for rows and panels of menus. GetTheme returns the first theme if
// there is none for the ID, so the collection must not be empty.
class ThemeCollection final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<ThemeCollection>& type);

  struct Theme {
    static void Describe(engine::TypeBuilder<Theme>& type);

    std::string id;
    IdleUpgrade upgradeId = IdleUpgrade::InputRate;
    AreaId areaId = noArea;
    engine::Ref<engine::Sprite> themeIcon;
    engine::Colour primaryColour = engine::white;
    engine::Colour secondaryColour = engine::white;
  };

  const Theme& GetTheme(std::string_view id) const;
  const Theme& GetTheme(AreaId id) const;
  const Theme& GetTheme(IdleUpgrade id) const;

 private:
  std::vector<Theme> themes_;
};

// The colours of menu rows for items that cost hard currency (gems).
class IAPThemeData final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<IAPThemeData>& type);

  enum class ColourEnum { Primary, Secondary, Tertiary };

  struct Theme {
    static void Describe(engine::TypeBuilder<Theme>& type);

    const engine::Colour& GetColour(ColourEnum colour) const;

    std::string id;
    engine::Colour primaryColour = engine::white;
    engine::Colour secondaryColour = engine::white;
    engine::Colour tertiaryColour = engine::white;
  };

  const Theme& GetTheme(std::string_view id) const;
  const std::vector<Theme>& GetThemes() const { return themes_; }

 private:
  std::vector<Theme> themes_;
};
ENGINE_ENUMERATION(IAPThemeData::ColourEnum, Primary, Secondary, Tertiary);

}  // namespace Game
