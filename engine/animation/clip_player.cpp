#include "engine/animation/clip_player.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/clip_binding.h"
#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(ClipPlayer);

void ClipPlayer::Describe(TypeBuilder<ClipPlayer>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(ClipPlayer, clip_);
  type.Property("clips", &ClipPlayer::GetClips, &ClipPlayer::SetClips);
  ENGINE_MEMBERS(ClipPlayer, playsAutomatically);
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
  state = State();  // If the name is already used, the new clip replaces the old one.
  state.clip_ = clip;
  return state;
}

ClipPlayer::State& ClipPlayer::GetState(std::string_view name) {
  const auto found = states_.find(name);
  if (found != states_.end()) {
    return found->second;
  }
  // The default clip gets its state when it is first needed.
  if (clip_ && clip_->GetName() == name) {
    return AddClip(clip_, clip_->GetName());
  }
  throw KeyNotFoundError("\"" + GetName() + "\" has no clip \"" + std::string(name) + "\".");
}

ClipPlayer::State* ClipPlayer::GetOrAddDefaultState() {
  if (!clip_) {
    return nullptr;
  }
  const auto found = std::find_if(states_.begin(), states_.end(), [this](const auto& entry) {
    return entry.second.GetClip() == clip_;
  });
  if (found != states_.end()) {
    return &found->second;
  }
  return &AddClip(clip_, clip_->GetName());
}

void ClipPlayer::Play() {
  if (State* const state = GetOrAddDefaultState()) {
    Play(*state);
  }
}

void ClipPlayer::Play(State& played) {
  // Clear the binding, so that the animated objects are looked up again. They may have changed
  // since the clip was last played.
  played.binding_ = nullptr;
  for (auto& [name, state] : states_) {
    state.enabled = &state == &played;
  }
}

void ClipPlayer::Stop() {
  for (auto& [name, state] : states_) {
    state.enabled = false;
  }
  Rewind();
}

void ClipPlayer::Rewind() {
  for (auto& [name, state] : states_) {
    state.time = 0;
    state.hasStarted_ = false;
  }
}

bool ClipPlayer::IsPlaying() const {
  return std::any_of(states_.begin(), states_.end(),
                     [](const auto& entry) { return entry.second.enabled; });
}

void ClipPlayer::Sample() {
  for (auto& [name, state] : states_) {
    if (state.enabled) {
      Sample(state, state.time);
    }
  }
}

void ClipPlayer::Sample(State& state, float time) {
  if (!state.clip_) {
    return;
  }
  if (state.binding_ == nullptr) {
    state.binding_ = std::make_shared<const ClipBinding>(state.clip_, *GetSceneObject());
  }
  // Keep the binding alive while it sets the animated members, because a setter may play the clip
  // again, which clears `state.binding_`.
  const std::shared_ptr<const ClipBinding> binding = state.binding_;
  binding->Sample(time, state.weight);
}

void ClipPlayer::OnEnabled() {
  if (playsAutomatically) {
    Play();
  }
}

void ClipPlayer::OnAnimate() {
  const float seconds = GetService<FrameTime>().deltaTime;
  std::vector<AnimationClip::Event> events;
  for (auto& [name, state] : states_) {
    if (state.enabled) {
      Advance(state, seconds, events);
    }
  }
  RaiseEvents(*GetSceneObject(), std::move(events));
}

void ClipPlayer::Advance(State& state, float seconds, std::vector<AnimationClip::Event>& events) {
  const Ref<AnimationClip> clip = state.GetClip();
  const float length = clip ? clip->length : 0;
  const float before = state.time;
  state.time += state.speed * seconds;
  if (clip && state.speed > 0) {
    // FindEvents excludes events at the first of these times. Let the first update begin slightly
    // earlier, so that it also raises the events at the clip's very beginning.
    const float after = state.hasStarted_ ? before : std::nextafter(before, -1.0f);
    clip->FindEvents(after, state.time, events);
    state.hasStarted_ = true;
  }
  const bool reachesEnd = state.speed > 0 && state.time >= length;
  const bool reachesStart = state.speed < 0 && state.time <= 0;
  if (!reachesEnd && !reachesStart) {
    Sample(state, state.time);
    return;
  }
  const bool repeats = clip && clip->loops && length > 0;
  if (repeats) {
    state.time = Repeat(state.time, length);
    Sample(state, state.time);
    return;
  }
  // The clip is over. Reset the state before calling Sample. Sample sets the animated members, and
  // their setters may play the clip again.
  const float lastTime = state.time;
  state.enabled = false;
  state.time = 0;
  state.hasStarted_ = false;
  Sample(state, lastTime);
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
