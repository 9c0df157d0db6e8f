#include "game/idle/opponents.h"

#include <algorithm>

#include "engine/text/text.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/club/team_slots.h"
#include "game/economy/economy_host.h"
#include "game/economy/ticket_price.h"
#include "game/idle/scene_controllers.h"

namespace Game {

namespace {

constexpr std::string_view currentPrefix = "IdleGameManager_CurrentOppponent";
constexpr std::string_view foundPrefix = "IdleGameManager_FoundOpponent";
constexpr std::string_view coloursId = "TeamColours";
constexpr std::string_view cardsId = "TeamCards";
constexpr std::string_view nameId = "TeamName";
constexpr std::string_view ratingId = "TeamRating";
// `opponentPowerKey` in ticket_price.cpp must be the same as currentPrefix + powerId, because both
// files use the same saved value.
constexpr std::string_view powerId = "TotalPower";

std::string Join(std::string_view prefix, std::string_view id) {
  return std::string(prefix).append(id);
}

// Returns an empty list unless the text names nine different cards.
std::vector<PlayerIndex> ParseCards(const std::string& text) {
  std::vector<PlayerIndex> cards;
  for (const std::string_view name : engine::Split(text, '|')) {
    const std::optional<PlayerIndex> card = Brumbold::ParseSavedEnumeration<PlayerIndex>(name);
    if (!card || std::find(cards.begin(), cards.end(), *card) != cards.end()) {
      return {};
    }
    cards.push_back(*card);
  }
  if (cards.size() != TeamSlots::slotCount) {
    return {};
  }
  return cards;
}

std::string FormatCards(const std::vector<PlayerIndex>& cards) {
  std::string text;
  for (const PlayerIndex card : cards) {
    if (!text.empty()) {
      text += '|';
    }
    text += engine::GetEnumerationName(card);
  }
  return text;
}

}  // namespace

Opponent Opponents::Read(std::string_view prefix) const {
  Brumbold::SaveGameManager& saves = host_.GetSaveGameManager();
  constexpr int firstName = 1;
  return {.cards = ParseCards(ReadSavedString(saves, Join(prefix, cardsId))),
          .name = ReadSavedInt(saves, Join(prefix, nameId), firstName, firstName, nameCount),
          .colours = ReadSavedEnumeration(saves, Join(prefix, coloursId), TeamColours::Team3),
          .rating = ReadSavedInt(saves, Join(prefix, ratingId), 0, 0, Brumbold::maxSavedCount),
          .power = ReadSavedInt(saves, Join(prefix, powerId), 0, 0, TicketPrice::maxOpponentPower)};
}

void Opponents::Write(std::string_view prefix, const Opponent& opponent) {
  Brumbold::SaveGameManager& saves = host_.GetSaveGameManager();
  saves.SetString(Join(prefix, cardsId), FormatCards(opponent.cards));
  saves.SetInt(Join(prefix, nameId), opponent.name);
  saves.SetEnumeration(Join(prefix, coloursId), opponent.colours);
  saves.SetInt(Join(prefix, ratingId), opponent.rating);
  saves.SetInt(Join(prefix, powerId), opponent.power);
}

Opponent Opponents::GetOpponent() const {
  Opponent opponent = Read(currentPrefix);
  // Get the power from TicketPrice, which returns a default if no power is saved.
  opponent.power = ticketPrice_.GetOpponentPower();
  return opponent;
}

void Opponents::SetOpponent(const Opponent& opponent) {
  Write(currentPrefix, opponent);
}

TeamColours Opponents::GetOpponentColours() const {
  return ReadSavedEnumeration(host_.GetSaveGameManager(), Join(currentPrefix, coloursId),
                              TeamColours::Team3);
}

void Opponents::SetOpponentColours(TeamColours colours) {
  host_.GetSaveGameManager().SetEnumeration(Join(currentPrefix, coloursId), colours);
}

void Opponents::AvoidColours(TeamColours colours, const IFieldManager& field) {
  for (const std::string_view prefix : {currentPrefix, foundPrefix}) {
    if (!field.AreEasyToTellApart(Read(prefix).colours, colours)) {
      host_.GetSaveGameManager().SetEnumeration(Join(prefix, coloursId), field.GetRandomColour());
    }
  }
}

std::optional<Opponent> Opponents::GetFoundOpponent() const {
  const Opponent found = Read(foundPrefix);
  if (found.cards.empty()) {
    return std::nullopt;
  }
  return found;
}

void Opponents::SetFoundOpponent(const std::optional<Opponent>& opponent) {
  Write(foundPrefix, opponent.value_or(Opponent()));
}

void Opponents::UseFoundOpponent() {
  if (const std::optional<Opponent> found = GetFoundOpponent()) {
    SetOpponent(*found);
    SetFoundOpponent(std::nullopt);
  }
}

std::optional<Opponent> Opponents::GetNextOpponent() const {
  if (const std::optional<Opponent> found = GetFoundOpponent()) {
    return found;
  }
  if (isOpponentChosen_) {
    return GetOpponent();
  }
  return std::nullopt;
}

}  // namespace Game
