#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/rules/enums.h"

namespace Game {

class EconomyHost;
class MatchValue;

// A side that the home team meets.
struct Opponent {
  // Nine different ones.
  std::vector<PlayerIndex> cards;
  // The number of its text in the sheet "teamnames", from 1 on.
  int name = 1;
  TeamColours colours{};
  int rating = 0;
  // What its players' skill levels come to together.
  int power = 0;

  bool operator==(const Opponent&) const = default;
};

// The present opponent, who stands on the field or comes on next and whose strength the match's pay
// follows, and the one that the player has found for later. Both are stored.
class Opponents {
 public:
  Opponents(EconomyHost& host, MatchValue& matchValue) : host_(host), matchValue_(matchValue) {}
  Opponents(const Opponents&) = delete;
  Opponents& operator=(const Opponents&) = delete;

  static constexpr int nameCount = 450;

  // Without cards until the field has drawn the first one.
  Opponent GetOpponent() const;
  void SetOpponent(const Opponent& opponent);
  TeamColours GetOpponentColours() const;
  void SetOpponentColours(TeamColours colours);
  // For a player who has chosen these colours: whoever wears them takes others, from his next match
  // on.
  void LeaveColours(TeamColours colours);

  std::optional<Opponent> GetFoundOpponent() const;
  void SetFoundOpponent(const std::optional<Opponent>& opponent);
  // If one was found, he becomes the present one.
  void MeetFoundOpponent();

  // The present opponent was drawn after a win, and his match has not begun.
  bool IsChoosenOpponent() const { return choosenOpponent_; }
  void SetChoosenOpponent(bool chosen) { choosenOpponent_ = chosen; }
  // Whom the player would play next: the found one, or the one who comes by himself.
  std::optional<Opponent> GetNextOpponent() const;

 private:
  Opponent Read(std::string_view prefix) const;
  void Write(std::string_view prefix, const Opponent& opponent);

  EconomyHost& host_;
  MatchValue& matchValue_;
  bool choosenOpponent_ = false;
};

}  // namespace Game
