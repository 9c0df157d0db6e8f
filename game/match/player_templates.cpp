/*
 * Finds the prefab, material and shirt for a team member, and picks a team's colours at random.
 * Prefabs are searched by gender, while materials and shirts are found by colours, so a new team
 * needs an entry in both maps. The lookups return references into this object's own containers,
 * which are valid only as long as those entries stay in place.
 */
#include "game/match/player_templates.h"

#include "engine/base/errors.h"
#include "engine/pictures/material.h"
#include "engine/type/type_builder.h"
#include "engine/world/mesh.h"
#include "framework/utilities/values/list_extensions.h"
#include "game/match/player.h"

namespace Game {

namespace {

// PlayerGender has three variants of each body, such as Male1, Male1_Beard and Male1_Paint.
constexpr int variantsPerBody = 3;

}  // namespace

void PlayerTemplates::Describe(engine::TypeBuilder<PlayerTemplates>& type) {
  ENGINE_MEMBERS(PlayerTemplates, playerPrefabs_, uniformMaterials_, uniformShirts_);
}

// Returns the first match, so a second prefab with the same gender is never returned. The colours
// only go into the error message.
const engine::Ref<Player>& PlayerTemplates::GetPrefab(PlayerGender variant,
                                                      TeamColours coloursForError) const {
  for (const engine::Ref<Player>& player : playerPrefabs_) {
    if (player->GetGender() == variant) {
      return player;
    }
  }
  throw engine::KeyNotFoundError("No prefab in team " +
                                 engine::GetEnumerationName(coloursForError) + " for " +
                                 engine::GetEnumerationName(variant));
}

const engine::Ref<engine::Material>& PlayerTemplates::GetTeamMaterial(TeamColours colours,
                                                                      PlayerGender variant) const {
  const auto uniforms = uniformMaterials_.find(colours);
  // All variants of a body wear the same uniform.
  const std::size_t body = static_cast<std::size_t>(variant) / variantsPerBody;
  // The division above drops the remainder, so variants 3, 4 and 5 all give body 1. This needs an
  // enumeration that lists the variants of each body together. The test for a missing team comes
  // first, because the end of the map can't be dereferenced.
  if (uniforms == uniformMaterials_.end() || body >= uniforms->second.size()) {
    throw engine::KeyNotFoundError("There is no uniform of " + engine::GetEnumerationName(colours) +
                                   " for " + engine::GetEnumerationName(variant) + ".");
  }
  return uniforms->second[body];
}

const engine::Ref<engine::Mesh>& PlayerTemplates::GetShirt(TeamColours colours) const {
  const auto shirt = uniformShirts_.find(colours);
  if (shirt == uniformShirts_.end()) {
    throw engine::KeyNotFoundError("There is no shirt of " + engine::GetEnumerationName(colours) +
                                   ".");
  }
  return shirt->second;
}

TeamColours PlayerTemplates::GetRandomColour(TeamColours excluded) const {
  std::vector<TeamColours> colours;
  // With four prefabs and an excluded colour of value 2, the choice is between those of the
  // colours 0, 1 and 3 that have materials.
  for (const auto& [colour, materials] : uniformMaterials_) {
    // If there are fewer prefabs than teams, only the first teams can be chosen.
    if (colour != excluded && static_cast<std::size_t>(colour) < playerPrefabs_.size()) {
      colours.push_back(colour);
    }
  }
  return Brumbold::ExtensionMethods::Random(colours);
}

}  // namespace Game
