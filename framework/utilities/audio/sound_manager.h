#pragma once

#include <map>

#include "engine/audio/audio_source.h"
#include "engine/type/enumeration.h"
#include "framework/persistence/values/extended_serialisation_behaviour.h"

namespace Brumbold {

// Receives the sounds that menus request, but does not play them, because other components play the
// sounds of the menus.
class SoundManager final : public ExtendedSerialisationBehaviour {
 public:
  static void Describe(engine::TypeBuilder<SoundManager>& type);

  enum class CurrentPlayback { Continue, Interrupt };
  enum class MixerGroup { Master = 0, Music = 1, Sfx = 2, UiSfx = 3, Loud = 4, Quiet = 5 };

  // Returns the only sound manager, or an empty reference if none exists. Any further sound manager
  // destroys its own scene object when it is created.
  static engine::Ref<SoundManager> GetInstance();

  void PlaySingleSound(const engine::Ref<engine::AudioClip>& /*clip*/,
                       CurrentPlayback /*currentPlayback*/, MixerGroup /*mixerGroup*/,
                       float /*pitch*/) {}
  void PlayPoolableSound(const engine::Ref<engine::AudioClip>& /*clip*/, MixerGroup /*mixerGroup*/,
                         float /*pitch*/) {}

  void OnCreated() override;

 private:
  // Read from the scene's data, but not used, because this class plays nothing.
  float lowPitchRange_ = 0.95f;
  float highPitchRange_ = 1.05f;
  std::map<MixerGroup, engine::Ref<engine::AudioMixerGroup>> mixerDictionary_;
};
ENGINE_ENUMERATION(SoundManager::MixerGroup, Master, Music, Sfx, UiSfx, Loud, Quiet);

}  // namespace Brumbold
