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

// Money that the stadium earns while it runs. The source, if any, is the fan who paid.
class Income {
 public:
  using Source = engine::Ref<engine::Object>;

  Income(const TuningTables& tables, Wallet& wallet, const AreaValues& values)
      : tables_(tables), wallet_(wallet), values_(values) {}
  Income(const Income&) = delete;
  Income& operator=(const Income&) = delete;

  void ProcessProduct(double amount, const Source& source = nullptr);
  // Sells a number of the area's products, or of the upgrade's. The event has the price of one.
  void ProcessProduct(AreaId areaId, int count, const Source& source, std::string_view upgradeId);
  // How many, the amount and the source.
  engine::Event<int, double, const Source&>& ProductHasProcessed() { return productHasProcessed_; }

  // 0 for a text that names no area.
  double GetProductValue(std::string_view areaId) const;
  float GetCycleTime() const;

 private:
  void Book(double amount, int count);

  const TuningTables& tables_;
  Wallet& wallet_;
  const AreaValues& values_;
  engine::EventSource<int, double, const Source&> productHasProcessed_;
};

}  // namespace Game
