#pragma once

#include <memory>
#include <string>

#include "engine/base/event.h"

namespace Template {
class BasicTemplateGameManager;
}

namespace Game {

class StateChanges;

// What the player has chosen in the settings. The saved game has it all but the language, which is
// kept on the device.
class Settings {
 public:
  Settings(Template::BasicTemplateGameManager& manager, StateChanges& stateChanges)
      : manager_(manager), stateChanges_(stateChanges) {}
  Settings(const Settings&) = delete;
  Settings& operator=(const Settings&) = delete;

  // Once the saved game can be read: has the stored choices take effect.
  void Apply();

  bool IsSoundEnabled() const;
  void SetSoundEnabled(bool enabled);
  bool IsHapticEnabled() const;
  void SetHapticEnabled(bool enabled);
  // Nothing happens for a language that the game has not, or has already.
  void SetLanguage(const std::string& languageCode);
  engine::Event<>& LanguageHasChanged() { return languageHasChanged_; }

 private:
  Template::BasicTemplateGameManager& manager_;
  StateChanges& stateChanges_;
  std::shared_ptr<void> soundEnabledMute_;
  engine::EventSource<> languageHasChanged_;
};

}  // namespace Game
