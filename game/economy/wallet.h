#pragma once

#include <glm/vec3.hpp>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/event.h"
#include "game/economy/world_value.h"

namespace Game {

class EconomyHost;
class IdleKeys;
class TuningTables;
class Worlds;

// The player's money: soft currency, a balance for each world, and hard currency, one for all.
// Money that is promised but not yet collected is deferred: it is stored apart, and reaches the
// balance by a DeferredChange or with the next start.
//
// Soft currency never is negative, infinite or not-a-number, whatever is set or stored.
class Wallet {
 public:
  Wallet(EconomyHost& host, const TuningTables& tables, const IdleKeys& keys, const Worlds& worlds)
      : host_(host), tables_(tables), keys_(keys), worlds_(worlds) {}
  Wallet(const Wallet&) = delete;
  Wallet& operator=(const Wallet&) = delete;

  double GetCurrency() const;
  void SetCurrency(double currency);
  double GetHardCurrency() const;
  void SetHardCurrency(double hardCurrency);
  // The former balance and the new one.
  engine::Event<double, double>& CurrencyHasChanged() { return currencyHasChanged_; }
  engine::Event<double, double>& HardCurrencyHasChanged() { return hardCurrencyHasChanged_; }

  // Before a purchase: too little soft currency raises an invalid-operation error, which names what
  // was to be done and with what.
  void RequireCurrency(double cost, const std::string& action, const std::string& id) const;

  // Only deferred changes write these.
  double GetDeferredCurrency() const;
  void SetDeferredCurrency(double currency);
  double GetDeferredHardCurrency() const;
  void SetDeferredHardCurrency(double hardCurrency);
  // Pays all that is promised: before the player moves, and what was left when the game was closed.
  void ApplyDeferredCurrencies();

  double GetStartingCurrency(int world) const;
  double GetStartingHardCurrency(int world) const;

  // Amounts that are not positive do nothing. Type and id tell analytics where the money is from.
  void AwardCurrency(double amount, const std::string& type, const std::string& id);
  void AwardHardCurrency(double amount, const std::string& type, const std::string& id);
  // The same, with one to five coins that fly from the position on the screen to the counter.
  void AwardUICurrency(double amount, const std::string& type, const std::string& id,
                       const glm::vec3& earnEffectPosition);
  void AwardUIHardCurrency(double amount, const std::string& type, const std::string& id,
                           const glm::vec3& earnEffectPosition);
  engine::Event<int, const glm::vec3&>& ShowSoftCurrencyUIEarnEffect() {
    return showSoftCurrencyUIEarnEffect_;
  }
  engine::Event<int, const glm::vec3&>& ShowHardCurrencyUIEarnEffect() {
    return showHardCurrencyUIEarnEffect_;
  }

  void LogCurrencySource(const std::string& type, const std::string& id, double amount);
  // First reports the income since the last one.
  void LogCurrencySink(const std::string& type, const std::string& id, double cost);
  void LogHardCurrencySource(const std::string& type, const std::string& id, double amount);
  void LogHardCurrencySink(const std::string& type, const std::string& id, double cost);

  // Small incomes are counted and reported together.
  void AccumulateProduct(int count, double amount);
  void LogAccumulatedProduct();

 private:
  friend class DeferredChange;

  using KeyBuilder = std::string (IdleKeys::*)(int world) const;
  double ReadDeferred(WorldValue<double>& deferred, KeyBuilder getKey) const;
  void WriteDeferred(WorldValue<double>& deferred, KeyBuilder getKey, double value);

  EconomyHost& host_;
  const TuningTables& tables_;
  const IdleKeys& keys_;
  const Worlds& worlds_;
  mutable WorldValue<double> currency_;
  mutable WorldValue<double> deferredCurrency_;
  mutable std::optional<double> hardCurrency_;
  mutable WorldValue<double> deferredHardCurrency_;
  int accumulatedProduct_ = 0;
  double accumulatedCurrency_ = 0;
  // Tells changes that outlive the wallet, or have been paid without being released.
  std::shared_ptr<Wallet*> self_ = std::make_shared<Wallet*>(this);

  engine::EventSource<double, double> currencyHasChanged_;
  engine::EventSource<double, double> hardCurrencyHasChanged_;
  engine::EventSource<int, const glm::vec3&> showSoftCurrencyUIEarnEffect_;
  engine::EventSource<int, const glm::vec3&> showHardCurrencyUIEarnEffect_;
};

}  // namespace Game
