#include "engine/animation/clip_player.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(ClipPlayer);

void ClipPlayer::Describe(TypeBuilder<ClipPlayer>& type) {
  type.Base<Component>();
  type.Member("clip", &ClipPlayer::clip_);
  type.Property("clips", &ClipPlayer::GetClips, &ClipPlayer::SetClips);
  type.Member("playsAutomatically", &ClipPlayer::playsAutomatically);
}

float ClipPlayer::State::GetNormalisedTime() const {
  const float length = GetClip()->length;
  return length > 0 ? time / length : 0;
}

ClipPlayer::State& ClipPlayer::AddClip(const Ref<AnimationClip>& clip, const std::string& name) {
  if (!clip) {
    throw ArgumentError("The clip \"" + name + "\" is missing.");
  }
  State& state = states_[name];
  state = State();
  state.binding_ = ClipBinding(clip, *GetSceneObject());
  return state;
}

ClipPlayer::State& ClipPlayer::GetState(std::string_view name) {
  const auto found = states_.find(name);
  if (found == states_.end()) {
    throw KeyNotFoundError("\"" + GetName() + "\" has no clip \"" + std::string(name) + "\".");
  }
  return found->second;
}

void ClipPlayer::Play() {
  if (!clip_) {
    return;
  }
  const auto found = std::find_if(states_.begin(), states_.end(), [this](const auto& entry) {
    return entry.second.GetClip() == clip_;
  });
  Play(found != states_.end() ? found->second : AddClip(clip_, clip_->GetName()));
}

void ClipPlayer::Play(State& played) {
  // Objects may have come or gone since the last time.
  played.binding_ = ClipBinding(played.GetClip(), *GetSceneObject());
  for (auto& [name, state] : states_) {
    state.enabled = &state == &played;
  }
}

void ClipPlayer::Stop() {
  for (auto& [name, state] : states_) {
    state.enabled = false;
    state.time = 0;
  }
}

bool ClipPlayer::IsPlaying() const {
  return std::any_of(states_.begin(), states_.end(),
                     [](const auto& entry) { return entry.second.enabled; });
}

void ClipPlayer::Sample() {
  for (auto& [name, state] : states_) {
    if (state.enabled) {
      state.binding_.Sample(state.time);
    }
  }
}

void ClipPlayer::OnEnabled() {
  if (playsAutomatically) {
    Play();
  }
}

void ClipPlayer::OnAnimate() {
  const float seconds = GetService<FrameTime>().deltaTime;
  for (auto& [name, state] : states_) {
    if (state.enabled) {
      Advance(state, seconds);
    }
  }
}

void ClipPlayer::Advance(State& state, float seconds) {
  const Ref<AnimationClip>& clip = state.GetClip();
  const float length = clip ? clip->length : 0;
  state.time += state.speed * seconds;
  bool ends = state.speed > 0 ? state.time >= length : state.speed < 0 && state.time <= 0;
  if (ends && length > 0 && clip->loops) {
    state.time = Repeat(state.time, length);
    ends = false;
  }
  state.binding_.Sample(state.time);
  if (ends) {
    state.enabled = false;
    state.time = 0;
  }
}

ClipPlayer::Clips ClipPlayer::GetClips() const {
  Clips clips;
  for (const auto& [name, state] : states_) {
    clips.emplace(name, state.GetClip());
  }
  return clips;
}

void ClipPlayer::SetClips(const Clips& clips) {
  states_.clear();
  for (const auto& [name, clip] : clips) {
    if (clip) {
      AddClip(clip, name);
    }
  }
}

}  // namespace engine
