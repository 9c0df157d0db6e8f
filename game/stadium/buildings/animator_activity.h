#pragma once

#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "game/stadium/buildings/activity.h"

namespace Game {

// A show: an animator plays it and leads the fans along. Its controller begins with the trigger
// that starts the show, and its clips' events tell what becomes of the fans
// (AnimatorActivityEventListener).
class AnimatorActivity final : public Activity {
 public:
  static void Describe(engine::TypeBuilder<AnimatorActivity>& type);

  void Reset() override;
  engine::Ref<engine::Transform> CharacterEngaged(const FanReference& fan) override;
  void StartActivity() override;
  void EndActivity() override;
  void RefreshSpeedMultiplier() override;

  // What the show's events do.
  void Spawn();
  void SetAgentsPaused(bool paused);
  void SetTracking(bool tracks);
  // The first fan who is still led goes his own way, in view.
  void DisableNextTracking();
  void GotoExit();

 protected:
  void UpdateActivity() override;

 private:
  engine::Ref<engine::Animator> animator_;
  // Where the fans stand, or what has a child for each of them. The show moves it.
  engine::Ref<engine::Transform> characterPosition_;
  float progressMeterExtraOffset_ = 0;

  // By fan. While one is led, all follow their places.
  std::vector<bool> tracking_;
};

// Stands on the animator's object and passes the events of the show's clips on.
class AnimatorActivityEventListener final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<AnimatorActivityEventListener>& type);

  engine::Ref<AnimatorActivity> activity;

 private:
  template <auto act, auto... arguments>
  void Pass() {
    if (activity) {
      ((*activity).*act)(arguments...);
    }
  }
  void OnSetTrigger(const std::string& trigger);

  engine::Ref<engine::Animator> characterController_;
};

}  // namespace Game
