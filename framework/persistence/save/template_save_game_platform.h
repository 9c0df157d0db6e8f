#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "engine/accounts/cloud_saves.h"
#include "framework/persistence/save/template_save_game_manager.h"

namespace Brumbold {

// Where the document is mirrored.
class TemplateSaveGameManager::IPlatform {
 public:
  virtual ~IPlatform() = default;

  virtual void Initialise() = 0;
  virtual void Shutdown() = 0;
  virtual void Store(std::string contents) = 0;
  // The offered game has been decided on.
  virtual void LoadComplete() = 0;
  // Nobody has decided. Another device may have played on since the slot was read.
  virtual void OfferAgain() = 0;
  // Empties the slot and leaves it alone for the rest of the run.
  virtual void Delete() = 0;
  // Waits for no frame: the commit under way has reached the slot when it returns.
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

// Mirrors the document to the player's cloud slot. Until it has ever written there, it first offers
// the game that it finds in the slot and writes nothing before that is decided.
//
// One commit runs at a time. A text that is stored meanwhile is passed over; the next one is newer.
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
    // Reading the slot, or waiting for the decision on its game.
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

  // The answer is dropped when the platform is gone by then.
  template <typename Handler>
  auto Guard(Handler handler);

  engine::Ref<TemplateSaveGameManager> manager_;
  State state_ = State::Initialising;
  // The latest text that was stored before the sign-in had finished.
  std::optional<std::string> cachedContents_;
};

// A saved game as the games service of the other mobile system lists it, laid out as its plug-in
// hands it over.
struct SavedGameDataGameCenter {
  const char* deviceName = nullptr;
  const char* name = nullptr;
  double modificationDate = 0;
};

}  // namespace Brumbold
