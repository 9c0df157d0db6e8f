#include "game/soak/field_description.h"

#include <cstdio>

#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"
#include "game/match/umpire.h"

namespace Game::Soak {

namespace {

std::string DescribePlayer(const Player& player) {
  const glm::vec3 position = player.GetPosition();
  char line[200];
  std::snprintf(
      line, sizeof(line), "%-12s %-10s at %.1f,%.1f%s%s%s%s%s%s",
      engine::GetEnumerationName(player.GetFieldPosition()).c_str(),
      engine::GetEnumerationName(player.running.GetPosition()).c_str(), position.x, position.z,
      player.IsInPosition() ? "" : ", not there", player.movement.IsWalking() ? ", walks" : "",
      player.hands.HasBall() ? ", has the ball" : "", player.hands.IsThrowing() ? ", throws" : "",
      player.IsPaused() ? ", waits" : "", player.running.IsOut() ? ", out" : "");
  return line;
}

}  // namespace

std::string DescribeField(const FieldManager& field) {
  std::string text = field.GetUmpire()->GetStatusText();
  for (const TeamManager* team : {static_cast<TeamManager*>(field.GetHomeTeam().Get()),
                                  static_cast<TeamManager*>(field.GetAwayTeam().Get())}) {
    text += team->IsHome() ? "\nhome" : "\naway";
    text += team->IsFielding() ? " fields" : " bats";
    text += team->IsExiting() ? ", exits" : "";
    text += ", outs " + std::to_string(team->GetOuted());
    for (const engine::Ref<Player>& player : team->GetPlayers()) {
      text += "\n  " + DescribePlayer(*player);
    }
  }
  return text;
}

}  // namespace Game::Soak
