/*
 * Takes a rewarded-video object through its stay in the stadium by showing a scene object and
 * driving two animator parameters. Setup must run first, because it finds the game and the
 * animator that the other methods use. Appear sets "go" and marks the object as busy. Disappear
 * clears "go" but leaves the object busy, until the event at the end of the clip leads to Remove,
 * which resets it.
 */
#include "game/stadium/boosts/rv_scene_object.h"

#include "engine/type/type_builder.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/idle_game.h"

namespace Game {

namespace {

constexpr engine::Animator::ParameterId goParameter = "go";
constexpr engine::Animator::ParameterId resetParameter = "reset";

}  // namespace

void RVSceneObject::Describe(engine::TypeBuilder<RVSceneObject>& type) {
  type.Base<engine::Component>();
  type.Base<IRVSceneObject>();
  type.Member("Type", &RVSceneObject::type_);
  ENGINE_MEMBERS(RVSceneObject, offerAfterArrived_);
  type.Member("activateVFX", &RVSceneObject::activateVfx_);
  type.Method("OnAppearAnimationEvent", &RVSceneObject::OnAppearAnimationEvent);
  type.Method("OnDisappearAnimationEvent", &RVSceneObject::OnDisappearAnimationEvent);
}

void GenericRVObject::Describe(engine::TypeBuilder<GenericRVObject>& type) {
  type.Base<RVSceneObject>();
}
ENGINE_REGISTER_TYPE(GenericRVObject);

void RVSceneObject::Setup(const engine::Ref<IdleGame>& game) {
  game_ = game;
  animator_ = GetSceneObject()->GetComponentInChildren<engine::Animator>(engine::Inactive::Include);
  // This takes the plain multiplier, even in a subclass that overrides CalculateAmount. The
  // override first counts when UpdateAmount is called.
  amount_ = GetTuning().multiplier;
  GetSceneObject()->SetActive(false);
}

double RVSceneObject::CalculateAmount() const {
  return GetTuning().multiplier;
}

const MetaDataStorageRewardedVideo& RVSceneObject::GetTuning() const {
  return *game_->tuning->GetRewardedVideoData(type_);
}

void RVSceneObject::Appear() {
  if (!busy_) {
    GetSceneObject()->SetActive(true);
    animator_->SetBool(goParameter, true);
    busy_ = true;
  }
}

void RVSceneObject::Disappear() {
  animator_->SetBool(goParameter, false);
}

void RVSceneObject::Remove() {
  // Reset the object before raising the event, so that a listener can call Appear again at once.
  OnDisappear();
  outroAnimDone_.Raise(*this);
}

void RVSceneObject::Reset() {
  busy_ = false;
  if (activateVfx_) {
    activateVfx_->SetActive(false);
  }
  animator_->SetBool(goParameter, false);
  animator_->SetTrigger(resetParameter);
  GetSceneObject()->SetActive(false);
}

void RVSceneObject::Activate() {
  if (activateVfx_) {
    activateVfx_->SetActive(true);
  }
}

}  // namespace Game
