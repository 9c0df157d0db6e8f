#pragma once

#include <string>

#include "engine/animation/animator.h"
#include "game/stadium/buildings/activity.h"

namespace Game {

// An activity in which an Animator moves the fans. The first parameter of the animator's controller
// must be the trigger that starts the animation. Events in the animation clips control the fans
// (see AnimatorActivityEventListener).
class AnimatorActivity final : public Activity {
 public:
  static void Describe(engine::TypeBuilder<AnimatorActivity>& type);

  void Reset() override;
  engine::Ref<engine::Transform> CharacterEngaged(const FanReference& fan) override;
  void StartActivity() override;
  void EndActivity() override;
  void RefreshSpeedMultiplier() override;

  // Called by events of the animation clips.
  void Spawn();
  void SetAgentsPaused(bool paused);
  void SetTracking(bool tracks);
  // Makes the next fan visible. After the last one, also turns tracking off, so that the fans no
  // longer follow the animation.
  void DisableNextTracking();
  void GotoExit();

 protected:
  void UpdateActivity() override;

 private:
  // Makes the events of the animation clips call this activity.
  void ListenToAnimator();
  void PlaceFans();
  void StartAnimation();

  engine::Ref<engine::Animator> animator_;
  // The place where the fans stand. If this object has children, each fan stands at one of them.
  // The animation moves the object, and the fans follow.
  engine::Ref<engine::Transform> characterPosition_;

  std::size_t fansAtStart_ = 0;
  // How many fans the animation still has to release with DisableNextTracking. All fans follow
  // characterPosition_ until the last one has been released.
  std::size_t trackedFans_ = 0;
};

// Belongs on the animator's object. Passes the events of the animation clips to the activity.
class AnimatorActivityEventListener final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<AnimatorActivityEventListener>& type);

  engine::Ref<AnimatorActivity> activity;

 private:
  template <auto act, auto... arguments>
  void ForwardEvent() {
    if (activity) {
      ((*activity).*act)(arguments...);
    }
  }
  void OnSetTrigger(const std::string& trigger);

  engine::Ref<engine::Animator> characterController_;
};

}  // namespace Game
