#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/animation_clip.h"
#include "engine/scene/component.h"

namespace engine {

class ClipBinding;

// Plays animation clips on its scene object. In each frame, it runs after the routines (coroutines)
// and before all OnLateFrame hooks.
class ClipPlayer final : public Component {
 public:
  static void Describe(TypeBuilder<ClipPlayer>& type);

  // One of the ClipPlayer's clips, with its playback state.
  class State {
   public:
    const Ref<AnimationClip>& GetClip() const { return clip_; }

    // From 0 at the start of the clip to 1 at its end.
    float GetNormalisedTime() const;
    void SetNormalisedTime(float normalisedTime) { time = normalisedTime * GetClip()->length; }

    // Seconds.
    float time = 0;
    // 1 is normal speed. A negative speed plays backwards without raising events, and 0 holds the
    // pose.
    float speed = 1;
    // How strongly the clip changes the object: 1 sets numbers to the clip's values, 0.5 moves them
    // only halfway there.
    float weight = 1;
    // Whether the clip is playing, and so changes the object.
    bool enabled = false;

   private:
    friend class ClipPlayer;

    Ref<AnimationClip> clip_;
    // Created when the clip is first applied.
    std::shared_ptr<const ClipBinding> binding_;
    // False until the first update, which must also raise the events at the very beginning of the
    // clip.
    bool hasStarted_ = false;
  };

  // Replaces the clip that has this name, if there is one.
  State& AddClip(const Ref<AnimationClip>& clip, const std::string& name);
  // The result is valid until the clip is replaced. Throws KeyNotFoundError if there is no such
  // clip.
  State& GetState(std::string_view name);

  // The clip that Play() plays. GetState finds it by its name, even if it was never added with
  // AddClip.
  const Ref<AnimationClip>& GetClip() const { return clip_; }
  void SetClip(const Ref<AnimationClip>& clip) { clip_ = clip; }

  // Plays a clip from its current time, and stops all other clips. Without a parameter, plays the
  // clip from SetClip, or does nothing if there is none.
  void Play();
  void Play(State& played);
  // Ends all clips and leaves the object in its current pose. Next time, the clips start from the
  // beginning.
  void Stop();
  // Rewinds all clips to their start. The object's pose only changes at the next update.
  void Rewind();
  // Whether any clip is playing. A clip that does not loop stops playing at its end.
  bool IsPlaying() const;

  // Applies the enabled clips to the object now, without advancing them.
  void Sample();

  void OnEnabled() override;
  void OnAnimate() override;

  bool playsAutomatically = true;

 private:
  using Clips = std::map<std::string, Ref<AnimationClip>>;

  Clips GetClips() const;
  void SetClips(const Clips& clips);
  // Returns the state of the clip from SetClip, and adds that clip if necessary. Returns nullptr if
  // there is none.
  State* GetOrAddDefaultState();
  void Sample(State& state, float time);
  void Advance(State& state, float seconds, std::vector<AnimationClip::Event>& events);

  Ref<AnimationClip> clip_;
  std::map<std::string, State, std::less<>> states_;
};

}  // namespace engine
