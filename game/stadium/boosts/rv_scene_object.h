#pragma once

#include "engine/animation/animator.h"
#include "engine/base/event.h"
#include "game/idle/scene_controllers.h"

namespace Game {

// An object that comes into the stadium for a power-up, such as the investor's car. "RV" stands for
// "rewarded video". If BringsOffer is true, the offer starts when the object has arrived.
// Otherwise, the object appears while the boost is running.
//
// The animator plays the arrival and the departure. At their end, the clips call
// OnAppearAnimationEvent and OnDisappearAnimationEvent.
class RVSceneObject : public engine::Component, public IRVSceneObject {
 public:
  static void Describe(engine::TypeBuilder<RVSceneObject>& type);

  virtual void Setup(const engine::Ref<IdleGame>& game);
  virtual void Reset();
  // Does nothing if the object is already in the stadium.
  virtual void Appear();
  virtual void Disappear();
  virtual void Activate();

  // Removes the object at once, without the animation of its departure.
  void Remove();

  void OnAppearAnimationEvent() { OnAppear(); }
  void OnDisappearAnimationEvent() { Remove(); }

  RewardedVideoType GetPowerUpType() const override { return type_; }
  bool BringsOffer() const { return offerAfterArrived_; }
  // Whether the object is in the stadium. Also true while it arrives or leaves.
  bool IsBusy() const { return busy_; }
  // What the power-up gives, for example how much money the investor pays. Only UpdateAmount
  // changes this, so that the player gets the amount that the popup has shown.
  double GetAmount() const { return amount_; }
  void UpdateAmount() { amount_ = CalculateAmount(); }

  engine::Event<RVSceneObject&>& OnIntroAnimDone() { return introAnimDone_; }
  engine::Event<RVSceneObject&>& OnOutroAnimDone() { return outroAnimDone_; }

 protected:
  virtual void OnAppear() { introAnimDone_.Raise(*this); }
  virtual void OnDisappear() { Reset(); }

  const engine::Ref<IdleGame>& GetGame() const { return game_; }
  const MetaDataStorageRewardedVideo& GetTuning() const;
  virtual double CalculateAmount() const;

 private:
  // Set in data files.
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
