/*
 * Passes the home team's name and uniform on to HomeTeam and keeps no copy of them. The one
 * decision is in GetCustomUniform, whose result GetCustomColours also uses.
 */
#include "game/idle/customisation_profile.h"

#include "game/idle/home_team.h"
#include "game/idle/opponents.h"

namespace Game {

std::string CustomisationProfile::GetCustomName() const {
  return team_->GetHomeTeamName();
}

void CustomisationProfile::SetCustomName(const std::string& name) {
  team_->SetHomeTeamName(name);
}

int CustomisationProfile::GetCustomChosenUniform() const {
  return team_->GetHomeCustomUniform();
}

int CustomisationProfile::GetCustomUniform() const {
  const int chosen = team_->GetHomeCustomUniform();
  // Uniform numbers must match the values of TeamColours, because they are compared and cast
  // directly.
  return chosen == static_cast<int>(opponents_->GetOpponentColours())
             ? team_->GetHomePreviousCustomUniform()
             : chosen;
}

void CustomisationProfile::SetCustomUniform(int uniform) {
  team_->SetHomeCustomUniform(uniform);
}

TeamColours CustomisationProfile::GetCustomColours() const {
  return static_cast<TeamColours>(GetCustomUniform());
}

}  // namespace Game
