#include "game/match/base_play.h"

#include <algorithm>
#include <initializer_list>
#include <map>

#include "game/match/ball.h"
#include "game/match/field_manager.h"
#include "game/match/player.h"

namespace Game {

namespace {

// Nobody throws to a base if the runner is closer to it than this.
constexpr float minRunnerDistance = 1;

using PlayerReference = engine::Ref<Player>;
using Runner = TeamManager::Runner;

// Returns the runner who is at the base of the fielder at `position`, or on the way there.
PlayerReference FindRunner(const FieldManager& field, FieldPosition position) {
  const TeamManager& side = field.GetBattingTeam();
  switch (position) {
    case FieldPosition::Catcher:
      // Runner::HasHit leaves out a batter who is still waiting for a pitch.
      return side.GetPlayer(Base::home, Runner::HasHit);
    case FieldPosition::FirstBase:
      return side.GetPlayer(Base::first, Runner::Any);
    case FieldPosition::SecondBase:
      return side.GetPlayer(Base::second, Runner::Any);
    case FieldPosition::ThirdBase:
      return side.GetPlayer(Base::third, Runner::Any);
    default:
      return {};
  }
}

// Whether the player belongs to the fielding team, and plays at one of the positions.
bool IsFielderAt(const FieldManager& field, const PlayerReference& player,
                 std::initializer_list<FieldPosition> positions) {
  return player && &player->GetTeam() == &field.GetFieldingTeam() &&
         std::find(positions.begin(), positions.end(), player->GetFieldPosition()) !=
             positions.end();
}

}  // namespace

bool CheckForOut(const FieldManager& field, FieldPosition position) {
  // The shortstop covers second base, like the second baseman.
  const FieldPosition baseman =
      position == FieldPosition::ShortStop ? FieldPosition::SecondBase : position;
  const PlayerReference runner = FindRunner(field, baseman);
  if (!runner || runner->IsTouchingBase()) {
    return false;
  }
  // The fielder with the ball is at the base before the runner.
  runner->running.SetOut();
  return true;
}

bool CheckForBatterToBase(const FieldManager& field, FieldPosition position, Purpose purpose) {
  const PlayerReference runner = FindRunner(field, position);
  return runner && !runner->IsTouchingBase() &&
         (purpose == Purpose::Tag ||
          runner->movement.GetRemainingDistance() > field.Scale(minRunnerDistance));
}

bool IsFieldersBetweenNextBaseHasBall(const FieldManager& field, BatterPosition runner) {
  using enum FieldPosition;
  // These lists name the fielders who could bring the ball to the next base in time. They are
  // shorter for a ball that is still being thrown, because the receiver has to catch it first.
  const PlayerReference& holder = field.GetBall()->GetHolder();
  const PlayerReference& receiver = field.GetBall()->GetTravellingTo();
  switch (runner) {
    case Base::first:
      return IsFielderAt(field, holder, {FirstBase, SecondBase, ShortStop, RightField, Pitcher}) ||
             IsFielderAt(field, receiver, {FirstBase, SecondBase, ShortStop, Pitcher});
    case Base::second:
      return IsFielderAt(field, holder, {ThirdBase, ShortStop, SecondBase, CentreField, Pitcher}) ||
             IsFielderAt(field, receiver, {ThirdBase, ShortStop, SecondBase, Pitcher});
    case Base::third:
      return IsFielderAt(field, holder,
                         {ShortStop, Catcher, SecondBase, FirstBase, ThirdBase, Pitcher}) ||
             IsFielderAt(field, receiver, {Pitcher, Catcher, SecondBase, ThirdBase, ShortStop});
    default:
      return false;
  }
}

const std::vector<FieldPosition>& GetClosestFielder(FieldPosition position) {
  using enum FieldPosition;
  // The caller picks one of the fielders in the list, depending on where they stand now. Each list
  // starts with the pitcher, who gets the ball in the end.
  static const std::map<FieldPosition, std::vector<FieldPosition>> relays{
      {Pitcher, {Pitcher, FirstBase, SecondBase, ShortStop, ThirdBase}},
      {Catcher, {Pitcher}},
      {FirstBase, {Pitcher, SecondBase, ShortStop}},
      {SecondBase, {Pitcher, ShortStop}},
      {ThirdBase, {Pitcher, ShortStop, SecondBase}},
      {ShortStop, {Pitcher, SecondBase, ThirdBase}},
      {LeftField, {Pitcher, ShortStop, SecondBase, ThirdBase, CentreField}},
      {CentreField, {Pitcher, SecondBase, ShortStop, LeftField, RightField}},
      {RightField, {Pitcher, SecondBase, CentreField}},
  };
  return relays.at(position);
}

}  // namespace Game
