#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "engine/accounts/cloud_saves.h"
#include "framework/persistence/save/template_save_game_manager.h"

namespace Brumbold {

// Mirrors the document to the player's cloud slot. Until it has ever written there, it first offers
// the game that it finds in the slot and writes nothing before that is decided.
//
// One commit runs at a time. A text that is stored meanwhile is passed over; the next one is newer.
class TemplateSaveGameManager::AndroidPlatform
    : public std::enable_shared_from_this<AndroidPlatform> {
 public:
  explicit AndroidPlatform(const engine::Ref<TemplateSaveGameManager>& manager)
      : manager_(manager) {}

  void Initialise();
  void Store(std::string contents);
  // The offered game has been decided on.
  void LoadComplete();
  // Empties the slot and leaves it alone for the rest of the run.
  void Delete();
  // Waits for no frame: the commit under way has reached the slot when it returns.
  void FinishCommit();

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

}  // namespace Brumbold
