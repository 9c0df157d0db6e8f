#pragma once

namespace Game {

class EconomyHost;
class TuningTables;

// The price of a ticket, which a match pays for each seat. It rises with the strength of the
// opponent. Vendors' earnings, estimates and offline matches are based on it, too.
class MatchValue {
 public:
  MatchValue(EconomyHost& host, const TuningTables& tables) : host_(host), tables_(tables) {}
  MatchValue(const MatchValue&) = delete;
  MatchValue& operator=(const MatchValue&) = delete;

  // Higher than the power of the nine best cards together. Larger saved values are reduced to this.
  static constexpr int maxPower = 10'000;

  int GetOpponentPower() const;
  void SetOpponentPower(int power);

  double GetGameValue() const { return GetGameValue(GetOpponentPower()); }
  double GetGameValue(int opponentPower) const;

 private:
  EconomyHost& host_;
  const TuningTables& tables_;
};

}  // namespace Game
