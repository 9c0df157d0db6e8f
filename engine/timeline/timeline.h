#pragma once

#include <memory>
#include <vector>

#include "engine/assets/data_asset.h"

namespace engine {

class TimelineDirector;

// Runs one clip of a timeline. The director creates it whenever the timeline starts and destroys it
// when the timeline ends.
class PlayableBehaviour {
 public:
  struct Moment {
    // The time since the clip's start, and the clip's length, in seconds.
    float time = 0;
    float duration = 0;
    // The length of the frame in scaled game time.
    float deltaTime = 0;
    // Whether the timeline jumped to this time instead of playing up to it.
    bool isSeek = false;
  };

  virtual ~PlayableBehaviour() = default;

  virtual void OnClipStart(const Moment& /*moment*/) {}
  // Called in each frame while the clip is active, including the frame in which it starts.
  virtual void OnClipFrame(const Moment& /*moment*/) {}
  // Called when the clip ends, or when the timeline pauses or stops during the clip.
  virtual void OnClipStop(const Moment& /*moment*/) {}
};

// Creates the behaviour of a clip. An asset can't refer to scene objects, so it contains their
// names. CreatePlayable can look them up with director.FindReference.
class PlayableAsset : public DataAsset {
 public:
  ENGINE_BASES(PlayableAsset, DataAsset);

  virtual std::unique_ptr<PlayableBehaviour> CreatePlayable(const TimelineDirector& director) = 0;
};

// A cut-scene: its clips, and when each of them plays.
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

  // The time at which the last clip ends, in seconds.
  float GetDuration() const;

  std::vector<Clip> clips;
};

}  // namespace engine
