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

// How players look: a template for each body, and the uniforms in each team's colours.
class PlayerTemplates {
 public:
  static void Describe(engine::TypeBuilder<PlayerTemplates>& type);

  // An error when there is none; it names the team.
  const engine::Ref<Player>& GetTemplate(PlayerGender body, TeamColours colours) const;
  const engine::Ref<engine::Material>& GetTeamMaterial(TeamColours colours,
                                                       PlayerGender body) const;
  // Of those that have uniforms, without the other side's.
  TeamColours GetRandomColour(TeamColours other) const;

 private:
  std::vector<engine::Ref<Player>> playerPrefabs_;
  // One for each of the six bodies, whatever hair or paint they have.
  std::map<TeamColours, std::vector<engine::Ref<engine::Material>>> uniformMaterials_;
};

}  // namespace Game
