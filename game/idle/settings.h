#pragma once

#include <memory>
#include <string>

#include "engine/base/event.h"

namespace Template {
class BasicTemplateGameManager;
}

namespace Game {

class StateChanges;

// The player's settings. They are part of the saved game, except for the language, which is stored
// on the device.
class Settings {
 public:
  Settings(Template::BasicTemplateGameManager& manager, StateChanges& stateChanges)
      : manager_(manager), stateChanges_(stateChanges) {}
  Settings(const Settings&) = delete;
  Settings& operator=(const Settings&) = delete;

  // Applies the saved settings. To be called once the saved game can be read.
  void Apply();

  bool IsSoundEnabled() const;
  void SetSoundEnabled(bool enabled);
  bool IsHapticEnabled() const;
  void SetHapticEnabled(bool enabled);
  // Does nothing if the game doesn't have this language or already uses it.
  void SetLanguage(const std::string& languageCode);
  engine::Event<>& LanguageHasChanged() { return languageHasChanged_; }

 private:
  Template::BasicTemplateGameManager& manager_;
  StateChanges& stateChanges_;
  std::shared_ptr<void> soundEnabledMute_;
  engine::EventSource<> languageHasChanged_;
};

}  // namespace Game
