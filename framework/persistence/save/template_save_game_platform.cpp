#include "framework/persistence/save/template_save_game_platform.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/errors.h"
#include "engine/text/text.h"
#include "framework/persistence/save/template_save_game.h"

namespace Brumbold {

using engine::CloudSaves;
using engine::CloudSaveSlot;
using engine::CloudSaveStatus;
using engine::GetService;

namespace {

const std::string saveGameName = "SaveGame";

// In bytes. Larger files in the cloud slot are ignored, because the saved games of this version are
// always much smaller.
constexpr std::size_t maximumDocumentSize = 16 << 20;

}  // namespace

template <typename Handler>
auto TemplateSaveGameManager::AndroidPlatform::WhileAlive(Handler handler) {
  return [self = weak_from_this(), handler = std::move(handler)](const auto&... results) {
    if (const auto alive = self.lock()) {
      handler(results...);
    }
  };
}

void TemplateSaveGameManager::AndroidPlatform::Initialise() {
  GetService<CloudSaves>().SignIn(WhileAlive([this](bool succeeded) {
    if (!succeeded) {
      state_ = State::Unavailable;
    } else if (manager_->IsPlatformStored()) {
      // The cloud contains this device's own game, so there is no other game to offer.
      EnterReady();
    } else {
      LoadGame();
    }
  }));
}

void TemplateSaveGameManager::AndroidPlatform::Store(std::string contents) {
  if (state_ == State::Ready) {
    SaveGame(std::move(contents));
  } else if (state_ == State::Initialising) {
    cachedContents_ = std::move(contents);
  }
}

void TemplateSaveGameManager::AndroidPlatform::LoadComplete() {
  if (state_ != State::Loading) {
    throw engine::InvalidOperationError("Platform is not loading");
  }
  state_ = State::Ready;
}

void TemplateSaveGameManager::AndroidPlatform::OfferAgain() {
  if (state_ == State::Loading) {
    LoadGame();
  }
}

void TemplateSaveGameManager::AndroidPlatform::Delete() {
  if (state_ != State::Ready) {
    return;
  }
  state_ = State::Deleting;
  GetService<CloudSaves>().List(
      WhileAlive([this](CloudSaveStatus status, const std::vector<CloudSaveSlot>& slots) {
        const auto slot = std::ranges::find(slots, saveGameName, &CloudSaveSlot::name);
        if (status == CloudSaveStatus::Success && slot != slots.end()) {
          GetService<CloudSaves>().Delete(*slot);
          // Don't return to Ready. Otherwise, the next save would fill the slot again.
          state_ = State::Disabled;
        } else {
          state_ = State::Ready;
        }
      }));
}

void TemplateSaveGameManager::AndroidPlatform::FinishCommit() {
  bool hasCallbacks = true;
  while (state_ == State::Saving && hasCallbacks) {
    hasCallbacks = GetService<CloudSaves>().RunNextCallback();
  }
}

void TemplateSaveGameManager::AndroidPlatform::LoadGame() {
  state_ = State::Loading;
  GetService<CloudSaves>().Open(
      saveGameName, WhileAlive([this](CloudSaveStatus status, const CloudSaveSlot& slot) {
        if (status == CloudSaveStatus::Success) {
          ReadSlot(slot);
        } else {
          state_ = State::Unavailable;
        }
      }));
}

void TemplateSaveGameManager::AndroidPlatform::ReadSlot(const CloudSaveSlot& slot) {
  GetService<CloudSaves>().Read(
      slot, WhileAlive([this, description = slot.description](CloudSaveStatus status,
                                                              const CloudSaves::Bytes& bytes) {
        if (status == CloudSaveStatus::Success) {
          HandleGameRead(description, bytes);
        } else {
          state_ = State::Unavailable;
        }
      }));
}

void TemplateSaveGameManager::AndroidPlatform::HandleGameRead(const std::string& description,
                                                              std::span<const std::uint8_t> bytes) {
  if (bytes.empty()) {
    // The slot is new, so there is no game to offer.
    EnterReady();
    return;
  }
  GameReference game;
  if (bytes.size() <= maximumDocumentSize) {
    game = Game::Read(engine::AsText(bytes), description);
  }
  if (game == nullptr) {
    // This version of the game can't read the saved game in the cloud slot. Leave it there, because
    // another version may be able to read it.
    state_ = State::Unavailable;
    return;
  }
  // Drop the saved game that was waiting to be uploaded. By the time the player has chosen between
  // the current game and the one from the cloud, it will be outdated.
  cachedContents_.reset();
  // The state remains Loading until the player has chosen.
  manager_->LoadedSaveGame(game);
}

void TemplateSaveGameManager::AndroidPlatform::SaveGame(std::string contents) {
  // Save on this device first. Otherwise, after a crash, the cloud could have a newer game than the
  // device, and the next start would offer it to the player.
  manager_->SaveGameManager::Save();
  state_ = State::Saving;
  GetService<CloudSaves>().Open(
      saveGameName, WhileAlive([this, contents = std::move(contents)](CloudSaveStatus status,
                                                                      const CloudSaveSlot& slot) {
        if (status == CloudSaveStatus::Success) {
          CommitToSlot(slot, contents);
        } else {
          // The next save will be uploaded instead.
          state_ = State::Ready;
        }
      }));
}

void TemplateSaveGameManager::AndroidPlatform::CommitToSlot(const CloudSaveSlot& slot,
                                                            std::string_view contents) {
  GetService<CloudSaves>().Commit(
      slot, Game::GetDateName(), engine::AsBytes(contents),
      WhileAlive([this](CloudSaveStatus status) {
        if (status == CloudSaveStatus::Success && !manager_->IsPlatformStored()) {
          // Remember that the cloud slot contains this device's game, so that the next launch
          // doesn't offer it to the player.
          manager_->SetPlatformStored();
          manager_->SaveGameManager::Save();
        }
        state_ = State::Ready;
      }));
}

void TemplateSaveGameManager::AndroidPlatform::EnterReady() {
  state_ = State::Ready;
  if (cachedContents_) {
    std::string contents = *std::move(cachedContents_);
    cachedContents_.reset();
    SaveGame(std::move(contents));
  }
}

}  // namespace Brumbold
