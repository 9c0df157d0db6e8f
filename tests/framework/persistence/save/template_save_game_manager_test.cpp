#include "framework/persistence/save/template_save_game_manager.h"

#include "engine/accounts/cloud_saves.h"
#include "engine/base/errors.h"
#include "engine/base/thread_pool.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/platform/preference_store.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/save/saved_containers.h"
#include "framework/persistence/save/template_save_game.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold {
namespace TemplateSaveGameManagerTests {

using engine::CloudSaves;
using engine::CloudSaveStep;
using engine::GetService;
using engine::PreferenceStore;
using Game = TemplateSaveGameManager::Game;

using Counts = std::unordered_map<std::string, std::int32_t>;

constexpr const char* contentsKey = "TemplateSaveGameManager_Contents";
constexpr const char* platformStoredKey = "TemplateSaveGameManager_PlatformStored";

// Saves a value when its session ends, as the game's managers do.
class SessionEnd final : public Manager {
 public:
  static void Describe(engine::TypeBuilder<SessionEnd>& type) { type.Base<Manager>(); }

  void OnInitialise() override {
    saves = GetInitialiser()->AcquireManager<TemplateSaveGameManager>();
  }
  void OnDeactivate() override {
    saves->SetInt("coins", 1);
    Manager::OnDeactivate();
  }

  void OnPause(bool paused) override {
    Manager::OnPause(paused);
    if (onPause) {
      onPause();
    }
  }

  engine::Ref<TemplateSaveGameManager> saves;
  std::function<void()> onPause;
};

class GameInitialiser final : public Hierarchy::Initialiser, public ITemplateServices {
 public:
  static void Describe(engine::TypeBuilder<GameInitialiser>& type) { type.Base<Initialiser>(); }

  void OnInitialise() override {
    Initialiser::OnInitialise();
    if (hasSceneManager) {
      AcquireManager<SceneManager>();
    }
    AcquireManager<TemplateSaveGameManager>();
    AcquireManager<SessionEnd>();
  }
  bool IsFirstSession() const override { return isFirstSession; }
  void Restart() override {
    wasRestarted = true;
    if (restart) {
      restart();
    }
  }

  bool isFirstSession = false;
  bool hasSceneManager = false;
  std::function<void()> restart;
  bool wasRestarted = false;
};

enum class Session { First, Later };

class TemplateSaveGameManagerTest : public tests::ManagerFixture {
 protected:
  TemplateSaveGameManager& StartSession(Session session) {
    engine::Scenes& scenes = GetService<engine::Scenes>();
    scenes.SetActive(scenes.CreateScene("Game"));
    game_ = scenes.CreateObject("Initialiser")->AddComponent<GameInitialiser>();
    game_->isFirstSession = session == Session::First;
    game_->hasSceneManager = hasSceneManager_;
    // Long enough for the cloud to answer.
    RunFrames(10);
    return *game_->GetManager<TemplateSaveGameManager>();
  }
  // Shuts down the save manager, so that the next session reads the document again.
  void ShutDownSaveManager() { StartScene<SaveGameManager>(); }

  // Waits for background writes after each frame.
  void RunFrames(int count) {
    for (int frame = 0; frame < count; ++frame) {
      ManagerFixture::RunFrames(1);
      GetService<engine::ThreadPool>().WaitUntilIdle();
    }
  }

  static void PutIntoCloud(std::string_view contents) {
    CloudSaves& cloud = GetService<CloudSaves>();
    cloud.SignIn({});
    cloud.Commit({"SaveGame", ""}, "Monday", engine::AsBytes(contents), {});
  }
  std::string ReadCloud() {
    std::string contents;
    GetService<CloudSaves>().Read({"SaveGame", ""},
                                  [&contents](engine::CloudSaveStatus, const auto& bytes) {
                                    contents = engine::AsText(bytes);
                                  });
    RunFrames(1);
    return contents;
  }
  static std::string ReadStoredDocument() {
    return GetService<PreferenceStore>().GetString(contentsKey);
  }
  // The document on disk, as the next run would find it.
  static std::string ReadDisk() { return PreferenceStore().GetString(contentsKey); }

  engine::Ref<GameInitialiser> game_;
  bool hasSceneManager_ = false;
};

TEST_F(TemplateSaveGameManagerTest, KeepsValuesOfEveryTypeAcrossRuns) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetBoolean("boolean", true);
  saves.SetInt("int", 5);
  saves.SetLong("long", INT64_MAX);
  saves.SetFloat("float", 0.1f);
  saves.SetDouble("double", 5);
  saves.SetString("text", "Málaga");
  const auto building = std::make_shared<StoredDictionary>(
      StoredDictionary{{"time", "12"}, {"levels", Counts{{"Stand", 2}}}});
  saves.SetDictionary("building", building);
  saves.SetHashSet("seen", std::make_shared<std::unordered_set<std::string>>(
                               std::unordered_set<std::string>{"intro"}));
  EXPECT_EQ((saves.GetDictionary<std::string, StoredValue>("building")), building);
  EXPECT_EQ(saves.GetLong("int", -1), -1);
  EXPECT_EQ(saves.GetDouble("float", -1), -1);

  ShutDownSaveManager();
  EXPECT_NE(ReadStoredDocument().find(R"("double":5.0)"), std::string::npos);
  TemplateSaveGameManager& read = StartSession(Session::Later);
  EXPECT_TRUE(read.GetBoolean("boolean", false));
  EXPECT_EQ(read.GetInt("int", 0), 5);
  EXPECT_EQ(read.GetLong("int", 0), 5);
  EXPECT_EQ(read.GetLong("long", 0), INT64_MAX);
  EXPECT_THROW(read.GetInt("long", 0), engine::OverflowError);
  EXPECT_EQ(read.GetFloat("float", 0), 0.1f);
  EXPECT_EQ(read.GetDouble("double", 0), 5);
  EXPECT_EQ(read.GetString("text", ""), "Málaga");
  EXPECT_EQ(read.GetInt("text", 7), 7);
  const auto readBuilding = read.GetDictionary<std::string, StoredValue>("building");
  EXPECT_EQ(*readBuilding->at("levels").FindContainer<Counts>(), (Counts{{"Stand", 2}}));
  EXPECT_TRUE(read.GetHashSet<std::string>("seen")->contains("intro"));
}

TEST_F(TemplateSaveGameManagerTest, WritesValidDocumentsOfAnySize) {
  Game game;
  for (std::size_t size = 0; size <= 40; ++size) {
    const auto read = Game::Read(game.GetContents());
    ASSERT_NE(read, nullptr) << size;
    EXPECT_EQ(read->database.size(), size);
    game.Set("key " + std::to_string(size), true);
  }
}

TEST_F(TemplateSaveGameManagerTest, RefusesNullDictionariesAndStrings) {
  GetService<PreferenceStore>().SetString(contentsKey, R"({"gone":null})");
  TemplateSaveGameManager& saves = StartSession(Session::Later);
  EXPECT_THROW(saves.SetDictionary("counts", std::shared_ptr<Counts>()),
               engine::InvalidOperationError);
  EXPECT_THROW(saves.GetString("gone", ""), engine::InvalidOperationError);
  EXPECT_EQ(saves.GetInt("gone", 7), 7);
}

TEST_F(TemplateSaveGameManagerTest, SavedValuesOverridePreferences) {
  GetService<PreferenceStore>().SetString("Locale_Language", "fr");
  TemplateSaveGameManager& saves = StartSession(Session::First);
  EXPECT_TRUE(saves.HasKey("Locale_Language"));
  EXPECT_EQ(saves.GetString("Locale_Language", "en"), "fr");
  saves.SetString("Locale_Language", "de");
  EXPECT_EQ(saves.GetString("Locale_Language", "en"), "de");
  saves.DeleteKey("Locale_Language");
  EXPECT_EQ(saves.GetString("Locale_Language", "en"), "en");

  saves.SetInt("World_1", 1);
  saves.SetInt("World_2", 1);
  saves.SetInt("World_3", 1);
  saves.AdvancedDelete("World_[1-2]");
  EXPECT_FALSE(saves.HasKey("World_2"));
  EXPECT_TRUE(saves.HasKey("World_3"));
}

TEST_F(TemplateSaveGameManagerTest, SavesOnPauseAndAfterEachChangeWhilePaused) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetInt("coins", 5);
  // The disk must hold the same document as the cloud, otherwise the cloud's copy would look like
  // another game after a crash.
  EXPECT_EQ(ReadDisk(), "{}");
  EXPECT_TRUE(PreferenceStore().HasKey(platformStoredKey));
  application_.SetPaused(true);
  EXPECT_EQ(ReadDisk(), R"({"coins":5})");
  saves.SetInt("coins", 6);
  EXPECT_EQ(ReadDisk(), R"({"coins":6})");
  saves.DeleteKey("coins");
  EXPECT_EQ(ReadDisk(), "{}");
  application_.SetPaused(false);
  saves.SetInt("coins", 7);
  EXPECT_EQ(ReadDisk(), "{}");
}

TEST_F(TemplateSaveGameManagerTest, WritesOnceAfterAllPauseHooks) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  const auto sessionEnd = game_->GetManager<SessionEnd>();
  std::string within;
  sessionEnd->onPause = [&] {
    saves.SetInt("absence", 5);
    saves.Save();
    within += ReadDisk();
  };
  application_.SetPaused(true);
  EXPECT_EQ(within, "{}");
  EXPECT_EQ(ReadDisk(), R"({"absence":5})");

  sessionEnd->onPause = nullptr;
  saves.SetInt("absence", 6);
  EXPECT_EQ(ReadDisk(), R"({"absence":6})");
}

TEST_F(TemplateSaveGameManagerTest, TheCloudGetsTheLastSaveBeforeQuitting) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetInt("coins", 5);
  application_.SetPaused(true);
  saves.SetInt("coins", 6);
  application_.Quit();
  // No frame has run since the last save.
  CloudSaves cloud;
  std::string contents;
  cloud.SignIn({});
  cloud.Read({"SaveGame", ""}, [&contents](engine::CloudSaveStatus, const auto& bytes) {
    contents = engine::AsText(bytes);
  });
  EXPECT_TRUE(cloud.RunNextCallback());
  EXPECT_EQ(contents, R"({"coins":6})");
  EXPECT_EQ(contents, ReadDisk());
}

TEST_F(TemplateSaveGameManagerTest, BackgroundSavesReachTheDiskThenTheCloud) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetInt("coins", 5);
  saves.SaveInBackground();
  RunFrames(5);
  EXPECT_EQ(ReadDisk(), R"({"coins":5})");
  EXPECT_EQ(ReadCloud(), ReadDisk());

  // On a full disk, the cloud must not get a newer save than the disk has.
  FillDisk();
  saves.SetInt("coins", 6);
  saves.SaveInBackground();
  RunFrames(5);
  EXPECT_EQ(TakeExceptions().size(), 1u);
  EXPECT_EQ(ReadCloud(), R"({"coins":5})");
  FreeDiskSpace();
  saves.SetInt("coins", 7);
  saves.SaveInBackground();
  RunFrames(5);
  EXPECT_EQ(ReadCloud(), R"({"coins":7})");
}

TEST_F(TemplateSaveGameManagerTest, AnOverflowingNumberLosesOnlyItsOwnEntry) {
  GetService<PreferenceStore>().SetString(
      contentsKey, R"({"name":"\"1e999","coins":-1e999,"seats":[1,1E+999],"fans":12})");
  TemplateSaveGameManager& saves = StartSession(Session::Later);
  EXPECT_EQ(saves.GetDouble("coins", 3), 3);
  EXPECT_EQ(saves.GetInt("fans", 0), 12);
  EXPECT_EQ(saves.GetString("name", ""), "\"1e999");
}

TEST_F(TemplateSaveGameManagerTest, KeepsAnUnreadableSaveAndOffersTheCloudCopy) {
  PreferenceStore& store = GetService<PreferenceStore>();
  store.SetString(contentsKey, R"({"coins":5)");
  store.SetInt(platformStoredKey, 1);
  PutIntoCloud(R"({"coins":4})");

  TemplateSaveGameManager& saves = StartSession(Session::Later);
  application_.SetPaused(true);
  application_.SetPaused(false);
  RunFrames(5);
  EXPECT_EQ(store.GetString("TemplateSaveGameManager_Contents_Unreadable"), R"({"coins":5)");
  EXPECT_EQ(ReadCloud(), R"({"coins":4})");
  std::string offered;
  const engine::Subscription subscription =
      saves.RegisterGameLoadedAction([&](const auto& game) { offered = game->name; });
  EXPECT_EQ(offered, "Monday");
  ShutDownSaveManager();
  TemplateSaveGameManager& next = StartSession(Session::Later);
  EXPECT_TRUE(next.IsGameLost()) << "The loss must be reported until it is acknowledged.";
  next.AcknowledgeLostGame();
  ShutDownSaveManager();
  EXPECT_FALSE(StartSession(Session::Later).IsGameLost());
}

TEST_F(TemplateSaveGameManagerTest, OffersTheCloudCopyWhenPreferencesAreDamaged) {
  WriteData("resources/SaveGame/Data.json",
            R"({ "type": "TemplateSaveGameManagerData", "complete": true })");
  engine::WriteFileAtomically(
      engine::GetService<engine::ApplicationFacts>().persistentDataFolder / "preferences.json",
      engine::AsBytes(R"({ "TemplateSaveGameManager_Contents": null,
                           "TemplateSaveGameManager_PlatformStored": 1 })"));
  PutIntoCloud(R"({"coins":4})");
  TemplateSaveGameManager& saves = StartSession(Session::Later);
  EXPECT_EQ(TakeExceptions().size(), 1u);
  EXPECT_TRUE(saves.IsGameLost());
  saves.Save();
  RunFrames(5);
  EXPECT_EQ(ReadCloud(), R"({"coins":4})");
}

TEST_F(TemplateSaveGameManagerTest, TheEndingSessionCannotChangeAReplacedGame) {
  PutIntoCloud(R"({"coins":400,"team":"Málaga"})");
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetInt("coins", 3);
  saves.Save();
  RunFrames(5);
  EXPECT_EQ(ReadCloud(), R"({"coins":400,"team":"Málaga"})");

  const engine::Subscription subscription =
      saves.RegisterGameLoadedAction([&](const auto& game) { saves.ReplaceGame(game); });
  EXPECT_TRUE(game_->wasRestarted);
  EXPECT_THROW(saves.RejectGame(), engine::InvalidOperationError);
  saves.SetInt("coins", 2);
  // The scene that the game passes through to restart.
  StartScene<TemplateSaveGameManager>();
  RunFrames(5);
  EXPECT_EQ(Game::Read(ReadDisk())->FindInt("coins"), 400);

  TemplateSaveGameManager& next = StartSession(Session::Later);
  EXPECT_EQ(&next, &saves);
  EXPECT_EQ(next.GetInt("coins", 0), 400);
  EXPECT_EQ(next.GetString("team", ""), "Málaga");
  EXPECT_EQ(GetService<PreferenceStore>().GetInt(platformStoredKey), 1);
}

TEST_F(TemplateSaveGameManagerTest, KeepsTheLocalGameWhenTheRestartFails) {
  WriteData("scenes/Restart.json", "{");
  PutIntoCloud(R"({"coins":400})");
  hasSceneManager_ = true;
  TemplateSaveGameManager& saves = StartSession(Session::First);
  SceneManager& scenes = *game_->GetManager<SceneManager>();
  const auto findOffer = [&saves] {
    TemplateSaveGameManager::GameReference offer;
    const engine::Subscription subscription =
        saves.RegisterGameLoadedAction([&offer](const auto& game) { offer = game; });
    return offer;
  };
  const auto expectOwnGame = [&](int coins) {
    saves.SetInt("coins", coins);
    saves.Save();
    RunFrames(5);
    EXPECT_EQ(Game::Read(ReadDisk())->FindInt("coins"), coins);
    EXPECT_EQ(ReadCloud(), R"({"coins":400})");
    ASSERT_NE(findOffer(), nullptr);
  };
  expectOwnGame(1);

  scenes.LoadScene("Restart");
  EXPECT_THROW(saves.ReplaceGame(findOffer()), engine::InvalidOperationError);
  EXPECT_FALSE(game_->wasRestarted);
  expectOwnGame(2);
  EXPECT_EQ(TakeExceptions().size(), 1u);

  game_->restart = [] { throw engine::FormatError("closed"); };
  EXPECT_THROW(saves.ReplaceGame(findOffer()), engine::FormatError);
  expectOwnGame(3);

  game_->restart = [&scenes] { scenes.LoadScene("Restart"); };
  saves.ReplaceGame(findOffer());
  EXPECT_EQ(findOffer(), nullptr);
  expectOwnGame(4);
  EXPECT_EQ(TakeExceptions().size(), 1u);
}

TEST_F(TemplateSaveGameManagerTest, TheLocalGameOverwritesARejectedCloudGame) {
  PutIntoCloud(R"({"coins":400})");
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetInt("coins", 3);
  std::string rejected;
  const engine::Subscription subscription = saves.RegisterGameLoadedAction([&](const auto& game) {
    saves.RejectGame();
    rejected = game->name;
  });
  EXPECT_EQ(rejected, "Monday");
  RunFrames(5);
  EXPECT_EQ(ReadCloud(), R"({"coins":3})");

  // From now on the cloud slot is only written, never read.
  ShutDownSaveManager();
  PutIntoCloud(R"({"coins":400})");
  TemplateSaveGameManager& later = StartSession(Session::Later);
  EXPECT_THROW(later.RejectGame(), engine::InvalidOperationError);
  later.Save();
  RunFrames(5);
  EXPECT_EQ(ReadCloud(), ReadStoredDocument());
}

TEST_F(TemplateSaveGameManagerTest, OffersTheLatestCloudGameAfterARestart) {
  PutIntoCloud(R"({"coins":400})");
  TemplateSaveGameManager& saves = StartSession(Session::First);
  std::vector<TemplateSaveGameManager::GameReference> offers;
  const auto ask = [&saves, &offers] {
    return saves.RegisterGameLoadedAction([&offers](const auto& game) { offers.push_back(game); });
  };
  const engine::Subscription first = ask();
  saves.SetInt("coins", 3);
  // The player doesn't answer, the game restarts, and meanwhile another device saves a newer game.
  StartScene<TemplateSaveGameManager>();
  PutIntoCloud(R"({"coins":500})");
  StartSession(Session::Later);
  saves.Save();
  EXPECT_EQ(offers.size(), 1u);
  const engine::Subscription second = ask();
  ASSERT_EQ(offers.size(), 2u);
  EXPECT_EQ(offers[1]->FindInt("coins"), 500);
  EXPECT_EQ(ReadCloud(), R"({"coins":500})");

  saves.RejectGame();
  EXPECT_THROW(saves.ReplaceGame(offers[0]), engine::InvalidOperationError);
  RunFrames(5);
  EXPECT_EQ(ReadCloud(), ReadStoredDocument());
  StartSession(Session::Later);
  const engine::Subscription third = ask();
  EXPECT_EQ(offers.size(), 2u);
}

TEST_F(TemplateSaveGameManagerTest, UploadsNoOldSaveToAnEmptiedSlot) {
  PutIntoCloud(R"({"coins":400})");
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetInt("coins", 3);
  StartScene<TemplateSaveGameManager>();
  PutIntoCloud("");
  StartSession(Session::Later);
  RunFrames(5);
  EXPECT_EQ(ReadCloud(), "");
  saves.Save();
  RunFrames(5);
  EXPECT_EQ(ReadCloud(), ReadStoredDocument());
}

TEST_F(TemplateSaveGameManagerTest, DebugButtonsOfferAndLoadAnotherGame) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  const auto press = [&saves](std::string_view name) {
    const engine::Member* const member = engine::TypeOf<TemplateSaveGameManager>().FindMember(name);
    ASSERT_NE(member, nullptr);
    member->Change(&saves, [](void* value) { *static_cast<bool*>(value) = true; });
  };
  press("DebugReplaceGame");
  EXPECT_FALSE(game_->wasRestarted);
  press("DebugFakeLoad");
  saves.SetInt("coins", 3);
  press("DebugReplaceGame");
  EXPECT_TRUE(game_->wasRestarted);
  EXPECT_FALSE(StartSession(Session::Later).HasKey("coins"));
}

TEST_F(TemplateSaveGameManagerTest, UploadsToAnEmptySlotAfterSignIn) {
  StartSession(Session::First);
  EXPECT_EQ(ReadCloud(), "{}");
}

TEST_F(TemplateSaveGameManagerTest, DoesNotOverwriteAnUnreadableCloudSlot) {
  struct Case {
    std::set<CloudSaveStep> failing;
    std::string contents;
  };
  for (const Case& test :
       {Case{{CloudSaveStep::SignIn}, "{}"}, Case{{CloudSaveStep::Open}, "{}"},
        Case{{CloudSaveStep::Read}, "{}"}, Case{{}, R"({"coins":)"}, Case{{}, "\xff"}}) {
    GetService<PreferenceStore>().DeleteAll();
    PutIntoCloud(test.contents);
    GetService<CloudSaves>().failing = test.failing;
    TemplateSaveGameManager& saves = StartSession(Session::First);
    EXPECT_THROW(saves.RejectGame(), engine::InvalidOperationError);
    GetService<CloudSaves>().failing.clear();
    saves.SetInt("coins", 3);
    saves.Save();
    RunFrames(5);
    GetService<CloudSaves>().SignIn({});
    EXPECT_EQ(ReadCloud(), test.contents);
    ShutDownSaveManager();
  }
}

TEST_F(TemplateSaveGameManagerTest, MovesOldPreferencesIntoANewDocument) {
  WriteData("resources/SaveGame/Data.json", R"({
    "type": "TemplateSaveGameManagerData", "complete": true,
    "keyList": ["World_[1-2]_Level", "Mute", "Areas", "Broken"],
    "valueList": ["Int", "Bool", "Dictionary", "Dictionary"] })");
  PreferenceStore& store = GetService<PreferenceStore>();
  store.SetInt("World_2_Level", 7);
  store.SetInt("Mute", 2);
  store.SetString("Areas", R"({"Stand":3})");
  store.SetString("Broken", "{");
  TemplateSaveGameManager& saves = StartSession(Session::Later);
  EXPECT_EQ(TakeExceptions().size(), 1u);

  const PreferenceStore::Entries& left = store.GetEntries();
  EXPECT_EQ(left.size(), 3u);
  EXPECT_TRUE(left.contains("Broken"));
  EXPECT_EQ(saves.GetInt("World_2_Level", 0), 7);
  EXPECT_TRUE(saves.GetBoolean("Mute", false));
  EXPECT_EQ((*saves.GetDictionary<std::string, std::int32_t>("Areas")), (Counts{{"Stand", 3}}));
  EXPECT_EQ(Game::Read(ReadDisk())->FindInt("World_2_Level"), 7);
}

// If the first session ended before anything was saved, later sessions need this list to create the
// saved game.
TEST_F(TemplateSaveGameManagerTest, TheGameShipsAListOfOldKeys) {
  GetService<engine::ApplicationFacts>().authoredDataFolder =
      std::filesystem::current_path() / "data";
  EXPECT_TRUE(StartSession(Session::Later).IsAdvancedAvailable());
}

TEST_F(TemplateSaveGameManagerTest, UsesPreferencesWithoutAListOfOldKeys) {
  TemplateSaveGameManager& saves = StartSession(Session::Later);
  saves.SetInt("coins", 5);
  saves.SetDictionary("counts", std::make_shared<Counts>(Counts{{"a", 1}}));
  EXPECT_EQ(GetService<PreferenceStore>().GetInt("coins"), 5);
  EXPECT_EQ(GetService<PreferenceStore>().GetString("counts"), R"({"a":1})");
  EXPECT_EQ(saves.GetInt("coins", 0), 5);
  EXPECT_EQ(ReadStoredDocument(), "");
}

}  // namespace TemplateSaveGameManagerTests
}  // namespace Brumbold
