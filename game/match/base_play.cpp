#include "game/match/base_play.h"

#include <algorithm>
#include <array>
#include <span>

#include "game/match/ball.h"
#include "game/match/field_manager.h"
#include "game/match/player.h"

namespace Game {

namespace {

// Nobody throws to a base if the runner is closer to it than this.
constexpr float minRunnerDistance = 1;
constexpr float tagReach = 0.8f;

using PlayerReference = engine::Ref<Player>;
using Runner = TeamManager::Runner;

// Returns the runner who is at the base of the fielder at `position`, or on the way there.
PlayerReference FindRunner(const FieldManager& field, FieldPosition position) {
  const TeamManager& side = field.GetBattingTeam();
  switch (position) {
    case FieldPosition::Catcher:
      // BatterPosition counts from the home plate: FirstBase is the home plate, and SecondBase is
      // the real first base. Runner::HasHit leaves out a batter who is still waiting for a pitch.
      return side.GetPlayer(BatterPosition::FirstBase, Runner::HasHit);
    case FieldPosition::FirstBase:
      return side.GetPlayer(BatterPosition::SecondBase, Runner::Any);
    case FieldPosition::SecondBase:
      return side.GetPlayer(BatterPosition::ThirdBase, Runner::Any);
    case FieldPosition::ThirdBase:
      return side.GetPlayer(BatterPosition::FourthBase, Runner::Any);
    default:
      return {};
  }
}

}  // namespace

bool CheckForOut(const FieldManager& field, FieldPosition position) {
  // The shortstop covers second base, like the second baseman.
  const PlayerReference runner = FindRunner(
      field, position == FieldPosition::ShortStop ? FieldPosition::SecondBase : position);
  if (!runner || runner->IsTouchingBase()) {
    return false;
  }
  runner->running.SetOut();
  return true;
}

void TagPassingRunner(const Player& fielder) {
  for (const PlayerReference& runner : fielder.GetField().GetBattingTeam().GetPlayers()) {
    if (runner->running.IsRunner() && !runner->IsTouchingBase() &&
        glm::distance(runner->GetPosition(), fielder.GetPosition()) <= tagReach) {
      runner->running.SetOut();
      return;
    }
  }
}

bool CheckForBatterToBase(const FieldManager& field, FieldPosition position, Purpose purpose) {
  const PlayerReference runner = FindRunner(field, position);
  return runner && !runner->IsTouchingBase() &&
         (purpose == Purpose::Tag ||
          runner->movement.GetRemainingDistance() > field.Scale(minRunnerDistance));
}

bool IsFieldersBetweenNextBaseHasBall(const FieldManager& field, BatterPosition runner) {
  using enum FieldPosition;
  static constexpr std::array toSecondHolders{FirstBase, SecondBase, ShortStop, RightField,
                                              Pitcher};
  static constexpr std::array toSecondReceivers{FirstBase, SecondBase, ShortStop, Pitcher};
  static constexpr std::array toThirdHolders{ThirdBase, ShortStop, SecondBase, CentreField,
                                             Pitcher};
  static constexpr std::array toThirdReceivers{ThirdBase, ShortStop, SecondBase, Pitcher};
  static constexpr std::array homeHolders{ShortStop, Catcher,   SecondBase,
                                          FirstBase, ThirdBase, Pitcher};
  static constexpr std::array homeReceivers{Pitcher, Catcher, SecondBase, ThirdBase, ShortStop};

  const Ball& ball = *field.GetBall();
  const auto isAmong = [&field](const PlayerReference& player,
                                std::span<const FieldPosition> positions) {
    return player && &player->GetTeam() == &field.GetFieldingTeam() &&
           std::find(positions.begin(), positions.end(), player->GetFieldPosition()) !=
               positions.end();
  };
  switch (runner) {
    case BatterPosition::SecondBase:
      return isAmong(ball.GetHolder(), toSecondHolders) ||
             isAmong(ball.GetTravellingTo(), toSecondReceivers);
    case BatterPosition::ThirdBase:
      return isAmong(ball.GetHolder(), toThirdHolders) ||
             isAmong(ball.GetTravellingTo(), toThirdReceivers);
    case BatterPosition::FourthBase:
      return isAmong(ball.GetHolder(), homeHolders) ||
             isAmong(ball.GetTravellingTo(), homeReceivers);
    default:
      return false;
  }
}

const std::vector<FieldPosition>& GetClosestFielder(FieldPosition position) {
  using enum FieldPosition;
  static const std::vector<FieldPosition> pitcher{Pitcher, FirstBase, SecondBase, ShortStop,
                                                  ThirdBase};
  static const std::vector<FieldPosition> firstBase{Pitcher, SecondBase, ShortStop};
  static const std::vector<FieldPosition> secondBase{Pitcher, ShortStop};
  static const std::vector<FieldPosition> thirdBase{Pitcher, ShortStop, SecondBase};
  static const std::vector<FieldPosition> shortStop{Pitcher, SecondBase, ThirdBase};
  static const std::vector<FieldPosition> leftField{Pitcher, ShortStop, SecondBase, ThirdBase,
                                                    CentreField};
  static const std::vector<FieldPosition> centreField{Pitcher, SecondBase, ShortStop, LeftField,
                                                      RightField};
  static const std::vector<FieldPosition> rightField{Pitcher, SecondBase, CentreField};
  static const std::vector<FieldPosition> others{Pitcher};
  switch (position) {
    case Pitcher:
      return pitcher;
    case FirstBase:
      return firstBase;
    case SecondBase:
      return secondBase;
    case ThirdBase:
      return thirdBase;
    case ShortStop:
      return shortStop;
    case LeftField:
      return leftField;
    case CentreField:
      return centreField;
    case RightField:
      return rightField;
    default:
      return others;
  }
}

}  // namespace Game
