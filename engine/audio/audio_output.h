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

// The ears of the player, at the place of the object.
class AudioListener final : public Component {
 public:
  ENGINE_BASES(AudioListener, Component);

  // The first one that was enabled counts. Empty without any.
  static Ref<AudioListener> GetCurrent();

  void OnEnabled() override;
  void OnDisabled() override;
};

// All that the player hears. A service.
//
// Sources keep their own time, with a sound device or without. A device calls Update once a frame
// on the main thread, and Mix from any thread whenever it needs more sound.
class AudioOutput {
 public:
  // Takes over which sources play, and how, as the current listener hears them.
  void Update();

  // What is heard fades away, and waits where it is for the next update.
  void Pause();
  bool IsSilent();

  // Fills the frames, two samples each, with what comes next. Whatever changes or stops does so
  // within a moment, since jumps would click, and where many sounds meet, they make room.
  void Mix(std::span<float> stereo, int frequency);

  // 0 to 1, on top of every source's own.
  float volume = 1;

 private:
  // One clip on its way.
  struct Voice {
    std::uint64_t playId = 0;
    std::shared_ptr<const AudioSamples> sound;
    // In frames of the clip; negative until it begins.
    double place = 0;
    double pitch = 1;
    bool looped = false;
    // On the left and on the right: where it is going, and where it is.
    glm::vec2 wanted{0};
    glm::vec2 loudness{0};
    // When its source ends it, in the frames' time. The rest is still heard, unless it was stopped.
    double end = 0;
  };

  static void AddTo(std::span<float> stereo, int frequency, Voice& voice);

  std::vector<Voice> wanted_;
  // Those up to it were there at the last update.
  std::uint64_t newestPlayId_ = 0;
  std::mutex mutex_;
  // Guarded by the mutex.
  std::vector<Voice> voices_;
  bool isPaused_ = false;
};

}  // namespace engine
