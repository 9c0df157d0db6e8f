#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace engine {

// The lists of components that take part in each frame. A service. A component that is added while
// a list is being walked takes part from the next walk on; one that is disabled or destroyed
// meanwhile is left out at once.
class FrameCallbacks {
 public:
  void Add(Component& component);

  // Runs the start hooks that are due, those of components that a start hook enables included.
  void RunStarts();
  void RunFixedSteps();
  void RunFrames();
  void RunAnimations();
  // Of those alone that have come since the frame's animations. The picture would show them as
  // authored, before they jump to where their clip begins.
  void RunNewAnimations();
  void RunLateFrames();

  // Forgets the components that ended, before their memory is given back.
  void Sweep();

 private:
  struct List {
    std::vector<Component*> components;
    std::vector<Component*> added;
  };

  static bool ComesBefore(const Component* first, const Component* second);
  static void Insert(List& list, Component& component, Component::Hooks hook);
  static void Sweep(List& list, Component::Hooks hook);
  static void TakeAdded(List& list, Component::Hooks hook);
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
