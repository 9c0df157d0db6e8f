#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/rules/enums.h"

namespace Game {

class EconomyHost;
class IFieldManager;
class TicketPrice;

struct Opponent {
  // Nine different cards.
  std::vector<PlayerIndex> cards;
  // Selects the team's name: 1 stands for the first text of the localisation sheet "teamnames".
  int name = 1;
  TeamColours colours{};
  int rating = 0;
  // The strength of the team: about the sum of its cards' skill levels.
  int power = 0;

  bool operator==(const Opponent&) const = default;
};

// Saves two opponents. The current opponent is on the field or comes next. The found opponent is
// the result of the player's search in the league menu, and waits for a later match.
class Opponents {
 public:
  Opponents(EconomyHost& host, TicketPrice& ticketPrice) : host_(host), ticketPrice_(ticketPrice) {}
  Opponents(const Opponents&) = delete;
  Opponents& operator=(const Opponents&) = delete;

  static constexpr int nameCount = 450;

  // Returns an opponent without cards if none has been chosen yet.
  Opponent GetOpponent() const;
  void SetOpponent(const Opponent& opponent);
  TeamColours GetOpponentColours() const;
  void SetOpponentColours(TeamColours colours);
  // Gives opponents who have these colours, or similar ones, different colours for their next
  // match. Call this when the player has chosen `colours` for the home team.
  void AvoidColours(TeamColours colours, const IFieldManager& field);

  std::optional<Opponent> GetFoundOpponent() const;
  void SetFoundOpponent(const std::optional<Opponent>& opponent);
  // If there is a found opponent, makes it the current opponent.
  void UseFoundOpponent();

  // Whether the next opponent has already been chosen, as happens after each win. False again when
  // the match against them starts.
  bool IsChoosenOpponent() const { return isOpponentChosen_; }
  void SetChoosenOpponent(bool chosen) { isOpponentChosen_ = chosen; }
  // The opponent of the next match: found by the player in the league menu or, otherwise, chosen by
  // the game after a win. Empty if there is none.
  std::optional<Opponent> GetNextOpponent() const;

 private:
  Opponent Read(std::string_view prefix) const;
  void Write(std::string_view prefix, const Opponent& opponent);

  EconomyHost& host_;
  TicketPrice& ticketPrice_;
  bool isOpponentChosen_ = false;
};

}  // namespace Game
