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

// Many people double-click to close a window. If the second click comes this soon, they haven't
// read the message yet.
constexpr double minReadingTime = 1;
// After this time, warn the player again. They have played on, or have made room and believe that
// this has helped. A needless warning costs them a click, but a missing one costs them their game.
constexpr double warningLifetime = 60;

bool TrySave() try {
  GetService<engine::PreferenceStore>().Flush();
  return true;
} catch (const engine::FileError&) {
  return false;
}

// Warns the player. Returns false if they can't read it, for example behind the splash screen,
// where there is no game to lose yet.
bool WarnPlayer() try {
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

}  // namespace

bool WindowCloseGuard::MayClose() {
  if (TrySave()) {
    return true;
  }
  const double now = Brumbold::SteadyTime::Now();
  if (warnedAt_ && now - *warnedAt_ < warningLifetime) {
    return now - *warnedAt_ >= minReadingTime;
  }
  warnedAt_ = now;
  return !WarnPlayer();
}

}  // namespace Game
