/*
 * Composes the messages about saved games that can't be written or were damaged, and shows them on
 * the game's panels. The body texts are translated here, because the data folder has to replace
 * "{0}" in them, while titles and buttons are passed on as keys.
 */
#include "template/game/save_messages.h"

#include <string>

#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/text/text.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/save/template_save_game_manager.h"
#include "template/configuration/template_data_manager.h"
#include "template/game/basic_template_game_manager.h"

namespace Template {

namespace {

std::string GetText(const BasicTemplateGameManager& game, const char* key) {
  const std::string folder =
      engine::GetService<engine::ApplicationFacts>().persistentDataFolder.string();
  return engine::Replace(game.GetDataManager()->ConvertLocalisationText(key), "{0}", folder);
}

engine::Ref<Brumbold::TemplateSaveGameManager> GetSaves(const BasicTemplateGameManager& game) {
  return game.GetInitialiser()->GetManager<Brumbold::TemplateSaveGameManager>();
}

}  // namespace

void ShowUnsavedGameMessage(const BasicTemplateGameManager& game) {
  std::string text = GetText(game, "loc_template_unsaved_text");
  if (GetSaves(game)->IsGameLost()) {
    // The player has not confirmed the message about the damaged saved game yet. Add its text here,
    // because ShowMessage replaces the open message.
    text += "\n\n" + GetText(game, "loc_template_damaged_text");
  }
  game.GetPanels().ShowMessage("loc_template_unsaved_title", text, "loc_template_understood");
}

void ShowDamagedGameMessage(const BasicTemplateGameManager& game) {
  // The callback holds its own reference to the save manager, because it runs after this function
  // has returned. Only this message acknowledges the loss. Confirming the combined text of
  // ShowUnsavedGameMessage leaves IsGameLost unchanged.
  game.GetPanels().ShowMessage(
      "loc_template_damaged_title", GetText(game, "loc_template_damaged_text"),
      "loc_template_understood", [saves = GetSaves(game)] { saves->AcknowledgeLostGame(); });
}

}  // namespace Template
