#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/idle/idle_controller.h"
#include "game/rules/building_data_ui.h"
#include "game/rules/customisation_data.h"
#include "game/stadium/buildings/building.h"
#include "game/stadium/buildings/stands.h"

namespace Game {

// Manages all buildings. Their objects must be children of the controller's object. Refreshes a
// building when the player unlocks or upgrades its area.
class BuildingsController final : public IdleController, public IBuildingsController {
 public:
  static void Describe(engine::TypeBuilder<BuildingsController>& type);

  using Buildings = std::vector<engine::Ref<Building>>;

  void Setup(const engine::Ref<IdleGame>& game) override;
  void Shutdown() override;
  void Reset() override;
  void Restart() override {}
  void RefreshData() override;
  void OnAreaUpgradeLevelChanged(const std::string& upgradeId, const std::string& areaId,
                                 int level) override;

  std::vector<engine::Ref<IBuilding>> GetBuildings() const override;
  std::vector<engine::Ref<IBuilding>> GetBuildings(DepartmentId department) const override;
  engine::Ref<IBuilding> GetBuildingById(AreaId area) const override { return FindBuilding(area); }
  engine::Ref<Building> FindBuilding(AreaId area) const;
  std::vector<AreaId> GetAreasList() const;
  const Buildings& GetBuiltBuildings() const { return builtBuildings_; }
  int GetNumAreasBuilt() const { return static_cast<int>(builtBuildings_.size()); }

  bool CanUnlock(DepartmentId department) const override;
  // Whether the player can unlock an area in any department.
  bool CanUnlockSomething() const;
  int GetNumberOfAreasThatCanBeUnlocked() const;

  enum class Choice { First, Random };
  // Returns a building with room for another fan: the first one or a random one. By default,
  // searches all buildings that have been built. `excluded`, `allowed` and `candidates` restrict
  // the search.
  engine::Ref<Building> GetNextAvailableBuilding(const std::vector<AreaId>& excluded,
                                                 const std::vector<AreaId>* allowed, Choice choice,
                                                 const Buildings* candidates = nullptr) const;
  // Return a random unlocked area with room in its queue, or noArea if there is none.
  // GetRandomUnlockedArea never returns `lastArea`. GetUnlockedAreaFromList only returns one of
  // `areas`.
  AreaId GetRandomUnlockedArea(AreaId lastArea) const;
  AreaId GetUnlockedAreaFromList(const std::vector<AreaId>& areas) const;

  int TotalSeats() const override;
  void ShowCrowds(bool jump) override;
  void SetConcessionADBoost(bool active) override;

  // The speed of all activities as a multiple of the normal speed.
  float GetSpeedupMultiplier() const { return speedMultiplier_; }
  void SetSpeedupMultiplier(float multiplier);
  void PauseTraining(bool pause);

  // Sorted by priority, the highest first, because fans try the exits in this order.
  const std::vector<engine::Ref<IWorldExit>>& GetWorldExitControllers() const { return exits_; }
  void AddWorldExitController(const engine::Ref<IWorldExit>& exit);
  void RemoveWorldSxitController(const engine::Ref<IWorldExit>& exit);

  // Does nothing if there is no area with this name.
  void RefreshBuildingData(const std::string& areaId);
  void RefreshBuildingData(AreaId area);
  void RefreshBuiltBuildings() override;
  void ResetAllBuildings() override;
  void SaveState() override;
  void LoadState();
  // Meant for finishing a construction at once for gems. Always returns false, because there is no
  // construction time.
  bool RushBuildingCompletion(const engine::Ref<Building>& building);
  bool RushBuildingCompletion(AreaId area) { return RushBuildingCompletion(FindBuilding(area)); }
  void DebugUnlockAllAreas();

  const engine::Ref<BuildingDataUI>& GetBuildingsUiData() const { return buildingsUiData_; }
  const engine::Ref<CustomisationData>& GetCustomisationData() const { return customisationData_; }
  engine::Ref<engine::Sprite> GetSpriteForPowerUp(PowerUp powerUp) const override;
  engine::Ref<engine::Sprite> GetSpriteForRank(Rank rank) const override;
  engine::Ref<engine::Sprite> GetPlayerFaceSprite(PlayerGender gender) const override;

 private:
  bool CanUnlock(const IBuilding& building) const;
  void SetupBuildings();
  void RefreshClubName();
  void RefreshBuildNotification();
  // Returns a random unlocked area with room in its queue for which `accepts` returns true.
  template <typename Accepts>
  AreaId PickArea(const Accepts& accepts) const;

  engine::Ref<BuildingDataUI> buildingsUiData_;
  engine::Ref<CustomisationData> customisationData_;

  Buildings buildings_;
  Buildings builtBuildings_;
  std::map<DepartmentId, Buildings> departmentBuildings_;
  std::vector<engine::Ref<IWorldExit>> exits_;
  float speedMultiplier_ = 1;

  engine::Subscription areaUnlocks_;
  engine::Subscription stateChanges_;
  engine::Subscription languageChanges_;
};

}  // namespace Game
