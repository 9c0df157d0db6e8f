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

// Stores the saved game. All its values are kept in memory. They are written to the preference
// store as a single string: on each save, when the application pauses, and after every change while
// it is paused. If several components save during the pause callbacks, the saved game is written
// once, after the last callback. It is also copied to the player's cloud slot.
//
// On a new device, the player is offered the game from their cloud slot. Accepting the offer
// restarts the game, so that the old session can't write into the accepted one.
//
// The initialiser must be an ITemplateServices when the manager is created.
class TemplateSaveGameManager final : public SaveGameManager {
 public:
  static void Describe(engine::TypeBuilder<TemplateSaveGameManager>& type);

  class Game;
  using GameReference = std::shared_ptr<Game>;

  // Unlike the base class, this class stores and returns dictionaries and hash sets without copying
  // them.
  //
  // Until the next launch, GetLong doesn't find a value from SetInt, and GetDouble doesn't find a
  // value from SetFloat. Afterwards they do, because all numbers are read as 64-bit integers or
  // doubles.
  bool HasKey(std::string_view key) override;
  void DeleteAll() override;
  void DeleteKey(std::string_view key) override;
  void Save() override;
  // Writes the saved game to the disk in the background, and then uploads it to the player's cloud
  // slot. Skips the upload if an earlier one is still running. The next save then updates the slot.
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

  // Calls the action when another saved game was found in the player's cloud slot, or immediately
  // if that has already happened. The player must then choose: call ReplaceGame to continue with
  // that game, or RejectGame to keep the current one. Until then, nothing is written to the slot.
  // If the scene changes first, the slot is read again, and the next scene has to ask the player.
  //
  // ReplaceGame restarts the game. The current saved game is only replaced when the current scene
  // ends. Throws InvalidOperationError while a scene is loading. If the restart fails, the session
  // continues with the current game, and ReplaceGame or RejectGame can be called again.
  engine::Subscription RegisterGameLoadedAction(std::function<void(const GameReference&)> action);
  void ReplaceGame(const GameReference& game);
  void RejectGame();

  // Whether the player has to start over because their game could not be read. Stays true, even
  // after another launch, until AcknowledgeLostGame is called. Tell the player before they choose
  // between the new game and the game in the cloud slot, because that choice may overwrite the game
  // in the cloud.
  bool IsGameLost();
  void AcknowledgeLostGame();

  // IsAdvancedAvailable returns whether a saved game is loaded. GetAdvancedKeys returns its keys.
  bool IsAdvancedAvailable() const { return currentGame_ != nullptr; }
  std::vector<std::string> GetAdvancedKeys() const;
  // Deletes all entries that match the pattern (see TemplateSaveGameManagerData).
  void AdvancedDelete(std::string_view expandableKey);

  // Returns a block of text for a crash report, with the exception, the start-up step that was
  // reached, and the saved game. The block is compressed, but not encrypted: show or send it only
  // if the player asks for it.
  static std::string Export(const std::exception_ptr& exception, std::string_view marker);
  // Like the overload above, but for any saved game. `dictionary` contains its values as a JSON
  // object, or is null.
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
  // list of these keys is missing or incomplete.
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

  // A game from the cloud that the player has neither accepted nor rejected yet.
  GameReference offeredGame_;
  // The saved game that this session uses. nullptr if there was none to read and none could be
  // created. In that case, values are stored directly in the preference store.
  GameReference currentGame_;
  // The game from the cloud that the player has accepted. Moved to nextGame_ when the current scene
  // ends.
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
