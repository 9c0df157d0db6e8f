#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/accounts/cloud_saves.h"
#include "framework/persistence/save/template_save_game_manager.h"

namespace Brumbold {

// A place outside the device, such as a cloud slot, to which the saved game is copied.
class TemplateSaveGameManager::IPlatform {
 public:
  virtual ~IPlatform() = default;

  virtual void Initialise() = 0;
  virtual void Shutdown() = 0;
  virtual void Store(std::string contents) = 0;
  // Called when the player has accepted or rejected the saved game that was found in the cloud
  // slot.
  virtual void LoadComplete() = 0;
  // Called when the scene ends before the player has accepted or rejected the game from the cloud.
  // Reads that game again, so that the next scene offers its latest version.
  virtual void OfferAgain() = 0;
  // Deletes the saved game in the cloud slot, and doesn't use the slot again until the next launch.
  virtual void Delete() = 0;
  // Blocks until the running upload has ended.
  virtual void FinishCommit() = 0;
};

// A platform without cloud saves. No build uses it.
class TemplateSaveGameManager::EmptyPlatform final : public IPlatform {
 public:
  void Initialise() override {}
  void Shutdown() override {}
  void Store(std::string /*contents*/) override {}
  void LoadComplete() override {}
  void OfferAgain() override {}
  void Delete() override {}
  void FinishCommit() override {}
};

// Uploads the saved game to the player's cloud slot. If the slot isn't empty before the first
// upload, the player first chooses which game to keep.
//
// Saves during an upload are not uploaded, because a newer save will follow.
class TemplateSaveGameManager::AndroidPlatform final
    : public IPlatform,
      public std::enable_shared_from_this<AndroidPlatform> {
 public:
  explicit AndroidPlatform(const engine::Ref<TemplateSaveGameManager>& manager)
      : manager_(manager) {}

  void Initialise() override;
  void Shutdown() override {}
  void Store(std::string contents) override;
  void LoadComplete() override;
  void OfferAgain() override;
  void Delete() override;
  void FinishCommit() override;

 private:
  enum class State {
    // Not signed in yet.
    Initialising,
    Unavailable,
    // Reading the player's cloud slot, or waiting for the player to accept or reject the saved game
    // in it.
    Loading,
    Ready,
    Saving,
    Deleting,
    Disabled
  };

  // LoadGame opens the cloud slot. ReadSlot then reads the saved game in it, and HandleGameRead
  // offers that game to the player.
  void LoadGame();
  void ReadSlot(const engine::CloudSaveSlot& slot);
  void HandleGameRead(const std::string& description, std::span<const std::uint8_t> bytes);
  // SaveGame opens the cloud slot. CommitToSlot then uploads the saved game.
  void SaveGame(std::string contents);
  void CommitToSlot(const engine::CloudSaveSlot& slot, std::string_view contents);
  void EnterReady();

  // Wraps a callback, so that it does nothing once this object is destroyed.
  template <typename Handler>
  auto WhileAlive(Handler handler);

  engine::Ref<TemplateSaveGameManager> manager_;
  State state_ = State::Initialising;
  // The JSON text of the saved game, if it was stored before the sign-in had finished.
  std::optional<std::string> cachedContents_;
};

// A saved game in the list that the games service on iOS returns. The members must match the
// structure in the native plug-in.
struct SavedGameDataGameCenter {
  const char* deviceName = nullptr;
  const char* name = nullptr;
  double modificationDate = 0;
};

}  // namespace Brumbold
