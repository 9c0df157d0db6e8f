/*
 * Keeps balances in caches over the saved game: the first read in a world loads the saved number,
 * and setters update the cache and then the save. SetCurrency and SetHardCurrency also raise a
 * change event. Awards go through these two before they reach analytics. For a purchase, the
 * caller checks with RequireCurrency, lowers the balance and logs the sink. World numbers and
 * starting balances come from the tuning tables, so set those up before the first read.
 */
#include "game/economy/wallet.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/text/numbers.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/economy_host.h"
#include "game/economy/idle_keys.h"
#include "game/economy/negative_report.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/worlds.h"

namespace Game {

namespace {

constexpr std::string_view mergedHardCurrencyKey = "HardCurrencyPatched_1.5.0";
constexpr const char* softCurrencyName = "SoftCurrency";
constexpr const char* hardCurrencyName = "HardCurrency";

// Turns infinity into the largest double, so that an overflowing sum stays finite.
double ClampToFinite(double value) {
  constexpr double largest = std::numeric_limits<double>::max();
  return std::clamp(value, -largest, largest);
}

// Clamps before the cast, because converting a huge double to int is undefined. The cast drops the
// fraction: 0.4 gives 1, 3.7 gives 3 and 1000 gives 5.
int GetEarnEffectCount(double amount) {
  return static_cast<int>(std::clamp(amount, 1.0, 5.0));
}

}  // namespace

double Wallet::GetCurrency() const {
  const int world = worlds_.GetWorld();
  if (const double* const cached = currency_.Find(world)) {
    return *cached;
  }
  // The starting balance is looked up even if a balance is saved, so the current world needs a
  // tuning row.
  const double stored = ReadSavedDouble(host_.GetSaveGameManager(), keys_.GetCurrencyKey(world),
                                        GetStartingCurrency(world));
  // With 0.0 as the first argument, std::max also turns NaN into 0, because it returns the first
  // one when the comparison is false.
  return currency_.Set(world, std::max(0.0, stored));
}

void Wallet::SetCurrency(double currency) {
  // NaN comes from a faulty calculation. Keep the old balance, so that the player loses nothing.
  if (std::isnan(currency)) {
    return;
  }
  const int world = worlds_.GetWorld();
  const double* const cached = currency_.Find(world);
  if (cached != nullptr && *cached == currency) {
    return;
  }
  // If the old balance hasn't been read yet, report the new one in its place.
  const double previous = cached != nullptr ? *cached : currency;
  // The equality test above has seen the raw value. With a balance of 10, setting -2 reports -2
  // against 10, then stores 0 and raises the event with 10 and 0.
  if (currency < 0) {
    ReportNegativeBalance(host_, "Currency", "currency", currency, previous);
    currency = 0;
  }
  currency = ClampToFinite(currency);
  // The cache and the save change before the event, so a handler that calls GetCurrency gets the
  // new balance.
  currency_.Set(world, currency);
  host_.GetSaveGameManager().SetDouble(keys_.GetCurrencyKey(world), currency);
  currencyHasChanged_.Raise(previous, currency);
}

// Takes no money itself; the caller lowers the balance afterwards. A cost equal to the balance
// passes.
void Wallet::RequireCurrency(double cost, const std::string& action, const std::string& id) const {
  const double currency = GetCurrency();
  // Don't use "cost > currency", because it would accept a cost of NaN.
  if (!(cost <= currency)) {
    throw engine::InvalidOperationError("Insufficient currency to " + action + ": " + id +
                                        ": have: " + engine::FormatShortest(currency) +
                                        ": require: " + engine::FormatShortest(cost));
  }
}

double Wallet::GetHardCurrency() const {
  if (!hardCurrency_) {
    const bool isMerged =
        ReadSavedBoolean(host_.GetSaveGameManager(), mergedHardCurrencyKey, false);
    hardCurrency_ = isMerged ? ReadSavedHardCurrency() : MergeHardCurrencies();
  }
  return *hardCurrency_;
}

double Wallet::ReadSavedHardCurrency() const {
  return std::max(0.0, ReadSavedDouble(host_.GetSaveGameManager(), keys_.GetHardCurrencyKey(0),
                                       GetStartingHardCurrency(0)));
}

double Wallet::MergeHardCurrencies() const {
  Brumbold::SaveGameManager& save = host_.GetSaveGameManager();
  double balance = ReadSavedHardCurrency();
  // In older versions, each world had its own balance. Add them all to the balance of world 0.
  for (int world = 1; world < tables_.GetWorldCount(); ++world) {
    const std::string formerKey = keys_.GetHardCurrencyKey(world);
    // The other worlds default to 0, not to their starting balance, so starting gems count only
    // once. With 5 in world 0, 3 in world 1 and -2 in world 2, the balance becomes 8.
    balance = ClampToFinite(balance + std::max(0.0, ReadSavedDouble(save, formerKey, 0)));
    save.SetDouble(formerKey, 0);
  }
  save.SetDouble(keys_.GetHardCurrencyKey(0), balance);
  save.SetBoolean(mergedHardCurrencyKey, true);
  return balance;
}

void Wallet::SetHardCurrency(double hardCurrency) {
  // An empty hardCurrency_ never equals a number, so the first write goes through even before any
  // read.
  if (std::isnan(hardCurrency) || hardCurrency_ == hardCurrency) {
    return;
  }
  hardCurrency = ClampToFinite(hardCurrency);
  // If the old balance hasn't been read yet, report the new one in its place.
  const double previous = hardCurrency_.value_or(hardCurrency);
  hardCurrency_ = hardCurrency;
  host_.GetSaveGameManager().SetDouble(keys_.GetHardCurrencyKey(0), hardCurrency);
  hardCurrencyHasChanged_.Raise(previous, hardCurrency);
}

// Soft and hard deferred money share this code. The key that getKey builds must belong to the
// cache passed with it.
double Wallet::ReadDeferred(CachedWorldValue<double>& deferred, KeyBuilder getKey) const {
  const int world = worlds_.GetWorld();
  if (const double* const cached = deferred.Find(world)) {
    return *cached;
  }
  const double stored = ReadSavedDouble(host_.GetSaveGameManager(), (keys_.*getKey)(world), 0);
  return deferred.Set(world, std::max(0.0, stored));
}

void Wallet::WriteDeferred(CachedWorldValue<double>& deferred, KeyBuilder getKey, double value) {
  // When the player has collected all their money, rounding errors can leave a slightly negative
  // value. Clamp it to 0.
  value = ClampToFinite(std::max(0.0, value));
  const int world = worlds_.GetWorld();
  const double* const cached = deferred.Find(world);
  if (cached != nullptr && *cached == value) {
    return;
  }
  deferred.Set(world, value);
  host_.GetSaveGameManager().SetDouble((keys_.*getKey)(world), value);
}

double Wallet::GetDeferredCurrency() const {
  return ReadDeferred(deferredCurrency_, &IdleKeys::GetDeferredCurrencyKey);
}

void Wallet::SetDeferredCurrency(double currency) {
  WriteDeferred(deferredCurrency_, &IdleKeys::GetDeferredCurrencyKey, currency);
}

double Wallet::GetDeferredHardCurrency() const {
  return ReadDeferred(deferredHardCurrency_, &IdleKeys::GetDeferredHardCurrencyKey);
}

void Wallet::SetDeferredHardCurrency(double hardCurrency) {
  WriteDeferred(deferredHardCurrency_, &IdleKeys::GetDeferredHardCurrencyKey, hardCurrency);
}

void Wallet::ApplyDeferredCurrencies() {
  // Replace self_, so that the existing DeferredChange objects lose their access to the wallet.
  // Otherwise, they would add their money a second time.
  self_ = std::make_shared<Wallet*>(this);
  // Pay in first and clear afterwards, because clearing first would lose the money. With 100 coins
  // and 20 deferred, the balance becomes 120. Handlers of the change event still see the 20 as
  // deferred.
  SetCurrency(GetCurrency() + GetDeferredCurrency());
  SetDeferredCurrency(0);
  SetHardCurrency(GetHardCurrency() + GetDeferredHardCurrency());
  SetDeferredHardCurrency(0);
}

double Wallet::GetStartingCurrency(int world) const {
  return worlds_.GetWorld(world)->initialCurrency;
}

double Wallet::GetStartingHardCurrency(int world) const {
  return worlds_.GetWorld(world)->initialHardCurrency;
}

void Wallet::AwardCurrency(double amount, const std::string& type, const std::string& id) {
  // NaN fails this test, too, so it is neither added nor logged.
  if (amount > 0) {
    SetCurrency(GetCurrency() + amount);
    LogCurrencySource(type, id, amount);
  }
}

void Wallet::AwardHardCurrency(double amount, const std::string& type, const std::string& id) {
  if (amount > 0) {
    SetHardCurrency(GetHardCurrency() + amount);
    LogHardCurrencySource(type, id, amount);
  }
}

void Wallet::AwardUICurrency(double amount, const std::string& type, const std::string& id,
                             const glm::vec3& earnEffectPosition) {
  // AwardCurrency ignores such amounts by itself, but without this test the effect would still
  // show one coin.
  if (amount > 0) {
    AwardCurrency(amount, type, id);
    showSoftCurrencyUIEarnEffect_.Raise(GetEarnEffectCount(amount), earnEffectPosition);
  }
}

void Wallet::AwardUIHardCurrency(double amount, const std::string& type, const std::string& id,
                                 const glm::vec3& earnEffectPosition) {
  if (amount > 0) {
    AwardHardCurrency(amount, type, id);
    showHardCurrencyUIEarnEffect_.Raise(GetEarnEffectCount(amount), earnEffectPosition);
  }
}

void Wallet::LogCurrencySource(const std::string& type, const std::string& id, double amount) {
  host_.LogResourceSource(type, id, amount, softCurrencyName);
}

void Wallet::LogCurrencySink(const std::string& type, const std::string& id, double cost) {
  LogAccumulatedProduct();
  host_.LogResourceSink(type, id, cost, softCurrencyName);
}

void Wallet::LogHardCurrencySource(const std::string& type, const std::string& id, double amount) {
  host_.LogResourceSource(type, id, amount, hardCurrencyName);
}

void Wallet::LogHardCurrencySink(const std::string& type, const std::string& id, double cost) {
  // Leaves the accumulated product alone, because that is soft currency.
  host_.LogResourceSink(type, id, cost, hardCurrencyName);
}

// Changes only the totals for analytics, not the balance.
void Wallet::AccumulateProduct(int count, double amount) {
  accumulatedProduct_ += count;
  accumulatedCurrency_ += amount;
}

void Wallet::LogAccumulatedProduct() {
  // Three calls of AccumulateProduct with 1 and 2.5 are logged as one source with the ID "3" and
  // the amount 7.5. The reset keeps them from being logged twice.
  if (accumulatedProduct_ > 0) {
    LogCurrencySource("Product", std::to_string(accumulatedProduct_), accumulatedCurrency_);
    accumulatedProduct_ = 0;
    accumulatedCurrency_ = 0;
  }
}

}  // namespace Game
