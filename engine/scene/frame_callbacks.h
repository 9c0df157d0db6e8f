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
  struct List {
    std::vector<Component*> components;
    std::vector<Component*> added;
  };

  static bool ComesBefore(const Component* first, const Component* second);
  static void Insert(List& list, Component& component, Component::Hooks hook);
  static void Sweep(List& list, Component::Hooks hook);
  static void MergeAdded(List& list, Component::Hooks hook);
  template <typename Callback>
  static void Run(List& list, Component::Hooks hook, Callback callback);
  template <typename Callback>
  static void Call(const std::vector<Component*>& components, Callback callback);

  std::vector<Ref<Component>> starting_;
  List fixedSteps_;
  List frames_;
  List animations_;
  List lateFrames_;
};

}  // namespace engine
