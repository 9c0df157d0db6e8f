/*
 * Describes the current state of a match as text. DescribeField begins with the umpire's status,
 * then adds a line for each team, home team first, and below it an indented line from
 * DescribePlayer for each of its players.
 */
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
  char place[100];
  // The padding lines up the columns for names of up to 12 and 10 characters. Longer names shift
  // the rest, and snprintf cuts the result at 99 characters.
  std::snprintf(place, sizeof(place), "%-12s %-10s at %.1f,%.1f",
                engine::GetEnumerationName(player.GetFieldPosition()).c_str(),
                engine::GetEnumerationName(player.running.GetPosition()).c_str(), position.x,
                position.z);
  std::string text = place;
  text += player.IsInPosition() ? "" : ", not there";
  text += player.movement.IsWalking() ? ", walks" : "";
  text += player.hands.HasBall() ? ", has the ball" : "";
  text += player.hands.IsThrowing() ? ", throws" : "";
  text += player.IsPaused() ? ", waits" : "";
  text += player.running.IsOut() ? ", out" : "";
  return text;
}

}  // namespace

std::string DescribeField(const FieldManager& field) {
  std::string text = field.GetUmpire()->GetStatusText();
  const TeamManager* const teams[] = {field.GetHomeTeam().Get(), field.GetAwayTeam().Get()};
  for (const TeamManager* const team : teams) {
    text += team->IsHome() ? "\nhome" : "\naway";
    text += team->IsFielding() ? " fields" : " bats";
    text += team->IsExiting() ? ", exits" : "";
    text += ", outs " + std::to_string(team->GetOuted());
    // Paused players are listed too, unlike in AnomalyDetector::FindFigures; DescribePlayer marks
    // them with "waits".
    for (const engine::Ref<Player>& player : team->GetPlayers()) {
      text += "\n  " + DescribePlayer(*player);
    }
  }
  return text;
}

}  // namespace Game::Soak
