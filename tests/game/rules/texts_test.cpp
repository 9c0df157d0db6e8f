/*
 * Looks up text keys in the localisation tables and expects a non-empty text in both "en-us" and
 * "fr". The keys come from enumerator names, rows of the tuning data, the JSON files under "data",
 * the code under "template" and lists written out in the tests. Most checks start with a sheet and
 * an id, from which ExpectText builds the full key. ExpectKey then chooses between the game's
 * table and the template's table, and ExpectTranslations does the actual check. The paths are
 * relative, so the tests must run from the folder that contains "data" and "template".
 */
#include <nlohmann/json.hpp>
#include <regex>

#include "engine/assets/resource_library.h"
#include "engine/text/text.h"
#include "framework/persistence/tables/localisation_data_storage.h"
#include "framework/persistence/tables/localisation_helper.h"
#include "game/club/team_slots.h"
#include "game/idle/opponents.h"
#include "game/rules/tuning_areas.h"
#include "game/rules/tuning_items.h"
#include "game/rules/tuning_players.h"
#include "game/rules/tuning_rewards.h"
#include "game/rules/tuning_worlds.h"
#include "tests/application_fixture.h"

namespace Game {
namespace TextsTests {

// Checks that every text that the game can ask for exists in both languages.
class TextsTest : public tests::ApplicationFixture {
 protected:
  using Table = Brumbold::DataManagement::LocalisationDataStorage;

  TextsTest() {
    // The folder is set before the loads below, so that the library finds the game's own data.
    engine::GetService<engine::ApplicationFacts>().authoredDataFolder =
        std::filesystem::absolute("data");
    engine::ResourceLibrary& library = engine::GetService<engine::ResourceLibrary>();
    gameTable_ = library.Load<Table>("data_game_localisation");
    templateTable_ = library.Load<Table>("data_template_localisation");
    tuning_ = library.Load<MetaDataStorageIdle>("data_game_tuning");
  }

  // `key` is the full key, such as "loc_worlds_menu_title".
  void ExpectKey(const std::string& key) const {
    // The game's table wins if both tables have the key. A key that neither has goes to the
    // template's table, where ExpectTranslations reports it as missing.
    ExpectTranslations(HasKey(*gameTable_, key) ? *gameTable_ : *templateTable_, key);
  }
  // `id` is the key without the name of its sheet, such as "menu_title" in the sheet "worlds".
  void ExpectText(const std::string& sheet, const std::string& id) const {
    ExpectKey(Brumbold::Localisation::LocalisationHelper::FormatLocalisationKey(sheet, id));
  }
  void ExpectTexts(const std::string& sheet, const std::vector<std::string>& ids) const {
    for (const std::string& id : ids) {
      ExpectText(sheet, id);
    }
  }
  // Expects a text for each enumerator and ending, such as "Gold1_title".
  template <typename Enumeration>
  void ExpectTextsForEach(const std::string& sheet, const std::vector<std::string>& endings) const {
    for (const std::string_view name : engine::GetEnumerationNames<Enumeration>()) {
      for (const std::string& ending : endings) {
        ExpectText(sheet, std::string(name) + ending);
      }
    }
  }
  // Expects all texts that a data file uses for labels and for the coach.
  void ExpectTextsOf(const nlohmann::json& data) const {
    if (data.is_string() && data.get<std::string>().starts_with("loc_")) {
      // The lookup is exact, so a key that a data file spells with capitals after "loc_" is
      // converted to lower case first.
      ExpectKey(engine::ToLower(data.get<std::string>()));
      return;
    }
    // An object without a type yields null here, which differs from "MenuLabel", so it falls
    // through to the checks below. A label without a sheet belongs to "idle", but one without a
    // key throws and fails the test.
    if (data.is_object() && data.value("type", nlohmann::json()) == "MenuLabel") {
      ExpectText(data.value("sheet", "idle"), data.at("key"));
      return;
    }
    // There is no return here, unlike for labels, because the other members of the object can name
    // texts too.
    if (data.is_object() && data.contains("ftueText")) {
      ExpectText("tutorial", data.at("ftueText"));
    }
    // Covers arrays and objects. Iterating over an object visits its values and not its member
    // names. Numbers, booleans, null and other strings end the recursion.
    if (data.is_structured()) {
      for (const nlohmann::json& part : data) {
        ExpectTextsOf(part);
      }
    }
  }

  static bool HasKey(const Table& table, const std::string& key) {
    return table.GetMap().contains(key);
  }
  static void ExpectTranslations(const Table& table, const std::string& key) {
    // The assertion leaves this function if the key is missing, so the find below can't return the
    // end of the map. The caller continues with its next key, and one run can therefore list
    // several missing texts.
    ASSERT_TRUE(HasKey(table, key)) << key << " is missing.";
    for (const char* language : {"en-us", "fr"}) {
      const std::string* const translation =
          table.GetMap().find(key)->second->FindTranslation(language);
      // An entry without this language and an entry with an empty text both count as missing.
      EXPECT_TRUE(translation != nullptr && !translation->empty()) << key << " " << language;
    }
  }

  engine::Ref<Table> gameTable_;
  engine::Ref<Table> templateTable_;
  engine::Ref<MetaDataStorageIdle> tuning_;
};

TEST_F(TextsTest, EnumeratorsHaveTheirTexts) {
  // The names are read from the enumeration itself, so a new enumerator makes this test fail until
  // its texts exist in both languages.
  ExpectTextsForEach<Rank>("idle", {"_title"});
  ExpectTextsForEach<Skill>("idle", {"_title"});
  ExpectTextsForEach<PlayerIndex>("players", {"_name"});
  ExpectTextsForEach<FieldPosition>("players", {"_short"});
  ExpectTextsForEach<PlayerArchetype>("players", {"_archetype_title"});
  ExpectTextsForEach<Rarity>("players", {"_pack_title"});
  ExpectTextsForEach<PowerUp>("players", {"_skill", "_skill_description"});
  ExpectTextsForEach<StoreType>("buildings", {"_name", "_desc"});
}

TEST_F(TextsTest, AreasHaveTheirTexts) {
  for (const auto& row : tuning_->GetDataStorage<MetaDataStorageIdleAreasController>()) {
    const std::string area = engine::GetEnumerationName(row->areaId);
    // Each area needs three texts. For Area_Stand_S, the ids are "Area_Stand_S",
    // "Area_Stand_S_title" and "Area_Stand_S_description".
    ExpectTexts("buildings", {area, area + "_title", area + "_description"});
  }
}

TEST_F(TextsTest, UpgradesHaveTheirTexts) {
  for (const auto& row : tuning_->GetDataStorage<MetaDataStorageIdleAreasController>()) {
    // Blocks of seats have different names in each stand.
    const std::string stand = row->areaClass == AreaClass::Area_Stand
                                  ? engine::GetEnumerationName(row->areaId) + "_"
                                  : std::string();
    for (const std::string& upgrade : row->upgrades) {
      // The prefix is empty outside the stands, so an upgrade store_counter of a store needs
      // "store_counter_title". In a stand, the name of the area and an underscore come first.
      ExpectText("buildings", stand + upgrade + "_title");
    }
  }
  for (const auto& row : tuning_->GetDataStorage<MetaDataStorageIdleBaseballArea>()) {
    // All levels of an upgrade have the same description.
    if (row->level == 0) {
      ExpectText("buildings", row->genericItemId + "_description");
    }
  }
}

TEST_F(TextsTest, WorldsItemsAndVideosHaveTheirTexts) {
  for (const auto& row : tuning_->GetDataStorage<MetaDataStorageIdleWorld>()) {
    // The id of a world is the id of its text without any ending, such as "world_harbour".
    ExpectText("worlds", row->id);
  }
  for (const auto& row : tuning_->GetDataStorage<MetaDataStorageIdleHardCurrencyItem>()) {
    ExpectTexts("modifiers", {row->id + "_title", row->id + "_description"});
  }
  for (const auto& row : tuning_->GetDataStorage<MetaDataStorageRewardedVideo>()) {
    const std::string type = engine::GetEnumerationName(row->type);
    // For GoldReward, these are "GoldReward_title", "GoldReward_info" and "GoldReward_bonus".
    ExpectTexts("videorewards", {type + "_title", type + "_info", type + "_bonus"});
  }
}

TEST_F(TextsTest, TextsNamedByDataFilesExist) {
  // Counted because the loop would also pass if it found nothing to check.
  int files = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("data")) {
    // The tables contain the texts themselves.
    const bool isInTables = entry.path().parent_path().filename() == "tables";
    if (entry.path().extension() == ".json" && !isInTables) {
      // A file that isn't valid JSON throws here, which fails the test as well.
      ExpectTextsOf(nlohmann::json::parse(engine::ReadFileText(entry.path())));
      ++files;
    }
  }
  EXPECT_GT(files, 100) << "Most data files were not found.";
}

// Other games use the template without the texts of this game.
TEST_F(TextsTest, TemplateTextsAreInTheTemplatesTable) {
  // Matches only quoted keys made of lower-case letters and underscores. The group in parentheses
  // leaves out the quotes, so that match 1 is the plain key.
  const std::regex keyInQuotes("\"(loc_[a-z_]+)\"");
  int keys = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("template")) {
    // The recursive iterator also returns folders. They get an empty text, in which the search
    // finds nothing. The text must stay in a variable, because the regex iterator points into it.
    const std::string code = entry.is_regular_file() ? engine::ReadFileText(entry.path()) : "";
    for (std::sregex_iterator found(code.begin(), code.end(), keyInQuotes), end; found != end;
         ++found) {
      // Goes past ExpectKey on purpose: a key that only the game's table contains must fail here.
      ExpectTranslations(*templateTable_, (*found)[1]);
      ++keys;
    }
  }
  // Counts each occurrence, so a key that is used twice adds two.
  EXPECT_GT(keys, 5) << "Most keys in the template's code were not found.";
}

TEST_F(TextsTest, OpponentsHaveNames) {
  // The names count from 1 and include the last number, so the first id is "team1".
  for (int name = 1; name <= Opponents::nameCount; ++name) {
    ExpectText("teamnames", "team" + std::to_string(name));
  }
}

TEST_F(TextsTest, PlacesInTheBattingOrderHaveTheirTexts) {
  for (int place = 1; place <= TeamSlots::slotCount; ++place) {
    // The first place needs "bat1" and "bat1_long".
    const std::string id = "bat" + std::to_string(place);
    ExpectTexts("players", {id, id + "_long"});
  }
}

// A key that new code asks for has to be added here by hand, unless one of the other tests already
// derives it.
TEST_F(TextsTest, TextsNamedByTheCodeExist) {
  // The keys are listed here, because the code chooses many of them in ways that a search for
  // Localise calls wouldn't find.
  ExpectTexts("idle",
              {"callout_safe", "callout_ball", "callout_strike", "callout_walk", "callout_out",
               "callout_changesides", "callout_foulball", "callout_homerun"});
  ExpectTexts("idle", {"versus", "you_won", "you_lost", "you_drew", "you_earned"});
  ExpectTexts("idle", {"rate_title", "rate_message", "rate_ok", "rate_postpone", "rate_reject"});
  ExpectTexts("idle",
              {"spin_free", "spin_reward", "spin_hardcurrency", "spin_addition", "spin_duration",
               "spin_info_noads", "spin_info_multiple", "spin_info_single", "spin_info_zero"});
  ExpectTexts("idle", {"multiplier_prefix", "seconds_suffix", "level_prefix", "percent_suffix",
                       "capacity1_suffix", "capacity2_suffix"});
  ExpectTexts("idle", {"unlock_room", "unlock_building", "select", "change_activity",
                       "upgrade_level", "build", "upgrade", "permin"});
  ExpectTexts("idle", {"prompt_startgame_title", "prompt_startgame_desc", "changeteam_title",
                       "matchmake_title", "view_team", "start_game", "opp_found", "league_title",
                       "curr_league"});
  ExpectTexts("idle", {"rate_menu_title", "name_title", "skills_title"});
  ExpectTexts("idle", {"new_player", "dupe_player", "teammenu_title", "batting_menu_desc",
                       "positions_title", "order_title"});
  ExpectTexts("idle", {"max", "nationality", "player_level", "fielding_pos", "batting_pos", "age",
                       "right_handed"});
  ExpectTexts("idle", {"info_name_title", "info_matchval_title", "info_winbonus_title",
                       "info_hitbonus_title", "info_outbonus_title", "info_uniform_title",
                       "info_title", "info_uniform_desc"});
  ExpectTexts("idle", {"customisation_team_name_enter", "campaign_button"});
  // These go through ExpectKey, so a text in the game's own table is enough.
  ExpectTexts("template", {"title", "advert_title", "advert_text", "advert_reward", "advert_close",
                           "page_text"});
  ExpectTexts("players", {"at_bat", "benched", "daily_pack_title"});
  ExpectTexts("buildings",
              {"management_title", "management_tagline", "management_desc", "build_to_unlock"});
  ExpectTexts("worlds",
              {"menu_title", "menu_tagline", "menu_current_level", "menu_next_level",
               "menu_earnings", "popup_title", "popup_description", "loading_message"});
  ExpectTexts("modifiers", {"title", "subtitle", "level", "upgrade", "maximum"});
  ExpectTexts("videorewards", {"noadverts_claim", "minute", "minutes", "second", "seconds"});
  ExpectTexts("notifications",
              {"reminder_name", "reminder_description", "offline_name", "offline_description",
               "spin_name", "spin_description", "enable_notifications_title",
               "enable_construction_notifications", "enable_button"});
}

}  // namespace TextsTests
}  // namespace Game
