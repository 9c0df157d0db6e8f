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

// Money that the stadium earns while the game is running. The source is the fan who paid, if any.
class Income {
 public:
  using Source = engine::Ref<engine::Object>;

  Income(const TuningTables& tables, Wallet& wallet, const AreaValues& values)
      : tables_(tables), wallet_(wallet), values_(values) {}
  Income(const Income&) = delete;
  Income& operator=(const Income&) = delete;

  void ProcessProduct(double amount, const Source& source = nullptr);
  // Sells this many products of the area, or of one of its upgrades if upgradeId isn't empty.
  void ProcessProduct(AreaId areaId, int count, const Source& source, std::string_view upgradeId);
  // Arguments: the number of products, the price of each, and the source.
  engine::Event<int, double, const Source&>& ProductHasProcessed() { return productHasProcessed_; }

  // 0 if there is no area with this name.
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
