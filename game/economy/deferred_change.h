#pragma once

#include <memory>

namespace Game {

class Wallet;

// Money that the player has earned but not collected yet. Release adds it to the wallet. Until
// then, it is saved separately, so that it isn't lost if the game ends.
class DeferredChange {
 public:
  DeferredChange(const DeferredChange&) = delete;
  DeferredChange& operator=(const DeferredChange&) = delete;

  // The money that the player hasn't collected yet. 0 after Release.
  double GetAmount() const { return amount_; }
  void SetAmount(double amount);
  // The next DeferredChange in a linked list, or nullptr. Release pays out the whole list, and
  // GetLinkedAmount returns the total of the list.
  const std::shared_ptr<DeferredChange>& GetLink() const { return link_; }
  double GetLinkedAmount() const;

  // Adds the money of this object and of all linked objects to the wallet. Calling this again adds
  // nothing.
  void Release();

 protected:
  enum class Kind { Soft, Hard };
  DeferredChange(Wallet& wallet, Kind kind, double amount);
  DeferredChange(std::shared_ptr<DeferredChange> link, Kind kind, double amount);
  ~DeferredChange() = default;

 private:
  // Returns nullptr if `wallet_` has expired.
  Wallet* GetWallet() const;
  // Changes the saved sum of all money that the player hasn't collected yet.
  void AddToDeferred(double amount);
  // Moves this object's own money, without the linked objects, to the balance.
  void Pay();

  // The wallet that the money goes to. This pointer expires when the wallet is destroyed, or when
  // Wallet::ApplyDeferredCurrencies has already added the money to the balance.
  std::weak_ptr<Wallet*> wallet_;
  Kind kind_;
  double amount_ = 0;
  std::shared_ptr<DeferredChange> link_;
};

class DeferredCurrencyChange final : public DeferredChange {
 public:
  DeferredCurrencyChange(Wallet& wallet, double amount)
      : DeferredChange(wallet, Kind::Soft, amount) {}
  DeferredCurrencyChange(std::shared_ptr<DeferredChange> link, double amount)
      : DeferredChange(std::move(link), Kind::Soft, amount) {}
};

class DeferredHardCurrencyChange final : public DeferredChange {
 public:
  DeferredHardCurrencyChange(Wallet& wallet, double amount)
      : DeferredChange(wallet, Kind::Hard, amount) {}
  DeferredHardCurrencyChange(std::shared_ptr<DeferredChange> link, double amount)
      : DeferredChange(std::move(link), Kind::Hard, amount) {}
};

}  // namespace Game
