/*
 * Keeps a coin count and a sound switch in the save document, and hands itself to the home screens
 * of a scene being set up. The two keys hold all of the state: each getter reads the save again,
 * and each setter writes and saves at once.
 */
#include "game/sample/sample_game_manager.h"

#include "engine/text/numbers.h"
#include "framework/persistence/save/save_game_manager.h"
#include "game/sample/sample_home.h"
#include "template/configuration/stored_values.h"
#include "template/game/base_template_initialiser.h"

namespace Game::Sample {

namespace {
constexpr std::string_view coinsKey = "Sample_Coins";
constexpr std::string_view soundKey = "Sample_Sound";
}  // namespace

int SampleGameManager::GetCoins() {
  return Template::StoredValues::GetInt(GetSaveGameManager(), coinsKey);
}

void SampleGameManager::AddCoins(int count) {
  // The sum is made in double because an int addition could overflow before the cast gets to limit
  // it.
  GetSaveGameManager().SetInt(
      coinsKey, engine::SaturatingCast<std::int32_t>(static_cast<double>(GetCoins()) + count));
  GetSaveGameManager().Save();
}

bool SampleGameManager::IsSoundEnabled() const {
  return Template::StoredValues::GetBoolean(*GetTemplateInitialiser()->GetSaveGameManager(),
                                            soundKey, true);
}

void SampleGameManager::SetSoundEnabled(bool enabled) {
  GetSaveGameManager().SetBoolean(soundKey, enabled);
  GetSaveGameManager().Save();
  GetSoundMute().SetVolume(enabled ? 1 : 0);
}

void SampleGameManager::SetupScene(const SceneReference& scene) {
  BasicTemplateGameManager::SetupScene(scene);
  // Writing the stored value back has a purpose: SetSoundEnabled also sets the volume, which
  // brings it in line with the switch.
  SetSoundEnabled(IsSoundEnabled());
  for (const engine::Ref<engine::SceneObject>& object : scene->GetRootSceneObjectList()) {
    if (const auto menu = object->GetComponentInChildren<SampleHome>()) {
      menu->Setup(this);
    }
  }
}

}  // namespace Game::Sample
