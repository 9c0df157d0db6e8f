#pragma once

#include <map>
#include <vector>

#include "engine/scene/component.h"
#include "game/rules/enums.h"

namespace engine {
class Material;
class Mesh;
}  // namespace engine

namespace Game {

class Player;

// How team members look: a prefab for each PlayerGender, and the uniforms in the colours of each
// team.
class PlayerTemplates {
 public:
  static void Describe(engine::TypeBuilder<PlayerTemplates>& type);

  // These functions throw KeyNotFoundError if the data has no such entry. All teams share the
  // prefabs.
  const engine::Ref<Player>& GetPrefab(PlayerGender variant, TeamColours coloursForError) const;
  const engine::Ref<engine::Material>& GetTeamMaterial(TeamColours colours,
                                                       PlayerGender variant) const;
  const engine::Ref<engine::Mesh>& GetShirt(TeamColours colours) const;
  TeamColours GetRandomColour(TeamColours excluded) const;

 private:
  std::vector<engine::Ref<Player>> playerPrefabs_;
  // The materials of each team's uniforms, one for each of the six bodies. Variants of the same
  // body, such as Male1 and Male1_Beard, share a material.
  std::map<TeamColours, std::vector<engine::Ref<engine::Material>>> uniformMaterials_;
  // The shirts with the patterns of each team.
  std::map<TeamColours, engine::Ref<engine::Mesh>> uniformShirts_;
};

}  // namespace Game
