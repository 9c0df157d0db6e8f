#include "game/stadium/buildings/sign.h"

#include "engine/base/services.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "game/idle/idle_game.h"
#include "game/idle/settings.h"
#include "template/configuration/template_data_manager.h"

namespace Game {

ENGINE_REGISTER_TYPE(Sign);
ENGINE_REGISTER_TYPE(NameSign);

void Sign::Refresh(const std::string& buildingName) {
  if (!buildingName.empty()) {
    // Stop translating the text from the scene file. From now on, the building updates the sign
    // when the language changes.
    language_.End();
    key_.clear();
    Show(buildingName);
  }
}

void Sign::OnStart() {
  if (text_) {
    // The building has already shown its name here.
    return;
  }
  const auto game = engine::GetService<engine::Scenes>().FindComponent<IdleGame>();
  text_ = GetSceneObject()->GetComponentInChildren<engine::TextRenderer>();
  if (!game || !text_) {
    return;
  }
  key_ = text_->text;
  Translate();
  language_ = game->settings->LanguageHasChanged().Subscribe([this] { Translate(); });
}

void Sign::Translate() {
  if (const auto game = engine::GetService<engine::Scenes>().FindComponent<IdleGame>()) {
    Show(game->GetDataManager()->ConvertLocalisationText(key_));
  }
}

void Sign::Show(const std::string& text) {
  if (!text_) {
    text_ =
        GetSceneObject()->GetComponentInChildren<engine::TextRenderer>(engine::Inactive::Include);
  }
  if (text_) {
    // Show characters such as "<" as they are.
    text_->richText = false;
    text_->text = text;
  }
}

void NameSign::SetName(const std::string& name) {
  for (const auto& text :
       GetSceneObject()->GetComponentsInChildren<engine::TextRenderer>(engine::Inactive::Include)) {
    text->text = name;
  }
}

}  // namespace Game
