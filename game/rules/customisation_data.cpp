/*
 * Looks up team uniforms in a list, and faces and cards in maps. The map getters share one helper
 * and differ only in the map and the field that they name. Gaps are not logged, so callers learn
 * of them only from a null result.
 */
#include "game/rules/customisation_data.h"

#include "engine/type/type_builder.h"

namespace Game {

namespace {

// The pointer to member selects which sprite of the entry to return, so one search serves
// structures with different fields. Null can mean that the key is missing or that its entry has no
// sprite.
template <typename Key, typename Info>
CustomisationData::SpriteReference FindSprite(const std::map<Key, Info>& infos, Key key,
                                              CustomisationData::SpriteReference Info::*sprite) {
  const auto info = infos.find(key);
  return info != infos.end() ? info->second.*sprite : nullptr;
}

}  // namespace

void CustomisationData::PlayerInfo::Describe(engine::TypeBuilder<PlayerInfo>& type) {
  ENGINE_MEMBERS(PlayerInfo, cardSprite, faceSprite);
}

void CustomisationData::CardInfo::Describe(engine::TypeBuilder<CardInfo>& type) {
  ENGINE_MEMBERS(CardInfo, cardSprite, bgSprite);
}

void CustomisationData::HUDColours::Describe(engine::TypeBuilder<HUDColours>& type) {
  ENGINE_MEMBERS(HUDColours, background, foreground);
}

void CustomisationData::Skin::Describe(engine::TypeBuilder<Skin>& type) {
  ENGINE_MEMBERS(Skin, teamId, sprite);
}

void CustomisationData::Describe(engine::TypeBuilder<CustomisationData>& type) {
  type.Base<engine::DataAsset>();
  ENGINE_MEMBERS(CustomisationData, homePlayerInfo_, playerCardSprites_);
  // Spelled out because the name has HUD in capitals, unlike the member.
  type.Member("teamHUDColours", &CustomisationData::teamHudColours_);
  ENGINE_MEMBERS(CustomisationData, uniformSprites_);
}
ENGINE_REGISTER_TYPE(CustomisationData);

// A vector, unlike a map, can hold a team twice. The first skin then wins, even if its sprite is
// null.
CustomisationData::SpriteReference CustomisationData::GetUniformForTeam(TeamColours team) const {
  for (const Skin& skin : uniformSprites_) {
    if (skin.teamId == team) {
      return skin.sprite;
    }
  }
  return nullptr;
}

CustomisationData::SpriteReference CustomisationData::GetPlayerFaceSprite(
    PlayerGender gender) const {
  return FindSprite(homePlayerInfo_, gender, &PlayerInfo::faceSprite);
}

CustomisationData::SpriteReference CustomisationData::GetPlayerCardSprite(
    PlayerGender gender) const {
  return FindSprite(homePlayerInfo_, gender, &PlayerInfo::cardSprite);
}

CustomisationData::SpriteReference CustomisationData::GetPlayerCardSprite(
    PlayerIndex player) const {
  return FindSprite(playerCardSprites_, player, &CardInfo::cardSprite);
}

CustomisationData::SpriteReference CustomisationData::GetPlayerCardBgSprite(
    PlayerIndex player) const {
  return FindSprite(playerCardSprites_, player, &CardInfo::bgSprite);
}

}  // namespace Game
