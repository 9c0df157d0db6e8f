#pragma once

#include "engine/animation/animator.h"
#include "engine/base/event.h"
#include "game/idle/scene_controllers.h"

namespace Game {

// What comes into the stadium for a power-up. It either carries the offer, which follows when it
// has arrived, or comes and goes with a running boost. Its animator plays the arrival and the
// leaving, and their clips call the two animation events at their ends.
class RVSceneObject : public engine::Component, public IRVSceneObject {
 public:
  static void Describe(engine::TypeBuilder<RVSceneObject>& type);

  virtual void Setup(const engine::Ref<IdleGame>& game);
  virtual void Reset();
  // Nothing happens while it is out already.
  virtual void Appear();
  virtual void Disappear();
  virtual void Activate();

  void OnAppearAnimationEvent() { OnAppear(); }
  void OnDisappearAnimationEvent();

  RewardedVideoType GetPowerUpType() const override { return type_; }
  bool IsOfferAfterArrived() const { return offerAfterArrived_; }
  // Somewhere between its arrival and the end of its leaving.
  bool IsBusy() const { return busy_; }
  // What the power-up pays, as it was when the player was last told.
  double GetAmount() const { return amount_; }
  void UpdateAmount() { amount_ = FindAmount(); }

  engine::Event<RVSceneObject&>& OnIntroAnimDone() { return introAnimDone_; }
  engine::Event<RVSceneObject&>& OnOutroAnimDone() { return outroAnimDone_; }

 protected:
  virtual void OnAppear() { introAnimDone_.Raise(*this); }
  virtual void OnDisappear() { Reset(); }

  const engine::Ref<IdleGame>& GetGame() const { return game_; }
  const MetaDataStorageRewardedVideo& GetTuning() const;
  virtual double FindAmount() const;

 private:
  // Authored.
  RewardedVideoType type_ = RewardedVideoType::GoldReward;
  bool offerAfterArrived_ = false;
  engine::Ref<engine::SceneObject> activateVfx_;

  engine::Ref<IdleGame> game_;
  engine::Ref<engine::Animator> animator_;
  bool busy_ = false;
  double amount_ = 0;
  engine::EventSource<RVSceneObject&> introAnimDone_;
  engine::EventSource<RVSceneObject&> outroAnimDone_;
};

class GenericRVObject final : public RVSceneObject {
 public:
  static void Describe(engine::TypeBuilder<GenericRVObject>& type);
};

}  // namespace Game
