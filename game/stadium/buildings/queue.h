#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/paths/spline_path.h"
#include "game/stadium/buildings/fan.h"

namespace Game {

// Fans who line up for an activity. They walk to the back, are admitted there, move up from slot to
// slot, and leave from the head when they have waited and there is something to do for them.
class Queue final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Queue>& type);

  // The first building that takes the queue keeps it.
  void SetUp(const engine::Ref<Building>& building);
  void AddWaitDoneHandler(WaitDoneHandler handler) { onWaitDone_.push_back(std::move(handler)); }
  const engine::Ref<Building>& GetBuilding() const { return building_; }
  const engine::Ref<Activity>& GetLinkedActivity() const { return linkedActivity_; }
  // Names the queue in the building's saved state.
  const std::string& GetIdKey() const { return GetName(); }

  // Gives a queue without a path a short one, straight ahead, for its author to bend.
  void SetPath();

  int GetSize() const { return numSpaces_; }
  void SetSize(int size);
  float GetWaitTime() const { return waitTime_; }
  void SetWaitTime(float seconds) { waitTime_ = seconds; }
  // What one fan takes at the head, with the step that brings him there.
  float GetOfflineInterval() const;
  bool IsEmpty() const { return characters_.empty(); }
  bool HasSpace() const { return GetSpaces() > 0; }
  int GetSpaces() const { return numSpaces_ - static_cast<int>(characters_.size()); }
  // Without those who are on their way to the back.
  int GetPotentialSpaces() const { return GetSpaces() - static_cast<int>(arriving_.size()); }
  // No admitted fan is near his slot.
  bool IsNobodyInRange() const;
  const std::vector<FanReference>& GetCharacters() const { return characters_; }
  // The head; only of a queue that is not empty.
  const FanReference& Peek() const { return characters_.front(); }

  void Enqueue(const FanReference& fan);
  void RemoveCharacterFromQueue(const FanReference& fan);
  void OverrideTargetActivity(const engine::Ref<Activity>& activity);
  void Pause(bool pause) { paused_ = pause; }
  // Forgets the fans without telling them.
  void Reset();

  // Only how many fans stand here; loading brings none of them back.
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
  Slot FindSlot(int index) const;
  const Slot& GetNextSlot() const;
  void Admit(const FanReference& fan);
  void SendToBack(const FanReference& fan) const;
  void SendToSlot(std::size_t index) const;
  void ServeHead(float seconds);
  bool MayLeave(const FanReference& fan);
  void Dequeue();
  void SleepWhenEmpty();
  void DropMissing();
  void ReceiveArrivals();

  // Authored.
  float waitTime_ = 0;
  int numSpaces_ = 100;
  float spacing_ = 1.5f;
  // The head stands at its start. Without one the queue goes straight ahead from its object.
  engine::Ref<engine::SplinePath> path_;
  engine::Ref<Activity> linkedActivity_;

  engine::Ref<Building> building_;
  std::vector<WaitDoneHandler> onWaitDone_;
  bool paused_ = false;
  // By slot, the head first.
  std::vector<FanReference> characters_;
  std::vector<FanReference> arriving_;
  // World places; moving the queue does not move them.
  std::vector<Slot> slots_;
  glm::quat entryRotation_{1, 0, 0, 0};
  // For how long the head has stood in his place.
  float time_ = 0;
  // Arrivals are looked at a few times a second.
  float updateTime_ = 0;
  float targetUpdateTime_ = 0;
};

}  // namespace Game
