/*
 * Waits after a match until its result can be shown, then opens the result menu or changes it if
 * it is still open. Match ends only set a flag and restart a timer; OnFrame does the rest, asking
 * CanShowResult again each frame after the delay until nothing is in the way.
 */
#include "game/menus/league/match_end_opener.h"

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "game/economy/worlds.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/idle_game.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/menus/league/match_end_menu.h"

namespace Game {

void MatchEndOpener::Describe(engine::TypeBuilder<MatchEndOpener>& type) {
  type.Base<IdleController>();
  ENGINE_MEMBERS(MatchEndOpener, menuKey_, delay_);
}
ENGINE_REGISTER_TYPE(MatchEndOpener);

void MatchEndOpener::Setup(const engine::Ref<IdleGame>& game) {
  IdleController::Setup(game);
  if (const engine::Ref<IFieldManager>& field = game->scene->GetFieldManager()) {
    matchEnds_ = field->MatchHasEnded().Subscribe([this](const MatchResult&) {
      isWaiting_ = true;
      // A further match end starts the delay again: if it comes after 2 of 2.5 seconds, another
      // 2.5 seconds must pass.
      timer_ = 0;
    });
  }
  // A result that still waits when the world changes is dropped.
  worldChanges_ = game->worlds->WorldHasChanged().Subscribe([this](int, int) { Reset(); });
}

void MatchEndOpener::OnFrame() {
  if (!isWaiting_) {
    return;
  }
  timer_ += engine::GetService<engine::FrameTime>().deltaTime;
  if (timer_ < delay_ || !CanShowResult()) {
    return;
  }
  isWaiting_ = false;
  const auto menus = GetComponent<GameMenuController>();
  if (const auto openMenu = menus->GetCurrentMenu().As<MatchEndMenu>()) {
    // The menu still shows the former result. Change it to the new one.
    openMenu->OnMenuEnabled();
    openMenu->Refresh();
  } else {
    menus->OpenMenu(menuKey_);
  }
}

bool MatchEndOpener::CanShowResult() const {
  const IdleGame& game = *GetGame();
  const IMainScreen* const screen = game.hud->GetMainScreen();
  const bool hasPopup = screen != nullptr && screen->GetCurrentMenuState() != MenuState::None;
  const auto& tutorial = game.scene->GetTutorialController();
  const bool isInLesson = tutorial && tutorial->IsRunning();
  if (hasPopup || isInLesson) {
    return false;
  }
  const auto menus = GetComponent<GameMenuController>();
  const bool isResultOpen = static_cast<bool>(menus->GetCurrentMenu().As<MatchEndMenu>());
  // Both cases wait for the menu's animation to end: an open result must be fully open before its
  // contents change, and otherwise no menu may still be closing.
  return isResultOpen ? menus->IsMenuFullyOpened() : menus->IsMenuFullyClosed();
}

}  // namespace Game
