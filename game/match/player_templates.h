#pragma once

#include <map>
#include <vector>

#include "engine/scene/component.h"
#include "game/rules/enums.h"

namespace engine {
class Material;
}

namespace Game {

class Player;

// How team members look: a prefab for each PlayerGender, and the uniforms in the colours of each
// team.
class PlayerTemplates {
 public:
  static void Describe(engine::TypeBuilder<PlayerTemplates>& type);

  // Both throw KeyNotFoundError if the prefab or the material is missing. GetTemplate uses
  // `colours` only in the error's message.
  const engine::Ref<Player>& GetTemplate(PlayerGender body, TeamColours colours) const;
  const engine::Ref<engine::Material>& GetTeamMaterial(TeamColours colours,
                                                       PlayerGender body) const;
  // Returns random colours for which there are uniforms, but not those of the other team.
  TeamColours GetRandomColour(TeamColours other) const;

 private:
  std::vector<engine::Ref<Player>> playerPrefabs_;
  // A material for each of the six bodies. The three values that PlayerGender has for a body share
  // it.
  std::map<TeamColours, std::vector<engine::Ref<engine::Material>>> uniformMaterials_;
};

}  // namespace Game
