#include "game/idle/customisation_profile.h"

#include "game/idle/home_team.h"

namespace Game {

std::string CustomisationProfile::GetCustomName() const {
  return team_->GetHomeTeamName();
}

std::string CustomisationProfile::GetShownName(const std::string& unnamed) const {
  return team_->HasGivenTeamName() ? unnamed : GetCustomName();
}

void CustomisationProfile::SetCustomName(const std::string& name) {
  team_->SetHomeTeamName(name);
}

int CustomisationProfile::GetCustomChosenUniform() const {
  return team_->GetHomeCustomUniform();
}

void CustomisationProfile::SetCustomUniform(int uniform) {
  team_->SetHomeCustomUniform(uniform);
}

TeamColours CustomisationProfile::GetCustomColours() const {
  return static_cast<TeamColours>(GetCustomChosenUniform());
}

}  // namespace Game
