#include "game/economy/deferred_change.h"

#include <cmath>
#include <utility>

#include "game/economy/wallet.h"

namespace Game {

namespace {

double GetValidAmount(double amount) {
  return std::isfinite(amount) && amount > 0 ? amount : 0;
}

}  // namespace

DeferredChange::DeferredChange(Wallet& wallet, Kind kind, double amount)
    : wallet_(wallet.self_), kind_(kind) {
  SetAmount(amount);
}

DeferredChange::DeferredChange(std::shared_ptr<DeferredChange> link, Kind kind, double amount)
    : wallet_(link->wallet_), kind_(kind), link_(std::move(link)) {
  SetAmount(amount);
}

void DeferredChange::SetAmount(double amount) {
  const double previous = amount_;
  amount_ = GetValidAmount(amount);
  AddToDeferred(amount_ - previous);
}

double DeferredChange::GetLinkedAmount() const {
  return amount_ + (link_ != nullptr ? link_->GetLinkedAmount() : 0);
}

void DeferredChange::Release() {
  for (DeferredChange* change = this; change != nullptr; change = change->link_.get()) {
    change->Pay();
  }
}

Wallet* DeferredChange::GetWallet() const {
  const std::shared_ptr<Wallet*> wallet = wallet_.lock();
  return wallet != nullptr ? *wallet : nullptr;
}

void DeferredChange::AddToDeferred(double amount) {
  Wallet* const wallet = GetWallet();
  if (wallet == nullptr) {
    // The wallet no longer exists, or ApplyDeferredCurrencies has already paid this money.
    return;
  }
  if (kind_ == Kind::Soft) {
    wallet->SetDeferredCurrency(wallet->GetDeferredCurrency() + amount);
  } else {
    wallet->SetDeferredHardCurrency(wallet->GetDeferredHardCurrency() + amount);
  }
}

void DeferredChange::Pay() {
  // Clear `amount_` first. Adding the money to the wallet raises an event, and the event's handlers
  // may call Release again.
  const double amount = std::exchange(amount_, 0);
  Wallet* const wallet = GetWallet();
  if (wallet == nullptr) {
    // The wallet no longer exists, or ApplyDeferredCurrencies has already paid this money.
    return;
  }
  AddToDeferred(-amount);
  if (kind_ == Kind::Soft) {
    wallet->SetCurrency(wallet->GetCurrency() + amount);
  } else {
    wallet->SetHardCurrency(wallet->GetHardCurrency() + amount);
  }
}

}  // namespace Game
