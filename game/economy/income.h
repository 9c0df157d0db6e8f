#pragma once

#include <string>
#include <string_view>

#include "engine/base/event.h"
#include "engine/base/object.h"
#include "engine/base/ref.h"
#include "game/rules/area_id.h"

namespace Game {

class AreaValues;
class TuningTables;
class Wallet;

// Adds the stadium's earnings to the wallet while the game is running. The source of a payment is
// the fan who paid, or null.
class Income {
 public:
  using Source = engine::Ref<engine::Object>;

  Income(const TuningTables& tables, Wallet& wallet, const AreaValues& values)
      : tables_(tables), wallet_(wallet), values_(values) {}
  Income(const Income&) = delete;
  Income& operator=(const Income&) = delete;

  void ProcessProduct(double amount, const Source& source = nullptr);
  // Adds the money for `count` sold products to the wallet. If upgradeId is empty, uses the area's
  // price for a product, otherwise the upgrade's price.
  void ProcessProduct(AreaId areaId, int count, const Source& source, std::string_view upgradeId);
  // Arguments: the number of products, the price of each, and the source.
  engine::Event<int, double, const Source&>& ProductHasProcessed() { return productHasProcessed_; }

  // Returns 0 if there is no area with this name.
  double GetProductValue(std::string_view areaId) const;
  float GetCycleTime() const;

 private:
  void AddToWallet(double amount, int count);

  const TuningTables& tables_;
  Wallet& wallet_;
  const AreaValues& values_;
  engine::EventSource<int, double, const Source&> productHasProcessed_;
};

}  // namespace Game
