/*
 * Takes fans through a waiting line in two stages. Enqueue lists a fan in arriving_ and sends them
 * to the last slot; once they are near, ProcessArrivals moves them to characters_ if there is
 * room. OnLateFrame drives both stages: it updates the first fan on each frame, but looks for
 * arrivals and stopped fans only every 0.2 to 0.3 seconds. A fan's index in characters_ determines
 * their slot. The queue disables itself when both lists are empty, so Enqueue has to enable it
 * again.
 */
#include "game/stadium/buildings/queue.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/maths/rotation.h"
#include "engine/navigation/navigation_ground.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "game/stadium/buildings/activity.h"
#include "game/stadium/buildings/building.h"

namespace Game {

void Queue::Describe(engine::TypeBuilder<Queue>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Queue, waitTime_, numSpaces_, spacing_, path_, linkedActivity_);
}
ENGINE_REGISTER_TYPE(Queue);

void Queue::OnCreated() {
  DisableIfEmpty();
}

void Queue::SetUp(const engine::Ref<Building>& building) {
  if (!building_) {
    building_ = building;
  }
}

void Queue::SetPath() {
  if (!path_) {
    path_ = GetSceneObject()->AddComponent<engine::SplinePath>();
    path_->SetWaypoints({{{0, 0, 0}, {0, 0, 1}}, {{0, 0, 2.5f}, {0, 0, 1}}});
  }
}

void Queue::SetSize(int size) {
  numSpaces_ = std::max(size, 0);
  PrecachePositions();
}

float Queue::GetOfflineInterval() const {
  constexpr float ingressTime = 0.5f;
  return waitTime_ + ingressTime;
}

void Queue::ResetUpdateTime() {
  updateTime_ = 0;
  // The interval is random, so that the queues don't all do this work in the same frame.
  targetUpdateTime_ = engine::GetService<engine::Random>().Range(0.2f, 0.3f);
}

void Queue::PrecachePositions() {
  // The slots are calculated again only when the number of spaces has changed. Other changes, such
  // as a new spacing, don't refresh them.
  if (static_cast<int>(slots_.size()) == numSpaces_) {
    return;
  }
  slots_.clear();
  for (int index = 0; index < numSpaces_; ++index) {
    Slot slot = CalculateSlot(index);
    // Move the slot to the nearest place that fans can walk to.
    constexpr float searchRadius = 15;
    if (const std::optional<glm::vec3> ground =
            engine::GetService<engine::NavigationGround>().FindNearest(slot.position,
                                                                       searchRadius)) {
      // If no walkable place is found within the radius, the slot keeps its calculated position.
      slot.position = *ground;
    }
    slots_.push_back(slot);
  }
  entryRotation_ = engine::LookRotation(-GetTransform()->GetForward());
}

Queue::Slot Queue::CalculateSlot(int index) const {
  // The path leads from the front of the queue to its back, and the fans face the front.
  const float distance = spacing_ * static_cast<float>(index);
  if (!path_) {
    const glm::vec3 forward = GetTransform()->GetForward();
    return {GetTransform()->GetPosition() + forward * distance, engine::LookRotation(-forward)};
  }
  // With a spacing of 1.5 and a path 2.5 long, slot 1 lies on the path at 1.5, and slot 2, at 3,
  // lies 0.5 beyond its end.
  const float length = path_->GetLength();
  const glm::quat along =
      path_->GetOrientation(std::min(distance, length), engine::PathUnits::Distance);
  // Beyond the end of the path, the queue continues in a straight line.
  const glm::vec3 position =
      distance <= length
          ? path_->GetPosition(distance, engine::PathUnits::Distance)
          : path_->GetEndPosition() + engine::GetForward(along) * (distance - length);
  return {position, along * engine::AngleAxis(180, engine::upAxis)};
}

const Queue::Slot& Queue::GetNextSlot() const {
  // Fans beyond the last slot share it. There must be at least one slot, because the subtraction
  // would wrap around at 0.
  return slots_[std::min(characters_.size(), slots_.size() - 1)];
}

// Also returns true for an empty queue. A fan counts as in range within the length of the whole
// queue, for example 15 for 10 spaces that are 1.5 apart.
bool Queue::IsNobodyInRange() const {
  const float queueLength = spacing_ * static_cast<float>(numSpaces_);
  for (std::size_t index = 0; index < characters_.size() && index < slots_.size(); ++index) {
    const FanReference& fan = characters_[index];
    if (!fan) {
      continue;
    }
    const glm::vec3 position = fan->GetFanObject()->GetTransform()->GetPosition();
    if (glm::distance(position, slots_[index].position) <= queueLength) {
      return false;
    }
  }
  return true;
}

void Queue::Enqueue(const FanReference& fan) {
  PrecachePositions();
  if (slots_.empty()) {
    fan->QueueNotJoined(this);
    return;
  }
  // Nobody checks for room yet. That happens on arrival, when the number of free places may have
  // changed.
  arriving_.push_back(fan);
  SendToBack(fan);
  SetEnabled(true);
}

void Queue::Admit(const FanReference& fan) {
  // The first fan of an empty queue must not inherit waiting time from an earlier one.
  if (characters_.empty()) {
    time_ = 0;
    ResetUpdateTime();
  }
  characters_.push_back(fan);
  SendToSlot(characters_.size() - 1);
}

void Queue::SendToBack(const FanReference& fan) const {
  fan->SetDestination(slots_.back().position, entryRotation_);
}

void Queue::SendToSlot(std::size_t index) const {
  const Slot& slot = slots_[std::min(index, slots_.size() - 1)];
  characters_[index]->SetDestination(slot.position, slot.rotation);
}

void Queue::RemoveCharacterFromQueue(const FanReference& fan) {
  std::erase(characters_, fan);
  std::erase(arriving_, fan);
  DisableIfEmpty();
}

void Queue::DisableIfEmpty() {
  if (characters_.empty() && arriving_.empty()) {
    SetEnabled(false);
  }
}

void Queue::OverrideTargetActivity(const engine::Ref<Activity>& activity) {
  for (const FanReference& fan : characters_) {
    if (fan) {
      fan->OverrideActivity(activity);
    }
  }
}

void Queue::Reset() {
  time_ = 0;
  characters_.clear();
  arriving_.clear();
  SetEnabled(false);
}

Brumbold::StoredDictionary Queue::GetSaveData() const {
  std::vector<Brumbold::StoredValue> fans;
  for (const FanReference& fan : characters_) {
    if (fan) {
      Brumbold::StoredDictionary record;
      fan->AddSaveData(record);
      fans.emplace_back(std::move(record));
    }
  }
  Brumbold::StoredDictionary output;
  output[savedFansKey] = std::move(fans);
  return output;
}

void Queue::RemoveMissingFans() {
  const auto isGone = [](const FanReference& fan) { return !fan; };
  std::erase_if(characters_, isGone);
  std::erase_if(arriving_, isGone);
}

void Queue::OnLateFrame() {
  // This comes first, because the steps below use the fans in characters_ without checking them.
  RemoveMissingFans();
  const float seconds = engine::GetService<engine::FrameTime>().deltaTime;
  const bool shouldCheckArrivals = updateTime_ >= targetUpdateTime_;
  if (shouldCheckArrivals) {
    ResetUpdateTime();
  } else {
    updateTime_ += seconds;
  }
  if (!characters_.empty()) {
    UpdateFirstFan(seconds);
  }
  if (shouldCheckArrivals) {
    SendStoppedFansToSlots();
    ProcessArrivals();
  }
  DisableIfEmpty();
}

void Queue::SendStoppedFansToSlots() {
  for (std::size_t index = 0; index < characters_.size(); ++index) {
    if (!characters_[index]->IsInPosition() && characters_[index]->GetHasReachedTheDestination()) {
      SendToSlot(index);
    }
  }
}

void Queue::UpdateFirstFan(float seconds) {
  // This is a copy, because Dequeue erases the entry that Peek refers to, and the fan is still
  // needed afterwards.
  const FanReference head = Peek();
  if (paused_) {
    // The fan's progress shows 0 during a pause, but time_ is kept, so the wait continues where it
    // stopped.
    head->UpdateActivityProgress(0);
    return;
  }
  if (!head->IsInPosition()) {
    return;
  }
  // With a wait of 4 seconds, the progress is 0.25 after 1 second. A wait of 0 skips this branch,
  // and with it the division.
  if (time_ < waitTime_) {
    time_ += seconds;
    head->UpdateActivityProgress(engine::Clamp01(time_ / waitTime_));
    return;
  }
  // If the fan may not leave yet, time_ stays at its full value and the question is asked again on
  // the next frame.
  if (MayLeave(head)) {
    Dequeue();
    head->UpdateActivityProgress(0);
    time_ = 0;
    // The fan is told last, when the queue has already removed them and reset its timer for the
    // next one.
    head->FinishedWaiting(building_, this);
  }
}

bool Queue::MayLeave(const FanReference& fan) {
  // Call all handlers, even if one of them has already returned false.
  bool allAgree = true;
  for (const WaitDoneHandler& handler : onWaitDone_) {
    const bool agrees = handler(this, fan);
    allAgree = allAgree && agrees;
  }
  if (!allAgree) {
    return false;
  }
  const bool needsWholeGroup =
      linkedActivity_ && !linkedActivity_->IsSolo() && linkedActivity_->RequiresAllCharacters();
  if (!needsWholeGroup) {
    return true;
  }
  // Fans in the queue and at the activity count together: if 4 are required, 3 here and 1 there
  // are enough. The fan who wants to leave is still among those in the queue.
  const std::size_t groupSize = characters_.size() + linkedActivity_->GetCurrentCharacters().size();
  return static_cast<int>(groupSize) >= linkedActivity_->GetNumberOfCharactersRequired();
}

void Queue::Dequeue() {
  characters_.erase(characters_.begin());
  // In a queue for a group activity, the remaining fans don't move up when the first fan leaves,
  // because they will follow to the same activity.
  if (linkedActivity_ && !linkedActivity_->IsSolo()) {
    return;
  }
  // After the erasure, each index is one lower, so the fan from slot 1 now steps to slot 0.
  for (std::size_t index = 0; index < characters_.size() && index < slots_.size(); ++index) {
    characters_[index]->StepToDestination(slots_[index].position, slots_[index].rotation);
  }
}

void Queue::ProcessArrivals() {
  const float joinDistance = 2 * spacing_;
  // Use a copy, because a fan who is turned away may join this queue again at once.
  const std::vector<FanReference> fans(arriving_.rbegin(), arriving_.rend());
  // The copy is in reverse order, so the fan who was added last is handled first.
  for (const FanReference& fan : fans) {
    if (!fan || slots_.empty()) {
      continue;
    }
    const glm::vec3 position = fan->GetFanObject()->GetTransform()->GetPosition();
    // The next free slot counts as well as the last one, since a fan may come past it on the way
    // to the back. With a spacing of 1.5, being within 3 of either is enough.
    const bool hasArrived = glm::distance(position, slots_.back().position) <= joinDistance ||
                            glm::distance(position, GetNextSlot().position) <= joinDistance;
    if (hasArrived) {
      // The fan is erased before the callbacks. Otherwise, a fan who joins again from
      // QueueNotJoined would lose their new entry.
      std::erase(arriving_, fan);
      if (HasSpace()) {
        Admit(fan);
        fan->QueueJoined(this);
      } else {
        fan->QueueNotJoined(this);
      }
    } else if (fan->GetHasReachedTheDestination()) {
      // The fan has stopped on the way.
      SendToBack(fan);
    }
  }
}

}  // namespace Game
