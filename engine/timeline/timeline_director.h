#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "engine/timeline/timeline.h"

namespace engine {

// Plays a timeline with objects of its scene. Like animators, it runs after the routines
// (coroutines) and before the OnLateFrame hooks.
class TimelineDirector final : public Component {
 public:
  static void Describe(TypeBuilder<TimelineDirector>& type);

  // Starts, or continues from the current time. Does nothing without a timeline.
  void Play();
  // Pauses the timeline and stops the active clips. They start again when the timeline continues.
  void Pause();
  // Stops and rewinds to the beginning. Called automatically when the timeline ends.
  void Stop();
  bool IsPlaying() const { return playing_; }

  float GetTime() const { return time_; }
  // Jumps to another time and shows it at once, even if the timeline is not playing. The clips in
  // between are skipped.
  void SetTime(float time);

  // Returns the object that clips refer to by this name, or a component of that object. Empty if
  // there is none.
  Ref<SceneObject> FindReference(const std::string& name) const;
  template <typename Class>
  Ref<Class> FindReference(const std::string& name) const {
    const Ref<SceneObject> object = FindReference(name);
    return object ? object->GetComponent<Class>() : nullptr;
  }

  // Takes effect when the timeline next starts from the beginning.
  void SetReference(const std::string& name, const Ref<SceneObject>& object) {
    references_[name] = object;
  }

  void OnEnabled() override;
  void OnAnimate() override;
  void OnDisabled() override;

  Ref<Timeline> timeline;
  bool playsAutomatically = true;

 private:
  struct Graph;

  // Creates the clips' behaviours unless they exist already.
  void Prepare();
  // Starts, runs and stops clips after the time has changed from `previousTime` to the current one.
  void Evaluate(float previousTime, float deltaTime, bool isSeek);
  // Stops all active clips.
  void StopClips();

  std::map<std::string, Ref<SceneObject>> references_;
  float time_ = 0;
  bool playing_ = false;
  // Shared, because a clip may stop the timeline while Evaluate is still going through the clips.
  std::shared_ptr<Graph> graph_;
};

}  // namespace engine
