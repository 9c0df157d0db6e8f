#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/object.h"
#include "engine/base/ref.h"
#include "engine/scene/routine.h"

namespace engine {

class Collider;
class SceneObject;
struct Collision;
class Transform;
class Type;
template <typename Class>
class TypeBuilder;

// Whether a search through a tree of scene objects includes inactive ones.
enum class Inactive { Exclude, Include };

// A piece of behaviour or data on a scene object.
//
// The engine calls the hooks below. A class overrides the hooks that it needs, and must make them
// public. An exception in a hook is reported and ends only that call. This is the order of the
// hooks:
//
//   OnCreated         once, when the object is active for the first time
//   OnEnabled         each time the component becomes active and enabled
//   OnStart           once, before the first frame callback
//   frame callbacks   OnFixedStep, OnFrame, OnAnimate and OnLateFrame
//   OnDisabled
//   OnDestroyed
//
// If the object is active, AddComponent and Instantiate call OnCreated and OnEnabled, but never
// OnStart.
//
// A disabled component gets no frame callbacks, but its event handlers and routines still run.
class Component : public Object {
 public:
  static void Describe(TypeBuilder<Component>& type);

  Component();
  ~Component() override;

  // Returns the name of the scene object.
  const std::string& GetName() const override;

  const Ref<SceneObject>& GetSceneObject() const { return sceneObject_; }
  Ref<Transform> GetTransform() const;

  // Whether the component itself is enabled. Its object may still be inactive.
  bool IsEnabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const;
  // True from OnCreated until OnDestroyed.
  bool HasBeenCreated() const { return created_; }

  template <typename Class>
  Ref<Class> GetComponent() const;

  // Starts a routine (a coroutine), and runs it until it first waits. The object must be active.
  // The routine ends when the object is deactivated or destroyed.
  virtual RoutineHandle StartRoutine(Routine routine);
  virtual void StopRoutine(const RoutineHandle& routine);
  virtual void StopAllRoutines();

  virtual void OnCreated() {}
  virtual void OnEnabled() {}
  virtual void OnStart() {}
  // Started right after OnStart, for work that takes several frames.
  virtual Routine OnStartRoutine() { return {}; }
  virtual void OnFixedStep() {}
  virtual void OnFrame() {}
  // For components that play animations. Called after the routines, but before the OnLateFrame
  // hooks.
  virtual void OnAnimate() {}
  virtual void OnLateFrame() {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}
  virtual void OnApplicationPause(bool /*paused*/) {}
  virtual void OnApplicationQuit() {}

  // The hooks below report changes around the component. They are also called on disabled
  // components and inactive objects, but never before OnCreated.

  // The rectangle of the object's RectTransform has changed. If several rectangles change together,
  // this is called after all of them are up to date.
  virtual void OnRectTransformChanged() {}
  // The object or one of its ancestors has a new parent.
  virtual void OnParentChanged() {}
  // The object has gained or lost a child, or the order of its children has changed.
  virtual void OnChildrenChanged() {}
  // A canvas group on the object or on an ancestor was added or removed, or may have enabled or
  // disabled controls.
  virtual void OnCanvasGroupChanged() {}
  // A canvas on the object or on an ancestor was added or removed, or its size or scale has
  // changed.
  virtual void OnCanvasHierarchyChanged() {}

  // Another collider has started or stopped overlapping a collider on this object. If one of the
  // two is a trigger, the trigger hooks are called, otherwise the collision hooks.
  //
  // The other collider may have been destroyed, so check the reference before you use it.
  virtual void OnTriggerEnter(const Ref<Collider>& /*other*/) {}
  virtual void OnTriggerExit(const Ref<Collider>& /*other*/) {}
  virtual void OnCollisionEnter(const Collision& /*collision*/) {}
  virtual void OnCollisionExit(const Collision& /*collision*/) {}

  // Components with a lower number get their frame callbacks earlier. Components with the same
  // number get them in the order of their creation.
  virtual int GetFrameOrder() const { return 0; }

  const Type& GetType() const { return *type_; }

  // To save time, the engine calls these hooks only if a class overrides them.
  enum Hooks : unsigned {
    FrameHook = 1 << 0,
    LateFrameHook = 1 << 1,
    FixedStepHook = 1 << 2,
    AnimateHook = 1 << 3,
    RectTransformHook = 1 << 4,
    ParentHook = 1 << 5,
    ChildrenHook = 1 << 6,
    CanvasGroupHook = 1 << 7,
    CanvasHierarchyHook = 1 << 8,
    // Any of the four trigger and collision hooks.
    ContactHook = 1 << 9,
  };
  // Returns the flags of all hooks that the class overrides.
  template <typename Class>
  static constexpr unsigned FindHooks() {
    using Base = Component;
    unsigned hooks = 0;
    hooks |= FlagIfOverridden(FrameHook, &Class::OnFrame, &Base::OnFrame);
    hooks |= FlagIfOverridden(LateFrameHook, &Class::OnLateFrame, &Base::OnLateFrame);
    hooks |= FlagIfOverridden(FixedStepHook, &Class::OnFixedStep, &Base::OnFixedStep);
    hooks |= FlagIfOverridden(AnimateHook, &Class::OnAnimate, &Base::OnAnimate);
    hooks |= FlagIfOverridden(RectTransformHook, &Class::OnRectTransformChanged,
                              &Base::OnRectTransformChanged);
    hooks |= FlagIfOverridden(ParentHook, &Class::OnParentChanged, &Base::OnParentChanged);
    hooks |= FlagIfOverridden(ChildrenHook, &Class::OnChildrenChanged, &Base::OnChildrenChanged);
    hooks |= FlagIfOverridden(CanvasGroupHook, &Class::OnCanvasGroupChanged,
                              &Base::OnCanvasGroupChanged);
    hooks |= FlagIfOverridden(CanvasHierarchyHook, &Class::OnCanvasHierarchyChanged,
                              &Base::OnCanvasHierarchyChanged);
    hooks |= FlagIfOverridden(ContactHook, &Class::OnTriggerEnter, &Base::OnTriggerEnter);
    hooks |= FlagIfOverridden(ContactHook, &Class::OnTriggerExit, &Base::OnTriggerExit);
    hooks |= FlagIfOverridden(ContactHook, &Class::OnCollisionEnter, &Base::OnCollisionEnter);
    hooks |= FlagIfOverridden(ContactHook, &Class::OnCollisionExit, &Base::OnCollisionExit);
    return hooks;
  }

 protected:
  void PrepareForDestruction() override;

 private:
  friend class ComponentLife;
  friend class FrameCallbacks;
  friend class SceneObject;

  // Returns `flag` if a class overrides a method of Component, otherwise 0. The types of the method
  // pointers tell this, because they contain the class that defines the method.
  template <typename Method, typename BaseMethod>
  static constexpr unsigned FlagIfOverridden(Hooks flag, Method, BaseMethod) {
    constexpr bool isOverridden = !std::is_same_v<Method, BaseMethod>;
    return isOverridden ? flag : 0u;
  }

  // Makes room in routines_ when it is full.
  void RemoveEndedRoutines();
  // Stops all routines, even if the class overrides StopAllRoutines.
  void EndRoutines();

  Ref<SceneObject> sceneObject_;
  const Type* type_ = nullptr;
  std::vector<RoutineHandle> routines_;
  bool enabled_ = true;

  // The stages of the component's life that have been reached. The hooks run when these members
  // change.
  bool created_ = false;
  bool isActive_ = false;
  bool startQueued_ = false;
  bool started_ = false;
  // The lists in FrameCallbacks that contain this component, as a combination of the flags in
  // Hooks.
  unsigned listed_ = 0;
};

}  // namespace engine

// The header below defines the templates above, which need the complete class SceneObject.
#include "engine/scene/scene_object.h"
