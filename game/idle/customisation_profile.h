#pragma once

#include <string>

#include "game/rules/enums.h"

namespace Game {

class HomeTeam;
class Opponents;

// The name and the uniform of the home team.
class CustomisationProfile {
 public:
  CustomisationProfile(HomeTeam& team, Opponents& opponents)
      : team_(&team), opponents_(&opponents) {}

  std::string GetCustomName() const;
  void SetCustomName(const std::string& name);
  // For screens on which the player can't change the name. If they haven't chosen one, returns
  // `fallback`, because the generated name would mean nothing to them.
  std::string GetShownName(const std::string& fallback) const;

  // The uniform that the player has chosen.
  int GetCustomChosenUniform() const;
  // The uniform for the match. It is the previous one if the opponent has the colours of the chosen
  // one. That only happens in old saved games, because SetCustomUniform changes the opponent's
  // colours.
  int GetCustomUniform() const;
  // Takes effect in the next match. An opponent with the same colours gets others.
  void SetCustomUniform(int uniform);
  TeamColours GetCustomColours() const;

 private:
  HomeTeam* team_;
  Opponents* opponents_;
};

}  // namespace Game
