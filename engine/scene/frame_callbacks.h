#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace engine {

// Calls the frame callbacks of all enabled components. A service. A component that is added during
// a round of callbacks takes part from the next round on. One that is disabled or destroyed during
// a round is no longer called.
class FrameCallbacks {
 public:
  void Add(Component& component);

  // Runs all OnStart hooks that are due, including those of components that such a hook enables.
  void RunStarts();
  void RunFixedSteps();
  void RunFrames();
  void RunAnimations();
  // Animates only the components that were added since RunAnimations. Otherwise the picture would
  // show them in their original pose for one frame, before their animation starts.
  void RunNewAnimations();
  void RunLateFrames();

  // Removes disabled and destroyed components from the lists. Call this before the memory of
  // destroyed ones is freed.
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
