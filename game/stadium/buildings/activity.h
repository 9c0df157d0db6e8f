#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "game/stadium/buildings/fan.h"

namespace Game {

// Something that fans do inside a building. It begins when it has its fans and they stand ready,
// lasts for one round of the building, and takes new fans a little later.
class Activity : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Activity>& type);

  // Asleep from here on until a fan comes.
  virtual void Setup(const engine::Ref<Building>& building);
  // Sends everybody home who is still inside.
  virtual void Reset();

  const engine::Ref<Building>& GetBuilding() const { return building_; }
  std::string GetIdKey() const;
  // Takes no further fan.
  bool IsBusy() const { return busy_; }
  bool IsStarted() const { return started_; }
  bool IsSolo() const { return numberOfCharactersRequired_ == 1; }
  bool RequiresAllCharacters() const { return requiresAllCharacters_; }
  int GetNumberOfCharactersRequired() const { return numberOfCharactersRequired_; }
  // Fans walk to places of their own and stay in view.
  bool HasIndividualPositions() const { return walkToIndividualActivityPositions_; }
  const std::vector<FanReference>& GetCurrentCharacters() const { return currentCharacters_; }
  // An out-of-range error when nobody takes part.
  const FanReference& GetFirstCharacter() const { return currentCharacters_.at(0); }

  // The fan comes from a queue. Answers where he is to stand.
  virtual engine::Ref<engine::Transform> CharacterEngaged(const FanReference& fan);
  virtual void StartActivity();
  virtual void EndActivity();
  // One that is over ends all the same.
  void Pause(bool pause) { paused_ = pause; }

  float GetActivityDuration() const;
  // Until the next start, which takes one round of the building.
  void SetDuration(float seconds) { currentDuration_ = seconds; }
  float GetCurrentTime() const { return currentTime_; }
  void SetCurrentTime(float seconds) { currentTime_ = seconds; }
  // How much faster than authored the fans move.
  float GetSpeedMultiplier() const;
  virtual void RefreshSpeedMultiplier();

  engine::Event<>& ActivityStarted() { return activityStarted_; }
  engine::Event<>& ActivityEnded() { return activityEnded_; }

  // Only how many fans take part; loading brings none of them back.
  Brumbold::StoredDictionary GetSaveData() const;
  void Load(const std::shared_ptr<Brumbold::StoredDictionary>& /*record*/) {}
  static int PeopleInActivityAtStart(Brumbold::StoredDictionary& record) {
    return CountSavedFans(record);
  }

  // By which an editor finds a picture for it: the first word of the object's name.
  virtual std::string GetIconName() const;

  void OnFrame() override;

 protected:
  virtual void UpdateActivity();
  virtual void OnBecomeAvailable() {}
  // Of those who are still there.
  template <typename Function>
  void ForEachFan(const Function& function) const {
    for (std::size_t index = 0; index < currentCharacters_.size(); ++index) {
      if (currentCharacters_[index]) {
        function(currentCharacters_[index], index);
      }
    }
  }

 private:
  void BecomeAvailable();
  void DropMissing();

  // Authored.
  float activityDuration_ = 30;
  int numberOfCharactersRequired_ = 1;
  bool requiresAllCharacters_ = false;
  bool showProgressRing_ = false;
  bool walkToIndividualActivityPositions_ = false;

  engine::Ref<Building> building_;
  bool busy_ = false;
  bool started_ = false;
  bool paused_ = false;
  float currentDuration_ = 0;
  float currentTime_ = 0;
  std::vector<FanReference> currentCharacters_;
  engine::EventSource<> activityStarted_;
  engine::EventSource<> activityEnded_;
};

}  // namespace Game
