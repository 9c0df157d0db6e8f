#include "engine/scene/frame_callbacks.h"

#include <algorithm>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/type/type.h"

namespace engine {

void FrameCallbacks::Add(Component& component) {
  if (component.started_) {
    Insert(fixedSteps_, component);
    Insert(frames_, component);
    Insert(animations_, component);
    Insert(lateFrames_, component);
  } else if (!component.startQueued_) {
    // Start adds the component to the lists above.
    component.startQueued_ = true;
    starting_.push_back(Ref<Component>(&component));
  }
}

void FrameCallbacks::RunStarts() {
  // The hooks may enable further components, so repeat this until none is left.
  while (!starting_.empty()) {
    const std::vector<Ref<Component>> due = std::exchange(starting_, {});
    for (const Ref<Component>& component : due) {
      if (component) {
        Start(*component);
      }
    }
  }
}

void FrameCallbacks::Start(Component& component) {
  component.startQueued_ = false;
  // If the component was disabled again, it starts when it is next enabled.
  if (!component.isActive_) {
    return;
  }
  component.started_ = true;
  // Now that the component has started, this adds it to the lists of the frame callbacks.
  Add(component);
  const Ref<Component> reference(&component);
  CatchAndLog(reference, [&component] { component.OnStart(); });
  // The hook may have destroyed the component, or deactivated its object.
  if (!reference || !component.sceneObject_->IsActiveInHierarchy()) {
    return;
  }
  CatchAndLog(reference, [&component] {
    Routine routine = component.OnStartRoutine();
    if (routine) {
      component.StartRoutine(std::move(routine));
    }
  });
}

void FrameCallbacks::RunFixedSteps() {
  Run(fixedSteps_, [](Component& component) { component.OnFixedStep(); });
}

void FrameCallbacks::RunFrames() {
  Run(frames_, [](Component& component) { component.OnFrame(); });
}

void FrameCallbacks::RunAnimations() {
  Run(animations_, [](Component& component) { component.OnAnimate(); });
}

void FrameCallbacks::RunNewAnimations() {
  if (animations_.added.empty()) {
    return;
  }
  // Copy the list, because MergeAdded empties it.
  const std::vector<Component*> added = animations_.added;
  MergeAdded(animations_);
  Call(added, [](Component& component) { component.OnAnimate(); });
}

void FrameCallbacks::RunLateFrames() {
  Run(lateFrames_, [](Component& component) { component.OnLateFrame(); });
}

void FrameCallbacks::Sweep() {
  Sweep(fixedSteps_);
  Sweep(frames_);
  Sweep(animations_);
  Sweep(lateFrames_);
}

bool FrameCallbacks::ComesBefore(const Component* first, const Component* second) {
  const int firstOrder = first->GetFrameOrder();
  const int secondOrder = second->GetFrameOrder();
  if (firstOrder != secondOrder) {
    return firstOrder < secondOrder;
  }
  // Components that were created earlier have lower IDs.
  return first->GetInstanceId() < second->GetInstanceId();
}

void FrameCallbacks::Insert(List& list, Component& component) {
  const bool overridesHook = (component.type_->hooks & list.hook) != 0;
  // The component may still be in the list, if it was disabled and enabled again since the last
  // Sweep. Don't add it twice.
  const bool isListed = (component.listed_ & list.hook) != 0;
  if (overridesHook && !isListed) {
    component.listed_ |= list.hook;
    list.added.push_back(&component);
  }
}

void FrameCallbacks::Sweep(List& list) {
  const auto removeIfInactive = [&list](Component* component) {
    if (component->isActive_) {
      return false;
    }
    component->listed_ &= ~list.hook;
    return true;
  };
  std::erase_if(list.components, removeIfInactive);
  std::erase_if(list.added, removeIfInactive);
}

void FrameCallbacks::MergeAdded(List& list) {
  Sweep(list);
  std::sort(list.added.begin(), list.added.end(), ComesBefore);
  const auto oldCount = static_cast<std::ptrdiff_t>(list.components.size());
  list.components.insert(list.components.end(), list.added.begin(), list.added.end());
  list.added.clear();
  std::inplace_merge(list.components.begin(), list.components.begin() + oldCount,
                     list.components.end(), ComesBefore);
}

template <typename Callback>
void FrameCallbacks::Run(List& list, Callback callback) {
  if (!list.added.empty()) {
    MergeAdded(list);
  }
  // New components go to list.added, so list.components doesn't change during the loop.
  Call(list.components, callback);
}

template <typename Callback>
void FrameCallbacks::Call(const std::vector<Component*>& components, Callback callback) {
  for (Component* component : components) {
    if (!component->isActive_) {
      continue;
    }
    // CatchAndLog would need a reference for every call. This only creates one after an exception.
    try {
      callback(*component);
    } catch (...) {
      GetService<Logger>().LogException(std::current_exception(), Ref<Object>(component));
    }
  }
}

}  // namespace engine
