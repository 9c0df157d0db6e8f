#pragma once

#include <string>

#include "game/idle/home_team.h"
#include "game/idle/opponents.h"

namespace Game {

// What the home team looks like in the match.
class CustomisationProfile {
 public:
  CustomisationProfile(HomeTeam& team, const Opponents& opponents)
      : team_(&team), opponents_(&opponents) {}

  std::string GetCustomName() const { return team_->GetHomeTeamName(); }
  void SetCustomName(const std::string& name) { team_->SetHomeTeamName(name); }

  // The player's choice.
  int GetCustomChosenUniform() const { return team_->GetHomeCustomUniform(); }
  // The same, but the one before it when the opponent wears those colours.
  int GetCustomUniform() const {
    const int chosen = team_->GetHomeCustomUniform();
    return chosen == static_cast<int>(opponents_->GetOpponentColours())
               ? team_->GetHomePreviousCustomUniform()
               : chosen;
  }
  void SetCustomUniform(int uniform) { team_->SetHomeCustomUniform(uniform); }
  TeamColours GetCustomColours() const { return static_cast<TeamColours>(GetCustomUniform()); }

 private:
  HomeTeam* team_;
  const Opponents* opponents_;
};

}  // namespace Game
