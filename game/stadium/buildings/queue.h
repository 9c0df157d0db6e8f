#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/paths/spline_path.h"
#include "game/stadium/buildings/fan.h"

namespace Game {

// Fans who line up for an activity. They walk to the back of the queue, join it there, and move up
// from slot to slot. The first fan leaves after waiting, as soon as an activity is free.
class Queue final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Queue>& type);

  // Sets the queue's building. Later calls have no effect.
  void SetUp(const engine::Ref<Building>& building);
  void AddWaitDoneHandler(WaitDoneHandler handler) { onWaitDone_.push_back(std::move(handler)); }
  const engine::Ref<Building>& GetBuilding() const { return building_; }
  const engine::Ref<Activity>& GetLinkedActivity() const { return linkedActivity_; }
  // The queue's key in the building's saved state.
  const std::string& GetIdKey() const { return GetName(); }

  // If the queue has no path, adds a short straight one, which can then be edited.
  void SetPath();

  int GetSize() const { return numSpaces_; }
  void SetSize(int size);
  float GetWaitTime() const { return waitTime_; }
  void SetWaitTime(float seconds) { waitTime_ = seconds; }
  // How many seconds each fan spends at the front of the queue, including the step to get there.
  float GetOfflineInterval() const;
  bool IsEmpty() const { return characters_.empty(); }
  bool HasSpace() const { return GetSpaces() > 0; }
  int GetSpaces() const { return numSpaces_ - static_cast<int>(characters_.size()); }
  // The number of free places, minus the fans who are still on their way to the queue.
  int GetPotentialSpaces() const { return GetSpaces() - static_cast<int>(arriving_.size()); }
  // Whether all fans in the queue are still far from their slots.
  bool IsNobodyInRange() const;
  const std::vector<FanReference>& GetCharacters() const { return characters_; }
  // The fan at the front. The queue must not be empty.
  const FanReference& Peek() const { return characters_.front(); }

  void Enqueue(const FanReference& fan);
  void RemoveCharacterFromQueue(const FanReference& fan);
  void OverrideTargetActivity(const engine::Ref<Activity>& activity);
  void Pause(bool pause) { paused_ = pause; }
  // Empties the queue without telling the fans.
  void Reset();

  // The queue is empty after a restart, so Load does nothing. The saved data only serves
  // PeopleInActivityAtStart, which returns how many fans were saved.
  Brumbold::StoredDictionary GetSaveData() const;
  void Load(const std::shared_ptr<Brumbold::StoredDictionary>& /*record*/) {}
  static int PeopleInActivityAtStart(Brumbold::StoredDictionary& record) {
    return CountSavedFans(record);
  }

  void OnCreated() override;
  void OnLateFrame() override;

 private:
  struct Slot {
    glm::vec3 position{0};
    glm::quat rotation{1, 0, 0, 0};
  };

  void PrecachePositions();
  void ResetUpdateTime();
  Slot CalculateSlot(int index) const;
  const Slot& GetNextSlot() const;
  void Admit(const FanReference& fan);
  void SendToBack(const FanReference& fan) const;
  void SendToSlot(std::size_t index) const;
  // Fans can stop before they reach their slot. Makes them continue.
  void SendStoppedFansToSlots();
  void UpdateFirstFan(float seconds);
  bool MayLeave(const FanReference& fan);
  void Dequeue();
  void DisableIfEmpty();
  void RemoveMissingFans();
  void ProcessArrivals();

  // Set in data files.
  float waitTime_ = 0;
  int numSpaces_ = 100;
  float spacing_ = 1.5f;
  // The front of the queue is at the path's start. Without a path, the queue runs straight ahead
  // from its object.
  engine::Ref<engine::SplinePath> path_;
  engine::Ref<Activity> linkedActivity_;

  engine::Ref<Building> building_;
  std::vector<WaitDoneHandler> onWaitDone_;
  bool paused_ = false;
  // Sorted by slot, starting at the front.
  std::vector<FanReference> characters_;
  std::vector<FanReference> arriving_;
  // World positions. They don't follow when the queue's object moves.
  std::vector<Slot> slots_;
  glm::quat entryRotation_{1, 0, 0, 0};
  // How many seconds the first fan has waited at the front.
  float time_ = 0;
  // Seconds since the last check for arriving fans, and the interval until the next check.
  float updateTime_ = 0;
  float targetUpdateTime_ = 0;
};

}  // namespace Game
