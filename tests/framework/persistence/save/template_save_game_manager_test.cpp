/*
 * Runs short game sessions against the save manager and checks its live values, the stored
 * document and the cloud slot against each other. StartSession builds a scene that acquires the
 * manager. StartRestartScene then ends the session but keeps the manager, while
 * ShutDownSaveManager drops it, so that the next StartSession reads the stored document again.
 * Background writes and cloud steps advance with frames, so the tests run frames before they look
 * at the results. Documents, preferences and cloud games have to be in place before StartSession,
 * because the manager looks for them at the start.
 */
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

// The tests plant and inspect the document under this key without going through the manager, so it
// must match the manager's own key exactly.
constexpr const char* contentsKey = "TemplateSaveGameManager_Contents";
// A value of 1 under this key means that the cloud slot already belongs to this device. Some tests
// plant it to imitate a device that has uploaded before.
constexpr const char* platformStoredKey = "TemplateSaveGameManager_PlatformStored";

// Saves a value when its session ends, as the game's managers do.
class SessionEnd final : public Manager {
 public:
  static void Describe(engine::TypeBuilder<SessionEnd>& type) { type.Base<Manager>(); }

  void OnInitialise() override {
    saves = GetInitialiser()->AcquireManager<TemplateSaveGameManager>();
  }
  // The write comes before the base call, while this manager is still active. If it got through
  // after the player has accepted another game, the coins would be 1 instead of that game's
  // number.
  void OnDeactivate() override {
    saves->SetInt("coins", 1);
    Manager::OnDeactivate();
  }

  // The hook runs while the pause is still being passed to the managers, so a test can look at the
  // disk at that moment. An empty std::function would throw when called, hence the check.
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
    // The flag is read once, so StartSession has to set it after adding the component and before
    // the first frame.
    if (hasSceneManager) {
      AcquireManager<SceneManager>();
    }
    AcquireManager<TemplateSaveGameManager>();
    AcquireManager<SessionEnd>();
  }
  bool IsFirstSession() const override { return isFirstSession; }
  // The request is recorded before the hook runs, so wasRestarted is true even if the hook throws.
  // Without a hook no scene changes, and the test itself has to start the next one.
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

// With nothing stored, a First session creates an empty game and uploads it as "{}". A Later
// session in the same state needs the complete list of old keys; without it, each value becomes a
// preference of its own.
enum class Session { First, Later };

class TemplateSaveGameManagerTest : public tests::ManagerFixture {
 protected:
  using GameReference = TemplateSaveGameManager::GameReference;

  // Starts the game's scene, and waits until the save manager has read the cloud slot.
  TemplateSaveGameManager& StartSession(Session session) {
    engine::Scenes& scenes = GetService<engine::Scenes>();
    scenes.SetActive(scenes.CreateScene("Game"));
    game_ = scenes.CreateObject("Initialiser")->AddComponent<GameInitialiser>();
    game_->isFirstSession = session == Session::First;
    game_->hasSceneManager = hasSceneManager_;
    WaitForCloud();
    // The manager survives a restart, so tests may keep this reference after StartRestartScene,
    // but not after ShutDownSaveManager.
    return *game_->GetManager<TemplateSaveGameManager>();
  }
  // Starts the scene that the game passes through to restart. It keeps the save manager, but ends
  // the session.
  void StartRestartScene() { StartScene<TemplateSaveGameManager>(); }
  // Shuts down the save manager, so that the next session reads the document again.
  void ShutDownSaveManager() { StartScene<SaveGameManager>(); }

  // Waits for background writes after each frame.
  void RunFrames(int count) {
    // Frames run one by one, so that a write started in one frame is finished before the next. The
    // number of frames a test needs then doesn't depend on the speed of the threads.
    for (int frame = 0; frame < count; ++frame) {
      ManagerFixture::RunFrames(1);
      GetService<engine::ThreadPool>().WaitUntilIdle();
    }
  }
  // Runs enough frames for all steps of a download or upload. Each step takes one frame.
  void WaitForCloud() { RunFrames(10); }
  // Gives an upload the chance to happen, but doesn't check that it did. Several tests use this to
  // show that the cloud slot stays unchanged while the manager must not overwrite it.
  void SaveAndUpload(TemplateSaveGameManager& saves) {
    saves.Save();
    WaitForCloud();
  }

  // Acts like another device that uploads its game.
  static void PutIntoCloud(std::string_view contents) {
    CloudSaves& cloud = GetService<CloudSaves>();
    // The fixtures call this before a session has started, so it can't rely on the manager having
    // signed in.
    cloud.SignIn({});
    cloud.Commit({"SaveGame", ""}, cloudGameName, engine::AsBytes(contents), {});
  }
  std::string ReadCloud() {
    std::string contents;
    GetService<CloudSaves>().Read({"SaveGame", ""},
                                  [&contents](engine::CloudSaveStatus, const auto& bytes) {
                                    contents = engine::AsText(bytes);
                                  });
    // The callback arrives during this frame. It writes to a local variable by reference, so it
    // must have run before the method returns.
    RunFrames(1);
    return contents;
  }
  // Asks the running store, whereas ReadDisk creates a new one that knows only what has been
  // written to the file.
  static std::string ReadStoredDocument() {
    return GetService<PreferenceStore>().GetString(contentsKey);
  }
  // The document on disk, as the next run would find it.
  static std::string ReadDisk() { return PreferenceStore().GetString(contentsKey); }

  // Returns the game from the cloud that the player can choose now, or nullptr.
  static GameReference FindOffer(TemplateSaveGameManager& saves) {
    GameReference offer;
    // If a game is already waiting, the registration calls the action at once, so no frame is
    // needed. The subscription is held only until the return, because the action refers to a local
    // variable.
    const engine::Subscription subscription =
        saves.RegisterGameLoadedAction([&offer](const GameReference& game) { offer = game; });
    return offer;
  }

  // Sets a bool member to true by its name. The tests check the effect directly afterwards without
  // running a frame, so the manager has to react within Change.
  static void PressDebugButton(TemplateSaveGameManager& saves, std::string_view name) {
    const engine::Member* const member = engine::TypeOf<TemplateSaveGameManager>().FindMember(name);
    // A misspelt name ends this method before the null pointer is used. The assertion doesn't end
    // the calling test, which continues after the failure.
    ASSERT_NE(member, nullptr);
    member->Change(&saves, [](void* value) { *static_cast<bool*>(value) = true; });
  }

  // An offered game carries this text as its name, which shows the tests that the offer came from
  // the cloud slot.
  static constexpr const char* cloudGameName = "Monday";

  engine::Ref<GameInitialiser> game_;
  // StartSession copies this into the initialiser, so a fixture must set it before the session
  // starts.
  bool hasSceneManager_ = false;
};

TEST_F(TemplateSaveGameManagerTest, KeepsScalarsAcrossRuns) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetBoolean("boolean", true);
  saves.SetInt("int", 5);
  // A double has 53 significant bits and would round this number up to 2^63, so the document has
  // to be read without a detour through doubles.
  saves.SetLong("long", INT64_MAX);
  // This value is not exact in binary, and the check below allows no tolerance. The document must
  // contain enough digits to give the same float again.
  saves.SetFloat("float", 0.1f);
  saves.SetDouble("double", 5);
  saves.SetString("text", "Málaga");

  // No test code has called Save, so ending the session has to store the values.
  ShutDownSaveManager();
  TemplateSaveGameManager& next = StartSession(Session::Later);
  EXPECT_TRUE(next.GetBoolean("boolean", false));
  EXPECT_EQ(next.GetInt("int", 0), 5);
  EXPECT_EQ(next.GetLong("long", 0), INT64_MAX);
  EXPECT_EQ(next.GetFloat("float", 0), 0.1f);
  EXPECT_EQ(next.GetDouble("double", 0), 5);
  EXPECT_EQ(next.GetString("text", ""), "Málaga");
}

TEST_F(TemplateSaveGameManagerTest, KeepsContainersAcrossRuns) {
  using Names = std::unordered_set<std::string>;
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetDictionary("building", std::make_shared<StoredDictionary>(StoredDictionary{
                                      {"time", "12"}, {"levels", Counts{{"Stand", 2}}}}));
  saves.SetHashSet("seen", std::make_shared<Names>(Names{"intro"}));

  ShutDownSaveManager();
  TemplateSaveGameManager& next = StartSession(Session::Later);
  const auto building = next.GetDictionary<std::string, StoredValue>("building");
  // The document doesn't say whether the 2 has 32 or 64 bits. The element type comes from the type
  // that is requested here.
  EXPECT_EQ(*building->at("levels").FindContainer<Counts>(), (Counts{{"Stand", 2}}));
  EXPECT_TRUE(next.GetHashSet<std::string>("seen")->contains("intro"));
}

TEST_F(TemplateSaveGameManagerTest, ReturnsDictionariesWithoutCopyingThem) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  const auto counts = std::make_shared<Counts>(Counts{{"a", 1}});
  saves.SetDictionary("counts", counts);
  // Shared pointers are compared by address, so an equal copy would fail. The inner parentheses
  // keep the comma of the template arguments from splitting the macro's arguments.
  EXPECT_EQ((saves.GetDictionary<std::string, std::int32_t>("counts")), counts);
}

TEST_F(TemplateSaveGameManagerTest, FindsValuesOnlyByTheTypeThatWasSet) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetInt("int", 5);
  saves.SetFloat("float", 0.1f);
  saves.SetString("text", "Málaga");
  // The running game neither widens an int to a long nor a float to a double. A request for
  // another type gives the default, without an exception.
  EXPECT_EQ(saves.GetLong("int", -1), -1);
  EXPECT_EQ(saves.GetDouble("float", -1), -1);
  EXPECT_EQ(saves.GetInt("text", 7), 7);
}

TEST_F(TemplateSaveGameManagerTest, TheNextRunCanReadIntegersAsEitherType) {
  // Unlike the running game, the stored document doesn't distinguish the two types.
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetInt("int", 5);
  saves.SetLong("long", INT64_MAX);

  ShutDownSaveManager();
  TemplateSaveGameManager& next = StartSession(Session::Later);
  EXPECT_EQ(next.GetLong("int", 0), 5);
  // Reading the entry as a long just before must not settle its type: the same 5 is still found as
  // an int.
  EXPECT_EQ(next.GetInt("int", 0), 5);
  // Cutting INT64_MAX down to 32 bits would give -1, so the read has to fail instead of returning
  // a wrong number.
  EXPECT_THROW(next.GetInt("long", 0), engine::OverflowError) << "This number needs 64 bits.";
}

TEST_F(TemplateSaveGameManagerTest, WritesWholeDoublesWithADecimalPoint) {
  // Without the decimal point, the next run would read the double as an integer.
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetDouble("double", 5);
  saves.Save();
  EXPECT_EQ(ReadStoredDocument(), R"({"double":5.0})");
}

TEST_F(TemplateSaveGameManagerTest, WritesValidDocumentsOfAnySize) {
  // GetContents converts 16 entries at a time.
  constexpr std::size_t moreThanTwoParts = 40;
  Game game;
  // The sizes 0 to 40 include an empty game, full parts at 16 and 32 entries, and a part with a
  // single entry at 17 and 33. A missing or surplus comma at such a border would make the text
  // invalid.
  for (std::size_t size = 0; size <= moreThanTwoParts; ++size) {
    const GameReference read = Game::Read(game.GetContents());
    // Read returns null for a text that is no valid game, so the test has to stop here before it
    // uses the pointer.
    ASSERT_NE(read, nullptr) << size;
    EXPECT_EQ(read->database.size(), size);
    game.Set("key " + std::to_string(size), true);
  }
}

TEST_F(TemplateSaveGameManagerTest, RefusesToStoreANullDictionary) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  // The call that passes the null pointer fails itself, not a later save that would have to write
  // it.
  EXPECT_THROW(saves.SetDictionary("counts", std::shared_ptr<Counts>()),
               engine::InvalidOperationError);
}

TEST_F(TemplateSaveGameManagerTest, ANullIsAnErrorForTextsButNotForNumbers) {
  GetService<PreferenceStore>().SetString(contentsKey, R"({"gone":null})");
  TemplateSaveGameManager& saves = StartSession(Session::Later);
  EXPECT_THROW(saves.GetString("gone", ""), engine::InvalidOperationError);
  // The entry exists, but a null counts as a missing number, so the default of 7 is returned.
  EXPECT_EQ(saves.GetInt("gone", 7), 7);
}

TEST_F(TemplateSaveGameManagerTest, SavedValuesOverridePreferences) {
  GetService<PreferenceStore>().SetString("Locale_Language", "fr");
  TemplateSaveGameManager& saves = StartSession(Session::First);
  // The new game is still empty, so this key can only be found among the preferences.
  EXPECT_TRUE(saves.HasKey("Locale_Language"));
  EXPECT_EQ(saves.GetString("Locale_Language", "en"), "fr");
  saves.SetString("Locale_Language", "de");
  EXPECT_EQ(saves.GetString("Locale_Language", "en"), "de");
  saves.DeleteKey("Locale_Language");  // Also deletes the preference.
  // If only the saved value were deleted, the preference would show through again and give "fr".
  EXPECT_EQ(saves.GetString("Locale_Language", "en"), "en");
}

TEST_F(TemplateSaveGameManagerTest, DeletesAllKeysThatMatchAPattern) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  for (const std::string key : {"World_1", "World_2", "World_3"}) {
    saves.SetInt(key, 1);
  }
  // The brackets are a range of characters: the pattern matches World_1 and World_2, but not
  // World_3.
  saves.AdvancedDelete("World_[1-2]");
  EXPECT_EQ(saves.GetAdvancedKeys(), std::vector<std::string>({"World_3"}));
}

TEST_F(TemplateSaveGameManagerTest, TheFirstUploadAlsoReachesTheDisk) {
  // Otherwise, after a crash, the document in the cloud would look like another game.
  StartSession(Session::First);
  // Nothing has been set or saved by the test. Starting the first session is enough to upload the
  // empty game.
  EXPECT_EQ(ReadCloud(), "{}");
  EXPECT_EQ(ReadDisk(), "{}");
  EXPECT_TRUE(PreferenceStore().HasKey(platformStoredKey));
}

TEST_F(TemplateSaveGameManagerTest, SavesWhenTheApplicationPauses) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetInt("coins", 5);
  // Setting a value changes only the running game. The disk still has the empty game from the
  // start of the session.
  EXPECT_EQ(ReadDisk(), "{}");
  application_.SetPaused(true);
  // No frame has run since the pause, so the save has to be finished when SetPaused returns.
  EXPECT_EQ(ReadDisk(), R"({"coins":5})");
}

TEST_F(TemplateSaveGameManagerTest, SavesEachChangeOnlyWhilePaused) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  application_.SetPaused(true);
  // A paused application may be ended without further notice, so each change has to reach the disk
  // without a call to Save and without a frame.
  saves.SetInt("coins", 6);
  EXPECT_EQ(ReadDisk(), R"({"coins":6})");
  saves.DeleteKey("coins");
  EXPECT_EQ(ReadDisk(), "{}");
  application_.SetPaused(false);
  saves.SetInt("coins", 7);
  // The disk still has the result of the deletion. After the pause, a change waits for the next
  // save again.
  EXPECT_EQ(ReadDisk(), "{}");
}

TEST_F(TemplateSaveGameManagerTest, SavesAfterAllPauseHooks) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  const auto sessionEnd = game_->GetManager<SessionEnd>();
  std::string diskDuringHook;
  sessionEnd->onPause = [&] {
    saves.SetInt("absence", 5);
    saves.Save();
    // The disk has to be read inside the hook. After SetPaused returns, the final save has already
    // replaced what was there.
    diskDuringHook = ReadDisk();
  };
  application_.SetPaused(true);
  EXPECT_EQ(diskDuringHook, "{}") << "Later hooks may still change something.";
  EXPECT_EQ(ReadDisk(), R"({"absence":5})");

  saves.SetInt("absence", 6);
  EXPECT_EQ(ReadDisk(), R"({"absence":6})") << "After the hooks, changes are saved immediately.";
}

TEST_F(TemplateSaveGameManagerTest, TheCloudGetsTheLastSaveBeforeQuitting) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetInt("coins", 5);
  application_.SetPaused(true);
  // The pause has saved 5, and no frame runs before Quit to finish an upload. Quitting must send
  // this later value, not the one from the pause.
  saves.SetInt("coins", 6);
  application_.Quit();

  // No frame runs after Quit, so read the cloud slot with a new service.
  CloudSaves cloud;
  std::string contents;
  cloud.SignIn({});
  cloud.Read({"SaveGame", ""}, [&contents](engine::CloudSaveStatus, const auto& bytes) {
    contents = engine::AsText(bytes);
  });
  // Frames normally deliver the callbacks. Without them, the callback that Read has queued must be
  // run by hand.
  EXPECT_TRUE(cloud.RunNextCallback());
  EXPECT_EQ(contents, R"({"coins":6})");
  EXPECT_EQ(contents, ReadDisk());
}

TEST_F(TemplateSaveGameManagerTest, BackgroundSavesReachTheDiskAndTheCloud) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetInt("coins", 5);
  saves.SaveInBackground();
  WaitForCloud();
  EXPECT_EQ(ReadDisk(), R"({"coins":5})");
  EXPECT_EQ(ReadCloud(), ReadDisk());
}

TEST_F(TemplateSaveGameManagerTest, UploadsNoBackgroundSaveThatIsNotOnTheDisk) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  FillDisk();
  saves.SetInt("coins", 6);
  saves.SaveInBackground();
  WaitForCloud();
  // Ten frames have passed, so a save that was tried again in each of them would be reported more
  // than once.
  EXPECT_EQ(TakeExceptions().size(), 1u) << "The full disk should be reported.";
  EXPECT_EQ(ReadCloud(), "{}") << "The empty game from the start of the session should be left.";

  FreeDiskSpace();
  // After the failure, the next save has to be written and uploaded normally. The new number shows
  // that the cloud got this save and not the failed one.
  saves.SetInt("coins", 7);
  saves.SaveInBackground();
  WaitForCloud();
  EXPECT_EQ(ReadCloud(), R"({"coins":7})");
}

TEST_F(TemplateSaveGameManagerTest, AnOverflowingNumberLosesOnlyItsOwnEntry) {
  // Both 1e999 and 1E+999 exceed the range of a double, which ends near 1.8e308. The name contains
  // an escaped quote before its number: code that took this quote for the end of the text would
  // change the number too.
  GetService<PreferenceStore>().SetString(
      contentsKey, R"({"name":"\"1e999","coins":-1e999,"seats":[1,1E+999],"fans":12})");
  TemplateSaveGameManager& saves = StartSession(Session::Later);
  EXPECT_EQ(saves.GetDouble("coins", 3), 3) << "The default should replace the lost number.";
  EXPECT_EQ(saves.GetInt("fans", 0), 12);
  EXPECT_EQ(saves.GetString("name", ""), "\"1e999") << "Numbers in a text must stay unchanged.";
  EXPECT_TRUE(saves.HasKey("seats")) << "The list should stay, because its other number is valid.";
}

// The stored document is incomplete, but the cloud slot contains an older game.
class UnreadableSaveTest : public TemplateSaveGameManagerTest {
 protected:
  // The stored 1 would normally let this device upload without reading the slot first. An
  // unreadable document has to cancel that right, because the cloud may have the only usable copy.
  UnreadableSaveTest() {
    GetService<PreferenceStore>().SetString(contentsKey, unreadable);
    GetService<PreferenceStore>().SetInt(platformStoredKey, 1);
    PutIntoCloud(cloudGame);
  }

  // The closing brace is missing. The coins differ from those in cloudGame, so the two games can
  // be told apart.
  static constexpr const char* unreadable = R"({"coins":5)";
  static constexpr const char* cloudGame = R"({"coins":4})";
};

TEST_F(UnreadableSaveTest, KeepsTheUnreadableText) {
  StartSession(Session::Later);
  // The text needs a key of its own, because the new, empty game takes its place under
  // contentsKey.
  EXPECT_EQ(GetService<PreferenceStore>().GetString("TemplateSaveGameManager_Contents_Unreadable"),
            unreadable);
}

TEST_F(UnreadableSaveTest, OffersTheCloudGameInsteadOfOverwritingIt) {
  TemplateSaveGameManager& saves = StartSession(Session::Later);
  // The pause saves the new, empty game.
  application_.SetPaused(true);
  application_.SetPaused(false);
  // A wrong upload would need these frames to happen. Without the wait, the next check could
  // succeed too early.
  WaitForCloud();
  EXPECT_EQ(ReadCloud(), cloudGame);
  const GameReference offer = FindOffer(saves);
  ASSERT_NE(offer, nullptr);
  EXPECT_EQ(offer->name, cloudGameName);
}

TEST_F(UnreadableSaveTest, ReportsTheLossUntilItIsAcknowledged) {
  // The first start finds the unreadable game, and replaces it with a new one.
  StartSession(Session::Later);
  ShutDownSaveManager();
  TemplateSaveGameManager& next = StartSession(Session::Later);
  // The first start has replaced the document with a valid one, so the loss can be known here only
  // if it was stored as well.
  EXPECT_TRUE(next.IsGameLost());
  next.AcknowledgeLostGame();
  ShutDownSaveManager();
  // The manager was shut down after the acknowledgement, so this shows that the acknowledgement is
  // stored too.
  EXPECT_FALSE(StartSession(Session::Later).IsGameLost());
}

TEST_F(TemplateSaveGameManagerTest, KeepsTheCloudGameWhenPreferencesAreDamaged) {
  const std::string cloudGame = R"({"coins":4})";
  // Without a complete list of old keys, the manager would create no new game.
  WriteData("resources/SaveGame/Data.json",
            R"({ "type": "TemplateSaveGameManagerData", "complete": true })");
  // The saved game's contents must be a text, so `null` means that the file is damaged. The other
  // value says that this device has already uploaded its game, which allows it to do so again.
  const std::string damagedPreferences = "{ \"" + std::string(contentsKey) + "\": null, \"" +
                                         std::string(platformStoredKey) + "\": 1 }";
  // The file is written directly, because the store's SetString and SetInt take a text or a number
  // and can't produce the null.
  engine::WriteFileAtomically(
      engine::GetService<engine::ApplicationFacts>().persistentDataFolder / "preferences.json",
      engine::AsBytes(damagedPreferences));
  PutIntoCloud(cloudGame);
  TemplateSaveGameManager& saves = StartSession(Session::Later);
  EXPECT_EQ(TakeExceptions().size(), 1u) << "The damaged file should be reported.";
  EXPECT_TRUE(saves.IsGameLost());
  SaveAndUpload(saves);
  // If the stored 1 still counted, this save would have replaced the 4 coins with an empty game.
  EXPECT_EQ(ReadCloud(), cloudGame);
}

// The cloud slot contains a game from another device.
class CloudGameTest : public TemplateSaveGameManagerTest {
 protected:
  // The slot is filled before the first session starts, so the manager finds a game there that
  // this device has never uploaded.
  CloudGameTest() { PutIntoCloud(cloudGame); }

  static constexpr const char* cloudGame = R"({"coins":400,"team":"Málaga"})";
  // Must be the same number as in cloudGame.
  static constexpr int cloudCoins = 400;
};

TEST_F(CloudGameTest, IsNotOverwrittenBeforeThePlayerChooses) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetInt("coins", 3);
  SaveAndUpload(saves);
  EXPECT_EQ(ReadCloud(), cloudGame);
}

TEST_F(CloudGameTest, IsUsedAfterTheRestartIfThePlayerAcceptsIt) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  // Calls the action immediately, because the game in the cloud has already been found.
  const engine::Subscription subscription = saves.RegisterGameLoadedAction(
      [&saves](const GameReference& game) { saves.ReplaceGame(game); });
  // ReplaceGame asks for the restart before it returns, and it was called within the registration,
  // so no frame has to run.
  EXPECT_TRUE(game_->wasRestarted);

  StartRestartScene();
  TemplateSaveGameManager& next = StartSession(Session::Later);
  EXPECT_EQ(&next, &saves) << "The save manager should survive the restart.";
  EXPECT_EQ(next.GetInt("coins", 0), cloudCoins);
  EXPECT_EQ(next.GetString("team", ""), "Málaga");
  EXPECT_EQ(GetService<PreferenceStore>().GetInt(platformStoredKey), 1)
      << "The cloud slot should belong to this device now.";
}

TEST_F(CloudGameTest, CannotBeChangedByTheEndingSession) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.ReplaceGame(FindOffer(saves));
  // Neither this 2 nor the 1 from SessionEnd may replace the 400 coins of the accepted game, which
  // is already waiting for the next session.
  saves.SetInt("coins", 2);
  // SessionEnd also changes the coins when its scene ends.
  StartRestartScene();
  WaitForCloud();
  EXPECT_EQ(Game::Read(ReadDisk())->FindInt("coins"), cloudCoins);
  EXPECT_EQ(StartSession(Session::Later).GetInt("coins", 0), cloudCoins);
}

TEST_F(CloudGameTest, CannotBeRejectedAfterThePlayerHasAcceptedIt) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.ReplaceGame(FindOffer(saves));
  EXPECT_THROW(saves.RejectGame(), engine::InvalidOperationError);
}

TEST_F(CloudGameTest, IsOverwrittenIfThePlayerRejectsIt) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  saves.SetInt("coins", 3);
  std::string rejected;
  // Calls the action immediately, because the game in the cloud has already been found.
  const engine::Subscription subscription =
      saves.RegisterGameLoadedAction([&](const GameReference& game) {
        // The name is read after the rejection, when the manager no longer offers this game. The
        // reference must therefore stay valid until the action returns.
        saves.RejectGame();
        rejected = game->name;
      });
  EXPECT_EQ(rejected, cloudGameName);
  WaitForCloud();
  // No Save was called. The rejection itself leads to the upload, and it sends the current 3
  // coins, not the empty game from the start.
  EXPECT_EQ(ReadCloud(), R"({"coins":3})");
}

TEST_F(CloudGameTest, IsNotOfferedAgainAfterThePlayerHasRejectedIt) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  const GameReference offer = FindOffer(saves);
  saves.RejectGame();
  // The test still holds the game, but a held reference is not enough: the manager accepts a game
  // only while it is on offer.
  EXPECT_THROW(saves.ReplaceGame(offer), engine::InvalidOperationError);
  WaitForCloud();
  EXPECT_EQ(ReadCloud(), ReadStoredDocument()) << "The local game should have been uploaded.";
  StartSession(Session::Later);
  EXPECT_EQ(FindOffer(saves), nullptr);
}

TEST_F(CloudGameTest, IsOfferedInItsLatestVersionAfterARestart) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  EXPECT_EQ(FindOffer(saves)->FindInt("coins"), cloudCoins);
  saves.SetInt("coins", 3);
  // The player doesn't answer, the game restarts, and meanwhile another device saves a newer game.
  StartRestartScene();
  PutIntoCloud(R"({"coins":500})");
  StartSession(Session::Later);
  // The slot has changed from 400 to 500 coins since the first offer. The question is still
  // unanswered, so the upload has to stay blocked in the new session too.
  saves.Save();  // This must not overwrite the newer game.
  ASSERT_NE(FindOffer(saves), nullptr);
  // Looking at an offer doesn't use it up. Each new registration receives it again until the
  // player decides.
  EXPECT_EQ(FindOffer(saves)->FindInt("coins"), 500);
  EXPECT_EQ(ReadCloud(), R"({"coins":500})");
}

TEST_F(TemplateSaveGameManagerTest, ARegistrationForCloudGamesEndsWithTheScene) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  int offers = 0;
  const engine::Subscription subscription =
      saves.RegisterGameLoadedAction([&offers](const GameReference&) { ++offers; });
  // This button offers an empty game, like one that was found in the cloud.
  PressDebugButton(saves, "DebugFakeLoad");
  EXPECT_EQ(offers, 1);
  // The subscription object lives until the end of the test, so only the end of the scene can stop
  // the calls to this action.
  StartRestartScene();
  StartSession(Session::Later);
  PressDebugButton(saves, "DebugFakeLoad");
  EXPECT_EQ(offers, 1) << "The old scene's action should not be called again.";
}

TEST_F(CloudGameTest, IsNotReplacedByAnOldSaveAfterItsDeletion) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  // This value can't be uploaded in the first session, because the player hasn't yet decided about
  // the game in the cloud.
  saves.SetInt("coins", 3);
  StartRestartScene();
  // Another device deletes the game.
  PutIntoCloud("");
  StartSession(Session::Later);
  WaitForCloud();
  EXPECT_EQ(ReadCloud(), "") << "The save from the first session is outdated.";
  // The slot is now empty and leaves the player nothing to choose, so a save made in this session
  // may be uploaded.
  SaveAndUpload(saves);
  EXPECT_EQ(ReadCloud(), ReadStoredDocument()) << "New saves should be uploaded again.";
}

TEST_F(TemplateSaveGameManagerTest, ReadsTheCloudSlotOnlyBeforeTheFirstUpload) {
  // The first session uploads its new game.
  StartSession(Session::First);
  ShutDownSaveManager();
  PutIntoCloud(R"({"coins":400})");
  TemplateSaveGameManager& next = StartSession(Session::Later);
  // The first session has marked the slot as this device's own, so the other game is not offered,
  // and the next save overwrites it without a question.
  EXPECT_EQ(FindOffer(next), nullptr);
  EXPECT_THROW(next.RejectGame(), engine::InvalidOperationError);
  SaveAndUpload(next);
  EXPECT_EQ(ReadCloud(), ReadStoredDocument());
}

// The player accepts the game from the cloud, but the restart fails.
class FailedRestartTest : public CloudGameTest {
 protected:
  // The scene file is cut off after its first brace, so loading it fails. The flag has to be set
  // before StartSession, because the initialiser reads it only once.
  FailedRestartTest() {
    WriteData("scenes/Broken.json", "{");
    hasSceneManager_ = true;
    saves_ = &StartSession(Session::First);
    scenes_ = game_->GetManager<SceneManager>();
  }

  void ExpectToContinueTheLocalGame() {
    // If the first scene fails to load, that happens only in the frames below, so this change and
    // the save are made while the accepted game is still pending. They must not be lost when the
    // local game continues.
    saves_->SetInt("coins", 3);
    SaveAndUpload(*saves_);
    EXPECT_EQ(Game::Read(ReadDisk())->FindInt("coins"), 3);
    EXPECT_EQ(ReadCloud(), cloudGame);
    EXPECT_NE(FindOffer(*saves_), nullptr) << "The player should be able to choose again.";
  }

  TemplateSaveGameManager* saves_;
  engine::Ref<SceneManager> scenes_;
};

TEST_F(FailedRestartTest, CannotReplaceTheGameWhileASceneIsLoading) {
  scenes_->LoadScene("Broken");
  // The load has only been started and hasn't failed yet. ReplaceGame has to refuse before it asks
  // for a restart, as the next check shows.
  EXPECT_THROW(saves_->ReplaceGame(FindOffer(*saves_)), engine::InvalidOperationError);
  EXPECT_FALSE(game_->wasRestarted);
  ExpectToContinueTheLocalGame();
  EXPECT_EQ(TakeExceptions().size(), 1u) << "The broken scene should be reported.";
}

TEST_F(FailedRestartTest, KeepsTheLocalGameIfTheRestartThrows) {
  // The restart runs inside ReplaceGame, so its exception reaches the caller unchanged, and the
  // acceptance must be undone on the way.
  game_->restart = [] { throw engine::FormatError("closed"); };
  EXPECT_THROW(saves_->ReplaceGame(FindOffer(*saves_)), engine::FormatError);
  ExpectToContinueTheLocalGame();
}

TEST_F(FailedRestartTest, KeepsTheLocalGameIfTheFirstSceneCannotBeLoaded) {
  // Here LoadScene returns normally and the failure follows in a later frame, so ReplaceGame can't
  // report it. The manager has to notice it afterwards and offer the game again.
  game_->restart = [this] { scenes_->LoadScene("Broken"); };
  saves_->ReplaceGame(FindOffer(*saves_));
  EXPECT_EQ(FindOffer(*saves_), nullptr) << "The player has already accepted the game.";
  ExpectToContinueTheLocalGame();
  EXPECT_EQ(TakeExceptions().size(), 1u) << "The broken scene should be reported.";
}

TEST_F(TemplateSaveGameManagerTest, DebugButtonsOfferAndLoadAnotherGame) {
  TemplateSaveGameManager& saves = StartSession(Session::First);
  PressDebugButton(saves, "DebugReplaceGame");
  EXPECT_FALSE(game_->wasRestarted) << "There is no other game yet.";
  PressDebugButton(saves, "DebugFakeLoad");  // Offers an empty game.
  saves.SetInt("coins", 3);
  PressDebugButton(saves, "DebugReplaceGame");
  EXPECT_TRUE(game_->wasRestarted);
  // The accepted game is empty. Neither the 3 from above nor the 1 that SessionEnd writes at the
  // end of its scene may appear in it.
  EXPECT_FALSE(StartSession(Session::Later).HasKey("coins"));
}

// The cloud slot can't be read when the session starts.
class UnreadableCloudTest : public TemplateSaveGameManagerTest {
 protected:
  void ExpectToKeepTheCloudGame(const std::string& cloudGame,
                                const std::set<CloudSaveStep>& failing = {}) {
    PutIntoCloud(cloudGame);
    // The failures are switched on after the cloud game is in place, since they would otherwise
    // affect the test's own sign-in and commit.
    GetService<CloudSaves>().failing = failing;
    TemplateSaveGameManager& saves = StartSession(Session::First);
    EXPECT_THROW(saves.RejectGame(), engine::InvalidOperationError);

    // All steps work again from here on. The upload must still not happen, because the manager has
    // never seen what the slot contains.
    GetService<CloudSaves>().failing.clear();
    saves.SetInt("coins", 3);
    SaveAndUpload(saves);
    // If the sign-in was the failing step, nobody is signed in yet, and ReadCloud doesn't sign in
    // itself.
    GetService<CloudSaves>().SignIn({});
    EXPECT_EQ(ReadCloud(), cloudGame);
  }
};

TEST_F(UnreadableCloudTest, IsNotOverwrittenAfterAFailedSignIn) {
  ExpectToKeepTheCloudGame("{}", {CloudSaveStep::SignIn});
}

TEST_F(UnreadableCloudTest, IsNotOverwrittenIfItCannotBeOpened) {
  ExpectToKeepTheCloudGame("{}", {CloudSaveStep::Open});
}

TEST_F(UnreadableCloudTest, IsNotOverwrittenIfItCannotBeRead) {
  ExpectToKeepTheCloudGame("{}", {CloudSaveStep::Read});
}

TEST_F(UnreadableCloudTest, IsNotOverwrittenIfItContainsNoValidGame) {
  // No step fails here: the bytes arrive, but the document breaks off after the colon.
  ExpectToKeepTheCloudGame(R"({"coins":)");
}

TEST_F(UnreadableCloudTest, IsNotOverwrittenIfItContainsNoText) {
  // The byte 0xff never occurs in UTF-8, so the contents can't even be converted to a text.
  ExpectToKeepTheCloudGame("\xff");
}

// The preference store contains the values of an older version, each under its own key.
class OldPreferencesTest : public TemplateSaveGameManagerTest {
 protected:
  OldPreferencesTest() {
    // The two lists belong together by position: Mute is a Bool, and Broken is a Dictionary. The
    // first key is a pattern that also covers World_2_Level.
    WriteData("resources/SaveGame/Data.json", R"({
      "type": "TemplateSaveGameManagerData", "complete": true,
      "keyList": ["World_[1-2]_Level", "Mute", "Areas", "Broken"],
      "valueList": ["Int", "Bool", "Dictionary", "Dictionary"] })");
    PreferenceStore& store = GetService<PreferenceStore>();
    store.SetInt("World_2_Level", 7);
    // Every integer except 0 means true.
    store.SetInt("Mute", 2);
    store.SetString("Areas", R"({"Stand":3})");
  }
};

TEST_F(OldPreferencesTest, BecomeASavedGame) {
  TemplateSaveGameManager& saves = StartSession(Session::Later);
  EXPECT_EQ(saves.GetInt("World_2_Level", 0), 7);
  EXPECT_TRUE(saves.GetBoolean("Mute", false));
  EXPECT_EQ((*saves.GetDictionary<std::string, std::int32_t>("Areas")), (Counts{{"Stand", 3}}));
  // The test hasn't called Save. The new game has to reach the disk by itself, because the old
  // preferences are removed once their values have moved.
  EXPECT_EQ(Game::Read(ReadDisk())->FindInt("World_2_Level"), 7);
}

TEST_F(OldPreferencesTest, KeepOnlyUnreadableValues) {
  // An incomplete dictionary can't be moved into the saved game. Its preference has to stay, since
  // the text exists nowhere else.
  GetService<PreferenceStore>().SetString("Broken", "{");
  StartSession(Session::Later);
  EXPECT_EQ(TakeExceptions().size(), 1u) << "The unreadable value should be reported.";
  std::set<std::string> keys;
  for (const auto& [key, value] : GetService<PreferenceStore>().GetEntries()) {
    keys.insert(key);
  }
  // All other values have moved into the saved game, which is stored under contentsKey.
  EXPECT_EQ(keys, std::set<std::string>({"Broken", contentsKey, platformStoredKey}));
}

// If the first session ended before anything was saved, later sessions need this list to create the
// saved game.
TEST_F(TemplateSaveGameManagerTest, TheGameShipsAListOfOldKeys) {
  // Replaces the test's data folder with the game's own. The path starts at the current directory,
  // so the test must be run from the folder that contains "data".
  GetService<engine::ApplicationFacts>().authoredDataFolder =
      std::filesystem::current_path() / "data";
  EXPECT_TRUE(StartSession(Session::Later).IsAdvancedAvailable());
}

TEST_F(TemplateSaveGameManagerTest, StoresEachValueAsAPreferenceIfTheListOfOldKeysIsMissing) {
  // Without the list, the manager can't move old values into a saved game, so it creates none.
  TemplateSaveGameManager& saves = StartSession(Session::Later);
  saves.SetInt("coins", 5);
  saves.SetDictionary("counts", std::make_shared<Counts>(Counts{{"a", 1}}));
  EXPECT_EQ(GetService<PreferenceStore>().GetInt("coins"), 5);
  // The dictionary is stored as a JSON text, the same form in which OldPreferencesTest supplies
  // the old value of Areas.
  EXPECT_EQ(GetService<PreferenceStore>().GetString("counts"), R"({"a":1})");
  EXPECT_EQ(saves.GetInt("coins", 0), 5);
  EXPECT_EQ(ReadStoredDocument(), "") << "There should be no saved game.";
}

}  // namespace TemplateSaveGameManagerTests
}  // namespace Brumbold
