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

// Plays clips on its object, each frame after the routines and before all late callbacks.
class ClipPlayer final : public Component {
 public:
  static void Describe(TypeBuilder<ClipPlayer>& type);

  // One of the player's clips, and how far it has come.
  class State {
   public:
    const Ref<AnimationClip>& GetClip() const { return clip_; }

    // From 0 at the start of the clip to 1 at its end.
    float GetNormalisedTime() const;
    void SetNormalisedTime(float normalisedTime) { time = normalisedTime * GetClip()->length; }

    // Seconds.
    float time = 0;
    // 1 is the recorded pace; a negative speed plays backwards, without the events, and 0 holds the
    // pose.
    float speed = 1;
    // How far the clip moves numbers from their present values to its own.
    float weight = 1;
    // Whether the clip takes part in the object's pose.
    bool enabled = false;

   private:
    friend class ClipPlayer;

    Ref<AnimationClip> clip_;
    // Made when the clip is first needed.
    std::shared_ptr<const ClipBinding> binding_;
    // False until the events at the present time have been raised.
    bool begun_ = false;
  };

  // A clip that is there under the name already is replaced.
  State& AddClip(const Ref<AnimationClip>& clip, const std::string& name);
  // Valid until the clip is replaced; a key-not-found error when there is none of the name.
  State& GetState(std::string_view name);

  // The clip that Play plays. One that was not added goes by its own name.
  const Ref<AnimationClip>& GetClip() const { return clip_; }
  void SetClip(const Ref<AnimationClip>& clip) { clip_ = clip; }

  // Goes on from the state's time, and ends all other clips. Nothing happens without a clip.
  void Play();
  void Play(State& played);
  // Ends all clips where the object is now; the next time they begin anew.
  void Stop();
  // Takes all clips back to their start. The object follows when it is next sampled.
  void Rewind();
  // A clip that does not loop ends by itself, in its last pose.
  bool IsPlaying() const;

  // Poses the object at once, as the enabled clips have it. They go on playing from there.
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
