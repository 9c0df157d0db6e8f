#pragma once

#include <map>

#include "engine/audio/audio_source.h"
#include "engine/type/enumeration.h"
#include "framework/persistence/values/extended_serialisation_behaviour.h"

namespace Brumbold {

// Hears of every sound that the game's menus would make, and plays none of them: the sounds of the
// buttons come from the user interface itself.
class SoundManager final : public ExtendedSerialisationBehaviour {
 public:
  static void Describe(engine::TypeBuilder<SoundManager>& type);

  enum class PresentPlayback { Continue, Interrupt };
  enum class MixerGroup { Master = 0, Music = 1, Sfx = 2, UiSfx = 3, Loud = 4, Quiet = 5 };

  // Empty when there is none. A second one destroys its own scene object.
  static engine::Ref<SoundManager> GetInstance();

  void PlaySingleSound(const engine::Ref<engine::AudioClip>& /*clip*/,
                       PresentPlayback /*presentPlayback*/, MixerGroup /*mixerGroup*/,
                       float /*pitch*/) {}
  void PlayPoolableSound(const engine::Ref<engine::AudioClip>& /*clip*/, MixerGroup /*mixerGroup*/,
                         float /*pitch*/) {}

  void OnCreated() override;

 private:
  // Authored with the scene.
  float lowPitchRange_ = 0.95f;
  float highPitchRange_ = 1.05f;
  std::map<MixerGroup, engine::Ref<engine::AudioMixerGroup>> mixerDictionary_;
};
ENGINE_ENUMERATION(SoundManager::MixerGroup, Master, Music, Sfx, UiSfx, Loud, Quiet);

}  // namespace Brumbold
