/*
 * Shows a message whose body is translated here, while the title and the button are handed to the
 * panels as keys.
 */
#include "template/game/unsaved_game.h"

#include "template/configuration/template_data_manager.h"
#include "template/game/basic_template_game_manager.h"

namespace Template {

void TellOfUnsavedGame(const BasicTemplateGameManager& game) {
  game.GetPanels().ShowMessage(
      "loc_template_unsaved_title",
      game.GetDataManager()->ConvertLocalisationText("loc_template_unsaved_text"),
      "loc_template_unsaved_button");
}

}  // namespace Template
