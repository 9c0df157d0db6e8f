#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "engine/timeline/timeline.h"

namespace engine {

// Plays a timeline with the objects of its scene. Like an animator, its turn comes after the
// routines and before all late callbacks.
class TimelineDirector final : public Component {
 public:
  static void Describe(TypeBuilder<TimelineDirector>& type);

  // Goes on from the present time. Nothing happens without a timeline.
  void Play();
  // Stops the clips of the present time; they start anew when the timeline goes on.
  void Pause();
  // Also at the end of the timeline. The next time it begins anew.
  void Stop();
  bool IsPlaying() const { return playing_; }

  float GetTime() const { return time_; }
  // Shows the timeline as it is then, whether it plays or not. Clips that lie between are left out.
  void SetTime(float time);

  // What stands for a name in the timeline's clips: the object, or a component on it. Empty when
  // there is none.
  Ref<SceneObject> FindReference(const std::string& name) const;
  template <typename Class>
  Ref<Class> FindReference(const std::string& name) const {
    const Ref<SceneObject> object = FindReference(name);
    return object ? object->GetComponent<Class>() : nullptr;
  }

  // For the timeline's next beginning.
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

  // Makes the clips' behaviours, unless they are there.
  void Prepare();
  // Brings the clips from one time to another one.
  void Evaluate(float from, float deltaTime, bool isSeek);
  void StopClips(bool isSeek);

  std::map<std::string, Ref<SceneObject>> references_;
  float time_ = 0;
  bool playing_ = false;
  // Shared with the walk through its clips, which one of them may end.
  std::shared_ptr<Graph> graph_;
};

}  // namespace engine
