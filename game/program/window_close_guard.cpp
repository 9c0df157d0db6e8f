#include "game/program/window_close_guard.h"

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/preference_store.h"
#include "engine/scene/scenes.h"
#include "framework/time/steady_time.h"
#include "template/game/basic_template_game_manager.h"
#include "template/game/logo_splash.h"
#include "template/game/save_messages.h"

namespace Game {

using engine::GetService;

namespace {

// For this many seconds after the warning that the game can't be saved, the window doesn't close.
// Otherwise, a double click on the close button would close it at once.
constexpr double minReadingTime = 1;
// In seconds after the warning. If the player tries to close the window later than this, warn them
// again, because they may have made new progress since then.
constexpr double warningLifetime = 60;

bool TrySave() {
  try {
    GetService<engine::PreferenceStore>().Flush();
    return true;
  } catch (const engine::FileError&) {
    return false;
  }
}

// Warns the player that the game can't be saved. Returns false if they can't see the warning, for
// example because the splash screen covers it. The window must close then, because the player
// wouldn't know why it stays open.
bool WarnPlayer() {
  try {
    const engine::Scenes& scenes = GetService<engine::Scenes>();
    const auto game = scenes.FindComponent<Template::BasicTemplateGameManager>();
    if (!game || scenes.FindComponent<Template::LogoSplash>()) {
      return false;
    }
    Template::ShowUnsavedGameMessage(*game);
    return true;
  } catch (const std::exception&) {
    return false;
  }
}

}  // namespace

bool WindowCloseGuard::MayClose() {
  if (TrySave()) {
    return true;
  }
  const double now = Brumbold::SteadyTime::Now();
  if (warnedAt_ && now - *warnedAt_ < warningLifetime) {
    // The player has been warned and still wants to close the window. Only ignore the second click
    // of a double click.
    return now - *warnedAt_ >= minReadingTime;
  }
  warnedAt_ = now;
  const bool hasSeenWarning = WarnPlayer();
  return !hasSeenWarning;
}

}  // namespace Game
