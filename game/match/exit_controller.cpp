/*
 * Leads team members off the field one at a time. Each frame drops members who no longer exist,
 * holds back those who are too close behind somebody, and then hands the first one found near the
 * exit to their team.
 */
#include "game/match/exit_controller.h"

#include <algorithm>

#include "game/match/player.h"
#include "game/match/team_manager.h"

namespace Game {

ENGINE_REGISTER_TYPE(ExitController);

namespace {

constexpr float arrivalDistance = 1;
// Team members keep this distance from the person in front of them. If they get closer, they stop
// for queueWaitTime seconds.
constexpr float spacing = 0.8f;
constexpr float queueWaitTime = 0.2f;

}  // namespace

// Doesn't look for duplicates. GoingToExit tells whether a member is already listed.
void ExitController::Add(const engine::Ref<Player>& player) {
  players_.push_back(player);
  player->movement.SetDestination(GetTransform());
}

bool ExitController::GoingToExit(const engine::Ref<Player>& player) const {
  return std::find(players_.begin(), players_.end(), player) != players_.end();
}

void ExitController::FormQueue() {
  // With members 2.5 and 3 from the exit and 0.5 apart, only the farther one waits, as 0.5 is
  // below spacing.
  for (const engine::Ref<Player>& player : players_) {
    if (IsSomebodyInFrontOf(*player)) {
      player->movement.StandStillFor(queueWaitTime);
    }
  }
}

bool ExitController::IsSomebodyInFrontOf(const Player& player) const {
  const glm::vec3 exit = GetTransform()->GetPosition();
  const glm::vec3 position = player.GetPosition();
  const float distanceToExit = glm::distance(position, exit);
  return std::any_of(players_.begin(), players_.end(), [&](const engine::Ref<Player>& other) {
    const glm::vec3 otherPosition = other->GetPosition();
    // The strict comparison keeps members from blocking themselves, or each other at equal
    // distance.
    return glm::distance(otherPosition, exit) < distanceToExit &&
           glm::distance(otherPosition, position) < spacing;
  });
}

void ExitController::OnFrame() {
  // This must come first, because the code below dereferences every entry.
  std::erase_if(players_, [](const engine::Ref<Player>& player) { return !player; });
  FormQueue();
  const glm::vec3 exit = GetTransform()->GetPosition();
  for (std::size_t index = 0; index < players_.size(); ++index) {
    const engine::Ref<Player> player = players_[index];
    if (glm::distance(player->GetPosition(), exit) <= arrivalDistance) {
      // The copy in `player` keeps the reference usable after its entry is erased.
      players_.erase(players_.begin() + static_cast<std::ptrdiff_t>(index));
      player->GetTeam().ExitPlayer(player);
      // Only one person leaves in each frame. The others follow in the next ones.
      return;
    }
    // Sends on members whose walk has ended short of the exit.
    if (!player->movement.IsWalking()) {
      player->movement.SetDestination(exit);
    }
  }
}

}  // namespace Game
