#pragma once

#include <string>

#include "game/rules/enums.h"

namespace Game {

class HomeTeam;
class Opponents;

// What the home team looks like in the match.
class CustomisationProfile {
 public:
  CustomisationProfile(HomeTeam& team, Opponents& opponents)
      : team_(&team), opponents_(&opponents) {}

  std::string GetCustomName() const;
  void SetCustomName(const std::string& name);
  // For screens that nobody changes it on: a name that the player was only given means nothing to
  // him.
  std::string GetShownName(const std::string& unnamed) const;

  // The player's choice.
  int GetCustomChosenUniform() const;
  // The same, but the one before it when the opponent wears those colours all the same, as in
  // games from before he changed.
  int GetCustomUniform() const;
  // From the next match on. An opponent who wears it changes.
  void SetCustomUniform(int uniform);
  TeamColours GetCustomColours() const;

 private:
  HomeTeam* team_;
  Opponents* opponents_;
};

}  // namespace Game
