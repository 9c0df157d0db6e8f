#pragma once

#include <string>

#include "game/rules/enums.h"

namespace Game {

class GameScene;
class HomeTeam;
class Opponents;

// The name and the uniform of the home team.
class CustomisationProfile {
 public:
  CustomisationProfile(HomeTeam& team, Opponents& opponents, const GameScene& scene)
      : team_(&team), opponents_(&opponents), scene_(&scene) {}

  std::string GetCustomName() const;
  void SetCustomName(const std::string& name);
  // Returns the team's name for screens on which the player can't change it. If they haven't chosen
  // a name yet, returns `fallback` instead of a generated name such as "guest_123456".
  std::string GetShownName(const std::string& fallback) const;

  // The uniform that the player has chosen.
  int GetCustomChosenUniform() const;
  // The uniform that the team wears in the match. This is the chosen uniform or, if the opponent
  // has the same colours, the one that the player chose before.
  int GetCustomUniform() const;
  // The team wears the new uniform from the next match on. If an opponent has the same or similar
  // colours, the opponent gets other colours, so that the team can wear its new uniform.
  void SetCustomUniform(int uniform);
  TeamColours GetCustomColours() const;

 private:
  HomeTeam* team_;
  Opponents* opponents_;
  const GameScene* scene_;
};

}  // namespace Game
