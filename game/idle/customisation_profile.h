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
  // The uniform that the team wears in the match. Normally, this is the chosen one. If the opponent
  // has the same colours, it is the one that the player chose before. That only happens in old
  // saved games, because SetCustomUniform now changes the opponent's colours instead.
  int GetCustomUniform() const;
  // Takes effect in the next match. If the opponent has the same colours, they get others.
  void SetCustomUniform(int uniform);
  TeamColours GetCustomColours() const;

 private:
  HomeTeam* team_;
  Opponents* opponents_;
};

}  // namespace Game
