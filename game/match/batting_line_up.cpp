/*
 * Keeps the batting team's waiting players in line and sends the first one to the plate once it is
 * free. Players start in arrivals_ while they walk up, move on to players_, where their index also
 * selects their place in slots_, and leave from the front. OnLateFrame drives these steps after
 * Setup has supplied the field and computed the places. Batters can be sent in each frame, while
 * arrivals and stalled walks wait for a shared timer.
 */
#include "game/match/batting_line_up.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/rotation.h"
#include "engine/navigation/navigation_ground.h"
#include "engine/paths/spline_path.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"
#include "game/match/umpire.h"

namespace Game {

namespace {

constexpr float groundSearchRadius = 15;
// In seconds. After a random time between these two, the queue admits arrivals and continues
// interrupted walks.
constexpr float minUpdateTime = 0.2f;
constexpr float maxUpdateTime = 0.3f;

// Whether the batter has hit the ball and stands on a base now.
bool IsSafeAfterHit(const Player& batter) {
  // A walked batter is left out until BaseRunning::Update sees them touch a base. A hitter who has
  // scored is left out, too, because Score sets their position back to Waiting.
  return !batter.running.IsOnWalk() && !batter.running.IsOut() && batter.IsTouchingBase() &&
         batter.running.GetPosition() != BatterPosition::Waiting;
}

}  // namespace

void BattingLineUp::Describe(engine::TypeBuilder<BattingLineUp>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(BattingLineUp, numSpaces_, spacing_, path_, onDeckArea_);
  type.Member("animName", &BattingLineUp::waitingPose_);
  type.Member("deckAnim", &BattingLineUp::onDeckPose_);
  ENGINE_MEMBERS(BattingLineUp, outPos_);
}
ENGINE_REGISTER_TYPE(BattingLineUp);

// Has to run before Enqueue or GetPosition, which need at least one entry in slots_.
void BattingLineUp::Setup(const engine::Ref<FieldManager>& field) {
  field_ = field;
  PrecachePositions();
  RestartUpdateTimer();
}

// Slot 0 is the on-deck area, and slot 1 is the start of the line. For example, numSpaces_ = 4 and
// spacing_ = 2 give the on-deck area and points at distances 0, 2 and 4.
void BattingLineUp::PrecachePositions() {
  slots_ = {onDeckArea_->GetPosition()};
  for (int slot = 1; slot < numSpaces_; ++slot) {
    slots_.push_back(GetPointInQueue(spacing_ * static_cast<float>(slot - 1)));
  }
  for (glm::vec3& slot : slots_) {
    // A point with no ground nearby stays as it is, so slot indexes never shift.
    slot = engine::GetService<engine::NavigationGround>()
               .FindNearest(slot, groundSearchRadius)
               .value_or(slot);
  }
}

glm::vec3 BattingLineUp::GetPointInQueue(float distance) const {
  if (!path_) {
    return GetTransform()->GetPosition() + GetTransform()->GetForward() * distance;
  }
  const float length = path_->GetLength();
  // For a path of length 6, a distance of 8 adds 2 units in this direction, and distances up to 6
  // add nothing.
  const glm::vec3 directionAtEnd =
      engine::GetForward(path_->GetOrientation(length, engine::PathUnits::Distance));
  // Continue straight ahead where the path ends.
  return path_->GetPosition(distance, engine::PathUnits::Distance) +
         directionAtEnd * std::max(distance - length, 0.0f);
}

// Call this once per frame at most, because each call adds the frame's time. The time stands still
// while the queue is empty, as OnLateFrame returns before this call.
bool BattingLineUp::AdvanceUpdateTimer() {
  const bool hasExpired = updateTime_ >= targetUpdateTime_;
  if (hasExpired) {
    RestartUpdateTimer();
  } else {
    updateTime_ += engine::GetService<engine::FrameTime>().deltaTime;
  }
  return hasExpired;
}

void BattingLineUp::RestartUpdateTimer() {
  updateTime_ = 0;
  targetUpdateTime_ = engine::GetService<engine::Random>().Range(minUpdateTime, maxUpdateTime);
}

// Indexes beyond the last slot share it: with 4 slots, index 6 gives slot 3.
const glm::vec3& BattingLineUp::GetPosition(std::size_t index) const {
  return slots_[std::min(index, slots_.size() - 1)];
}

engine::Ref<engine::Transform> BattingLineUp::GetBenchSeat(int index) const {
  // Without this check, lastSeat could be -1, and std::clamp needs a lower bound that isn't above
  // the upper one.
  if (!outPos_ || outPos_->GetSceneObject()->GetChildCount() == 0) {
    return {};
  }
  const engine::Ref<engine::SceneObject> bench = outPos_->GetSceneObject();
  const int lastSeat = static_cast<int>(bench->GetChildCount()) - 1;
  const int seat = std::clamp(index, 0, lastSeat);
  return bench->GetChild(static_cast<std::size_t>(seat))->GetTransform();
}

void BattingLineUp::TurnPlayer(Player& player) const {
  // Players who aren't in players_, such as those who sit down after an out, count as not next.
  const bool isNext = !players_.empty() && players_.front().Get() == &player;
  const glm::vec3 forward = GetTransform()->GetForward();
  player.movement.LookAt(player.GetPosition() + (isNext ? forward : -forward));
}

bool BattingLineUp::IsPlayerInQueue(const PlayerReference& player) const {
  return std::find(players_.begin(), players_.end(), player) != players_.end() ||
         std::find(arrivals_.begin(), arrivals_.end(), player) != arrivals_.end();
}

void BattingLineUp::Enqueue(const PlayerReference& player) {
  if (!IsPlayerInQueue(player)) {
    arrivals_.push_back(player);
    // Everybody heads for the end of the line first. AdmitArrivals assigns the actual place later.
    player->movement.SetDestination(slots_.back());
  }
}

void BattingLineUp::RemoveCharacterFromQueue(const PlayerReference& player) {
  std::erase(players_, player);
  std::erase(arrivals_, player);
}

void BattingLineUp::Reset() {
  for (const PlayerReference& player : players_) {
    if (player) {
      ClearPoses(*player);
    }
  }
  for (const PlayerReference& player : arrivals_) {
    if (player) {
      // Arrivals can't have the on-deck pose, because UpdatePoses gives it only to the first of
      // players_.
      SetPose(*player, waitingPose_, false);
    }
  }
  players_.clear();
  arrivals_.clear();
}

void BattingLineUp::ClearPoses(Player& player) const {
  SetPose(player, waitingPose_, false);
  SetPose(player, onDeckPose_, false);
}

void BattingLineUp::SetPose(Player& player, const std::string& pose, bool value) const {
  if (!pose.empty()) {
    player.GetAnimator().SetBool(pose, value);
  }
}

void BattingLineUp::OnLateFrame() {
  if (!field_) {
    return;
  }
  // The steps below dereference the players without checking, so empty references have to go
  // first.
  const auto isGone = [](const PlayerReference& player) { return !player; };
  std::erase_if(players_, isGone);
  std::erase_if(arrivals_, isGone);
  if (players_.empty() && arrivals_.empty()) {
    return;
  }
  const bool isUpdateDue = AdvanceUpdateTimer();
  const bool isFirstInPosition = !players_.empty() && players_.front()->IsInPosition();
  // A fair hit clears the current batter while the ball is still in play, so the next batter has
  // to wait for both.
  const bool isPlateFree =
      field_->IsInGame() && !field_->GetCurrentBatter() && !field_->IsBallInPlay();
  if (isFirstInPosition && isPlateFree && !paused_) {
    SendNextBatter();
  }
  if (isUpdateDue) {
    ContinueInterruptedWalks();
  }
  // This value is from before SendNextBatter. So the poses that SendNextBatter has ended stay off
  // for a frame, even if the queue has just started to move up.
  UpdatePoses(isFirstInPosition);
  if (isUpdateDue) {
    AdmitArrivals();
  }
}

// Only switches poses on. MoveUp and SendNextBatter switch them off.
void BattingLineUp::UpdatePoses(bool isFirstInPosition) const {
  const bool isQueueMovingUp = !isFirstInPosition;
  for (std::size_t index = 0; index < players_.size(); ++index) {
    // While the queue moves up, those who walk already take their poses. After that, everybody
    // takes their pose on arrival.
    const bool isWalking = !players_[index]->IsInPosition();
    if (isWalking == isQueueMovingUp) {
      SetPose(*players_[index], index == 0 ? onDeckPose_ : waitingPose_, true);
    }
  }
}

void BattingLineUp::ContinueInterruptedWalks() {
  for (std::size_t index = 0; index < players_.size(); ++index) {
    const PlayerReference& player = players_[index];
    if (!player->IsInPosition() && player->movement.GetHasReachedTheDestination()) {
      player->movement.SetDestination(GetPosition(index));
    }
  }
}

void BattingLineUp::SendNextBatter() {
  // This has to be a copy, because erasing the first element would change what a reference to it
  // refers to.
  const PlayerReference batter = players_.front();
  players_.erase(players_.begin());
  // Comes after the erase, so that everybody gets the place of their new, lower index.
  MoveUp();
  batter->batting.EndOfLineup();
  SetPose(*batter, onDeckPose_, false);
  FinishLastPlay();
  field_->SetCurrentBatter(batter);
}

void BattingLineUp::MoveUp() {
  for (std::size_t index = 0; index < players_.size(); ++index) {
    ClearPoses(*players_[index]);
    players_[index]->movement.StepToDestination(GetPosition(index));
  }
}

void BattingLineUp::FinishLastPlay() {
  // This is empty if the last batter was put out at the plate, because SetOut clears it.
  const PlayerReference lastBatter = field_->GetLastBatter();
  if (lastBatter && IsSafeAfterHit(*lastBatter)) {
    field_->GetUmpire()->Announce(Umpire::Call::Safe, field_->IsHomeTeamBatting());
  }
  field_->GetHomeTeam()->ResetPowerupUses(PowerUpUse::Override::No);
  field_->GetAwayTeam()->ResetPowerupUses(PowerUpUse::Override::No);
}

bool BattingLineUp::IsCloseEnough(const glm::vec3& position) const {
  const float reach = 2 * spacing_;
  // The second place is the next free one. With a spacing of 2, a player within 4 units of either
  // place can be admitted.
  return glm::distance(position, slots_.back()) <= reach ||
         glm::distance(position, GetPosition(players_.size())) <= reach;
}

void BattingLineUp::AdmitArrivals() {
  std::vector<PlayerReference> waiting;
  for (const PlayerReference& player : arrivals_) {
    const bool hasArrived = player->movement.GetHasReachedTheDestination();
    // Admit nobody who comes after somebody who has to wait.
    if (waiting.empty() && IsCloseEnough(player->GetPosition())) {
      SetPose(*player, waitingPose_, false);
      players_.push_back(player);
      player->movement.SetDestination(GetPosition(players_.size() - 1));
      // Also clears the player's strikes, through SetPosition and Batting::Reset.
      player->running.QueueJoined();
      continue;
    }
    SetPose(*player, waitingPose_, hasArrived);
    waiting.push_back(player);
    if (hasArrived) {
      // Move up if a place farther ahead has become free.
      player->movement.SetDestination(GetPosition(players_.size() + waiting.size() - 1));
    }
  }
  arrivals_ = std::move(waiting);
}

}  // namespace Game
