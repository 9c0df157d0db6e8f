#pragma once

#include <string>

#include "game/rules/enums.h"

namespace Game {

class IdleGame;

// Writes the match, the skill points and the running boosts into the main screen. Without a screen,
// nothing happens.
class MatchHud {
 public:
  explicit MatchHud(const IdleGame& game) : game_(game) {}
  MatchHud(const MatchHud&) = delete;
  MatchHud& operator=(const MatchHud&) = delete;

  void SetHUDScore(const std::string& home, const std::string& away);
  void SetHUDBalls(const std::string& balls);
  void ShowCallout(bool active);
  void SetCallout(bool isHome, bool isNeutral);
  void SetCalloutText(const std::string& info);
  void ShowStartGameButton(bool active);

  void ShowCurrentBatter(bool home, bool away);
  // What he wears in this match.
  void SetCurrentBatterUniform(TeamColours colours);
  // The place in the batting order counts from 1.
  void SetCurrentBatter(PlayerIndex player, FieldPosition fieldPosition, int battingPlace,
                        int hitAccuracy, int hitPower);

  void SetSkillsTimer(int seconds);
  void UpdateMaxSkillPoints();

  void ShowDoubleEarnings(bool active);
  void ShowDoubleSkillSpeed(bool active);
  void ShowDoubleMatchEarnings(bool active);

  // What the welcome-back popup tells of matches during an absence.
  void SetMatchesPlayedOffline(bool played, int count, double reward);

 private:
  const IdleGame& game_;
  // As the screen shows it, so that a frame without a new second writes nothing.
  int shownSkillsTimer_ = -1;
};

}  // namespace Game
