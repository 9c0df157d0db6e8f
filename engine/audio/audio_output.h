#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "engine/audio/audio_samples.h"
#include "engine/scene/component.h"

namespace engine {

class AudioSource;
class Transform;

// The player's ears in the world. They are at the position of this component's object.
class AudioListener final : public Component {
 public:
  ENGINE_BASES(AudioListener, Component);

  // Returns the listener that was enabled first; empty if there is none.
  static Ref<AudioListener> GetCurrent();

  void OnEnabled() override;
  void OnDisabled() override;
};

// Mixes everything that the player hears. Get it with GetService<AudioOutput>().
//
// The sound device calls Update once per frame on the main thread. It calls Mix whenever it needs
// more sound, on any thread.
class AudioOutput {
 public:
  // Finds out which sources are playing, and how loud the current listener hears them.
  void Update();

  // Fades out all sounds, and pauses them until the next call of Update.
  void Pause();
  bool IsSilent();

  // Fills `stereo` with the next samples, left and right in turn. Changes of volume are smoothed to
  // avoid clicks, and loud passages are compressed to avoid clipping.
  void Mix(std::span<float> stereo, int frequency);

  // From 0 to 1. Multiplied with the volume of each source.
  float volume = 1;

 private:
  // A clip that is playing.
  struct Voice {
    std::uint64_t playId = 0;
    std::shared_ptr<const AudioSamples> sound;
    // The position in the clip, counted in samples of one channel; negative during a delay.
    double place = 0;
    double pitch = 1;
    bool looped = false;
    // The target loudness and the current one, each for left and right.
    glm::vec2 targetLoudness{0};
    glm::vec2 loudness{0};
    // The unscaled time at which the clip ends (see FrameTime). The sound device can lag behind,
    // and then plays the rest of the clip after this time.
    double end = 0;
  };

  // Fills `nextVoices_` with the sounds of all sources that are playing at this time.
  void CollectVoices(double now);
  // Calculates the position in the clip from the game's time. If the sound is already playing,
  // KeepVoice corrects that position. `ear` is nullptr if there is no listener.
  Voice CreateVoice(const AudioSource& source, bool isNew, const Transform* ear, double now) const;
  // Continues a voice of the previous update, or lets it end.
  void KeepVoice(Voice& old, double now);
  static void AddTo(std::span<float> stereo, int frequency, Voice& voice);

  // Only used during Update. A member, so that its memory can be used again.
  std::vector<Voice> nextVoices_;
  // The highest AudioSource::GetPlayId at the last update. Sounds with a higher ID are new.
  std::uint64_t newestPlayId_ = 0;
  std::mutex mutex_;
  // Guarded by the mutex.
  std::vector<Voice> voices_;
  bool isPaused_ = false;
};

}  // namespace engine
