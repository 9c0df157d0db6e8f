/*
 * Holds the list from which UiSoundManager fills its map of clips when it initialises.
 */
#pragma once

#include <vector>

#include "engine/audio/audio_clip.h"
#include "framework/ui/data/button_sound.h"

namespace Brumbold::Ui {

// Assigns an audio clip to each button sound.
class UiSoundManagerAsset final : public engine::DataAsset {
 public:
  struct ButtonSound {
    static void Describe(engine::TypeBuilder<ButtonSound>& type);

    // Needs the prefix, because inside this struct ButtonSound means the struct itself.
    Ui::ButtonSound sound = Ui::ButtonSound::None;
    engine::Ref<engine::AudioClip> clip;
  };

  static void Describe(engine::TypeBuilder<UiSoundManagerAsset>& type);

  std::vector<ButtonSound> buttonSoundList;
};

}  // namespace Brumbold::Ui
