/*
 * Shows the money from each processed product as a floating text. CashUIFeedback listens to the
 * income's event from its start on. For each event, it takes a pop-up from the pool, places it
 * above the object that the event names and passes on the text to show. From then on, the pop-up
 * runs by itself: it watches its animation and hands itself back to the pool when that has
 * stopped.
 */
#include "game/stadium/buildings/cash_ui_feedback.h"

#include "engine/base/services.h"
#include "engine/maths/rotation.h"
#include "engine/scene/scenes.h"
#include "engine/text/numbers.h"
#include "engine/type/type_builder.h"
#include "game/economy/income.h"
#include "game/economy/worlds.h"
#include "game/idle/idle_game.h"

namespace Game {

void CoinsPopUp::Describe(engine::TypeBuilder<CoinsPopUp>& type) {
  type.Base<engine::Component>();
  type.Base<Template::IPooledObject>();
  type.Member("Text", &CoinsPopUp::text_);
  ENGINE_MEMBERS(CoinsPopUp, animation_);
}
ENGINE_REGISTER_TYPE(CoinsPopUp);

void CoinsPopUp::ShowMoneyEarned(const std::string& amount, const glm::quat& rotation) {
  text_->SetText(amount);
  // The animation starts with an invisible text and enlarges it.
  text_->GetTransform()->SetLocalScale(glm::vec3(0));
  // This sets the rotation in the world, so the angles of the pop-up itself don't add to it.
  text_->GetTransform()->SetRotation(rotation);
  // Activating the object again restarts the animation.
  GetSceneObject()->SetActive(false);
  GetSceneObject()->SetActive(true);
}

void CoinsPopUp::Recycle() {
  text_->GetTransform()->SetLocalScale(glm::vec3(0));
  GetSceneObject()->SetActive(false);
}

void CoinsPopUp::OnLateFrame() {
  // Without an animation, the pop-up goes back to the pool at its first late frame.
  if (!animation_ || !animation_->IsPlaying()) {
    Template::Pool::Recycle(this);
  }
}

void CashUIFeedback::Describe(engine::TypeBuilder<CashUIFeedback>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(CashUIFeedback, coins_, cam_);
}
ENGINE_REGISTER_TYPE(CashUIFeedback);

void CashUIFeedback::OnStart() {
  constexpr int precachedPopUps = 10;
  const auto game = engine::GetService<engine::Scenes>().FindComponent<IdleGame>();
  // OnProcessProduct relies on this check, because it uses coins_ without testing it.
  if (game && coins_) {
    products_ = game->income->ProductHasProcessed().Subscribe(
        [this](int, double value, const engine::Ref<engine::Object>& source) {
          OnProcessProduct(value, source);
        });
    Template::Pool::Precache(coins_->GetSceneObject(), precachedPopUps);
  }
}

void CashUIFeedback::OnProcessProduct(double value, const engine::Ref<engine::Object>& reference) {
  // `reference` is a scene object or one of its components.
  engine::Ref<engine::SceneObject> object = reference.As<engine::SceneObject>();
  if (const auto component = reference.As<engine::Component>()) {
    object = component->GetSceneObject();
  }
  const auto game = engine::GetService<engine::Scenes>().FindComponent<IdleGame>();
  // If the source is empty or neither a scene object nor a component, no pop-up appears.
  if (!object || !game) {
    return;
  }
  constexpr float heightAboveFan = 5;
  // The pop-up's own rotation. ShowMoneyEarned only turns its text to the camera.
  constexpr glm::vec3 popUpAngles{45, 45, 0};
  const engine::Ref<CoinsPopUp> popUp = Template::Pool::GetObject<CoinsPopUp>(
      coins_->GetSceneObject(), GetSceneObject(),
      object->GetTransform()->GetPosition() + engine::upAxis * heightAboveFan,
      engine::RotationFromEuler(popUpAngles));
  // The camera is optional. Without one, the text gets no rotation.
  popUp->ShowMoneyEarned(game->worlds->GetWorldCurrencyPrefix(game->worlds->GetWorld()) +
                             engine::FormatShortest(value),
                         cam_ ? cam_->GetTransform()->GetRotation() : engine::noRotation);
}

}  // namespace Game
