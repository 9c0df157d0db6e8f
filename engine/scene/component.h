#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/object/object.h"
#include "engine/object/ref.h"
#include "engine/scene/routine.h"

namespace engine {

class SceneObject;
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
  virtual void OnLateFrame() {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}
  virtual void OnApplicationPause(bool /*paused*/) {}
  virtual void OnApplicationQuit() {}

  // Components with a lower number get their frame callbacks earlier; within a number, the order is
  // that of creation.
  virtual int GetFrameOrder() const { return 0; }

  const Type& GetType() const { return *type_; }

  // The frame callbacks that a class overrides, so that no other component is called for nothing.
  enum FrameHooks : unsigned { FrameHook = 1, LateFrameHook = 2, FixedStepHook = 4 };
  template <typename Class>
  static constexpr unsigned FindHooks() {
    unsigned hooks = 0;
    hooks |= IsOverridden(&Class::OnFrame, &Component::OnFrame) * FrameHook;
    hooks |= IsOverridden(&Class::OnLateFrame, &Component::OnLateFrame) * LateFrameHook;
    hooks |= IsOverridden(&Class::OnFixedStep, &Component::OnFixedStep) * FixedStepHook;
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
  // Bits of FrameHooks: the lists of frame callbacks that hold this component.
  unsigned listed_ = 0;
};

}  // namespace engine

// The definitions of the templates above, which need the whole scene object.
#include "engine/scene/scene_object.h"
