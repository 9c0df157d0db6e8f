#include <nlohmann/json.hpp>
#include <regex>

#include "engine/assets/resource_library.h"
#include "engine/text/text.h"
#include "framework/persistence/tables/localisation_data_storage.h"
#include "framework/persistence/tables/localisation_helper.h"
#include "game/rules/tuning_areas.h"
#include "game/rules/tuning_items.h"
#include "game/rules/tuning_players.h"
#include "game/rules/tuning_rewards.h"
#include "game/rules/tuning_worlds.h"
#include "tests/application_fixture.h"

namespace Game {
namespace TextsTests {

// Every key that the game can ask for has a text in both languages.
class TextsTest : public tests::ApplicationFixture {
 protected:
  using Table = Brumbold::DataManagement::LocalisationDataStorage;

  TextsTest() {
    engine::GetService<engine::ApplicationFacts>().authoredDataFolder =
        std::filesystem::absolute("data");
    engine::ResourceLibrary& library = engine::GetService<engine::ResourceLibrary>();
    tables_ = {library.Load<Table>("data_game_localisation"),
               library.Load<Table>("data_template_localisation")};
    tuning_ = library.Load<MetaDataStorageIdle>("data_game_tuning");
  }

  void Expect(const std::string& sheet, const std::string& id) const {
    using Brumbold::Localisation::LocalisationHelper::FormatLocalisationKey;
    ExpectKey(FormatLocalisationKey(sheet, id));
  }
  void ExpectKey(const std::string& key) const {
    for (const engine::Ref<Table>& table : tables_) {
      const auto text = table->GetMap().find(key);
      if (text != table->GetMap().end()) {
        for (const char* language : {"en-us", "fr"}) {
          const std::string* const translation = text->second->FindTranslation(language);
          EXPECT_TRUE(translation != nullptr && !translation->empty()) << key << " " << language;
        }
        return;
      }
    }
    ADD_FAILURE() << key << " is missing.";
  }
  // Checks all texts that a data file uses for labels and for the coach.
  void ExpectAll(const nlohmann::json& data) const {
    if (data.is_string() && data.get<std::string>().starts_with("loc_")) {
      ExpectKey(engine::ToLower(data.get<std::string>()));
    } else if (data.is_object() && data.value("type", nlohmann::json()) == "MenuLabel") {
      Expect(data.value("sheet", "idle"), data.at("key"));
    } else if (data.is_structured()) {
      if (data.contains("ftueText")) {
        Expect("tutorial", data.at("ftueText"));
      }
      for (const nlohmann::json& part : data) {
        ExpectAll(part);
      }
    }
  }
  template <typename Enumeration>
  void ExpectForEach(const std::string& sheet, const std::vector<std::string>& endings) const {
    for (const std::string_view name : engine::GetEnumerationNames<Enumeration>()) {
      for (const std::string& ending : endings) {
        Expect(sheet, std::string(name) + ending);
      }
    }
  }

  std::vector<engine::Ref<Table>> tables_;
  engine::Ref<MetaDataStorageIdle> tuning_;
};

TEST_F(TextsTest, RulesAndTuningRowsHaveTheirTexts) {
  ExpectForEach<Rank>("idle", {"_title"});
  ExpectForEach<Skill>("idle", {"_title"});
  ExpectForEach<PlayerIndex>("players", {"_name"});
  ExpectForEach<FieldPosition>("players", {"_short"});
  ExpectForEach<PlayerArchetype>("players", {"_archetype_title"});
  ExpectForEach<Rarity>("players", {"_pack_title"});
  ExpectForEach<PowerUp>("players", {"_skill", "_skill_description"});
  ExpectForEach<StoreType>("buildings", {"_name", "_desc"});
  for (const auto& row : tuning_->GetDataStorage<MetaDataStorageIdleAreasController>()) {
    for (const char* ending : {"", "_title", "_description"}) {
      Expect("buildings", engine::GetEnumerationName(row->areaId) + ending);
    }
    // Blocks of seats have different names in each stand.
    const std::string stand = row->areaClass == AreaClass::Area_Stand
                                  ? engine::GetEnumerationName(row->areaId) + "_"
                                  : std::string();
    for (const std::string& upgrade : row->upgrades) {
      Expect("buildings", stand + upgrade + "_title");
    }
  }
  for (const auto& row : tuning_->GetDataStorage<MetaDataStorageIdleBaseballArea>()) {
    if (row->level == 0) {
      Expect("buildings", row->genericItemId + "_description");
    }
  }
  for (const auto& row : tuning_->GetDataStorage<MetaDataStorageIdleWorld>()) {
    Expect("worlds", row->id);
  }
  for (const auto& row : tuning_->GetDataStorage<MetaDataStorageIdleHardCurrencyItem>()) {
    Expect("modifiers", row->id + "_title");
    Expect("modifiers", row->id + "_description");
  }
  for (const auto& row : tuning_->GetDataStorage<MetaDataStorageRewardedVideo>()) {
    for (const char* ending : {"_title", "_info", "_bonus"}) {
      Expect("videorewards", engine::GetEnumerationName(row->type) + ending);
    }
  }
}

TEST_F(TextsTest, TextsNamedByDataFilesExist) {
  int files = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("data")) {
    if (entry.path().extension() == ".json" && entry.path().parent_path().filename() != "tables") {
      ExpectAll(nlohmann::json::parse(engine::ReadFileText(entry.path())));
      ++files;
    }
  }
  EXPECT_GT(files, 100);
}

// Other games use the template without the texts of this game.
TEST_F(TextsTest, TemplateTextsAreInTheTemplatesTable) {
  tables_.erase(tables_.begin());
  const std::regex key("\"(loc_[a-z_]+)\"");
  int keys = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("template")) {
    const std::string code = entry.is_regular_file() ? engine::ReadFileText(entry.path()) : "";
    for (std::sregex_iterator found(code.begin(), code.end(), key), end; found != end; ++found) {
      ExpectKey((*found)[1]);
      ++keys;
    }
  }
  EXPECT_GT(keys, 5);
}

TEST_F(TextsTest, NumberedTextsAreComplete) {
  for (int team = 1; team <= 450; ++team) {
    Expect("teamnames", "team" + std::to_string(team));
  }
  for (int place = 1; place <= 9; ++place) {
    Expect("players", "bat" + std::to_string(place));
    Expect("players", "bat" + std::to_string(place) + "_long");
  }
}

TEST_F(TextsTest, TextsNamedByTheCodeExist) {
  const std::vector<std::pair<std::string, std::vector<std::string>>> sheets = {
      {"idle",
       {"callout_safe",
        "callout_ball",
        "callout_strike",
        "callout_walk",
        "callout_out",
        "callout_changesides",
        "callout_foulball",
        "callout_homerun",
        "versus",
        "you_won",
        "you_lost",
        "you_drew",
        "you_earned",
        "rate_title",
        "rate_message",
        "rate_ok",
        "rate_postpone",
        "rate_reject",
        "spin_free",
        "spin_reward",
        "spin_hardcurrency",
        "spin_addition",
        "spin_duration",
        "spin_info_noads",
        "spin_info_multiple",
        "spin_info_single",
        "spin_info_zero",
        "multiplier_prefix",
        "seconds_suffix",
        "level_prefix",
        "percent_suffix",
        "capacity1_suffix",
        "capacity2_suffix",
        "unlock_room",
        "unlock_building",
        "select",
        "change_activity",
        "upgrade_level",
        "build",
        "upgrade",
        "permin",
        "prompt_startgame_title",
        "prompt_startgame_desc",
        "changeteam_title",
        "matchmake_title",
        "view_team",
        "start_game",
        "opp_found",
        "league_title",
        "curr_league",
        "rate_menu_title",
        "name_title",
        "skills_title",
        "new_player",
        "dupe_player",
        "teammenu_title",
        "batting_menu_desc",
        "positions_title",
        "order_title",
        "max",
        "nationality",
        "player_level",
        "fielding_pos",
        "batting_pos",
        "age",
        "right_handed",
        "info_name_title",
        "info_matchval_title",
        "info_winbonus_title",
        "info_hitbonus_title",
        "info_outbonus_title",
        "info_uniform_title",
        "info_title",
        "info_uniform_desc",
        "customisation_team_name_enter",
        "campaign_button"}},
      {"template",
       {"title", "advert_title", "advert_text", "advert_reward", "advert_close", "page_text"}},
      {"players", {"at_bat", "benched", "daily_pack_title"}},
      {"buildings",
       {"management_title", "management_tagline", "management_desc", "build_to_unlock"}},
      {"worlds",
       {"menu_title", "menu_tagline", "menu_last", "menu_current_level", "menu_next_level",
        "menu_earnings", "popup_title", "popup_description", "loading_message"}},
      {"modifiers", {"title", "subtitle", "level", "upgrade", "maximum"}},
      {"videorewards", {"noadverts_claim", "minute", "minutes", "second", "seconds"}},
      {"notifications",
       {"reminder_name", "reminder_description", "offline_name", "offline_description", "spin_name",
        "spin_description", "enable_notifications_title", "enable_construction_notifications",
        "enable_button"}},
  };
  for (const auto& [sheet, ids] : sheets) {
    for (const std::string& id : ids) {
      Expect(sheet, id);
    }
  }
}

}  // namespace TextsTests
}  // namespace Game
