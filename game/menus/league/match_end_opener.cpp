#include "game/menus/league/match_end_opener.h"

#include <cmath>

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/save/save_game_manager.h"
#include "game/economy/saved_values.h"
#include "game/idle/idle_game_manager.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/menus/league/match_end_menu.h"

namespace Game {

namespace {

// Each as its outcome and its pay, such as "Won 500;Lost 70".
constexpr std::string_view waitingKey = "MatchEndOpener_Waiting";

}  // namespace

void MatchEndOpener::Describe(engine::TypeBuilder<MatchEndOpener>& type) {
  type.Base<IdleController>();
  ENGINE_MEMBERS(MatchEndOpener, menuKey_, delay_);
}
ENGINE_REGISTER_TYPE(MatchEndOpener);

void MatchEndOpener::Setup(const engine::Ref<IdleGameManager>& gameManager) {
  IdleController::Setup(gameManager);
  Load();
  if (const engine::Ref<IFieldManager>& field = gameManager->GetFieldManager()) {
    matchEnds_ = field->MatchHasEnded().Subscribe([this](const MatchResult& result) {
      ended_.push_back(result);
      Store();
      timer_ = 0;
    });
  }
}

void MatchEndOpener::Reset() {
  ended_.clear();
  Store();
}

void MatchEndOpener::Load() {
  ended_.clear();
  const std::string stored = ReadSavedString(GetSaveGameManager(), waitingKey);
  for (const std::string_view entry : engine::Split(stored, ';')) {
    const std::vector<std::string_view> parts = engine::Split(entry, ' ');
    const auto outcome = engine::ParseEnumeration<MatchOutcome>(parts.front());
    const auto pay = engine::TryParseReal(parts.back());
    if (outcome && pay && std::isfinite(*pay)) {
      ended_.push_back({*outcome, *pay});
    }
  }
}

void MatchEndOpener::Store() const {
  std::string text;
  for (const MatchResult& result : ended_) {
    text += (text.empty() ? "" : ";") + engine::GetEnumerationName(result.outcome) + " " +
            engine::FormatRoundTrip(result.pay);
  }
  GetSaveGameManager().SetString(waitingKey, text);
}

void MatchEndOpener::BookFormerResults() {
  IdleGameManager& game = *GetGameManager();
  for (; ended_.size() > 1; ended_.pop_front()) {
    game.SetELORating(game.GetELORating() +
                      MatchEndMenu::GetRatingChange(game, ended_.front().outcome));
  }
}

void MatchEndOpener::OnFrame() {
  if (ended_.empty()) {
    return;
  }
  timer_ += engine::GetService<engine::FrameTime>().deltaTime;
  IdleGameManager& game = *GetGameManager();
  const auto menus = GetComponent<GameMenuController>();
  const auto openMenu = menus->GetCurrentMenu().As<MatchEndMenu>();
  const bool isFree = timer_ >= delay_ &&
                      (openMenu ? menus->IsMenuFullyOpened() : menus->IsMenuFullyClosed()) &&
                      !(game.GetTutorialController() && game.GetTutorialController()->IsRunning());
  if (!isFree) {
    return;
  }
  BookFormerResults();
  // The menu books it while it opens.
  result_ = ended_.front();
  ended_.clear();
  Store();
  if (openMenu) {
    openMenu->OnMenuEnabled();
  } else {
    menus->OpenMenu(menuKey_);
  }
}

}  // namespace Game
