#pragma once

#include <string>

#include "game/rules/enums.h"

namespace Game {

class HomeTeam;

// What the home team looks like in the match.
class CustomisationProfile {
 public:
  explicit CustomisationProfile(HomeTeam& team) : team_(&team) {}

  std::string GetCustomName() const;
  void SetCustomName(const std::string& name);
  // For screens that nobody changes it on: a name that the player was only given means nothing to
  // him.
  std::string GetShownName(const std::string& unnamed) const;

  // The player's choice, whatever the opponent wears.
  int GetCustomChosenUniform() const;
  void SetCustomUniform(int uniform);
  TeamColours GetCustomColours() const;

 private:
  HomeTeam* team_;
};

}  // namespace Game
