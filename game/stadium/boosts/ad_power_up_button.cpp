#include "game/stadium/boosts/ad_power_up_button.h"

#include <cmath>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/scenes.h"
#include "engine/text/culture.h"
#include "engine/text/numbers.h"
#include "engine/type/type_builder.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"

namespace Game {

namespace {

constexpr engine::Animator::ParameterId appearParameter = "appear";
// While this is true, the button shows the time or amount instead of the offer's video icon.
constexpr engine::Animator::ParameterId timerParameter = "timer";
// How long the button shows the amount of a power-up without a duration, such as a payment.
constexpr float amountDisplaySeconds = 2;

}  // namespace

void AdPowerUpButton::Describe(engine::TypeBuilder<AdPowerUpButton>& type) {
  type.Base<engine::Component>();
  type.Base<IAdPowerUpButton>();
  ENGINE_MEMBERS(AdPowerUpButton, mode_, uiTimerBorder_);
  type.Method("OnFullyShown", &AdPowerUpButton::OnFullyShown);
  type.Method("OnFullyHidden", &AdPowerUpButton::OnFullyHidden);
}
ENGINE_REGISTER_TYPE(AdPowerUpButton);

void AdPowerUpButton::OnCreated() {
  SetEnabled(false);
}

void AdPowerUpButton::Setup(const engine::Ref<IdleGame>& game, RewardedVideoType type,
                            const std::string& placementTag) {
  game_ = game;
  type_ = type;
  placementTag_ = placementTag;
  container_ = GetTransform().As<engine::RectTransform>();
  animator_ = GetComponent<engine::Animator>();
  timeLabel_ =
      GetSceneObject()->GetComponentInChildren<engine::TextGraphic>(engine::Inactive::Include);
  // Find the power-up's object in the stadium, such as the investor's car. Also search inactive
  // objects, because another button may already have deactivated it.
  for (const engine::Ref<RVSceneObject>& object :
       engine::GetService<engine::Scenes>().FindComponents<RVSceneObject>(
           engine::Inactive::Include)) {
    if (object->GetPowerUpType() == type) {
      sceneObject_ = object;
      object->Setup(game);
      break;
    }
  }
}

bool AdPowerUpButton::HasMode(Mode mode) const {
  return (mode_ & static_cast<int>(mode)) != 0;
}

void AdPowerUpButton::Start(float duration) {
  activationTime_ = 0;
  duration_ = duration;
  SetEnabled(true);
}

void AdPowerUpButton::ShowOffer(float duration) {
  Start(duration);
  effectActive_ = false;
  displayingValue_ = false;
  animator_->SetBool(timerParameter, false);
  uiTimerBorder_->GetSceneObject()->SetActive(true);
  uiTimerBorder_->SetTimer(duration);
  uiTimerBorder_->StartTimer();
}

void AdPowerUpButton::ShowEffect(float duration, double amount, const std::string& prefix) {
  const bool hasTime = duration > 0 && std::isfinite(duration);
  // Amounts are shown without decimals, so a smaller one would appear as 0.
  const bool hasAmount = amount >= 1;
  displayingValue_ = hasAmount && !hasTime;
  Start(displayingValue_ ? amountDisplaySeconds : duration);
  effectActive_ = true;
  animator_->SetBool(timerParameter, hasTime || displayingValue_);
  if (timeLabel_) {
    // If the effect has a duration, OnFrame replaces this text with the remaining time.
    timeLabel_->SetText(hasAmount
                            ? prefix + Brumbold::Ui::UiTextFormat::ShortValue(std::trunc(amount))
                            : std::string());
  }
}

void AdPowerUpButton::Deactivate() {
  activationTime_ = duration_;  // No time is left.
  SetEnabled(false);
  uiTimerBorder_->GetSceneObject()->SetActive(false);
  // An object that comes with the offer leaves when its button disappears. Other objects stay until
  // their boost ends.
  if (sceneObject_ && sceneObject_->BringsOffer()) {
    sceneObject_->Disappear();
  }
  effectActive_ = false;
}

bool AdPowerUpButton::IsVisible() const {
  return animator_->GetBool(appearParameter);
}

void AdPowerUpButton::SetVisible(bool visible) {
  if (visible == IsVisible()) {
    return;
  }
  animator_->SetBool(appearParameter, visible);
  animating_ = true;
  if (!visible) {
    Deactivate();
  }
}

void AdPowerUpButton::MoveToTop() {
  container_->SetAnchoredPosition({0, 0});
  velocity_ = {0, 0};
}

void AdPowerUpButton::SlideTo(float height) {
  constexpr float smoothingTime = 0.25f;
  const float seconds = engine::GetService<engine::FrameTime>().unscaledDeltaTime;
  container_->SetAnchoredPosition(engine::SmoothDamp(container_->GetAnchoredPosition(), {0, height},
                                                     velocity_, smoothingTime, seconds));
}

float AdPowerUpButton::GetRemainingDuration() const {
  // If an endless effect is ended early, this is infinity - infinity = NaN. Return 0 in that case.
  const float remaining = duration_ - activationTime_;
  return remaining > 0 ? remaining : 0;
}

std::string AdPowerUpButton::GetRemainingTime() const {
  // This is 00:00 for offers, because the border around the button shows their time instead.
  const int seconds =
      effectActive_ ? engine::SaturatingCast<int>(std::floor(GetRemainingDuration())) : 0;
  const engine::Culture& culture = engine::Culture::GetInvariant();
  return culture.FormatNumber(seconds / 60, "00") + ":" + culture.FormatNumber(seconds % 60, "00");
}

void AdPowerUpButton::Pause() {
  if (!animating_ && effectActive_) {
    SetEnabled(false);
  }
}

void AdPowerUpButton::Resume() {
  if (!animating_ && effectActive_) {
    SetEnabled(true);
  }
}

void AdPowerUpButton::OnFrame() {
  activationTime_ += engine::GetService<engine::FrameTime>().deltaTime;
  uiTimerBorder_->GetSceneObject()->SetActive(!effectActive_);
  if (timeLabel_ && !displayingValue_) {
    timeLabel_->SetText(GetRemainingTime());
  }
  // Wait while the popup is open, because the player may still accept the offer.
  const engine::Ref<IGameMenuController>& menus = game_->scene->GetGameMenuController();
  if (activationTime_ >= duration_ && (!menus || !menus->IsVideoRewardPopupOpen())) {
    // Raise the event first, because its handler only ends the boost while IsEffectActive is true.
    expired_.Raise();
    Deactivate();
  }
}

}  // namespace Game
