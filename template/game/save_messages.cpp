#include "template/game/save_messages.h"

#include <string>

#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/text/text.h"
#include "template/configuration/template_data_manager.h"
#include "template/game/basic_template_game_manager.h"

namespace Template {

namespace {

void Tell(const BasicTemplateGameManager& game, const char* title, const char* text) {
  const std::string folder =
      engine::GetService<engine::ApplicationFacts>().persistentDataFolder.string();
  game.GetPanels().ShowMessage(
      title, engine::Replace(game.GetDataManager()->ConvertLocalisationText(text), "{0}", folder),
      "loc_template_understood");
}

}  // namespace

void TellOfUnsavedGame(const BasicTemplateGameManager& game) {
  Tell(game, "loc_template_unsaved_title", "loc_template_unsaved_text");
}

void TellOfDamagedGame(const BasicTemplateGameManager& game) {
  Tell(game, "loc_template_damaged_title", "loc_template_damaged_text");
}

}  // namespace Template
