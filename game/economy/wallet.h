#pragma once

#include <glm/vec3.hpp>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/event.h"
#include "game/economy/cached_world_value.h"

namespace Game {

class EconomyHost;
class IdleKeys;
class TuningTables;
class Worlds;

// The player's money. Each world has its own balance of soft currency (coins). The balance of hard
// currency (gems) is the same in all worlds.
class Wallet {
 public:
  Wallet(EconomyHost& host, const TuningTables& tables, const IdleKeys& keys, const Worlds& worlds)
      : host_(host), tables_(tables), keys_(keys), worlds_(worlds) {}
  Wallet(const Wallet&) = delete;
  Wallet& operator=(const Wallet&) = delete;

  // The soft currency is never negative, infinite or NaN, even if the saved game contains such a
  // value.
  double GetCurrency() const;
  void SetCurrency(double currency);
  double GetHardCurrency() const;
  void SetHardCurrency(double hardCurrency);
  // Arguments: the old balance and the new one.
  engine::Event<double, double>& CurrencyHasChanged() { return currencyHasChanged_; }
  engine::Event<double, double>& HardCurrencyHasChanged() { return hardCurrencyHasChanged_; }

  // Call this before a purchase. Throws InvalidOperationError if the player has too little soft
  // currency. The error message contains `action` and `id`.
  void RequireCurrency(double cost, const std::string& action, const std::string& id) const;

  // Deferred money is money that the player has earned but not collected yet. It is saved
  // separately. Only DeferredChange and Wallet itself may call the setters.
  double GetDeferredCurrency() const;
  void SetDeferredCurrency(double currency);
  double GetDeferredHardCurrency() const;
  void SetDeferredHardCurrency(double hardCurrency);
  // Adds all deferred money to the balances. Called at the start of the game, and before the player
  // moves to another world.
  void ApplyDeferredCurrencies();

  double GetStartingCurrency(int world) const;
  double GetStartingHardCurrency(int world) const;

  // Add the money to the balance. The type and the ID tell analytics where it comes from. Amounts
  // that aren't positive are ignored.
  void AwardCurrency(double amount, const std::string& type, const std::string& id);
  void AwardHardCurrency(double amount, const std::string& type, const std::string& id);
  // Like the functions above, but also show one to five coins or gems that fly from
  // `earnEffectPosition` on the screen to the balance.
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
  // Calls LogAccumulatedProduct first, so that analytics learns of the income before it is spent.
  void LogCurrencySink(const std::string& type, const std::string& id, double cost);
  void LogHardCurrencySource(const std::string& type, const std::string& id, double amount);
  void LogHardCurrencySink(const std::string& type, const std::string& id, double cost);

  // Adds up small amounts of income, so that LogAccumulatedProduct can report them to analytics
  // together.
  void AccumulateProduct(int count, double amount);
  void LogAccumulatedProduct();

 private:
  friend class DeferredChange;

  double ReadSavedHardCurrency() const;
  // Merges the balances that older versions have saved for each world. Saves and returns their sum.
  double MergeHardCurrencies() const;

  // The member function of IdleKeys that returns the key under which a deferred balance is saved.
  using KeyBuilder = std::string (IdleKeys::*)(int world) const;
  double ReadDeferred(CachedWorldValue<double>& deferred, KeyBuilder getKey) const;
  void WriteDeferred(CachedWorldValue<double>& deferred, KeyBuilder getKey, double value);

  EconomyHost& host_;
  const TuningTables& tables_;
  const IdleKeys& keys_;
  const Worlds& worlds_;
  mutable CachedWorldValue<double> currency_;
  mutable CachedWorldValue<double> deferredCurrency_;
  mutable std::optional<double> hardCurrency_;
  mutable CachedWorldValue<double> deferredHardCurrency_;
  int accumulatedProduct_ = 0;
  double accumulatedCurrency_ = 0;
  // DeferredChange objects reach the wallet through a weak pointer to `self_`.
  // ApplyDeferredCurrencies replaces `self_`, so that they can't add their money a second time.
  std::shared_ptr<Wallet*> self_ = std::make_shared<Wallet*>(this);

  engine::EventSource<double, double> currencyHasChanged_;
  engine::EventSource<double, double> hardCurrencyHasChanged_;
  engine::EventSource<int, const glm::vec3&> showSoftCurrencyUIEarnEffect_;
  engine::EventSource<int, const glm::vec3&> showHardCurrencyUIEarnEffect_;
};

}  // namespace Game
