/*
 * Declares the asset that holds menu artwork for players, cards and uniforms. Each nested
 * structure describes its own fields, and the asset describes the containers that hold them.
 * Lookups return a sprite reference by value, while the uniform list is returned by reference and
 * lives only as long as the asset.
 */
#pragma once

#include <map>
#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/maths/colour.h"
#include "engine/pictures/sprite.h"
#include "game/rules/enums.h"

namespace Game {

// The sprites and colours of teams and cards in menus. The functions return null if there is no
// sprite.
class CustomisationData final : public engine::DataAsset {
 public:
  using SpriteReference = engine::Ref<engine::Sprite>;

  struct PlayerInfo {
    static void Describe(engine::TypeBuilder<PlayerInfo>& type);

    SpriteReference cardSprite;
    SpriteReference faceSprite;
  };
  struct CardInfo {
    static void Describe(engine::TypeBuilder<CardInfo>& type);

    SpriteReference cardSprite;
    SpriteReference bgSprite;
  };
  struct HUDColours {
    static void Describe(engine::TypeBuilder<HUDColours>& type);

    engine::Colour background;
    engine::Colour foreground;
  };
  struct Skin {
    static void Describe(engine::TypeBuilder<Skin>& type);

    // A skin whose data names no team counts as Team1's.
    TeamColours teamId = TeamColours::Team1;
    SpriteReference sprite;
  };

  static void Describe(engine::TypeBuilder<CustomisationData>& type);

  // The uniforms that the player can choose from.
  const std::vector<Skin>& GetUniformSprites() const { return uniformSprites_; }

  SpriteReference GetUniformForTeam(TeamColours team) const;
  SpriteReference GetPlayerFaceSprite(PlayerGender gender) const;
  // The argument's type selects the map: a PlayerGender looks in homePlayerInfo_, a PlayerIndex in
  // playerCardSprites_.
  SpriteReference GetPlayerCardSprite(PlayerGender gender) const;
  SpriteReference GetPlayerCardSprite(PlayerIndex player) const;
  SpriteReference GetPlayerCardBgSprite(PlayerIndex player) const;

 private:
  std::map<PlayerGender, PlayerInfo> homePlayerInfo_;
  std::map<PlayerIndex, CardInfo> playerCardSprites_;
  std::map<TeamColours, HUDColours> teamHudColours_;
  // A vector keeps the order of the uniforms for GetUniformSprites().
  std::vector<Skin> uniformSprites_;
};

}  // namespace Game
