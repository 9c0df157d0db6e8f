#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace engine {

// Calls the frame callbacks of all enabled components, such as OnFrame. Get it with
// GetService<FrameCallbacks>(). A component that is added while the OnFrame callbacks run gets its
// first OnFrame in the next frame. A component that is disabled or destroyed gets no more
// callbacks.
class FrameCallbacks {
 public:
  void Add(Component& component);

  // Runs all OnStart hooks that are due. If such a hook enables other components, runs their
  // OnStart hooks, too.
  void RunStarts();
  void RunFixedSteps();
  void RunFrames();
  void RunAnimations();
  // Animates only the components that were added since RunAnimations. Otherwise the screen would
  // show them in their original pose for one frame, before their animation starts.
  void RunNewAnimations();
  void RunLateFrames();

  // Removes disabled and destroyed components from the lists. Call this before the memory of
  // destroyed components is freed.
  void Sweep();

 private:
  // The components that override one of the hooks.
  struct List {
    Component::Hooks hook;
    // Sorted by ComesBefore.
    std::vector<Component*> components;
    // New components, which MergeAdded moves to `components` before the next run.
    std::vector<Component*> added;
  };

  void Start(Component& component);

  static bool ComesBefore(const Component* first, const Component* second);
  static void Insert(List& list, Component& component);
  static void Sweep(List& list);
  static void MergeAdded(List& list);
  template <typename Callback>
  static void Run(List& list, Callback callback);
  template <typename Callback>
  static void Call(const std::vector<Component*>& components, Callback callback);

  // The components whose OnStart hooks are due.
  std::vector<Ref<Component>> starting_;
  List fixedSteps_{Component::FixedStepHook};
  List frames_{Component::FrameHook};
  List animations_{Component::AnimateHook};
  List lateFrames_{Component::LateFrameHook};
};

}  // namespace engine
