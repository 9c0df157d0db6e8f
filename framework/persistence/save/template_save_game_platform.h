#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "engine/accounts/cloud_saves.h"
#include "framework/persistence/save/template_save_game_manager.h"

namespace Brumbold {

// A place outside the device, such as a cloud slot, to which the document is copied.
class TemplateSaveGameManager::IPlatform {
 public:
  virtual ~IPlatform() = default;

  virtual void Initialise() = 0;
  virtual void Shutdown() = 0;
  virtual void Store(std::string contents) = 0;
  // Called when the player has accepted or rejected the game from this place.
  virtual void LoadComplete() = 0;
  // Called when the player has not answered the offer. Reads the slot again, because another device
  // may have changed it meanwhile.
  virtual void OfferAgain() = 0;
  // Empties the slot, and doesn't use it again until the next launch.
  virtual void Delete() = 0;
  // Blocks until the document that is being sent has reached the slot.
  virtual void FinishCommit() = 0;
};

// For a build without a cloud.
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

// Copies the document to the player's cloud slot. Before it writes there for the first time, it
// offers the player the game that is already in the slot, and waits for the answer.
//
// Only one document is sent at a time. Documents that are stored meanwhile are skipped, because a
// newer one will follow.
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
    // Reading the slot, or waiting for the player's answer.
    Loading,
    Ready,
    Saving,
    Deleting,
    Disabled
  };

  void LoadGame();
  void HandleGameRead(const std::string& description, std::span<const std::uint8_t> bytes);
  void SaveGame(std::string contents);
  void EnterReady();

  // Wraps a callback, so that it does nothing once this object is destroyed.
  template <typename Handler>
  auto WhileAlive(Handler handler);

  engine::Ref<TemplateSaveGameManager> manager_;
  State state_ = State::Initialising;
  // The latest text that was stored before the sign-in had finished.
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
