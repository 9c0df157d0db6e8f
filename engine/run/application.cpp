#include "engine/run/application.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/assets/authored_data.h"
#include "engine/assets/resource_library.h"
#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/object_heap.h"
#include "engine/base/platform_queue.h"
#include "engine/base/services.h"
#include "engine/platform/input.h"
#include "engine/platform/preference_store.h"
#include "engine/scene/application_hooks.h"
#include "engine/scene/frame_callbacks.h"
#include "engine/scene/frame_steps.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/routine_scheduler.h"
#include "engine/scene/scene_source.h"
#include "engine/scene/scenes.h"

namespace engine {

namespace {

// The game skips any time beyond these limits, for example after the machine was asleep.
// maxFixedTime is for the physics steps in one frame, and maxPictureTime for the time between two
// pictures on the screen. Both are in seconds.
constexpr double maxFixedTime = 1.0 / 3;
constexpr double maxPictureTime = 0.3;
// In seconds. A longer time is split into several frames.
constexpr double maxFrameTime = 1.0 / 30;
// A frame may exceed maxFrameTime by up to this fraction.
constexpr double frameTolerance = 0.1;

// Calls the hook on all components that have been created, including disabled and inactive ones.
template <typename Hook>
void CallOnAllComponents(const Hook& hook) {
  for (const Ref<Component>& component :
       GetService<Scenes>().FindComponents<Component>(Inactive::Include)) {
    // The hook of another component may have destroyed this one.
    if (component && component->HasBeenCreated()) {
      CatchAndLog(component, [&] { hook(*component); });
    }
  }
}

// Calls the hook on all components, and then runs the work that these hooks have postponed with
// ApplicationHooks::RunAfterwards.
template <typename Hook>
void RunApplicationHooks(const Hook& hook) {
  GetService<ApplicationHooks>().Run([&hook] { CallOnAllComponents(hook); });
}

// Creates the AuthoredData service only when a scene is needed, because that service lists all data
// files at its start.
class AuthoredScenes final : public SceneSource {
 public:
  bool HasScene(std::string_view name) const override {
    return GetService<AuthoredData>().HasScene(name);
  }
  std::vector<Ref<SceneObject>> ReadScene(std::string_view name) const override {
    return GetService<AuthoredData>().ReadScene(name);
  }
};

}  // namespace

Application::Application() : scope_(services_) {
  // Services are destroyed in the reverse order of their creation. Create these services first,
  // because the destructors of other services may still use objects.
  services_.Get<Logger>();
  services_.Get<ObjectHeap>();
  services_.Replace<SceneSource>(std::make_unique<AuthoredScenes>());
  services_.Get<Scenes>();
}

Application::~Application() {
  Quit();
  services_.Get<Scenes>().DestroyAll();
  services_.Get<ResourceLibrary>().UnloadAll();
  services_.Get<ObjectHeap>().DestroyAll();
}

void Application::Start(std::string_view firstScene) {
  Scenes& scenes = services_.Get<Scenes>();
  const std::shared_ptr<SceneOperation> operation = scenes.LoadAdditive(firstScene);
  if (operation == nullptr) {
    throw ArgumentError("There is no scene \"" + std::string(firstScene) + "\".");
  }
  scenes.RunOperations();
  if (operation->GetScene() == nullptr) {
    throw InvalidOperationError("The scene \"" + std::string(firstScene) +
                                "\" could not be loaded.");
  }
}

void Application::RunFrame(double seconds) {
  FrameCallbacks& callbacks = services_.Get<FrameCallbacks>();
  Scenes& scenes = services_.Get<Scenes>();
  FrameSteps& steps = services_.Get<FrameSteps>();
  RoutineScheduler& routines = services_.Get<RoutineScheduler>();
  ObjectHeap& heap = services_.Get<ObjectHeap>();

  AdvanceClocks(seconds);
  services_.Get<PlatformQueue>().Process(seconds);
  services_.Get<Input>().Sample(seconds);
  steps.Run(FrameStep::PointerEvents);
  callbacks.RunStarts();
  RunFixedSteps();
  callbacks.RunFrames();
  steps.Run(FrameStep::Timers);
  scenes.RunOperations();
  services_.Get<ResourceLibrary>().RunOperations();
  routines.ResumeDue();
  steps.Run(FrameStep::Agents);
  callbacks.RunAnimations();
  // Components that were created during this frame must start before the frame is shown.
  callbacks.RunStarts();
  callbacks.RunNewAnimations();
  callbacks.RunLateFrames();
  // The OnLateFrame hooks may have created further components.
  callbacks.RunStarts();
  callbacks.RunNewAnimations();
  steps.Run(FrameStep::Canvases);
  routines.ResumeAtEndOfFrame();
  heap.DestroyQueued();
  // The last routines and the destruction of objects may have changed canvases.
  steps.Run(FrameStep::Canvases);
  callbacks.Sweep();
  // Free the memory of destroyed objects, but not while a scene is waiting to be loaded or
  // unloaded.
  if (!scenes.IsBusy()) {
    heap.Reclaim();
  }
}

void Application::RunFramesForPicture(double seconds) {
  // Split a long time into several frames, because otherwise the ball could pass the bat between
  // two updates. The tolerance keeps a small delay from causing a second frame.
  const double time = std::min(seconds, maxPictureTime);
  const double neededFrames = std::ceil(time / maxFrameTime - frameTolerance);
  const int count = std::max(1, static_cast<int>(neededFrames));
  for (int frame = 0; frame < count; ++frame) {
    RunFrame(time / count);
  }
}

void Application::SetPaused(bool paused) {
  RunApplicationHooks([paused](Component& component) { component.OnApplicationPause(paused); });
  if (paused) {
    // The system may end a paused game without a warning.
    CatchAndLog(nullptr, [this] { services_.Get<PreferenceStore>().Flush(); });
  }
}

void Application::Quit() {
  if (!quit_) {
    quit_ = true;
    RunApplicationHooks([](Component& component) { component.OnApplicationQuit(); });
    CatchAndLog(nullptr, [this] { services_.Get<PreferenceStore>().Flush(); });
  }
}

void Application::AdvanceClocks(double seconds) {
  FrameTime& now = services_.Get<FrameTime>();
  const double scaled = seconds * now.timeScale;
  ++now.frameCount;
  now.preciseTime += scaled;
  now.preciseUnscaledTime += seconds;
  now.time = static_cast<float>(now.preciseTime);
  now.deltaTime = static_cast<float>(scaled);
  now.unscaledTime = static_cast<float>(now.preciseUnscaledTime);
  now.unscaledDeltaTime = static_cast<float>(seconds);
}

void Application::RunFixedSteps() {
  FrameTime& now = services_.Get<FrameTime>();
  const float frameDeltaTime = now.deltaTime;
  timeSinceFixedStep_ += std::min<double>(frameDeltaTime, maxFixedTime);
  while (timeSinceFixedStep_ >= now.fixedDeltaTime) {
    timeSinceFixedStep_ -= now.fixedDeltaTime;
    // Code that runs in a fixed step must see the length of the step, not of the frame.
    now.deltaTime = now.fixedDeltaTime;
    services_.Get<FrameCallbacks>().RunFixedSteps();
    services_.Get<FrameSteps>().Run(FrameStep::Contacts);
  }
  now.deltaTime = frameDeltaTime;
  now.fixedStepProgress = static_cast<float>(timeSinceFixedStep_ / now.fixedDeltaTime);
  services_.Get<FrameSteps>().Run(FrameStep::Bodies);
}

}  // namespace engine
