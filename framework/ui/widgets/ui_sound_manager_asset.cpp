#include "framework/ui/widgets/ui_sound_manager_asset.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiSoundManagerAsset::ButtonSound::Describe(engine::TypeBuilder<ButtonSound>& type) {
  type.Member("sound", &ButtonSound::sound);
  type.Member("clip", &ButtonSound::clip);
}

void UiSoundManagerAsset::Describe(engine::TypeBuilder<UiSoundManagerAsset>& type) {
  type.Base<engine::DataAsset>();
  type.Member("buttonSoundList", &UiSoundManagerAsset::buttonSoundList);
}
ENGINE_REGISTER_TYPE(UiSoundManagerAsset);

}  // namespace Brumbold::Ui
