#pragma once

#include <vector>

#include "game/stadium/buildings/building.h"
#include "game/stadium/buildings/takings.h"

namespace Game {

// A store. Its takings grow without limit until the player collects them.
class ShopBuilding final : public Building {
 public:
  // The object that is shown while the store sells goods of this type.
  struct ShopType {
    static void Describe(engine::TypeBuilder<ShopType>& type);

    StoreType type{};
    engine::Ref<engine::SceneObject> object;
  };

  static void Describe(engine::TypeBuilder<ShopBuilding>& type);

  void Setup(const engine::Ref<BuildingsController>& controller) override;
  void RefreshMetadata() override;

  bool IsMoneyAvailable() const { return takings_.IsAvailable(); }
  // The money earned since the last collection. Calculated with the current upgrades, as if the
  // player had owned them for all of that time.
  double GetCurrentValue() const;
  // Does nothing if there is no money to collect.
  void CollectMoney();
  Tap OnTapped() override;

  void OnFrame() override;

 private:
  Takings* FindTakings() override { return &takings_; }
  std::vector<ShopType> shopTypes_;
  Takings takings_;
};

}  // namespace Game
