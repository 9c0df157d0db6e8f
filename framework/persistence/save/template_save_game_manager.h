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

// The game's save store. All values are entries of one document in memory, which is written as one
// text into the preference store: whenever somebody saves, when the application pauses, and then
// after every change until it resumes. What the hooks of a pause store and save is written once,
// after the last of them. The player's cloud slot mirrors it.
//
// A player who comes back on a new device is offered the game of the cloud slot. It replaces the
// local one only with a restart, so the session that ends cannot write into it.
//
// Its initialiser must be an ITemplateServices when the manager is made.
class TemplateSaveGameManager final : public SaveGameManager {
 public:
  static void Describe(engine::TypeBuilder<TemplateSaveGameManager>& type);

  class Game;
  using GameReference = std::shared_ptr<Game>;

  // Containers are kept as the very object that was set, and given out so. After a restart whole
  // numbers are 64 bits wide and real numbers doubles: GetLong and GetDouble do not find what
  // SetInt and SetFloat stored in the same run.
  bool HasKey(std::string_view key) override;
  void DeleteAll() override;
  void DeleteKey(std::string_view key) override;
  void Save() override;
  // The cloud slot gets it once it is on the disk; the next one instead, where it is still busy with
  // the last.
  void SaveInBackground() override;
  void SetBoolean(std::string_view key, bool value) override;
  bool GetBoolean(std::string_view key, bool defaultValue) override;
  void SetString(std::string_view key, std::string value) override;
  std::string GetString(std::string_view key, std::string_view defaultValue) override;
  void SetInt(std::string_view key, std::int32_t value) override;
  // An overflow error when the stored number is too large.
  std::int32_t GetInt(std::string_view key, std::int32_t defaultValue) override;
  void SetFloat(std::string_view key, float value) override;
  float GetFloat(std::string_view key, float defaultValue) override;
  void SetDouble(std::string_view key, double value) override;
  double GetDouble(std::string_view key, double defaultValue) override;
  void SetLong(std::string_view key, std::int64_t value) override;
  std::int64_t GetLong(std::string_view key, std::int64_t defaultValue) override;

  // Calls the action with the game that the cloud slot offers, at once when it is waiting already.
  // Every offer must be answered by one of the two calls below. Until then the slot is not written,
  // and the next scene is offered what the slot has by then.
  //
  // A replacement restarts the game, and takes effect only when the restart takes over; until then
  // nothing that is stored changes. It is refused while a scene is being loaded. When the restart
  // fails, the session goes on with its own game and the offer stands again.
  engine::Subscription RegisterGameLoadedAction(std::function<void(const GameReference&)> action);
  void ReplaceGame(const GameReference& game);
  void RejectGame();

  // Whether the player begins anew because his game could not be read. It stays so, whatever ends
  // first, until he knows it: he must before he chooses between the new game and one of the cloud
  // slot, which the choice may replace.
  bool IsGameLost();
  void ForgetLoss();

  // Whether there is a document, and the keys in it.
  bool IsAdvancedAvailable() const { return currentGame_ != nullptr; }
  std::vector<std::string> GetAdvancedKeys() const;
  // Deletes all entries that the pattern stands for (see TemplateSaveGameManagerData).
  void AdvancedDelete(std::string_view expandableKey);

  // A block of text for a crash report: the failure, the step that start-up had reached and the
  // stored document. It is packed, not protected: show or send it only when the player asks for it.
  static std::string Export(const std::exception_ptr& exception, std::string_view marker);
  // The dictionary is an object of stored values, or null.
  static std::string Export(const engine::Json& dictionary, std::string_view comment);

  void OnInitialise() override;
  void OnRegister() override;
  void OnDeactivate() override;
  void OnShutdown() override;
  void OnPause(bool paused) override;
  void OnApplicationQuit() override;

 protected:
  bool KeepValue(std::string_view key, StoredValue value) override;
  StoredValue* FindKeptValue(std::string_view key, const engine::ValueType& wanted) override;

 private:
  class IPlatform;
  class AndroidPlatform;
  class EmptyPlatform;

  // Where the document stands in the preference store.
  static constexpr std::string_view contentsKey = "TemplateSaveGameManager_Contents";

  engine::Ref<ITemplateServices> FindTemplateInitialiser() const;

  // Whether the document has ever reached the cloud slot. Not part of the document.
  bool IsPlatformStored();
  void SetPlatformStored();

  void Load(bool firstSession);
  GameReference ReadStoredGame();
  void NoteLoss();
  // Builds the document from the keys of versions that had none; empty when there is no list of
  // them.
  GameReference RecoverSaveGame(std::vector<std::string>& recoveredKeys);
  // The text that was put into the preference store; empty without a document.
  std::string StoreContents();
  void Store();
  void SaveAtOnce();
  void SaveForTheLastTime();
  engine::Routine MirrorOnceFlushed();

  void LoadedSaveGame(const GameReference& game);
  void LoadedSaveGameComplete(const Game& game);
  engine::Routine WithdrawUnlessRestarted(engine::Ref<SceneManager> sceneManager);
  void RequireLoadedGame() const;

  void DebugFakeLoad();
  void DebugLoadEditorSave();

  // A game from the cloud that waits for the player's decision.
  GameReference loadedGame_;
  // The document; empty when neither a first session nor older keys have made one. Values then go
  // into the preference store.
  GameReference currentGame_;
  // The offered game that the player has taken, until the restart takes over.
  GameReference acceptedGame_;
  // The game that replaces the current one with the next session, and is stored in its place.
  GameReference nextGame_;
  engine::EventSource<const GameReference&> gameLoadedAction_;
  bool currentlyPaused_ = false;
  // Somebody has saved during the hooks of a pause.
  bool saveIsDue_ = false;
  std::shared_ptr<IPlatform> platform_;
  // Waits for the disk, then takes what was saved last.
  engine::RoutineHandle mirroring_;
};

}  // namespace Brumbold
