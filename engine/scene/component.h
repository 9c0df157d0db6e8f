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

// Which searches through a tree of scene objects look into inactive ones.
enum class Inactive { Exclude, Include };

// One piece of behaviour or data on a scene object.
//
// The engine calls the hooks below; a class overrides those that it needs, and each must be public.
// What a hook throws is reported and ends that call alone. Their order in a component's life:
// created (when its object is first active, inside AddComponent or Instantiate), enabled, start
// (before its first frame callback, never in the call that created it), the frame callbacks,
// disabled, destroyed. A disabled component gets no frame callbacks, but answers calls and events,
// and its routines go on.
class Component : public Object {
 public:
  static void Describe(TypeBuilder<Component>& type);

  Component();
  ~Component() override;

  // A component goes by the name of its scene object.
  const std::string& GetName() const override;

  const Ref<SceneObject>& GetSceneObject() const { return sceneObject_; }
  Ref<Transform> GetTransform() const;

  // The component's own flag; its object may be inactive all the same.
  bool IsEnabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const;
  // From the created hook until the destroyed one.
  bool HasBeenCreated() const { return created_; }

  template <typename Class>
  Ref<Class> GetComponent() const;

  // The first step runs inside the call. The object must be active; the routine ends when it is
  // deactivated or destroyed.
  virtual RoutineHandle StartRoutine(Routine routine);
  virtual void StopRoutine(const RoutineHandle& routine);
  virtual void StopAllRoutines();

  virtual void OnCreated() {}
  virtual void OnEnabled() {}
  virtual void OnStart() {}
  // Started with OnStart, for work that takes several frames.
  virtual Routine OnStartRoutine() { return {}; }
  virtual void OnFixedStep() {}
  virtual void OnFrame() {}
  // For what plays recorded movements: after the routines and before all late callbacks.
  virtual void OnAnimate() {}
  virtual void OnLateFrame() {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}
  virtual void OnApplicationPause(bool /*paused*/) {}
  virtual void OnApplicationQuit() {}

  // The hooks below tell of changes around the component. They reach disabled components and
  // inactive objects too, but nothing whose life has not begun.

  // The object's RectTransform has another rectangle. Called once for a change, however many of its
  // ancestors' rectangles changed with it.
  virtual void OnRectTransformChanged() {}
  // The object, or one above it, has another parent.
  virtual void OnParentChanged() {}
  // The object has gained or lost a child, or its children have another order.
  virtual void OnChildrenChanged() {}
  // A canvas group on the object or above it has come, gone or been set otherwise.
  virtual void OnCanvasGroupChanged() {}
  // The same for a canvas.
  virtual void OnCanvasHierarchyChanged() {}

  // Another collider has come to overlap one on this object, or left it: after the fixed step in
  // which that was so. The trigger hooks are for pairs in which either is a trigger. A collider
  // that left because it was destroyed tests false.
  virtual void OnTriggerEnter(const Ref<Collider>& /*other*/) {}
  virtual void OnTriggerExit(const Ref<Collider>& /*other*/) {}
  virtual void OnCollisionEnter(const Collision& /*collision*/) {}
  virtual void OnCollisionExit(const Collision& /*collision*/) {}

  // Components with a lower number get their frame callbacks earlier; within a number, the order is
  // that of creation.
  virtual int GetFrameOrder() const { return 0; }

  const Type& GetType() const { return *type_; }

  // The hooks that a class overrides, so that no other component is called for nothing.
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
    // Any of the four.
    ContactHook = 1 << 9,
  };
  template <typename Class>
  static constexpr unsigned FindHooks() {
    unsigned hooks = 0;
    hooks |= IsOverridden(&Class::OnFrame, &Component::OnFrame) * FrameHook;
    hooks |= IsOverridden(&Class::OnLateFrame, &Component::OnLateFrame) * LateFrameHook;
    hooks |= IsOverridden(&Class::OnFixedStep, &Component::OnFixedStep) * FixedStepHook;
    hooks |= IsOverridden(&Class::OnAnimate, &Component::OnAnimate) * AnimateHook;
    hooks |= IsOverridden(&Class::OnRectTransformChanged, &Component::OnRectTransformChanged) *
             RectTransformHook;
    hooks |= IsOverridden(&Class::OnParentChanged, &Component::OnParentChanged) * ParentHook;
    hooks |= IsOverridden(&Class::OnChildrenChanged, &Component::OnChildrenChanged) * ChildrenHook;
    hooks |= IsOverridden(&Class::OnCanvasGroupChanged, &Component::OnCanvasGroupChanged) *
             CanvasGroupHook;
    hooks |= IsOverridden(&Class::OnCanvasHierarchyChanged, &Component::OnCanvasHierarchyChanged) *
             CanvasHierarchyHook;
    hooks |= (IsOverridden(&Class::OnTriggerEnter, &Component::OnTriggerEnter) |
              IsOverridden(&Class::OnTriggerExit, &Component::OnTriggerExit) |
              IsOverridden(&Class::OnCollisionEnter, &Component::OnCollisionEnter) |
              IsOverridden(&Class::OnCollisionExit, &Component::OnCollisionExit)) *
             ContactHook;
    return hooks;
  }

 protected:
  void Dismantle() override;

 private:
  friend class ComponentLife;
  friend class FrameCallbacks;
  friend class SceneObject;

  template <typename Found, typename Base>
  static constexpr unsigned IsOverridden(Found, Base) {
    return std::is_same_v<Found, Base> ? 0 : 1;
  }

  void EndRoutines();

  Ref<SceneObject> sceneObject_;
  const Type* type_ = nullptr;
  std::vector<RoutineHandle> routines_;
  bool enabled_ = true;

  // How far the life has come; the hooks run when these change.
  bool created_ = false;
  bool inEffect_ = false;
  bool startQueued_ = false;
  bool started_ = false;
  // Bits of Hooks: the lists of frame callbacks that hold this component.
  unsigned listed_ = 0;
};

}  // namespace engine

// The definitions of the templates above, which need the whole scene object.
#include "engine/scene/scene_object.h"
