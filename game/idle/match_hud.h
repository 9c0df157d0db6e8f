#pragma once

#include <string>

#include "game/rules/enums.h"

namespace Game {

class IdleGame;
class MetaDataStorageIdlePlayers;
class UiDataPanelIdleMainMenu;

// Shows the match, the skill points and the active boosts in the main screen. Does nothing if there
// is no main screen.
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
  // `battingPlace` is the place in the batting order, starting at 1.
  void SetCurrentBatter(PlayerIndex player, FieldPosition fieldPosition, int battingPlace,
                        int hitAccuracy, int hitPower);

  void SetSkillsTimer(int seconds);
  void UpdateMaxSkillPoints();

  void ShowDoubleEarnings(bool active);
  void ShowDoubleSkillSpeed(bool active);
  void ShowDoubleMatchEarnings(bool active);

  // Shows the matches that were played during an absence, in the popup that welcomes the player
  // back.
  void SetMatchesPlayedOffline(bool played, int count, double reward);

 private:
  // Shows the batter's face and power-up.
  void ShowBatterPictures(const UiDataPanelIdleMainMenu& data,
                          const MetaDataStorageIdlePlayers& card) const;

  const IdleGame& game_;
  // The number that the skill timer shows. Stored so that the text is only updated when the number
  // changes.
  int shownSkillsTimer_ = -1;
};

}  // namespace Game
