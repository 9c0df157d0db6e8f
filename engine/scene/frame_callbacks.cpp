#include "engine/scene/frame_callbacks.h"

#include <algorithm>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/type/type.h"

namespace engine {

void FrameCallbacks::Add(Component& component) {
  if (component.started_) {
    const unsigned hooks = component.type_->hooks;
    if ((hooks & Component::FixedStepHook) != 0) {
      Insert(fixedSteps_, component, Component::FixedStepHook);
    }
    if ((hooks & Component::FrameHook) != 0) {
      Insert(frames_, component, Component::FrameHook);
    }
    if ((hooks & Component::AnimateHook) != 0) {
      Insert(animations_, component, Component::AnimateHook);
    }
    if ((hooks & Component::LateFrameHook) != 0) {
      Insert(lateFrames_, component, Component::LateFrameHook);
    }
  } else if (!component.startQueued_) {
    component.startQueued_ = true;
    starting_.push_back(Ref<Component>(&component));
  }
}

void FrameCallbacks::RunStarts() {
  while (!starting_.empty()) {
    for (const Ref<Component>& reference : std::exchange(starting_, {})) {
      if (!reference) {
        continue;
      }
      Component& component = *reference;
      component.startQueued_ = false;
      // If the component was disabled again, it starts when it is next enabled.
      if (!component.isActive_) {
        continue;
      }
      component.started_ = true;
      Add(component);
      CatchAndLog(reference, [&component] { component.OnStart(); });
      // The hook may have destroyed the component, or deactivated its object.
      if (!reference || !component.sceneObject_->IsActiveInHierarchy()) {
        continue;
      }
      CatchAndLog(reference, [&component] {
        if (Routine routine = component.OnStartRoutine()) {
          component.StartRoutine(std::move(routine));
        }
      });
    }
  }
}

void FrameCallbacks::RunFixedSteps() {
  Run(fixedSteps_, Component::FixedStepHook, [](Component& component) { component.OnFixedStep(); });
}

void FrameCallbacks::RunFrames() {
  Run(frames_, Component::FrameHook, [](Component& component) { component.OnFrame(); });
}

void FrameCallbacks::RunAnimations() {
  Run(animations_, Component::AnimateHook, [](Component& component) { component.OnAnimate(); });
}

void FrameCallbacks::RunNewAnimations() {
  if (!animations_.added.empty()) {
    const std::vector<Component*> added = animations_.added;
    MergeAdded(animations_, Component::AnimateHook);
    Call(added, [](Component& component) { component.OnAnimate(); });
  }
}

void FrameCallbacks::RunLateFrames() {
  Run(lateFrames_, Component::LateFrameHook, [](Component& component) { component.OnLateFrame(); });
}

void FrameCallbacks::Sweep() {
  Sweep(fixedSteps_, Component::FixedStepHook);
  Sweep(frames_, Component::FrameHook);
  Sweep(animations_, Component::AnimateHook);
  Sweep(lateFrames_, Component::LateFrameHook);
}

bool FrameCallbacks::ComesBefore(const Component* first, const Component* second) {
  const int firstOrder = first->GetFrameOrder();
  const int secondOrder = second->GetFrameOrder();
  return firstOrder != secondOrder ? firstOrder < secondOrder
                                   : first->GetInstanceId() < second->GetInstanceId();
}

void FrameCallbacks::Insert(List& list, Component& component, Component::Hooks hook) {
  // The component may still be in the list, if it was disabled and enabled again since the last
  // Sweep. Don't add it twice.
  if ((component.listed_ & hook) == 0) {
    component.listed_ |= hook;
    list.added.push_back(&component);
  }
}

void FrameCallbacks::Sweep(List& list, Component::Hooks hook) {
  const auto hasEnded = [hook](Component* component) {
    if (component->isActive_) {
      return false;
    }
    component->listed_ &= ~hook;
    return true;
  };
  std::erase_if(list.components, hasEnded);
  std::erase_if(list.added, hasEnded);
}

void FrameCallbacks::MergeAdded(List& list, Component::Hooks hook) {
  Sweep(list, hook);
  const auto middle = static_cast<std::ptrdiff_t>(list.components.size());
  std::sort(list.added.begin(), list.added.end(), ComesBefore);
  list.components.insert(list.components.end(), list.added.begin(), list.added.end());
  list.added.clear();
  std::inplace_merge(list.components.begin(), list.components.begin() + middle,
                     list.components.end(), ComesBefore);
}

template <typename Callback>
void FrameCallbacks::Run(List& list, Component::Hooks hook, Callback callback) {
  if (!list.added.empty()) {
    MergeAdded(list, hook);
  }
  // New components go to list.added, so list.components doesn't change during the loop.
  Call(list.components, callback);
}

template <typename Callback>
void FrameCallbacks::Call(const std::vector<Component*>& components, Callback callback) {
  for (Component* component : components) {
    if (component->isActive_) {
      try {
        callback(*component);
      } catch (...) {
        GetService<Logger>().LogException(std::current_exception(), Ref<Object>(component));
      }
    }
  }
}

}  // namespace engine
