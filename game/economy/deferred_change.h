#pragma once

#include <memory>

namespace Game {

class Wallet;

// Money that the player has earned but still has to collect. It is stored as deferred when the
// change is made, so that it is not lost when the game ends before it is released.
class DeferredChange {
 public:
  DeferredChange(const DeferredChange&) = delete;
  DeferredChange& operator=(const DeferredChange&) = delete;

  // 0 once it is released. The stored promise follows each change.
  double GetAmount() const { return amount_; }
  void SetAmount(double amount);
  // An earlier change that is released together with this one, or none.
  const std::shared_ptr<DeferredChange>& GetLink() const { return link_; }
  double GetLinkedAmount() const;

  // Pays this change and those that it is linked to. Doing so again pays nothing.
  void Release();

 protected:
  enum class Kind { Soft, Hard };
  DeferredChange(Wallet& wallet, Kind kind, double amount);
  DeferredChange(std::shared_ptr<DeferredChange> link, Kind kind, double amount);
  ~DeferredChange() = default;

 private:
  void AddToDeferred(double amount);
  void Pay();

  // Gone when the wallet is.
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
