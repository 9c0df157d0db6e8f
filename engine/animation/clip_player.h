#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/animation/animation_clip.h"
#include "engine/scene/component.h"

namespace engine {

// Plays recorded movements on its object, each frame after the routines and before all late
// callbacks.
class ClipPlayer final : public Component {
 public:
  static void Describe(TypeBuilder<ClipPlayer>& type);

  // One of the player's clips, and how far it has come.
  class State {
   public:
    const Ref<AnimationClip>& GetClip() const { return binding_.GetClip(); }

    // From 0 at the start of the clip to 1 at its end.
    float GetNormalisedTime() const;
    void SetNormalisedTime(float time) { this->time = time * GetClip()->length; }

    // Seconds.
    float time = 0;
    // 1 is the recorded pace; a negative speed plays backwards, and 0 holds the pose.
    float speed = 1;
    // Whether the clip takes part in the object's pose.
    bool enabled = false;

   private:
    friend class ClipPlayer;

    ClipBinding binding_;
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
  // A clip that does not loop ends by itself, in its last pose.
  bool IsPlaying() const;

  // Poses the object at once, as the enabled clips have it.
  void Sample();

  void OnEnabled() override;
  void OnAnimate() override;

  bool playsAutomatically = true;

 private:
  using Clips = std::map<std::string, Ref<AnimationClip>>;

  Clips GetClips() const;
  void SetClips(const Clips& clips);
  static void Advance(State& state, float seconds);

  Ref<AnimationClip> clip_;
  std::map<std::string, State, std::less<>> states_;
};

}  // namespace engine
