/*
 * Finds the Building components below its scene object and answers which of them the player can
 * buy and which have room for a fan. Setup fills three lists of the same buildings: all of them
 * sorted by price, the same ones grouped by department, and the built ones whose objects are
 * active. Unlock and upgrade events then refresh single buildings, and an unlock also rebuilds the
 * built list. That list is a snapshot, so it has to be rebuilt when a building's state changes.
 * Searches for a place to send a fan use it, while questions about prices and seats go through the
 * full list.
 */
#include "game/stadium/buildings/buildings_controller.h"

#include <algorithm>

#include "engine/text/numbers.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/utilities/values/list_extensions.h"
#include "game/economy/areas.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/hud.h"
#include "game/idle/idle_game.h"
#include "game/idle/settings.h"
#include "game/idle/state_changes.h"
#include "game/stadium/buildings/activity.h"
#include "game/stadium/buildings/concession_dude.h"
#include "game/stadium/buildings/queue.h"
#include "game/stadium/buildings/sign.h"
#include "game/stadium/buildings/stands.h"

namespace Game {

namespace {

// Checks the state again, because a building may have been locked or its object switched off since
// the list was made. An empty reference counts as closed.
bool IsOpen(const engine::Ref<Building>& building) {
  return building && building->IsBuilt() && building->GetSceneObject()->IsActiveInHierarchy();
}

// A building without queues has no room. The queue returned may also be full, so its spaces still
// have to be counted.
bool HasRoomForAnotherFan(const Building& building) {
  const engine::Ref<Queue> queue = building.GetAvaliableQueue();
  // Don't count places that other fans are already walking to.
  return queue && queue->GetPotentialSpaces() >= 1;
}

}  // namespace

void BuildingsController::Describe(engine::TypeBuilder<BuildingsController>& type) {
  type.Base<IdleController>();
  type.Base<IBuildingsController>();
  ENGINE_MEMBERS(BuildingsController, buildingsUiData_, customisationData_);
}
ENGINE_REGISTER_TYPE(BuildingsController);

void BuildingsController::Setup(const engine::Ref<IdleGame>& game) {
  // IdleController::Setup subscribes this controller to upgrades, and SetupBuildings subscribes the
  // buildings. Keep this order, so that the controller refreshes a building before the building
  // handles its own upgrade.
  IdleController::Setup(game);
  // Has to come before LoadState, which goes through the built list, and before the build
  // notification, which needs the prices and their order.
  SetupBuildings();
  areaUnlocks_ = game->areas->AreaHasUnlocked().Subscribe([this](const std::string& areaId) {
    // The building is refreshed before the list is rebuilt, because RefreshBuiltBuildings only
    // reads the state that the building already has.
    RefreshBuildingData(areaId);
    RefreshBuiltBuildings();
  });
  RefreshClubName();
  languageChanges_ = game->settings->LanguageHasChanged().Subscribe([this] { RefreshClubName(); });
  LoadState();
  RefreshBuildNotification();
  stateChanges_ =
      game->stateChanges->RefreshIsNeeded().Subscribe([this] { RefreshBuildNotification(); });
}

void BuildingsController::SetupBuildings() {
  buildings_ = GetSceneObject()->GetComponentsInChildren<Building>(engine::Inactive::Include);
  departmentBuildings_.clear();
  for (const engine::Ref<Building>& building : buildings_) {
    // Has to run before the department and area name are read below, because these start as None
    // and empty.
    building->Setup(this);
    departmentBuildings_[building->GetDepartmentId()].push_back(building);
    // Stores the price as it is now. The sort below and CanUnlockSomething use this stored price,
    // and buildings with equal prices keep their scene order.
    building->SetUnlockCost(GetGame()->areas->GetAreaUnlockCost(building->GetAreaName()));
  }
  // CanUnlockSomething relies on this order.
  std::ranges::stable_sort(buildings_, {}, [](const engine::Ref<Building>& building) {
    return building->GetUnlockCost();
  });
  RefreshBuiltBuildings();
}

// The handlers subscribed in Setup capture this controller, so they must not outlive it. The lists
// of buildings stay filled.
void BuildingsController::Shutdown() {
  IdleController::Shutdown();
  areaUnlocks_.End();
  stateChanges_.End();
  languageChanges_.End();
}

void BuildingsController::Reset() {
  GetSaveGameManager().Save();
  // RefreshData only reaches buildings in the built list, so the list is brought up to date first.
  RefreshBuiltBuildings();
  RefreshData();
}

void BuildingsController::RefreshData() {
  for (const engine::Ref<Building>& building : builtBuildings_) {
    building->RefreshMetadata();
  }
}

void BuildingsController::RefreshClubName() {
  // The club has a stadium in each world, and is named after the world there.
  const int worldNumber = GetGame()->worlds->GetWorld();
  const engine::Ref<MetaDataStorageIdleWorld> world = GetGame()->worlds->GetWorld(worldNumber);
  // If the current world has no data, the signs get an empty name.
  const std::string clubName = world ? GetGame()->Localise(world->id, "worlds") : std::string();
  // Also name the signs of buildings that the player will build later.
  for (const engine::Ref<NameSign>& sign :
       GetSceneObject()->GetComponentsInChildren<NameSign>(engine::Inactive::Include)) {
    sign->SetName(clubName);
  }
}

void BuildingsController::RefreshBuildNotification() {
  GetGame()->hud->SetBuildNotifications(CanUnlockSomething());
}

void BuildingsController::OnAreaUpgradeLevelChanged(const std::string& /*upgradeId*/,
                                                    const std::string& areaId, int level) {
  const std::optional<AreaId> area = engine::ParseEnumeration<AreaId>(areaId);
  const engine::Ref<Building> building = area ? FindBuilding(*area) : engine::Ref<Building>();
  // Also covers an area name that is not in the enumeration. Such upgrades are ignored.
  if (!building) {
    return;
  }
  // The first level of an upgrade opens a block of the stand, so refresh the whole building. Later
  // levels only add people.
  if (const engine::Ref<Stands> stand = building.As<Stands>(); stand && level != 1) {
    // For a stand, level 2 comes here and level 1 takes the full refresh below. Other kinds of
    // building take the full refresh at every level.
    stand->RefreshCrowdMeta();
  } else {
    building->RefreshMetadata();
  }
}

std::vector<engine::Ref<IBuilding>> BuildingsController::GetBuildings() const {
  return {buildings_.begin(), buildings_.end()};
}

// The buildings come in scene order, not by price, because they are grouped before the sort. A
// department without buildings gives an empty list.
std::vector<engine::Ref<IBuilding>> BuildingsController::GetBuildings(
    DepartmentId department) const {
  const auto found = departmentBuildings_.find(department);
  if (found == departmentBuildings_.end()) {
    return {};
  }
  return {found->second.begin(), found->second.end()};
}

// Returns an empty reference if no building has this area, so callers have to check the result.
engine::Ref<Building> BuildingsController::FindBuilding(AreaId area) const {
  const auto found = std::ranges::find_if(
      buildings_,
      [area](const engine::Ref<Building>& building) { return building->GetAreaId() == area; });
  return found != buildings_.end() ? *found : engine::Ref<Building>();
}

std::vector<AreaId> BuildingsController::GetAreasList() const {
  std::vector<AreaId> areas;
  for (const engine::Ref<Building>& building : buildings_) {
    areas.push_back(building->GetAreaId());
  }
  return areas;
}

// The economy knows areas by name, so the names in the AreaId enumeration have to match its names.
// Every answer other than CanUnlock counts as no, whatever the reason.
bool BuildingsController::CanUnlock(const IBuilding& building) const {
  return GetGame()->areas->CanUnlockArea(engine::GetEnumerationName(building.GetAreaId())) ==
         AreaUnlockState::CanUnlock;
}

bool BuildingsController::CanUnlock(DepartmentId department) const {
  return std::ranges::any_of(GetBuildings(department), [this](const engine::Ref<IBuilding>& each) {
    return !GetGame()->areas->GetAreaUnlocked(each->GetAreaId()) && CanUnlock(*each);
  });
}

// With 500 in the wallet and prices of 0, 200, 500 and 900, the free building is passed over,
// those for 200 and 500 are checked, and the search ends at 900. In an unsorted list, it could
// stop before reaching an affordable building.
bool BuildingsController::CanUnlockSomething() const {
  const double currency = GetGame()->wallet->GetCurrency();
  // Stop at the first building that is too expensive, because the buildings are sorted by cost.
  for (const engine::Ref<Building>& building : buildings_) {
    if (building->GetUnlockCost() > currency) {
      return false;
    }
    const bool isForSale =
        building->GetBuildState() == BuildingState::Locked && building->GetUnlockCost() > 0;
    // The area may also need another area or an upgrade first.
    if (isForSale && CanUnlock(*building)) {
      return true;
    }
  }
  return false;
}

int BuildingsController::GetNumberOfAreasThatCanBeUnlocked() const {
  // Unlike CanUnlockSomething, this only compares the price with the player's money.
  return static_cast<int>(
      std::ranges::count_if(buildings_, [this](const engine::Ref<Building>& building) {
        // Asks for the current price instead of using the stored one. Free areas that are still
        // locked count too: with 500 in the wallet and locked areas for 0, 200 and 900, the result
        // is 2.
        return GetGame()->areas->GetAreaUnlockCost(building->GetAreaName()) <=
                   GetGame()->wallet->GetCurrency() &&
               !GetGame()->areas->GetAreaUnlocked(building->GetAreaId());
      }));
}

engine::Ref<Building> BuildingsController::GetNextAvailableBuilding(
    const std::vector<AreaId>& excluded, const std::vector<AreaId>* allowed, Choice choice,
    const Buildings* candidates) const {
  const auto contains = [](const std::vector<AreaId>& areas, AreaId area) {
    return std::ranges::find(areas, area) != areas.end();
  };
  const auto mayVisit = [&](const engine::Ref<Building>& building) {
    const AreaId area = building->GetAreaId();
    // An area that is in both lists is excluded. A null `allowed` permits every area, but an empty
    // list permits none.
    return !contains(excluded, area) && (allowed == nullptr || contains(*allowed, area));
  };
  const Buildings& searched = candidates != nullptr ? *candidates : builtBuildings_;
  Buildings found;
  for (const engine::Ref<Building>& building : searched) {
    // IsOpen has to come first, because the other two checks use the building without testing for
    // an empty reference.
    if (IsOpen(building) && mayVisit(building) && HasRoomForAnotherFan(*building)) {
      found.push_back(building);
    }
  }
  if (found.empty()) {
    return {};
  }
  // For Choice::First, the order of the searched list decides. In the built list, this is the
  // scene order.
  return choice == Choice::First ? found.front() : Brumbold::ExtensionMethods::Random(found);
}

// Gathers all matching areas before drawing one, so that full or locked areas can't be drawn.
template <typename Accepts>
AreaId BuildingsController::PickArea(const Accepts& accepts) const {
  std::vector<AreaId> areas;
  for (const engine::Ref<Building>& building : builtBuildings_) {
    const AreaId area = building->GetAreaId();
    if (!accepts(area) || !GetGame()->areas->GetAreaUnlocked(area)) {
      continue;
    }
    // GetAvaliableQueue returns a full queue if there is no other.
    const engine::Ref<Queue> queue = building->GetAvaliableQueue();
    if (queue && queue->HasSpace()) {
      areas.push_back(area);
    }
  }
  return areas.empty() ? noArea : Brumbold::ExtensionMethods::Random(areas);
}

// If `lastArea` is the only one with room, the result is noArea and not `lastArea` again.
AreaId BuildingsController::GetRandomUnlockedArea(AreaId lastArea) const {
  return PickArea([lastArea](AreaId area) { return area != lastArea; });
}

AreaId BuildingsController::GetUnlockedAreaFromList(const std::vector<AreaId>& areas) const {
  return PickArea([&areas](AreaId area) { return std::ranges::find(areas, area) != areas.end(); });
}

int BuildingsController::TotalSeats() const {
  // Add up in a double, because the sum may be too large for an int.
  double totalSeats = 0;
  for (const engine::Ref<Building>& building : buildings_) {
    if (building->GetAreaClass() == AreaClass::Area_Stand &&
        GetGame()->areas->GetAreaUnlocked(building->GetAreaId())) {
      // Stands with 100.5 and 200.5 seats give 100 + 200 = 300, not 301.
      const double standSeats = building->GetMisc();
      // Round down, because two half seats in different stands don't make a seat.
      totalSeats += engine::SaturatingCast<int>(standSeats);
    }
  }
  // A sum above the range of an int becomes the largest int instead of overflowing.
  return engine::SaturatingCast<int>(totalSeats);
}

void BuildingsController::ShowCrowds(bool jump) {
  for (const engine::Ref<Building>& building : buildings_) {
    if (const engine::Ref<Stands> stand = building.As<Stands>();
        stand && GetGame()->areas->GetAreaUnlocked(building->GetAreaId())) {
      stand->SetCrowds(jump);
    }
  }
}

// Goes through all buildings, so vendors that are not built yet get the setting too.
void BuildingsController::SetConcessionADBoost(bool active) {
  for (const engine::Ref<Building>& building : buildings_) {
    if (const engine::Ref<ConcessionDude> vendor = building.As<ConcessionDude>()) {
      vendor->SetAdBoost(active);
    }
  }
}

void BuildingsController::SetSpeedupMultiplier(float multiplier) {
  // Has to be stored before the loop, because the buildings are not passed the new value and can
  // ask for it with GetSpeedupMultiplier.
  speedMultiplier_ = multiplier;
  for (const engine::Ref<Building>& building : builtBuildings_) {
    building->RefreshActivitiesSpeedMultiplier();
  }
}

// Pauses every kind of activity, but only those on active objects. The others keep the state they
// had.
void BuildingsController::PauseTraining(bool pause) {
  for (const engine::Ref<Activity>& activity :
       GetSceneObject()->GetComponentsInChildren<Activity>()) {
    activity->Pause(pause);
  }
}

void BuildingsController::AddWorldExitController(const engine::Ref<IWorldExit>& exit) {
  // Adding an exit twice doesn't duplicate it, but moves it to the place for its current priority.
  RemoveWorldSxitController(exit);
  const auto place = std::ranges::find_if(exits_, [&exit](const engine::Ref<IWorldExit>& other) {
    return other->GetPriority() < exit->GetPriority();
  });
  // The exit goes before the first one with a lower priority, or to the end if there is none.
  // Adding a 3 to 5, 3, 1 gives 5, 3, 3, 1, with the new one behind the older 3.
  exits_.insert(place, exit);
}

void BuildingsController::RemoveWorldSxitController(const engine::Ref<IWorldExit>& exit) {
  std::erase(exits_, exit);
}

void BuildingsController::RefreshBuildingData(const std::string& areaId) {
  if (const std::optional<AreaId> area = engine::ParseEnumeration<AreaId>(areaId)) {
    RefreshBuildingData(*area);
  }
}

// Doesn't touch the built list. Call RefreshBuiltBuildings afterwards if the building may have
// been opened or locked.
void BuildingsController::RefreshBuildingData(AreaId area) {
  if (const engine::Ref<Building> building = FindBuilding(area)) {
    building->RefreshMetadata();
  }
}

// Empties and refills the list, so don't call this inside a loop over builtBuildings_ or over the
// result of GetBuiltBuildings.
void BuildingsController::RefreshBuiltBuildings() {
  builtBuildings_.clear();
  // Don't go through buildings_, which also contains buildings whose objects are inactive.
  for (const engine::Ref<Building>& building :
       GetSceneObject()->GetComponentsInChildren<Building>()) {
    if (building->IsBuilt()) {
      builtBuildings_.push_back(building);
    }
  }
}

// Unlike RefreshData, this also reaches locked buildings and inactive objects.
void BuildingsController::ResetAllBuildings() {
  for (const engine::Ref<Building>& building :
       GetSceneObject()->GetComponentsInChildren<Building>(engine::Inactive::Include)) {
    building->ResetQueuesAndActivities();
    // Each world has its own takings, and the player may have moved to another world.
    building->LoadTakings();
    building->RefreshMetadata();
  }
  RefreshClubName();
}

void BuildingsController::SaveState() {
  for (const engine::Ref<Building>& building : builtBuildings_) {
    if (building) {
      building->Save();
    }
  }
}

void BuildingsController::LoadState() {
  for (const engine::Ref<Building>& building : builtBuildings_) {
    building->Load();
  }
}

// The AreaId overload may pass an empty reference here, which is harmless because the building is
// not used.
bool BuildingsController::RushBuildingCompletion(const engine::Ref<Building>& /*building*/) {
  return false;
}

// An unlock can run the handler from Setup, which rebuilds builtBuildings_. This loop goes through
// buildings_, which the handler leaves alone.
void BuildingsController::DebugUnlockAllAreas() {
  for (const engine::Ref<Building>& building : buildings_) {
    if (building->GetBuildState() == BuildingState::Locked) {
      GetGame()->areas->DebugUnlockArea(building->GetAreaName());
    }
  }
}

// This and the two functions below use their data objects without a check, so both must be set
// before a sprite is requested.
engine::Ref<engine::Sprite> BuildingsController::GetSpriteForPowerUp(PowerUp powerUp) const {
  return buildingsUiData_->GetSpriteForPowerUp(powerUp);
}

engine::Ref<engine::Sprite> BuildingsController::GetSpriteForRank(Rank rank) const {
  return buildingsUiData_->GetSpriteForRank(rank);
}

engine::Ref<engine::Sprite> BuildingsController::GetPlayerFaceSprite(PlayerGender gender) const {
  return customisationData_->GetPlayerFaceSprite(gender);
}

}  // namespace Game
