#include "engine/scene/component.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/scene/component_life.h"
#include "engine/scene/routine_scheduler.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

void Component::Describe(TypeBuilder<Component>& type) {
  type.Base<Object>();
  type.Member("enabled", &Component::enabled_).AuthoredOnly();
}

Component::Component() = default;
Component::~Component() = default;

const std::string& Component::GetName() const {
  return sceneObject_->GetName();
}

Ref<Transform> Component::GetTransform() const {
  return sceneObject_->GetTransform();
}

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled) {
    return;
  }
  enabled_ = enabled;
  if (created_) {
    ComponentLife::Refresh(*this);
  }
}

bool Component::IsActiveAndEnabled() const {
  return enabled_ && sceneObject_->IsActiveInHierarchy();
}

RoutineHandle Component::StartRoutine(Routine routine) {
  if (!routine) {
    throw ArgumentError("There is no routine to start.");
  }
  if (IsDestroyed() || !sceneObject_->IsActiveInHierarchy()) {
    throw InvalidOperationError("A routine cannot start on \"" + GetName() +
                                "\": the object is not active.");
  }
  RemoveEndedRoutines();
  RoutineScheduler& scheduler = GetService<RoutineScheduler>();
  const RoutineHandle execution = scheduler.Add(std::move(routine), Ref<Component>(this));
  // Store the handle before the first step, because that step may already end this component's
  // routines.
  routines_.push_back(execution);
  scheduler.RunFirstStep(*execution);
  return execution;
}

void Component::RemoveEndedRoutines() {
  // Searching a long list takes time, so only do it when there is no room for another routine.
  if (routines_.size() < routines_.capacity()) {
    return;
  }
  std::erase_if(routines_, [](const RoutineHandle& routine) { return !routine->IsRunning(); });
  // Reserve twice the space that the running routines need, so that the list isn't soon full again.
  routines_.reserve(routines_.size() * 2);
}

void Component::StopRoutine(const RoutineHandle& routine) {
  if (routine != nullptr) {
    routine->Stop();
  }
}

void Component::StopAllRoutines() {
  EndRoutines();
}

void Component::EndRoutines() {
  // Empty routines_ before the loop. Stopping a routine destroys its variables, and their
  // destructors may start or stop other routines.
  const std::vector<RoutineHandle> routines = std::exchange(routines_, {});
  for (const RoutineHandle& routine : routines) {
    routine->Stop();
  }
}

void Component::PrepareForDestruction() {
  ComponentLife::End(*this);
  if (sceneObject_) {
    std::erase(sceneObject_->components_, this);
  }
}

}  // namespace engine
