#pragma once

#include <memory>
#include <vector>

#include "engine/assets/data_asset.h"

namespace engine {

class TimelineDirector;

// What happens while one clip of a timeline lasts. Made anew each time that a director begins the
// timeline, and gone when it ends.
class PlayableBehaviour {
 public:
  struct Moment {
    // Since the clip's start, and the clip's length; seconds.
    float time = 0;
    float duration = 0;
    // Of the frame, in scaled time.
    float deltaTime = 0;
    // The timeline is not playing but was put to another time.
    bool isSeek = false;
  };

  virtual ~PlayableBehaviour() = default;

  virtual void OnClipStart(const Moment& /*moment*/) {}
  // In each frame of the clip, the first one included.
  virtual void OnClipFrame(const Moment& /*moment*/) {}
  // The clip is over, or the timeline pauses within it.
  virtual void OnClipStop(const Moment& /*moment*/) {}
};

// Makes the behaviour of a clip. References to objects of the scene are names that the director
// knows.
class PlayableAsset : public DataAsset {
 public:
  ENGINE_BASES(PlayableAsset, DataAsset);

  virtual std::unique_ptr<PlayableBehaviour> CreatePlayable(const TimelineDirector& director) = 0;
};

// What happens when in a cut-scene:
//
//   { "type": "Timeline", "clips": [ { "asset": "cutscenes/bars", "start": 0.5, "duration": 5 } ] }
class Timeline final : public DataAsset {
 public:
  static void Describe(TypeBuilder<Timeline>& type);

  struct Clip {
    static void Describe(TypeBuilder<Clip>& type);

    Ref<PlayableAsset> asset;
    // Seconds.
    float start = 0;
    float duration = 1;
  };

  // Until the last clip is over.
  float GetDuration() const;

  std::vector<Clip> clips;
};

}  // namespace engine
