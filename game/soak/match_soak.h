#pragma once

#include <optional>
#include <string>

#include "engine/scene/component.h"
#include "engine/type/enumeration.h"
#include "game/soak/match_statistics.h"
#include "game/soak/stadium_owner.h"

namespace Game {
class IdleGame;
}

namespace Game::Soak {

// How the matches are played.
enum class MatchManner {
  // Presses anything at any moment.
  Impatient,
  // Trains the team, and uses power-ups when they are offered.
  Sensible,
  // Touches nothing.
  Watching,
};
ENGINE_ENUMERATION(MatchManner, Impatient, Sensible, Watching);

// Plays a number of matches and then ends the program, with an error if a match went wrong.
class MatchSoak final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<MatchSoak>& type);

  void OnLateFrame() override;

 private:
  void Begin();
  void BeginMatch();
  // Does what a player with this manner might do now.
  void ActLikePlayer();
  void PressAnything();
  void TapAnywhere();
  void UsePowerUp();
  void PressStart();
  void ChangeLineUp();
  // Lets the two cards swap their batting and fielding positions.
  void SwapPositions(PlayerIndex first, PlayerIndex second);
  // Puts the card into the team, in place of the one in the slot.
  void Substitute(PlayerIndex card, int slot);
  // Trains a random skill of a card in the team. If that isn't possible, sometimes unlocks a new
  // card.
  void TrainOrUnlockCard();
  void PauseAndResume();

  // Returns a text that changes as long as the match continues.
  std::string DescribeProgress() const;
  void CheckProgress();
  void CheckTeams();
  bool DoLampsMatchBases() const;
  void CheckLamps();
  void FinishMatch();
  void CheckResult();
  void PrintSummary() const;
  [[noreturn]] void Fail(const std::string& what);

  // Set in data files.
  int count_ = 20;
  MatchManner manner_ = MatchManner::Impatient;

  engine::Ref<FieldManager> field_;
  engine::Ref<IdleGame> game_;
  std::optional<StadiumOwner> owner_;
  MatchStatistics statistics_;
  int matches_ = 0;
  int wins_ = 0;
  int draws_ = 0;
  // The runs of both teams in all finished matches together.
  int homeRuns_ = 0;
  int awayRuns_ = 0;
  int matchesWithTwoScorers_ = 0;
  int scorelessMatches_ = 0;
  bool wasInGame_ = false;
  double expectedPay_ = 0;
  double matchStart_ = 0;
  double playedSeconds_ = 0;
  // These members measure the average time from the end of one match to the end of the next.
  // Matches that were ended early don't count.
  std::optional<double> lastMatchEnd_;
  double roundSeconds_ = 0;
  int rounds_ = 0;
  // The pay for the current match, and for all finished matches together, as multiples of a match's
  // normal pay.
  double matchPay_ = 0;
  double totalPay_ = 0;
  engine::Subscription paymentSubscription_;
  std::string progress_;
  double progressTime_ = 0;
  double nextActionTime_ = 0;
  double lampsCorrectTime_ = 0;
  bool failed_ = false;
};

}  // namespace Game::Soak
