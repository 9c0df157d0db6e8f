#pragma once

#include <vector>

#include "game/stadium/buildings/building.h"
#include "game/stadium/buildings/takings.h"

namespace Game {

// A store. Its takings grow without an end until the player collects them.
class ShopBuilding final : public Building {
 public:
  // What the store looks like when it sells that.
  struct ShopType {
    static void Describe(engine::TypeBuilder<ShopType>& type);

    StoreType type{};
    engine::Ref<engine::SceneObject> object;
  };

  static void Describe(engine::TypeBuilder<ShopBuilding>& type);

  void Setup(const engine::Ref<BuildingsController>& controller) override;
  void RefreshMetadata() override;

  bool IsMoneyAvailable() const { return takings_.IsAvailable(); }
  // All upgrades count for the whole time since the last collection.
  double GetCurrentValue() const;
  void CollectMoney();
  Tap OnTapped() override;

  void OnFrame() override;

 private:
  Takings* FindTakings() override { return &takings_; }
  std::vector<ShopType> shopTypes_;
  Takings takings_;
};

}  // namespace Game
