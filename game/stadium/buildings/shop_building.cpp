/*
 * Runs a store whose income depends on the time since the last collection. OnFrame advances the
 * clock in takings_ while the store is built, and GetCurrentValue turns that time into money when
 * asked, so no running total is kept. A tap collects the money if takings_ says that it is
 * available, and otherwise opens the panel.
 */
#include "game/stadium/buildings/shop_building.h"

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "game/economy/areas.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/boosts.h"
#include "game/idle/idle_game.h"

namespace Game {

void ShopBuilding::ShopType::Describe(engine::TypeBuilder<ShopType>& type) {
  ENGINE_MEMBERS(ShopType, type, object);
}

void ShopBuilding::Describe(engine::TypeBuilder<ShopBuilding>& type) {
  type.Base<Building>();
  ENGINE_MEMBERS(ShopBuilding, shopTypes_, takings_);
}
ENGINE_REGISTER_TYPE(ShopBuilding);

void ShopBuilding::Setup(const engine::Ref<BuildingsController>& controller) {
  Building::Setup(controller);
  takings_.SetMinimumTime(static_cast<float>(GetGame().tuning->GetGameGlobals()->storesSpawnTime));
}

void ShopBuilding::RefreshMetadata() {
  Building::RefreshMetadata();
  if (IsBuilt()) {
    const StoreType chosen = GetGame().areas->GetAreaCustomType(GetAreaName());
    for (const ShopType& type : shopTypes_) {
      if (type.object) {
        // Objects of the other types are switched off here, so a changed store type replaces the
        // old look.
        type.object->SetActive(type.type == chosen);
      }
    }
  }
}

double ShopBuilding::GetCurrentValue() const {
  // The product value is what the store earns in a minute.
  const double minutes = takings_.GetSecondsSinceCollection() / 60;
  // A product value of 300 gives 600 after 120 seconds.
  return GetProductValue() * minutes;
}

void ShopBuilding::CollectMoney() {
  if (!takings_.IsAvailable()) {
    return;
  }
  IdleGame& game = GetGame();
  // The boost is applied only here, so GetCurrentValue returns the amount without it.
  takings_.Collect(game, GetCurrentValue() * game.boosts->GetStoresBoost(), "stores", GetAreaName(),
                   GetTransform());
}

IBuilding::Tap ShopBuilding::OnTapped() {
  if (!takings_.IsAvailable()) {
    return Tap::OpensPanel;
  }
  CollectMoney();
  return Tap::Collected;
}

void ShopBuilding::OnFrame() {
  if (IsBuilt()) {
    takings_.Advance(engine::GetService<engine::FrameTime>().deltaTime);
  }
}

}  // namespace Game
