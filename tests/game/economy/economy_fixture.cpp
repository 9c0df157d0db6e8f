/*
 * Builds a small economy from a few tuning rows, so that tests can predict prices and earnings.
 * The Make functions assemble one JSON object that maps table names to rows, and the constructor
 * keeps it in `tuning_`, where tests may edit it. Restart writes it to resource files if it has
 * changed, loads it into the host's storage, and creates a new economy on top of whatever has been
 * saved. The fake host turns the economy's reports into lines of text, and Restart drops those
 * from the start-up.
 */
#include "tests/game/economy/economy_fixture.h"

#include "engine/assets/resource_library.h"
#include "engine/scene/scene_object.h"
#include "engine/text/numbers.h"
#include "game/rules/areas.h"
#include "game/rules/enums.h"

namespace tests {

namespace {

using engine::Json;

// Each level costs ten more than the one before, and adds ten seats. Level 0 is one of the levels,
// but has no seats.
Json MakeSeats(const std::string& id, int levels) {
  // The rows carry no level number, so their order gives the level. totalMisc is the running sum
  // of miscGain, and both must change together: for level 2, the gains 0 + 10 + 10 make 20.
  Json rows = Json::array();
  for (int level = 0; level < levels; ++level) {
    rows.push_back({{"itemId", id},
                    {"genericItemId", "seats"},
                    {"isActiveLevel", true},
                    {"cost", 10 * (level + 1)},
                    {"miscGain", level == 0 ? 0 : 10},
                    {"totalMisc", 10 * level}});
  }
  return rows;
}

// Puts the rows of all lists into one flat table, in the order of the arguments.
Json Join(std::initializer_list<Json> lists) {
  Json joined = Json::array();
  for (const Json& list : lists) {
    joined.insert(joined.end(), list.begin(), list.end());
  }
  return joined;
}

// Each rank requires 100 points more than the one before. The first one requires none.
Json MakeRanks() {
  Json rows = Json::array();
  for (const std::string_view rank : engine::GetEnumerationNames<Game::Rank>()) {
    // The size is read before the row is added, so the ranks require 0, 100, 200 and so on.
    rows.push_back({{"rank", rank}, {"pointsRequired", 100 * rows.size()}});
  }
  return rows;
}

// All skills have the levels 0 to 7. Each level makes the team member 50 % better.
Json MakeSkills() {
  constexpr int levelCount = 8;
  Json rows = Json::array();
  for (const std::string_view skill : engine::GetEnumerationNames<Game::Skill>()) {
    for (int level = 0; level < levelCount; ++level) {
      rows.push_back({{"skillType", skill}, {"isActiveLevel", true}, {"modifier", 0.5 * level}});
    }
  }
  return rows;
}

// The first level that the player buys costs one skill point, the second two, and so on. The rarity
// determines how many levels are for sale.
Json MakeSkillCosts() {
  const std::pair<const char*, int> levelCounts[] = {
      {"Common", 5}, {"Rare", 5}, {"Epic", 6}, {"Legendary", 4}};
  Json rows = Json::array();
  for (const auto& [rarity, levelCount] : levelCounts) {
    // Starts at 1, because level 0 isn't bought. The four Legendary levels together cost 1 + 2 + 3
    // + 4 = 10 points.
    for (int level = 1; level <= levelCount; ++level) {
      rows.push_back({{"rarity", rarity}, {"levelDiff", level}, {"skillPointCost", level}});
    }
  }
  return rows;
}

Json MakeCard(const char* id, const char* archetype, const char* rarity, bool unlockedAtStart,
              double weight) {
  return {{"playerID", id},
          {"PlayerArchetype", archetype},
          {"inGame", true},
          {"pitchingLevel", 2},
          {"runningLevel", 1},
          {"unlockedAtStart", unlockedAtStart},
          {"packSpawnWeight", weight},
          {"rarity", rarity}};
}

Json MakeTuning() {
  Json tuning;
  tuning["MetaDataStorageIdleGlobals"] = {{{"minimumOfflineTime", 120},
                                           {"maximumOfflineTime", 7200},
                                           {"maximumManagedOfflineTime", 28800},
                                           {"estimatedEarningsModifier", 1},
                                           {"offlineEarningModifier", 0.5}}};
  // The tests of the earnings count on these numbers: ten seats * 10 coins * 2 / 100 seconds make
  // 2 coins per second.
  tuning["MetaDataStorageIdleGameGlobals"] = {{{"averageMatchTime", 100},
                                               {"averageMatchMultiplier", 2},
                                               {"concessionsEarningsMultiplier", 0.5},
                                               {"oppPowerBaseline", 100},
                                               {"baseTicketValue", 10},
                                               {"maxSkillLevelCap", 3}}};
  // Worlds are addressed by their position here, so the order matters: world 1 is the harbour, and
  // 3 is out of range.
  tuning["MetaDataStorageIdleWorld"] = {
      {{"id", "home"},
       {"initialCurrency", EconomyFixture::initialCurrency},
       {"initialHardCurrency", EconomyFixture::initialHardCurrency}},
      {{"id", "harbour"}, {"initialCurrency", 500}, {"currencyPrefix", "@"}},
      {{"id", "capital"}, {"initialCurrency", 900}}};
  tuning["MetaDataStorageIdleZone"] = {{{"cost", 5}}};
  // The areas that cost 0 are open from the start. A required stand and its seats must match an
  // area and one of its upgrades in this table, and each upgrade needs rows with the same itemId
  // in the area's upgradeTable.
  tuning["MetaDataStorageIdleAreasController"] = {
      {{"areaId", "Area_Stand_S"},
       {"cost", 0},
       {"trackEarnings", true},
       {"upgradeTable", "MetaDataStorageIdleBaseballAreaSouthStand"},
       {"upgrades", {"stand_seats_a1"}}},
      {{"areaId", "Area_Stand_W"},
       {"cost", 50},
       {"trackEarnings", true},
       {"upgradeTable", "MetaDataStorageIdleBaseballAreaWestStand"},
       {"upgrades", {"stand_seats_a1", "stand_seats_a2", "stand_seats_b1", "stand_seats_b2"}}},
      {{"areaId", "Area_Vendor_WB2"},
       {"areaClass", "Area_Vendor"},
       {"requiredStand", "Area_Stand_W"},
       {"requiredSeats", "stand_seats_b2"},
       {"cost", 20},
       {"baseValue", 7},
       {"trackEarnings", true}},
      {{"areaId", "Area_Store_W1"},
       {"areaClass", "Area_Store"},
       {"upgradeTable", "MetaDataStorageIdleBaseballAreaWestStores"},
       {"upgrades", {"store_staff"}},
       {"requiredStand", "Area_Stand_W"},
       {"requiredSeats", "stand_seats_a2"},
       {"cost", 60},
       {"baseValue", 600},
       {"trackEarnings", true}},
      {{"areaId", "Area_Training_01"},
       {"areaClass", "Area_Training"},
       {"upgradeTable", "MetaDataStorageIdleBaseballAreaTrainingFacility"},
       {"upgrades", {"training_coaches"}},
       {"cost", 0},
       {"baseRate", 600},
       {"baseCapacity", 10}}};
  // Gives each area a modifier row that contains only its ID. This must come after the table of
  // areas is filled, and also covers areas that are added there later.
  for (const Json& area : tuning["MetaDataStorageIdleAreasController"]) {
    tuning["MetaDataStorageIdleAreasModifier"].push_back({{"areaId", area["areaId"]}});
  }
  tuning["MetaDataStorageIdleBaseballAreaSouthStand"] = MakeSeats("stand_seats_a1", 10);
  // Marks level 1 as the default, so the south stand starts with ten seats. The west stand has no
  // such mark and starts without seats.
  tuning["MetaDataStorageIdleBaseballAreaSouthStand"][1]["isDefaultState"] = true;
  // The number of rows includes level 0, so b2 ends at level 2 with 20 seats. Both stands have an
  // upgrade stand_seats_a1, but in separate tables.
  tuning["MetaDataStorageIdleBaseballAreaWestStand"] =
      Join({MakeSeats("stand_seats_a1", 5), MakeSeats("stand_seats_a2", 7),
            MakeSeats("stand_seats_b1", 3), MakeSeats("stand_seats_b2", 3)});
  tuning["MetaDataStorageIdleBaseballAreaWestStores"] = {
      {{"itemId", "store_staff"}, {"isActiveLevel", true}, {"cost", 5}},
      {{"itemId", "store_staff"}, {"isActiveLevel", true}, {"valueGain", 60}, {"totalValue", 60}}};
  tuning["MetaDataStorageIdleBaseballAreaTrainingFacility"] = {
      {{"itemId", "training_coaches"}, {"isActiveLevel", true}},
      {{"itemId", "training_coaches"}, {"isActiveLevel", true}, {"totalRate", -10}}};
  tuning["MetaDataStorageIdleUpgradeSkills"] = MakeSkills();
  tuning["MetaDataStorageIdleSkillsCost"] = MakeSkillCosts();
  tuning["MetaDataStorageIdlePlayers"] = {
      MakeCard("Player_T1_AllRounder_1", "AllRounder", "Common", true, 1),
      MakeCard("Player_T1_PowerHitter_1", "PowerHitter", "Common", false, 2),
      MakeCard("Player_T1_Pitcher_1", "Pitcher", "Common", true, 3),
      MakeCard("Player_T2_AllRounder_2", "AllRounder", "Rare", true, 1),
      MakeCard("Player_T2_PowerHitter_1", "PowerHitter", "Rare", true, 1),
      MakeCard("Player_T4_Pitcher_1", "Pitcher", "Legendary", false, 1)};
  tuning["MetaDataStorageIdlePlayerArchetypes"] = {{{"archetype", "Pitcher"}}};
  tuning["MetaDataStorageIdleELORanking"] = MakeRanks();
  // The test of the save keys takes the first item and expects its ID at the end of the key.
  tuning["MetaDataStorageIdleHardCurrencyItem"] = {
      {{"id", "lively"},
       {"type1Id", "walkspeed"},
       {"levelList",
        {{{"cost", 2}, {"multiplier", 1}}, {{"cost", 1}, {"multiplier", 1.5}, {"offset", 4}}}}}};
  return tuning;
}

}  // namespace

void FakeHost::LogResourceSource(const std::string& type, const std::string& id, double amount,
                                 const std::string& currency) {
  Log("source " + type + " " + id + " " + engine::FormatShortest(amount) + " " + currency);
}

void FakeHost::LogResourceSink(const std::string& type, const std::string& id, double amount,
                               const std::string& currency) {
  Log("sink " + type + " " + id + " " + engine::FormatShortest(amount) + " " + currency);
}

void FakeHost::LogIdleUpgrade(const std::string& type, const std::string& areaName,
                              const std::string& upgradeName, int level, double cost) {
  Log(type + " " + areaName + " " + upgradeName + " " + std::to_string(level) + " " +
      engine::FormatShortest(cost));
}

// Joins the parameters with slashes: "a" and "b" become "design/a/b", and an empty list leaves
// just "design".
void FakeHost::LogDesignEvent(const std::vector<std::string>& parameters) {
  std::string line = "design";
  for (const std::string& parameter : parameters) {
    line += "/" + parameter;
  }
  Log(line);
}

// Leaves out the stack trace, because it differs with every build.
void FakeHost::LogDebugEvent(const std::string& message) {
  // Without the marker, find returns npos, and substr then keeps the whole message.
  Log(message.substr(0, message.find(" Stack Trace ")));
}

// The save manager must be in the host before Restart creates the economy, because the host
// dereferences it on request. The simulated clock is already in place, since members are
// initialized before this body runs.
EconomyFixture::EconomyFixture() : tuning_(MakeTuning()) {
  StartScene<Brumbold::SaveGameManager>();
  host_.save = &Get<Brumbold::SaveGameManager>();
  Restart();
}

void EconomyFixture::Restart() {
  // Destroys the old economy before its storage is unloaded and before the new one exists, so two
  // economies never share the host. The save, the purchases and hasManager stay as they are.
  economy_.reset();
  // loadedTuning_ is still null the first time, so the constructor's call always loads. With
  // unchanged rows, a storage that a test has set to null stays null.
  if (tuning_ != loadedTuning_) {
    LoadTuning();
  }
  economy_ = std::make_unique<Game::IdleEconomy>(host_);
  economy_->BuildTables();
  // Drops what the economy logged while starting, so that a test sees only the calls it causes
  // itself.
  host_.TakeLog();
}

void EconomyFixture::LoadTuning() {
  // Unload the old rows, so that the next load reads the new file.
  if (host_.storage) {
    host_.storage->Unload();
  }
  // Turns the object into a list of entries: a table T with its rows becomes {"key": "T", "value":
  // rows}.
  Json entries = Json::array();
  for (const auto& [key, rows] : tuning_.items()) {
    entries.push_back({{"key", key}, {"value", rows}});
  }
  WriteData("resources/tuning.json",
            Json{{"type", "MetaDataStorageIdleAsset"}, {"mapEntryList", entries}}.dump());
  // The component refers to the other file by its name without folder and extension, so "tuning"
  // here must match tuning.json above. Both files must be written before the load below.
  WriteData("resources/storage.json",
            Json{{"object",
                  {{"name", "Tuning"},
                   {"components", {{{"type", "MetaDataStorageIdle"}, {"asset", "tuning"}}}}}}}
                .dump());
  host_.storage = engine::GetService<engine::ResourceLibrary>()
                      .Load<engine::SceneObject>("storage")
                      ->GetComponent<Brumbold::DataManagement::MetaDataStorage>();
  // Comes last, so that a load that throws is tried again by the next Restart. It is a copy, which
  // lets later edits of `tuning_` show up as a difference.
  loadedTuning_ = tuning_;
}

// Catches engine::Error and its subclasses; other exceptions reach the test framework. An error
// with an empty message looks the same as no error.
std::string EconomyFixture::GetError(const std::function<void()>& call) {
  try {
    call();
  } catch (const engine::Error& error) {
    return error.what();
  }
  return {};
}

}  // namespace tests
