#include "game/program/farewell.h"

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

// Many a window is closed with two clicks. Whoever makes the second one so soon has read nothing.
constexpr double readingTime = 1;
// Whoever comes later has played on, or has made room and believes that it helped. To be told once
// too often costs him a click, once too seldom his game.
constexpr double warningTime = 60;

bool IsSaved() try {
  GetService<engine::PreferenceStore>().Flush();
  return true;
} catch (const engine::FileError&) {
  return false;
}

// Returns whether the player can read it. Behind the splash no game has begun.
bool TellOfLoss() try {
  const engine::Scenes& scenes = GetService<engine::Scenes>();
  const auto game = scenes.FindComponent<Template::BasicTemplateGameManager>();
  if (!game || scenes.FindComponent<Template::LogoSplash>()) {
    return false;
  }
  Template::TellOfUnsavedGame(*game);
  return true;
} catch (const std::exception&) {
  return false;
}

}  // namespace

bool Farewell::IsGranted() {
  if (IsSaved()) {
    return true;
  }
  const double now = Brumbold::SteadyTime::Now();
  if (warnedAt_ && now - *warnedAt_ < warningTime) {
    return now - *warnedAt_ >= readingTime;
  }
  warnedAt_ = now;
  return !TellOfLoss();
}

}  // namespace Game
