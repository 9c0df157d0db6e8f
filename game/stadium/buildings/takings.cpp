/*
 * Measures the time since the last collection and carries out the payment. Advance adds up the
 * seconds and shows the money icon once the minimum time has passed; Collect resets the time,
 * saves it, pays the amount and plays the effects. The amount comes from the caller, as only the
 * seconds are kept and saved here.
 */
#include "game/stadium/buildings/takings.h"

#include <algorithm>

#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "engine/world/camera.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"

namespace Game {

namespace {

constexpr const char* iconParameter = "MoneyIcon";

// The area "shop" in world 2 gives "shop_world2_takings", so each world has its own count. With
// another format, values that are already saved would no longer be found.
std::string GetKey(const IdleGame& game, const std::string& areaId) {
  return areaId + "_world" + std::to_string(game.worlds->GetWorld()) + "_takings";
}

}  // namespace

void Takings::Describe(engine::TypeBuilder<Takings>& type) {
  ENGINE_MEMBERS(Takings, anim_, textAnimation_, coins_, coinsShadow_, moneyCollect_);
}

void Takings::Advance(float seconds) {
  secondsSinceCollection_ += seconds;
  // Checking available_ first means that the animator is told once per collection and not in every
  // frame.
  if (!available_ && secondsSinceCollection_ >= minimumTime_) {
    available_ = true;
    if (anim_) {
      anim_->SetBool(iconParameter, true);
    }
  }
}

void Takings::Collect(IdleGame& game, double amount, const char* type, const std::string& areaId,
                      const engine::Ref<engine::Transform>& place) {
  // Empty the takings before the player gets the money, because any save must contain both changes.
  // Otherwise, the same money could be collected twice.
  Reset();
  Save(game, areaId);
  const engine::Ref<engine::Camera> camera = game.scene->GetMainCam();
  const glm::vec3 coinsStart =
      camera ? camera->WorldToScreen(place->GetPosition()) : place->GetPosition();
  game.wallet->AwardUICurrency(amount, type, areaId, coinsStart);
  if (moneyCollect_) {
    moneyCollect_->Play();
  }
  ShowAmount(amount);
  Brumbold::HapticFeedback::ImpactVibrate(Brumbold::HapticFeedback::ImpactStyle::Light);
}

void Takings::Save(IdleGame& game, const std::string& areaId) const {
  game.GetSaveGameManager().SetDouble(GetKey(game, areaId), secondsSinceCollection_);
}

void Takings::Load(IdleGame& game, const std::string& areaId) {
  // This also hides the icon. If the loaded time already reaches the minimum, the next call of
  // Advance shows it again.
  Reset();
  constexpr double maxSeconds = Brumbold::maxSavedCount;
  const double savedSeconds = ReadSavedDouble(game.GetSaveGameManager(), GetKey(game, areaId), 0);
  // A negative value counts as zero, and a huge one is cut to the maximum.
  secondsSinceCollection_ = std::clamp(savedSeconds, 0.0, maxSeconds);
}

void Takings::ShowAmount(double amount) const {
  const std::string text = Brumbold::Ui::UiTextFormat::ShortValue(amount);
  for (const engine::Ref<engine::TextRenderer>& shown : {coins_, coinsShadow_}) {
    if (shown) {
      shown->text = text;
    }
  }
  if (textAnimation_) {
    // Deactivating the object for a moment also restarts its other components.
    textAnimation_->GetSceneObject()->SetActive(false);
    textAnimation_->GetSceneObject()->SetActive(true);
    textAnimation_->Rewind();
    textAnimation_->Play();
  }
}

// Changes only the values in memory, so Collect has to call Save afterwards.
void Takings::Reset() {
  secondsSinceCollection_ = 0;
  available_ = false;
  if (anim_) {
    anim_->SetBool(iconParameter, false);
  }
}

}  // namespace Game
