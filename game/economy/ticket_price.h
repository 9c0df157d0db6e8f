#pragma once

namespace Game {

class EconomyHost;
class TuningTables;

// The ticket price, which the player earns for each seat when a match is played. It rises with the
// strength of the opponent. The vendors' earnings depend on it, too.
class TicketPrice {
 public:
  TicketPrice(EconomyHost& host, const TuningTables& tables) : host_(host), tables_(tables) {}
  TicketPrice(const TicketPrice&) = delete;
  TicketPrice& operator=(const TicketPrice&) = delete;

  // The upper limit for the saved power of the opponent. No real team reaches it, not even with the
  // nine best cards.
  static constexpr int maxOpponentPower = 10'000;

  int GetOpponentPower() const;
  void SetOpponentPower(int power);

  double GetGameValue() const { return GetGameValue(GetOpponentPower()); }
  double GetGameValue(int opponentPower) const;

 private:
  EconomyHost& host_;
  const TuningTables& tables_;
};

}  // namespace Game
