#include "template/game/save_messages.h"

#include <string>

#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/text/text.h"
#include "template/configuration/template_data_manager.h"
#include "template/game/basic_template_game_manager.h"

namespace Template {

namespace {

void Tell(const BasicTemplateGameManager& game, const std::string& message) {
  const std::string key = "loc_template_" + message;
  game.GetPanels().ShowMessage(
      key + "_title",
      engine::Replace(game.GetDataManager()->ConvertLocalisationText(key + "_text"), "{0}",
                      engine::GetService<engine::ApplicationFacts>().persistentDataFolder.string()),
      "loc_template_understood");
}

}  // namespace

void TellOfUnsavedGame(const BasicTemplateGameManager& game) {
  Tell(game, "unsaved");
}

void TellOfDamagedGame(const BasicTemplateGameManager& game) {
  Tell(game, "damaged");
}

}  // namespace Template
