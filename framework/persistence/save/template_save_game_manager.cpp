#include "framework/persistence/save/template_save_game_manager.h"

#include <utility>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/platform/preference_store.h"
#include "engine/scene/application_hooks.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/debug_manager.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/save/template_save_game.h"
#include "framework/persistence/save/template_save_game_manager_data.h"
#include "framework/persistence/save/template_save_game_platform.h"

namespace Brumbold {

using engine::GetService;

namespace {

// The preference store contains these three keys in addition to the saved game. platformStoredKey
// tells whether this device has uploaded its saved game to the cloud slot.
constexpr std::string_view platformStoredKey = "TemplateSaveGameManager_PlatformStored";
// The text of a saved game that could not be read.
constexpr std::string_view unreadableKey = "TemplateSaveGameManager_Contents_Unreadable";
// Whether the saved game could not be read and the player hasn't been told yet.
constexpr std::string_view gameLostKey = "TemplateSaveGameManager_GameLost";

}  // namespace

void TemplateSaveGameManager::Describe(engine::TypeBuilder<TemplateSaveGameManager>& type) {
  type.Base<SaveGameManager>();

  using Self = TemplateSaveGameManager;
  using Option = DebugManager::OptionAttribute;
  // Each property is a button of the debug menu, which sets the property when it's pressed. This
  // build has no such menu, but tests set the properties, too.
  const auto never = [](const Self&) { return false; };
  const auto isNoGameLoaded = [](const Self& self) { return self.offeredGame_ == nullptr; };
  type.Property("DebugFakeLoad", never, [](Self& self, bool) { self.DebugFakeLoad(); })
      .SerialisedOnly()
      .Mark(Option{.name = "Template/Save Game/Fake Load"});
  type.Property("DebugLoadEditorSave", never, [](Self& self, bool) { self.DebugLoadEditorSave(); })
      .SerialisedOnly()
      .Mark(Option{.name = "Template/Save Game/Load Editor Save"});
  type.Property("DebugDeleteSave", never, [](Self& self, bool) { self.platform_->Delete(); })
      .SerialisedOnly()
      .Mark(Option{.name = "Template/Save Game/Delete"});
  type.Property("DebugRejectGame", isNoGameLoaded, [](Self& self, bool) { self.DebugRejectGame(); })
      .SerialisedOnly()
      .Mark(Option{.name = "Template/Save Game/Reject Game", .toggleName = "No Game Loaded"});
  type.Property("DebugReplaceGame", isNoGameLoaded,
                [](Self& self, bool) { self.DebugReplaceGame(); })
      .SerialisedOnly()
      .Mark(Option{.name = "Template/Save Game/Replace Game", .toggleName = "No Game Loaded"});
}

bool TemplateSaveGameManager::HasKey(std::string_view key) {
  return (currentGame_ != nullptr && currentGame_->Contains(key)) || SaveGameManager::HasKey(key);
}

void TemplateSaveGameManager::DeleteAll() {
  if (currentGame_ != nullptr) {
    currentGame_->database.clear();
  }
  SaveGameManager::DeleteAll();
}

void TemplateSaveGameManager::DeleteKey(std::string_view key) {
  SaveGameManager::DeleteKey(key);
  if (currentGame_ != nullptr) {
    currentGame_->Remove(key);
    if (currentlyPaused_) {
      // The system may end a paused application at any time.
      Save();
    }
  }
}

void TemplateSaveGameManager::Save() {
  engine::ApplicationHooks& hooks = GetService<engine::ApplicationHooks>();
  if (!hooks.AreRunning()) {
    SaveImmediately();
    return;
  }
  if (savePending_) {
    return;
  }
  // The application is pausing or quitting. Save after the hooks of all components, because each of
  // them may still change the game.
  savePending_ = true;
  hooks.RunAfterwards([self = engine::Ref<TemplateSaveGameManager>(this)] {
    if (self && self->savePending_) {
      self->SaveImmediately();
    }
  });
}

void TemplateSaveGameManager::SaveInBackground() {
  if (currentlyPaused_ || GetService<engine::ApplicationHooks>().AreRunning()) {
    // Wait for the disk, because the application may end before background work is done.
    Save();
    return;
  }
  StoreContents();
  SaveGameManager::SaveInBackground();
  const bool isUploadPlanned = uploadRoutine_ != nullptr && uploadRoutine_->IsRunning();
  if (!isUploadPlanned) {
    uploadRoutine_ = StartRoutine(UploadWhenFlushed());
  }
}

engine::Routine TemplateSaveGameManager::UploadWhenFlushed() {
  co_await engine::Until([] { return GetService<engine::PreferenceStore>().IsFlushed(); });
  std::string contents = SaveGameManager::GetString(contentsKey, {});
  if (platform_ != nullptr && !contents.empty()) {
    platform_->Store(std::move(contents));
  }
}

void TemplateSaveGameManager::SaveImmediately() {
  savePending_ = false;
  Store();
  SaveGameManager::Save();
}

void TemplateSaveGameManager::SaveBeforeQuit() {
  // Finish the running upload first, because saves during an upload aren't uploaded. Finish the
  // upload of the new save, too, because the game quits without running another frame.
  if (platform_ != nullptr) {
    platform_->FinishCommit();
  }
  SaveImmediately();
  if (platform_ != nullptr) {
    platform_->FinishCommit();
  }
}

void TemplateSaveGameManager::SetBoolean(std::string_view key, bool value) {
  if (!TryStoreValue(key, value)) {
    SaveGameManager::SetBoolean(key, value);
  }
}

bool TemplateSaveGameManager::GetBoolean(std::string_view key, bool defaultValue) {
  const bool* const storedValue = currentGame_ != nullptr ? currentGame_->Find<bool>(key) : nullptr;
  return storedValue ? *storedValue : SaveGameManager::GetBoolean(key, defaultValue);
}

void TemplateSaveGameManager::SetString(std::string_view key, std::string value) {
  if (!TryStoreValue(key, value)) {
    SaveGameManager::SetString(key, std::move(value));
  }
}

std::string TemplateSaveGameManager::GetString(std::string_view key,
                                               std::string_view defaultValue) {
  const std::string* const storedValue =
      currentGame_ != nullptr ? currentGame_->Find<std::string>(key) : nullptr;
  return storedValue ? *storedValue : SaveGameManager::GetString(key, defaultValue);
}

void TemplateSaveGameManager::SetInt(std::string_view key, std::int32_t value) {
  if (!TryStoreValue(key, value)) {
    SaveGameManager::SetInt(key, value);
  }
}

std::int32_t TemplateSaveGameManager::GetInt(std::string_view key, std::int32_t defaultValue) {
  const std::optional<std::int32_t> storedValue =
      currentGame_ != nullptr ? currentGame_->FindInt(key) : std::nullopt;
  return storedValue ? *storedValue : SaveGameManager::GetInt(key, defaultValue);
}

void TemplateSaveGameManager::SetFloat(std::string_view key, float value) {
  if (!TryStoreValue(key, value)) {
    SaveGameManager::SetFloat(key, value);
  }
}

float TemplateSaveGameManager::GetFloat(std::string_view key, float defaultValue) {
  const std::optional<float> storedValue =
      currentGame_ != nullptr ? currentGame_->FindFloat(key) : std::nullopt;
  return storedValue ? *storedValue : SaveGameManager::GetFloat(key, defaultValue);
}

void TemplateSaveGameManager::SetDouble(std::string_view key, double value) {
  if (!TryStoreValue(key, value)) {
    SaveGameManager::SetDouble(key, value);
  }
}

double TemplateSaveGameManager::GetDouble(std::string_view key, double defaultValue) {
  const double* const storedValue =
      currentGame_ != nullptr ? currentGame_->Find<double>(key) : nullptr;
  return storedValue ? *storedValue : SaveGameManager::GetDouble(key, defaultValue);
}

void TemplateSaveGameManager::SetLong(std::string_view key, std::int64_t value) {
  if (!TryStoreValue(key, value)) {
    SaveGameManager::SetLong(key, value);
  }
}

std::int64_t TemplateSaveGameManager::GetLong(std::string_view key, std::int64_t defaultValue) {
  const std::int64_t* const storedValue =
      currentGame_ != nullptr ? currentGame_->Find<std::int64_t>(key) : nullptr;
  return storedValue ? *storedValue : SaveGameManager::GetLong(key, defaultValue);
}

bool TemplateSaveGameManager::TryStoreValue(std::string_view key, StoredValue value) {
  if (currentGame_ == nullptr || !BeginChange()) {
    return false;
  }
  currentGame_->Set(key, std::move(value));
  if (currentlyPaused_) {
    // The system may end a paused application at any time.
    Save();
  }
  return true;
}

StoredValue* TemplateSaveGameManager::FindStoredValue(std::string_view key,
                                                      const engine::ValueType& expectedType) {
  return currentGame_ != nullptr ? currentGame_->Find(key, expectedType) : nullptr;
}

engine::Subscription TemplateSaveGameManager::RegisterGameLoadedAction(
    std::function<void(const GameReference&)> action) {
  if (offeredGame_ != nullptr) {
    // Pass a copy, because the action may accept or reject the game immediately, which clears
    // offeredGame_.
    const GameReference game = offeredGame_;
    action(game);
    // Don't subscribe the action, because accepting or rejecting a game ends all subscriptions.
    return {};
  }
  return gameLoadedAction_.Subscribe(std::move(action));
}

void TemplateSaveGameManager::ReplaceGame(const GameReference& game) {
  ThrowIfNoOfferedGame();
  const engine::Ref<SceneManager> sceneManager = GetInitialiser()->TryGetManager<SceneManager>();
  if (sceneManager && sceneManager->IsBusy()) {
    throw engine::InvalidOperationError("The game cannot be replaced while a scene is loading.");
  }
  // Copy `game` before clearing offeredGame_, because `game` may be a reference to offeredGame_.
  acceptedGame_ = game;
  const GameReference offeredGame = std::exchange(offeredGame_, nullptr);
  try {
    FindTemplateInitialiser()->Restart();
  } catch (...) {
    acceptedGame_ = nullptr;
    offeredGame_ = offeredGame;
    throw;
  }
  if (sceneManager) {
    StartRoutine(RestoreOfferIfRestartFails(sceneManager));
  }
}

engine::Routine TemplateSaveGameManager::RestoreOfferIfRestartFails(
    engine::Ref<SceneManager> sceneManager) {
  co_await engine::Until([sceneManager] { return !sceneManager || !sceneManager->IsBusy(); });
  // If acceptedGame_ is still set, the restart has failed. Offer the game to the player again.
  if (acceptedGame_ != nullptr) {
    LoadedSaveGame(std::exchange(acceptedGame_, nullptr));
  }
}

void TemplateSaveGameManager::RejectGame() {
  ThrowIfNoOfferedGame();
  const GameReference rejectedGame = std::exchange(offeredGame_, nullptr);
  LoadedSaveGameComplete(*rejectedGame);
}

bool TemplateSaveGameManager::IsGameLost() {
  return SaveGameManager::GetBoolean(gameLostKey, false);
}

void TemplateSaveGameManager::AcknowledgeLostGame() {
  SaveGameManager::DeleteKey(gameLostKey);
}

void TemplateSaveGameManager::MarkGameAsLost() {
  SaveGameManager::SetBoolean(gameLostKey, true);
  // Delete platformStoredKey, so that the game in the cloud slot is offered to the player instead
  // of being overwritten.
  SaveGameManager::DeleteKey(platformStoredKey);
}

std::vector<std::string> TemplateSaveGameManager::GetAdvancedKeys() const {
  std::vector<std::string> keys;
  if (currentGame_ != nullptr) {
    for (const auto& [key, value] : currentGame_->database) {
      keys.push_back(key);
    }
  }
  return keys;
}

void TemplateSaveGameManager::AdvancedDelete(std::string_view expandableKey) {
  TemplateSaveGameManagerData::ExpandedMap keysToDelete;
  constexpr auto unusedType = TemplateSaveGameManagerData::ValueType::Int;
  TemplateSaveGameManagerData::ExpandKey(expandableKey, unusedType, keysToDelete);
  for (const std::string& key : GetAdvancedKeys()) {
    if (keysToDelete.contains(key)) {
      DeleteKey(key);
    }
  }
}

void TemplateSaveGameManager::OnInitialise() {
  SaveGameManager::OnInitialise();
  platform_ = std::make_shared<AndroidPlatform>(this);
  Load(FindTemplateInitialiser()->IsFirstSession());
  // Without a saved game, there is nothing to upload or replace.
  if (currentGame_ != nullptr) {
    platform_->Initialise();
  }
}

void TemplateSaveGameManager::OnRegister() {
  SaveGameManager::OnRegister();
  // Switch to the game from the cloud that the player has accepted. Don't do this yet in the
  // "Restart" scene, which has no template initialiser, because the old session's managers are shut
  // down there and may still save values.
  if (nextGame_ != nullptr && FindTemplateInitialiser()) {
    currentGame_ = std::exchange(nextGame_, nullptr);
  }
}

void TemplateSaveGameManager::OnDeactivate() {
  if (offeredGame_ != nullptr) {
    // The player hasn't chosen yet whether to use the game from the cloud.
    offeredGame_ = nullptr;
    if (platform_ != nullptr) {
      platform_->OfferAgain();
    }
  }
  gameLoadedAction_.Clear();
  if (acceptedGame_ != nullptr) {
    // The player has accepted the game from the cloud. Store it now, and use it from the next
    // session on.
    nextGame_ = std::exchange(acceptedGame_, nullptr);
    LoadedSaveGameComplete(*nextGame_);
  }
  SaveGameManager::OnDeactivate();
}

void TemplateSaveGameManager::OnShutdown() {
  if (savePending_) {
    SaveImmediately();
  }
  if (platform_ != nullptr) {
    platform_->Shutdown();
    platform_ = nullptr;
  }
  SaveGameManager::OnShutdown();
}

void TemplateSaveGameManager::OnPause(bool paused) {
  SaveGameManager::OnPause(paused);
  if (paused) {
    Save();
  }
  currentlyPaused_ = paused;
}

void TemplateSaveGameManager::OnApplicationQuit() {
  SaveGameManager::OnApplicationQuit();
  GetService<engine::ApplicationHooks>().RunAfterwards(
      [self = engine::Ref<TemplateSaveGameManager>(this)] {
        if (self) {
          self->SaveBeforeQuit();
        }
      });
}

engine::Ref<ITemplateServices> TemplateSaveGameManager::FindTemplateInitialiser() const {
  return GetInitialiser().As<ITemplateServices>();
}

bool TemplateSaveGameManager::IsPlatformStored() {
  return SaveGameManager::GetBoolean(platformStoredKey, false);
}

void TemplateSaveGameManager::SetPlatformStored() {
  SaveGameManager::SetBoolean(platformStoredKey, true);
}

void TemplateSaveGameManager::Load(bool firstSession) {
  if (SaveGameManager::HasKey(contentsKey)) {
    currentGame_ = ReadStoredGame();
    return;
  }
  // After an update from an older version, the player's values are still stored under separate
  // keys.
  std::vector<std::string> recoveredKeys;
  currentGame_ = firstSession ? std::make_shared<Game>() : RecoverSaveGame(recoveredKeys);
  if (recoveredKeys.empty() && GetService<engine::PreferenceStore>().WasDamaged()) {
    // The damaged file probably contained the saved game.
    MarkGameAsLost();
  }
  Store();
  if (recoveredKeys.empty()) {
    return;
  }
  // The new saved game contains these values now.
  for (const std::string& key : recoveredKeys) {
    SaveGameManager::DeleteKey(key);
  }
  SaveGameManager::Save();
}

TemplateSaveGameManager::GameReference TemplateSaveGameManager::ReadStoredGame() {
  const std::string contents = SaveGameManager::GetString(contentsKey, {});
  if (GameReference game = Game::Read(contents)) {
    return game;
  }
  // Keep the unreadable text, so that the player's old game isn't lost for good.
  SaveGameManager::SetString(unreadableKey, contents);
  MarkGameAsLost();
  return std::make_shared<Game>();
}

TemplateSaveGameManager::GameReference TemplateSaveGameManager::RecoverSaveGame(
    std::vector<std::string>& recoveredKeys) {
  const auto data =
      GetService<engine::ResourceLibrary>().Load<TemplateSaveGameManagerData>("SaveGame/Data");
  if (!data || !data->IsValid()) {
    // With an incomplete list, the saved game would lack some of the player's values.
    return nullptr;
  }
  const GameReference game = std::make_shared<Game>();
  for (const std::string& key : data->Keys()) {
    // If a value can't be read, keep it under its old key and continue with the next one.
    engine::CatchAndLog(this, [&] {
      if (std::optional<StoredValue> value = data->Recover(key)) {
        game->Set(key, *std::move(value));
        recoveredKeys.push_back(key);
      }
    });
  }
  return game;
}

std::string TemplateSaveGameManager::StoreContents() {
  if (currentGame_ == nullptr) {
    return {};
  }
  // During a restart with the game from the cloud, the ending session must not overwrite that game.
  const GameReference& game = nextGame_ != nullptr ? nextGame_ : currentGame_;
  std::string contents = game->GetContents();
  SaveGameManager::SetString(contentsKey, contents);
  return contents;
}

void TemplateSaveGameManager::Store() {
  std::string contents = StoreContents();
  if (platform_ != nullptr && !contents.empty()) {
    platform_->Store(std::move(contents));
  }
}

void TemplateSaveGameManager::LoadedSaveGame(const GameReference& game) {
  offeredGame_ = game;
  gameLoadedAction_.Raise(game);
}

void TemplateSaveGameManager::LoadedSaveGameComplete(const Game& game) {
  gameLoadedAction_.Clear();
  if (!game.debug) {
    platform_->LoadComplete();
  }
  Store();
}

void TemplateSaveGameManager::ThrowIfNoOfferedGame() const {
  if (offeredGame_ == nullptr) {
    throw engine::InvalidOperationError("No game has been loaded.");
  }
}

void TemplateSaveGameManager::DebugFakeLoad() {
  const GameReference game = std::make_shared<Game>("Fake Load");
  game->debug = true;
  LoadedSaveGame(game);
}

void TemplateSaveGameManager::DebugLoadEditorSave() {
  GameReference game;
  engine::CatchAndLog(this, [&game] {
    const auto path =
        GetService<engine::ApplicationFacts>().streamingAssetsFolder / "editorsavegame.json";
    game = Game::Read(engine::ReadFileText(path), "Editor Load");
  });
  if (game == nullptr) {
    game = std::make_shared<Game>("Editor Load");
  }
  game->debug = true;
  LoadedSaveGame(game);
}

void TemplateSaveGameManager::DebugRejectGame() {
  if (offeredGame_ != nullptr) {
    RejectGame();
  }
}

void TemplateSaveGameManager::DebugReplaceGame() {
  if (offeredGame_ != nullptr) {
    ReplaceGame(offeredGame_);
  }
}

}  // namespace Brumbold
