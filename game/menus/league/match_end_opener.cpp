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
      timer_ = 0;
    });
  }
  worldChanges_ = game->worlds->WorldHasChanged().Subscribe([this](int, int) { Reset(); });
}

void MatchEndOpener::OnFrame() {
  if (!isWaiting_) {
    return;
  }
  timer_ += engine::GetService<engine::FrameTime>().deltaTime;
  IdleGame& game = *GetGame();
  const auto menus = GetComponent<GameMenuController>();
  const auto openMenu = menus->GetCurrentMenu().As<MatchEndMenu>();
  const bool hasPopup = game.hud->GetMainScreen() != nullptr &&
                        game.hud->GetMainScreen()->GetCurrentMenuState() != MenuState::None;
  const bool isFree =
      timer_ >= delay_ && !hasPopup &&
      (openMenu ? menus->IsMenuFullyOpened() : menus->IsMenuFullyClosed()) &&
      !(game.scene->GetTutorialController() && game.scene->GetTutorialController()->HasSpoken());
  if (!isFree) {
    return;
  }
  isWaiting_ = false;
  if (openMenu) {
    openMenu->OnMenuEnabled();
    openMenu->Refresh();
  } else {
    menus->OpenMenu(menuKey_);
  }
}

}  // namespace Game
