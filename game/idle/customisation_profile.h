#pragma once

#include <string>

#include "game/rules/enums.h"

namespace Game {

class HomeTeam;
class Opponents;

// The name and the uniform of the home team.
class CustomisationProfile {
 public:
  CustomisationProfile(HomeTeam& team, const Opponents& opponents)
      : team_(&team), opponents_(&opponents) {}

  std::string GetCustomName() const;
  void SetCustomName(const std::string& name);

  // The uniform that the player has chosen.
  int GetCustomChosenUniform() const;
  // The uniform that the team wears in the match. This is the chosen uniform or, if the opponent
  // has the same colours, the one that the player chose before.
  int GetCustomUniform() const;
  // The team wears the new uniform from the next match on.
  void SetCustomUniform(int uniform);
  TeamColours GetCustomColours() const;

 private:
  HomeTeam* team_;
  const Opponents* opponents_;
};

}  // namespace Game
