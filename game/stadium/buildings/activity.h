#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "game/stadium/buildings/fan.h"

namespace Game {

// Something that fans do inside a building. An activity starts when enough fans have come and all
// are in place. The building decides how long the activity takes. A few seconds after the end, the
// activity accepts new fans.
class Activity : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Activity>& type);

  // Disables the component until a fan comes.
  virtual void Setup(const engine::Ref<Building>& building);
  // Stops the activity and destroys the fans who are still inside.
  virtual void Reset();

  const engine::Ref<Building>& GetBuilding() const { return building_; }
  std::string GetIdKey() const;
  // Whether the activity accepts no more fans.
  bool IsBusy() const { return busy_; }
  bool IsStarted() const { return started_; }
  bool IsSolo() const { return numberOfCharactersRequired_ == 1; }
  bool RequiresAllCharacters() const { return requiresAllCharacters_; }
  int GetNumberOfCharactersRequired() const { return numberOfCharactersRequired_; }
  // Whether each fan has a place of their own and stays visible.
  bool HasIndividualPositions() const { return walkToIndividualActivityPositions_; }
  const std::vector<FanReference>& GetCurrentCharacters() const { return currentCharacters_; }
  // Throws an out-of-range error if nobody takes part.
  const FanReference& GetFirstCharacter() const { return currentCharacters_.at(0); }

  // Adds a fan who comes from a queue. Returns the place where they should stand.
  virtual engine::Ref<engine::Transform> CharacterEngaged(const FanReference& fan);
  virtual void StartActivity();
  virtual void EndActivity();
  // A paused activity doesn't start, and its time doesn't run.
  void Pause(bool pause) { paused_ = pause; }

  float GetActivityDuration() const;
  // Only changes the duration of the current run, because StartActivity always takes the duration
  // from the building.
  void SetDuration(float seconds) { currentDuration_ = seconds; }
  float GetCurrentTime() const { return currentTime_; }
  void SetCurrentTime(float seconds) { currentTime_ = seconds; }
  // The speed of the fans' animations. 1 is the normal speed.
  float GetSpeedMultiplier() const;
  virtual void RefreshSpeedMultiplier();

  engine::Event<>& ActivityStarted() { return activityStarted_; }
  engine::Event<>& ActivityEnded() { return activityEnded_; }

  // The activity is empty after a restart, so Load does nothing. The saved data only serves
  // PeopleInActivityAtStart, which returns how many fans were saved.
  Brumbold::StoredDictionary GetSaveData() const;
  void Load(const std::shared_ptr<Brumbold::StoredDictionary>& /*record*/) {}
  static int PeopleInActivityAtStart(Brumbold::StoredDictionary& record) {
    return CountSavedFans(record);
  }

  // The name of the activity's icon in an editor: the first word of the object's name.
  virtual std::string GetIconName() const;

  void OnFrame() override;

 protected:
  virtual void UpdateActivity();
  virtual void OnBecomeAvailable() {}
  // How much higher than usual the fans' progress meters should float.
  float GetProgressMeterExtraOffset() const { return progressMeterExtraOffset_; }
  // Calls the function for each fan who still exists, with the fan's index.
  template <typename Function>
  void ForEachFan(const Function& function) const {
    for (std::size_t index = 0; index < currentCharacters_.size(); ++index) {
      if (currentCharacters_[index]) {
        function(currentCharacters_[index], index);
      }
    }
  }

 private:
  // Tells the fans in the building's queues that this is their next activity.
  void InviteWaitingFans();
  bool CanStartWithoutOthers() const;
  // Whether the only fan wants to start again at once.
  bool ShouldRepeat() const;
  void RepeatWithSameFan();
  void ReportEnd();
  void BecomeAvailable();
  void RemoveMissingFans();

  // Set in data files.
  float activityDuration_ = 30;
  int numberOfCharactersRequired_ = 1;
  bool requiresAllCharacters_ = false;
  float progressMeterExtraOffset_ = 0;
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
