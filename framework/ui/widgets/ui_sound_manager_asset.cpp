/*
 * Describes the sound list and its entries to the engine's type system, and registers the asset
 * type so that it is known there.
 */
#include "framework/ui/widgets/ui_sound_manager_asset.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiSoundManagerAsset::ButtonSound::Describe(engine::TypeBuilder<ButtonSound>& type) {
  ENGINE_MEMBERS(ButtonSound, sound, clip);
}

void UiSoundManagerAsset::Describe(engine::TypeBuilder<UiSoundManagerAsset>& type) {
  type.Base<engine::DataAsset>();
  ENGINE_MEMBERS(UiSoundManagerAsset, buttonSoundList);
}
ENGINE_REGISTER_TYPE(UiSoundManagerAsset);

}  // namespace Brumbold::Ui
