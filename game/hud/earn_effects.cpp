/*
 * Turns income and awards into flying coins and gems. Processed products send a pooled coin out of
 * the stadium, drawn by a camera of its own, so these appear only after CreateCamera has
 * succeeded. Wallet awards instead move list elements of the user interface, each driven by a
 * routine that runs once per flight. Soft and hard currency share this second path but keep
 * separate lists of reusable elements.
 */
#include "game/hud/earn_effects.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/scene/scenes.h"
#include "engine/scene/transform.h"
#include "engine/world/camera.h"
#include "framework/ui/binding/layout/ui_data_storage_node_transform.h"
#include "framework/ui/binding/lists/ui_data_storage_node_prefab.h"
#include "game/economy/income.h"
#include "game/economy/wallet.h"
#include "game/hud/main_menu_panel.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game_manager.h"
#include "game/nodes/main_menu_nodes.h"
#include "template/panels/template_ui_manager.h"
#include "template/widgets/earn_effect.h"
#include "template/widgets/pool.h"

namespace Game {

namespace {

constexpr int pooledEffects = 10;
constexpr engine::LayerMask effectLayers = 0x10000;
// Coins from the stadium fly to this point, in the space of the camera that draws them.
constexpr glm::vec3 effectTarget{0, 1, 20};
constexpr float effectDelay = 0.2f;
constexpr float flightInterval = 0.2f;
// The fraction of its way that a flying coin or gem covers in a second.
constexpr float flightSpeed = 0.5f;

}  // namespace

EarnEffects::EarnEffects(MainMenuPanel& panel) : panel_(panel) {
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  // The lists are set before the subscriptions below, because StartFlight clones new elements from
  // them.
  softCurrency_.list = data.earnSoftCurrencyUiList;
  hardCurrency_.list = data.earnHardCurrencyUiList;
  Template::Pool::Precache(data.softCurrencyEarnEffectPrefab->prefab.GetValue(), pooledEffects);

  IdleGameManager& game = panel_.GetGameManager();
  products_ = game.income->ProductHasProcessed().Subscribe(
      [this](int, double, const engine::Ref<engine::Object>& source) { FlyFromWorld(source); });
  softCurrencyAwards_ = game.wallet->ShowSoftCurrencyUIEarnEffect().Subscribe(
      [this](int count, const glm::vec3& position) {
        FlyFromScreen(softCurrency_, count, position);
      });
  hardCurrencyAwards_ = game.wallet->ShowHardCurrencyUIEarnEffect().Subscribe(
      [this](int count, const glm::vec3& position) {
        FlyFromScreen(hardCurrency_, count, position);
      });
}

EarnEffects::~EarnEffects() {
  for (Flights* flights : {&softCurrency_, &hardCurrency_}) {
    for (Flight& flight : flights->all) {
      // A flight that went on would still bounce the balance on the panel at its end. Elements
      // without a routine have nothing to stop.
      if (flight.routine != nullptr) {
        flight.routine->Stop();
      }
    }
  }
}

void EarnEffects::CreateCamera() {
  const engine::Ref<engine::Camera> main = panel_.GetGameManager().scene->GetMainCam();
  // Without a main camera there are no settings to copy. camera_ then stays as it was, and
  // FlyFromWorld does nothing while it is null.
  if (!main) {
    return;
  }
  camera_ = engine::GetService<engine::Scenes>()
                .CreateObject("EffectCam")
                ->AddComponent<engine::Camera>();
  // The copy has to come first, because it would overwrite the settings made below.
  camera_->SetSettings(*main);
  // Draw only the coins, in front of what the main camera has drawn.
  camera_->clear = engine::CameraClear::DepthOnly;
  camera_->orthographicSize = 1;
  camera_->cullingMask = effectLayers;
}

void EarnEffects::FlyFromWorld(const engine::Ref<engine::Object>& source) {
  IdleGameManager& game = panel_.GetGameManager();
  const engine::Ref<engine::Camera> main = engine::Camera::GetMain();
  // The effect is only decoration, so it is skipped without an error when something it needs is
  // missing.
  if (!game.SupportsEarnEffect() || !camera_ || !main) {
    return;
  }
  // The source is an object, or a component of one.
  engine::Ref<engine::SceneObject> object = source.As<engine::SceneObject>();
  if (const engine::Ref<engine::Component> component = source.As<engine::Component>()) {
    object = component->GetSceneObject();
  }
  if (!object) {
    return;
  }
  const auto effect = Template::Pool::GetObject<Template::EarnEffect>(
      panel_.GetData()->softCurrencyEarnEffectPrefab->prefab.GetValue(), camera_->GetSceneObject());
  // The main camera shows the source, so it also converts the position. Only x and y are kept.
  const glm::vec2 start(main->WorldToScreen(object->GetTransform()->GetPosition()));
  // The random duration lets coins that start together arrive at different times.
  const float flightSeconds = engine::GetService<engine::Random>().Range(1.0f, 2.0f);
  // GetMainCam never returns null here, because it falls back to `main`.
  effect->MoveToTarget(*game.scene->GetMainCam(), &game, start, effectTarget, flightSeconds,
                       effectDelay);
}

void EarnEffects::FlyFromScreen(Flights& flights, int count, const glm::vec3& position) {
  for (int index = 0; index < count; ++index) {
    // With an interval of 0.2 seconds, the first of four coins starts without delay and the last
    // after 0.6 seconds. A count of 0 starts none.
    const float delay = static_cast<float>(index) * flightInterval;
    // The position is copied because the caller's value may be gone when the delay ends. `flights`
    // can be a reference, since it is one of the two members of this object.
    panel_.DelayedAction(delay, [this, &flights, position] { StartFlight(flights, position); });
  }
}

void EarnEffects::StartFlight(Flights& flights, const glm::vec3& position) {
  const auto ui = panel_.GetGameManager().GetUiManager();
  // Reuse a coin or gem that has arrived. If there is none, create a new one.
  auto free = std::find_if(flights.all.begin(), flights.all.end(), [](const Flight& flight) {
    return flight.routine == nullptr || !flight.routine->IsRunning();
  });
  if (free == flights.all.end()) {
    const auto element =
        ui->CloneListElement<Brumbold::Ui::UiDataStorageNodeTransform>(panel_, *flights.list);
    flights.all.push_back({.transform = element, .routine = nullptr});
    // Adding an element can move the vector's storage, which makes the old iterator invalid, so it
    // is taken anew.
    free = flights.all.end() - 1;
  }
  free->transform->screenPosition.SetValue(position);
  // A reused element still has the weight 0 from its last flight. Fly would end at once if this
  // weren't reset before the routine starts.
  free->transform->screenPositionWeight = 1;
  // The stored handle marks the element as busy for the search above and lets the destructor stop
  // the flight.
  free->routine = ui->StartRoutine(Fly(panel_, free->transform));
}

// The transform is passed by value, because the routine goes on over many frames after the call
// has returned. The panel is a reference and has to outlive the flight.
engine::Routine EarnEffects::Fly(MainMenuPanel& panel,
                                 engine::Ref<Brumbold::Ui::UiDataStorageNodeTransform> transform) {
  const auto ui = panel.GetGameManager().GetUiManager();
  // The weight is 1 where the flight begins, and 0 at the player's balance.
  while (transform->screenPositionWeight > 0) {
    co_await engine::NextFrame();
    // At a speed of 0.5, the weight goes from 1 to 0 in two seconds. A frame of 0.1 seconds takes
    // away 0.05, and the limit keeps the last step from going below 0.
    transform->screenPositionWeight =
        std::max(transform->screenPositionWeight - flightSpeed * ui->GetDeltaTime(), 0.0f);
  }
  // Runs once for each arriving coin or gem, so an award of five bounces the balance five times.
  panel.BounceCurrency();
}

}  // namespace Game
