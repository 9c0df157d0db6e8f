#pragma once

namespace Game {

class EconomyHost;
class TuningTables;

// What a match pays for each seat, its ticket: the stronger the opponent, the more. Matches,
// vendors, estimates and offline matches all count with it.
class MatchValue {
 public:
  MatchValue(EconomyHost& host, const TuningTables& tables) : host_(host), tables_(tables) {}
  MatchValue(const MatchValue&) = delete;
  MatchValue& operator=(const MatchValue&) = delete;

  // Above what the best nine players come to. More counts as this much.
  static constexpr int highestPower = 10'000;

  // Of the present opponent.
  int GetOpponentPower() const;
  void SetOpponentPower(int power);

  double GetGameValue() const { return GetGameValue(GetOpponentPower()); }
  double GetGameValue(int opponentPower) const;

 private:
  EconomyHost& host_;
  const TuningTables& tables_;
};

}  // namespace Game
