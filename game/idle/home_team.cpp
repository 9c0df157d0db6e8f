#include "game/idle/home_team.h"

#include <algorithm>
#include <functional>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/text/text.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/club/cards.h"
#include "game/club/skills.h"
#include "game/club/team_slots.h"
#include "game/economy/economy_host.h"
#include "game/economy/worlds.h"
#include "game/rules/player_index.h"

namespace Game {

namespace {

constexpr std::string_view hasTeamNameKey = "IdleGameManager_HasTeamNameBeenSetup";
constexpr std::string_view nameKey = "IdleGameManager_customTeamName_";
constexpr std::string_view uniformKey = "IdleGameManager_customUniform_";
constexpr std::string_view previousUniformKey = "IdleGameManager_customPreviousUniform_";
constexpr std::string_view fieldingKey = "IdleGameManager_HomeTeamPlayerPositionFielding_";
constexpr std::string_view battingKey = "IdleGameManager_HomeTeamPlayerPositionBatting_";

// In UTF-16 code units.
constexpr std::size_t minNameLength = 2;
constexpr std::size_t maxNameLength = 39;

// Stands for the position of a card that has none.
constexpr int noPosition = -1;

constexpr int firstUniform = 0;
const int lastUniform = static_cast<int>(engine::GetEnumerationValues<TeamColours>().back());

}  // namespace

std::string HomeTeam::GetTeamKey(std::string_view purpose) const {
  return std::string(purpose) + std::to_string(worlds_.GetWorld());
}

std::string HomeTeam::GetPositionKey(std::string_view purpose, PlayerIndex player) const {
  return GetTeamKey(purpose) + "_" + engine::GetEnumerationName(player);
}

bool HomeTeam::IsValidTeamName(std::string_view name) {
  const std::size_t length = engine::ToUtf16(name).size();
  const bool hasControlCharacters = std::any_of(
      name.begin(), name.end(), [](char byte) { return static_cast<unsigned char>(byte) < ' '; });
  return length >= minNameLength && length <= maxNameLength && engine::Trim(name) == name &&
         !hasControlCharacters;
}

std::string HomeTeam::GetHomeTeamName() const {
  // If the player hasn't named the team in this world, use the name from the previous world.
  for (int world = worlds_.GetWorld(); world >= 0; --world) {
    // Remove spaces around the name, because older versions saved them.
    std::string name(engine::Trim(
        ReadSavedString(host_.GetSaveGameManager(), std::string(nameKey) + std::to_string(world))));
    if (IsValidTeamName(name)) {
      return name;
    }
  }
  return {};
}

void HomeTeam::SetHomeTeamName(const std::string& name) {
  host_.GetSaveGameManager().SetString(GetTeamKey(nameKey), name);
}

void HomeTeam::GenerateTeamName() {
  Brumbold::SaveGameManager& saves = host_.GetSaveGameManager();
  // Also generate a name if the saved one is invalid. GetHomeTeamName then returns an empty string.
  if (ReadSavedBoolean(saves, hasTeamNameKey, false) && !GetHomeTeamName().empty()) {
    return;
  }
  saves.SetBoolean(hasTeamNameKey, true);
  constexpr int digits = 6;
  std::string name("guest_");
  for (int digit = 0; digit < digits; ++digit) {
    name += std::to_string(engine::GetService<engine::Random>().Range(0, 10));
  }
  SetHomeTeamName(name);
}

int HomeTeam::GetHomeCustomUniform() const {
  Brumbold::SaveGameManager& saves = host_.GetSaveGameManager();
  // If the player hasn't chosen a uniform in this world, use the one from the previous world.
  for (int world = worlds_.GetWorld(); world >= 0; --world) {
    const std::string key = std::string(uniformKey) + std::to_string(world);
    if (saves.HasKey(key)) {
      return ReadSavedInt(saves, key, firstUniform, firstUniform, lastUniform);
    }
  }
  return firstUniform;
}

void HomeTeam::SetHomeCustomUniform(int index) {
  host_.GetSaveGameManager().SetInt(GetTeamKey(uniformKey), index);
}

int HomeTeam::GetHomePreviousCustomUniform() const {
  const int previous = ReadSavedInt(host_.GetSaveGameManager(), GetTeamKey(previousUniformKey),
                                    firstUniform, firstUniform, lastUniform);
  const int current = GetHomeCustomUniform();
  if (previous != current) {
    return previous;
  }
  // Return a different uniform, because the team needs one when the opponent has the same colours
  // as the current uniform.
  return current < lastUniform ? current + 1 : firstUniform;
}

void HomeTeam::SetHomePreviousCustomUniform(int index) {
  host_.GetSaveGameManager().SetInt(GetTeamKey(previousUniformKey), index);
}

int HomeTeam::GetDefaultPosition(PlayerIndex player) const {
  const std::vector<PlayerIndex>& owned = cards_.GetUnlockedPlayers();
  const auto found = std::find(owned.begin(), owned.end(), player);
  const auto position = static_cast<int>(found - owned.begin());
  return found != owned.end() && position < TeamSlots::slotCount ? position : noPosition;
}

int HomeTeam::GetPosition(std::string_view purpose, PlayerIndex player) const {
  const int defaultPosition = GetDefaultPosition(player);
  const int saved =
      ReadSavedInt(host_.GetSaveGameManager(), GetPositionKey(purpose, player), defaultPosition);
  return saved >= 0 && saved < TeamSlots::slotCount ? saved : defaultPosition;
}

FieldPosition HomeTeam::GetPlayerFieldingPosition(PlayerIndex player) const {
  return static_cast<FieldPosition>(GetPosition(fieldingKey, player));
}

void HomeTeam::SetPlayerFieldingPosition(PlayerIndex player, FieldPosition position) {
  host_.GetSaveGameManager().SetInt(GetPositionKey(fieldingKey, player),
                                    static_cast<int>(position));
}

int HomeTeam::GetPlayerBattingPosition(PlayerIndex player) const {
  return GetPosition(battingKey, player);
}

void HomeTeam::SetPlayerBattingPosition(PlayerIndex player, int slot) {
  host_.GetSaveGameManager().SetInt(GetPositionKey(battingKey, player), slot);
}

std::vector<int> HomeTeam::AssignPlaces(std::string_view purpose,
                                        const std::vector<PlayerIndex>& cards) const {
  std::vector<int> places;
  for (const PlayerIndex card : cards) {
    places.push_back(GetPosition(purpose, card));
  }
  std::vector<int> freePlaces;
  for (int place = 0; place < TeamSlots::slotCount; ++place) {
    if (std::find(places.begin(), places.end(), place) == places.end()) {
      freePlaces.push_back(place);
    }
  }
  // If several cards have the same place, only the first of them keeps it. The others, and cards
  // without a place, get the free places.
  for (auto place = places.begin(); place != places.end(); ++place) {
    const bool isTaken = std::find(places.begin(), place, *place) != place;
    const bool needsFreePlace = isTaken || *place == noPosition;
    if (needsFreePlace && !freePlaces.empty()) {
      *place = freePlaces.back();
      freePlaces.pop_back();
    }
  }
  return places;
}

std::vector<FieldPosition> HomeTeam::AssignFieldPositions(
    const std::vector<PlayerIndex>& cards) const {
  std::vector<FieldPosition> positions;
  for (const int place : AssignPlaces(fieldingKey, cards)) {
    positions.push_back(static_cast<FieldPosition>(place));
  }
  return positions;
}

std::vector<PlayerIndex> HomeTeam::RepairTeam() {
  const auto contains = [](const std::vector<PlayerIndex>& cards, PlayerIndex card) {
    return std::find(cards.begin(), cards.end(), card) != cards.end();
  };
  const std::vector<PlayerIndex> owned = cards_.GetUnlockedPlayers();
  std::vector<PlayerIndex> team;
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    PlayerIndex card = slots_.GetPlayerInTeam(slot);
    const bool isValid = contains(owned, card) && !contains(team, card);
    if (!isValid) {
      const auto substitute = std::find_if(owned.begin(), owned.end(), [this](PlayerIndex other) {
        return !slots_.PlayerInCurrentTeam(other);
      });
      // If the player has no other card, the invalid one stays, because no slot may be empty.
      if (substitute != owned.end()) {
        card = *substitute;
      }
    }
    slots_.SetPlayerInTeam(card, slot);
    team.push_back(card);
  }
  return team;
}

void HomeTeam::RepairLineUp() {
  const std::vector<PlayerIndex> team = RepairTeam();
  for (const std::string_view purpose : {fieldingKey, battingKey}) {
    const std::vector<int> places = AssignPlaces(purpose, team);
    for (std::size_t index = 0; index < team.size(); ++index) {
      host_.GetSaveGameManager().SetInt(GetPositionKey(purpose, team[index]), places[index]);
    }
  }
}

template <typename Position, typename Getter>
PlayerIndex HomeTeam::FindInTeam(Position position, Getter getPosition) const {
  for (const PlayerIndex player : engine::GetEnumerationValues<PlayerIndex>()) {
    if (slots_.PlayerInCurrentTeam(player) && std::invoke(getPosition, this, player) == position) {
      return player;
    }
  }
  // Normally, every position is taken. If the saved line-up is damaged, any card will do.
  return PlayerIndex::Player_T1_AllRounder_1;
}

PlayerIndex HomeTeam::GetPlayerAtFieldingPosition(FieldPosition position) const {
  return FindInTeam(position, &HomeTeam::GetPlayerFieldingPosition);
}

PlayerIndex HomeTeam::GetPlayerAtBattingPosition(int slot) const {
  return FindInTeam(slot, &HomeTeam::GetPlayerBattingPosition);
}

PlayerIndex HomeTeam::GetPlayerOfBest(PlayerArchetype archetype, Skill skill) const {
  // The result if the player owns no card of this archetype.
  PlayerIndex best = PlayerIndex::Player_T1_Pitcher_1;
  int bestLevel = -1;
  for (const PlayerIndex player : engine::GetEnumerationValues<PlayerIndex>()) {
    const engine::Ref<MetaDataStorageIdlePlayers> row = cards_.GetPlayer(player);
    if (!row || row->playerArchetype != archetype || !cards_.GetPlayerUnlocked(player)) {
      continue;
    }
    const int level = skills_.GetSkillLevel(player, skill);
    // If several cards have the same level, choose the last one.
    if (level >= bestLevel) {
      best = player;
      bestLevel = level;
    }
  }
  return best;
}

}  // namespace Game
