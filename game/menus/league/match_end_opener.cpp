#include "game/menus/league/match_end_opener.h"

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "game/idle/idle_game_manager.h"

namespace Game {

void MatchEndOpener::Describe(engine::TypeBuilder<MatchEndOpener>& type) {
  type.Base<IdleController>();
  type.Member("menuKey", &MatchEndOpener::menuKey_);
  type.Member("delay", &MatchEndOpener::delay_);
}
ENGINE_REGISTER_TYPE(MatchEndOpener);

void MatchEndOpener::Setup(const engine::Ref<IdleGameManager>& gameManager) {
  IdleController::Setup(gameManager);
  if (const engine::Ref<IFieldManager>& field = gameManager->GetFieldManager()) {
    matchEnds_ = field->MatchHasEnded().Subscribe([this](const MatchResult& result) {
      ended_.push_back(result);
      timer_ = 0;
    });
  }
}

void MatchEndOpener::OnFrame() {
  if (ended_.empty()) {
    return;
  }
  timer_ += engine::GetService<engine::FrameTime>().deltaTime;
  IdleGameManager& game = *GetGameManager();
  const bool isFree = timer_ >= delay_ && !game.GetGameMenuController()->IsMenuOpen() &&
                      !(game.GetTutorialController() && game.GetTutorialController()->IsRunning());
  if (!isFree) {
    return;
  }
  // The menu asks for the result while it opens, which another one's slide may still prevent.
  const MatchResult former = std::exchange(result_, ended_.front());
  if (game.OpenMenu(menuKey_)) {
    ended_.pop_front();
  } else {
    result_ = former;
  }
}

}  // namespace Game
