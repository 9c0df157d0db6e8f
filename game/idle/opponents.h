#pragma once

#include <vector>

#include "game/rules/enums.h"

namespace Game {

class EconomyHost;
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
};

// Knows the current opponent, who is on the field or comes next. Only their colours and their power
// are saved.
class Opponents {
 public:
  Opponents(EconomyHost& host, TicketPrice& ticketPrice) : host_(host), ticketPrice_(ticketPrice) {}
  Opponents(const Opponents&) = delete;
  Opponents& operator=(const Opponents&) = delete;

  static constexpr int nameCount = 450;

  Opponent GetOpponent() const;
  void SetOpponent(const Opponent& opponent);
  TeamColours GetOpponentColours() const;
  void SetOpponentColours(TeamColours colours);

  // Whether the next opponent has already been chosen, by the player's search in the league menu or
  // by the game after a win. False again when the next match starts.
  bool IsChoosenOpponent() const { return isOpponentChosen_; }
  void SetChoosenOpponent(bool chosen) { isOpponentChosen_ = chosen; }

 private:
  EconomyHost& host_;
  TicketPrice& ticketPrice_;
  Opponent opponent_;
  bool isOpponentChosen_ = false;
};

}  // namespace Game
