#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/event.h"
#include "engine/type/json_declaration.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/template_services.h"

namespace Brumbold {

class SceneManager;

// Keeps the saved game in memory. Each save writes it to the preference store and, if possible,
// copies it to the player's cloud slot. The game is also saved when the application pauses, and
// after every change while it is paused.
//
// On a new device, the player can continue with the game from their cloud slot (see
// RegisterGameLoadedAction).
//
// The initialiser of the scene that creates this manager must be an ITemplateServices.
class TemplateSaveGameManager final : public SaveGameManager {
 public:
  static void Describe(engine::TypeBuilder<TemplateSaveGameManager>& type);

  class Game;
  using GameReference = std::shared_ptr<Game>;

  // Unlike in the base class, dictionaries and hash sets are stored and returned without copying
  // them.
  //
  // Read a number with the function for the type that was set. GetLong may not find a value from
  // SetInt, and GetDouble may not find a value from SetFloat.
  bool HasKey(std::string_view key) override;
  void DeleteAll() override;
  void DeleteKey(std::string_view key) override;
  // If components call this in their pause or quit callbacks, the saved game is written only once,
  // after the callbacks of all components.
  void Save() override;
  // Writes the saved game to the disk in the background. Then uploads it to the player's cloud
  // slot, unless an earlier upload is still running.
  void SaveInBackground() override;
  void SetBoolean(std::string_view key, bool value) override;
  bool GetBoolean(std::string_view key, bool defaultValue) override;
  void SetString(std::string_view key, std::string value) override;
  std::string GetString(std::string_view key, std::string_view defaultValue) override;
  void SetInt(std::string_view key, std::int32_t value) override;
  // Throws OverflowError if the stored number is too large.
  std::int32_t GetInt(std::string_view key, std::int32_t defaultValue) override;
  void SetFloat(std::string_view key, float value) override;
  float GetFloat(std::string_view key, float defaultValue) override;
  void SetDouble(std::string_view key, double value) override;
  double GetDouble(std::string_view key, double defaultValue) override;
  void SetLong(std::string_view key, std::int64_t value) override;
  std::int64_t GetLong(std::string_view key, std::int64_t defaultValue) override;

  // Calls `action` when a saved game is found in the player's cloud slot, or immediately if that
  // has already happened. `action` must let the player choose between that game and the current
  // one, and then call ReplaceGame or RejectGame. Until then, the cloud slot isn't overwritten. The
  // registration ends with the scene.
  engine::Subscription RegisterGameLoadedAction(std::function<void(const GameReference&)> action);
  // Starts the first scene again, with the saved game from the cloud. Throws InvalidOperationError
  // while a scene is loading. If the restart fails, the current game continues, and the player can
  // choose again.
  void ReplaceGame(const GameReference& game);
  // Keeps the current game, and uploads it to the cloud slot.
  void RejectGame();

  // Whether the player's saved game could not be read, so that they have to start over. Stays true
  // until AcknowledgeLostGame is called. Tell the player before offering them the game from their
  // cloud slot, because that game is overwritten if they reject it.
  bool IsGameLost();
  void AcknowledgeLostGame();

  // IsAdvancedAvailable returns whether a saved game is loaded. GetAdvancedKeys returns its keys.
  bool IsAdvancedAvailable() const { return currentGame_ != nullptr; }
  std::vector<std::string> GetAdvancedKeys() const;
  // Deletes all entries that match the pattern (see TemplateSaveGameManagerData).
  void AdvancedDelete(std::string_view expandableKey);

  // Returns a block of text for a crash report, which contains the saved game. It isn't encrypted,
  // so show or send it only if the player asks for it. `marker` is the start-up step that was
  // reached.
  static std::string Export(const std::exception_ptr& exception, std::string_view marker);
  // Returns the crash report's text for any saved game. `dictionary` is a JSON object with the
  // game's values, or null.
  static std::string Export(const engine::Json& dictionary, std::string_view comment);

  void OnInitialise() override;
  void OnRegister() override;
  void OnDeactivate() override;
  void OnShutdown() override;
  void OnPause(bool paused) override;
  void OnApplicationQuit() override;

 protected:
  bool TryStoreValue(std::string_view key, StoredValue value) override;
  StoredValue* FindStoredValue(std::string_view key,
                               const engine::ValueType& expectedType) override;

 private:
  class IPlatform;
  class AndroidPlatform;
  class EmptyPlatform;

  // The preference store holds the whole saved game under this key.
  static constexpr std::string_view contentsKey = "TemplateSaveGameManager_Contents";

  engine::Ref<ITemplateServices> FindTemplateInitialiser() const;

  // Whether this device has uploaded its saved game to the cloud slot. This flag isn't part of the
  // saved game.
  bool IsPlatformStored();
  void SetPlatformStored();

  void Load(bool firstSession);
  GameReference ReadStoredGame();
  void MarkGameAsLost();
  // Creates the saved game from the separate keys that older versions used. Returns nullptr if the
  // resource that lists these keys is missing or incomplete.
  GameReference RecoverSaveGame(std::vector<std::string>& recoveredKeys);
  // Puts the saved game into the preference store and returns its text. Returns an empty string if
  // there is no saved game.
  std::string StoreContents();
  void Store();
  void SaveImmediately();
  void SaveBeforeQuit();
  engine::Routine UploadWhenFlushed();

  void LoadedSaveGame(const GameReference& game);
  void LoadedSaveGameComplete(const Game& game);
  engine::Routine RestoreOfferIfRestartFails(engine::Ref<SceneManager> sceneManager);
  void ThrowIfNoOfferedGame() const;

  void DebugFakeLoad();
  void DebugLoadEditorSave();
  // DebugRejectGame and DebugReplaceGame do nothing if no game is offered.
  void DebugRejectGame();
  void DebugReplaceGame();

  // A game from the cloud that the player has neither accepted nor rejected yet.
  GameReference offeredGame_;
  // The saved game that this session uses. nullptr if there was none to read and none could be
  // created. In that case, values are stored directly in the preference store.
  GameReference currentGame_;
  // The saved game from the cloud that the player has accepted, until the current scene ends.
  GameReference acceptedGame_;
  // The game for the next session. While it is set, it is saved instead of currentGame_.
  GameReference nextGame_;
  engine::EventSource<const GameReference&> gameLoadedAction_;
  bool currentlyPaused_ = false;
  // Whether Save was called during the pause callbacks, and the saved game still has to be written.
  bool savePending_ = false;
  std::shared_ptr<IPlatform> platform_;
  // Waits until the preference store is on the disk, and then uploads the saved game to the cloud
  // slot.
  engine::RoutineHandle uploadRoutine_;
};

}  // namespace Brumbold
