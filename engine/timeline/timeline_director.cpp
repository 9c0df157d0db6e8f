#include "engine/timeline/timeline_director.h"

#include <utility>
#include <vector>

#include "engine/base/logger.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace engine {

struct TimelineDirector::Graph {
  struct ClipState {
    float start;
    float duration;
    std::unique_ptr<PlayableBehaviour> behaviour;
    bool active = false;

    bool Includes(float time) const { return time >= start && time < start + duration; }
  };

  std::vector<ClipState> clips;
  float duration;
  // True until the first frame. That frame shows the start of the timeline without advancing the
  // time. It also runs clips of length 0 that are exactly at the start.
  bool isFirstFrame = true;
};

void TimelineDirector::Describe(TypeBuilder<TimelineDirector>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(TimelineDirector, timeline, playsAutomatically, references_);
}
ENGINE_REGISTER_TYPE(TimelineDirector);

Ref<SceneObject> TimelineDirector::FindReference(const std::string& name) const {
  const auto found = references_.find(name);
  return found != references_.end() ? found->second : nullptr;
}

void TimelineDirector::Play() {
  if (timeline) {
    Prepare();
    playing_ = true;
  }
}

void TimelineDirector::Pause() {
  playing_ = false;
  StopClips(false);
}

void TimelineDirector::Stop() {
  Pause();
  time_ = 0;
  graph_ = nullptr;
}

void TimelineDirector::SetTime(float time) {
  time_ = time;
  if (timeline) {
    Prepare();
    Evaluate(time, 0, true);
  }
}

void TimelineDirector::Prepare() {
  if (graph_ != nullptr) {
    return;
  }
  graph_ = std::make_shared<Graph>();
  graph_->duration = timeline->GetDuration();
  for (const Timeline::Clip& clip : timeline->clips) {
    if (clip.asset) {
      graph_->clips.push_back({clip.start, clip.duration, clip.asset->CreatePlayable(*this)});
    }
  }
}

void TimelineDirector::OnEnabled() {
  if (playsAutomatically) {
    Play();
  }
}

void TimelineDirector::OnDisabled() {
  Stop();
}

void TimelineDirector::OnAnimate() {
  if (!playing_) {
    return;
  }
  const float from = time_;
  const float deltaTime = GetService<FrameTime>().deltaTime;
  if (!graph_->isFirstFrame) {
    time_ += deltaTime;
  }
  const std::shared_ptr<Graph> graph = graph_;
  Evaluate(from, deltaTime, false);
  if (graph_ == graph && time_ >= graph->duration) {
    Stop();
  }
}

void TimelineDirector::Evaluate(float from, float deltaTime, bool isSeek) {
  const std::shared_ptr<Graph> graph = graph_;
  const float time = time_;
  const bool isFirstFrame = std::exchange(graph->isFirstFrame, false);
  const bool wasPlaying = playing_;
  // Stop clips before starting others, so that two consecutive clips can use the same object.
  for (const bool ends : {true, false}) {
    for (Graph::ClipState& clip : graph->clips) {
      const PlayableBehaviour::Moment moment{time - clip.start, clip.duration, deltaTime, isSeek};
      const auto call = [&](auto method) {
        CatchAndLog(Ref<Object>(this), [&] { (clip.behaviour.get()->*method)(moment); });
      };
      if (ends) {
        if (clip.active && !clip.Includes(time)) {
          clip.active = false;
          call(&PlayableBehaviour::OnClipStop);
        }
      } else if (clip.Includes(time)) {
        if (!std::exchange(clip.active, true)) {
          call(&PlayableBehaviour::OnClipStart);
        }
        if (clip.active) {
          call(&PlayableBehaviour::OnClipFrame);
        }
      } else if (!isSeek && clip.start + clip.duration <= time &&
                 (clip.start > from || (isFirstFrame && clip.start == from))) {
        // The whole clip lies between two frames. Start and stop it anyway.
        call(&PlayableBehaviour::OnClipStart);
        call(&PlayableBehaviour::OnClipStop);
      }
      // The clip's code may have paused or stopped the timeline, or jumped to another time.
      if (graph_ != graph || playing_ != wasPlaying || time_ != time) {
        return;
      }
    }
  }
}

void TimelineDirector::StopClips(bool isSeek) {
  const std::shared_ptr<Graph> graph = graph_;
  if (graph == nullptr) {
    return;
  }
  for (Graph::ClipState& clip : graph->clips) {
    if (std::exchange(clip.active, false)) {
      CatchAndLog(Ref<Object>(this), [&] {
        clip.behaviour->OnClipStop({time_ - clip.start, clip.duration, 0, isSeek});
      });
    }
  }
}

}  // namespace engine
