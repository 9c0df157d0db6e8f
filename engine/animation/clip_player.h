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

// Plays clips on its object. In each frame, it runs after the routines (coroutines) and before all
// OnLateFrame hooks.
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
    // With 1, the clip sets numbers to its own values. With less, it only moves them that fraction
    // of the way from their current values.
    float weight = 1;
    // Whether the clip is playing, and so changes the object.
    bool enabled = false;

   private:
    friend class ClipPlayer;

    Ref<AnimationClip> clip_;
    // Created when the clip is first applied.
    std::shared_ptr<const ClipBinding> binding_;
    // False until the first update, which also raises the events at the clip's starting time.
    bool hasStarted_ = false;
  };

  // Replaces the clip that has this name, if there is one.
  State& AddClip(const Ref<AnimationClip>& clip, const std::string& name);
  // The result is valid until the clip is replaced. Throws KeyNotFoundError if there is no such
  // clip.
  State& GetState(std::string_view name);

  // The clip that Play() plays. It needn't be added with AddClip: GetState also finds it by its own
  // name.
  const Ref<AnimationClip>& GetClip() const { return clip_; }
  void SetClip(const Ref<AnimationClip>& clip) { clip_ = clip; }

  // Plays the clip from its current time, and stops all other clips. Does nothing without a clip.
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
  State* FindDefaultState();
  void Sample(State& state, float time);
  void Advance(State& state, float seconds, std::vector<AnimationClip::Event>& events);

  Ref<AnimationClip> clip_;
  std::map<std::string, State, std::less<>> states_;
};

}  // namespace engine
