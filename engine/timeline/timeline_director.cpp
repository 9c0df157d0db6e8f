#include "engine/timeline/timeline_director.h"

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

    // Whether the whole clip lies between two frames, so that no frame shows it. The first frame
    // also counts clips that start exactly at `previousTime`.
    bool LiesBetween(float previousTime, float time, bool isFirstFrame) const {
      const bool hasStarted = start > previousTime || (isFirstFrame && start == previousTime);
      const bool hasEnded = start + duration <= time;
      return hasStarted && hasEnded;
    }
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
  StopClips();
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
    constexpr float deltaTime = 0;
    constexpr bool isSeek = true;
    Evaluate(time, deltaTime, isSeek);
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
  const float previousTime = time_;
  const float deltaTime = GetService<FrameTime>().deltaTime;
  // The first frame shows the start of the timeline.
  if (!graph_->isFirstFrame) {
    time_ += deltaTime;
  }
  const std::shared_ptr<Graph> graph = graph_;
  constexpr bool isSeek = false;
  Evaluate(previousTime, deltaTime, isSeek);
  // If a clip has stopped the timeline, it may already be playing again with another graph.
  const bool wasStopped = graph_ != graph;
  if (!wasStopped && time_ >= graph->duration) {
    Stop();
  }
}

void TimelineDirector::Evaluate(float previousTime, float deltaTime, bool isSeek) {
  const Ref<Object> self(this);
  const std::shared_ptr<Graph> graph = graph_;
  const bool isFirstFrame = graph->isFirstFrame;
  graph->isFirstFrame = false;
  const float time = time_;
  const bool wasPlaying = playing_;
  // A clip's code may pause or stop the timeline, or jump to another time.
  const auto wasInterrupted = [&] {
    return graph_ != graph || playing_ != wasPlaying || time_ != time;
  };
  const auto getMoment = [&](const Graph::ClipState& clip) {
    return PlayableBehaviour::Moment{time - clip.start, clip.duration, deltaTime, isSeek};
  };

  // Stop clips before starting others, so that two consecutive clips can use the same object.
  for (Graph::ClipState& clip : graph->clips) {
    if (clip.active && !clip.Includes(time)) {
      clip.active = false;
      CatchAndLog(self, [&] { clip.behaviour->OnClipStop(getMoment(clip)); });
      if (wasInterrupted()) {
        return;
      }
    }
  }
  for (Graph::ClipState& clip : graph->clips) {
    if (clip.Includes(time)) {
      if (!clip.active) {
        clip.active = true;
        CatchAndLog(self, [&] { clip.behaviour->OnClipStart(getMoment(clip)); });
      }
      // If OnClipStart has paused the timeline, the clip isn't active any more.
      if (clip.active) {
        CatchAndLog(self, [&] { clip.behaviour->OnClipFrame(getMoment(clip)); });
      }
    } else if (!isSeek && clip.LiesBetween(previousTime, time, isFirstFrame)) {
      // Start and stop this clip anyway, because that may have lasting effects.
      CatchAndLog(self, [&] { clip.behaviour->OnClipStart(getMoment(clip)); });
      CatchAndLog(self, [&] { clip.behaviour->OnClipStop(getMoment(clip)); });
    }
    if (wasInterrupted()) {
      return;
    }
  }
}

void TimelineDirector::StopClips() {
  // Keep the graph alive, because a clip may stop the timeline while this loop runs.
  const std::shared_ptr<Graph> graph = graph_;
  if (graph == nullptr) {
    return;
  }
  for (Graph::ClipState& clip : graph->clips) {
    if (clip.active) {
      clip.active = false;
      CatchAndLog(Ref<Object>(this), [&] {
        clip.behaviour->OnClipStop({.time = time_ - clip.start, .duration = clip.duration});
      });
    }
  }
}

}  // namespace engine
