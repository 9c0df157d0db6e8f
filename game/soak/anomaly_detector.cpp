/*
 * Compares each frame of a match with the one before and describes what looks wrong.
 * FindNewAnomalies empties the list of findings, stores the frame's duration, and runs four checks
 * that add to the list. Jumps are measured against a top speed, while overlaps and standstills add
 * up seconds until they pass a limit. The order matters, because CheckOverlaps uses the figures
 * that CheckPlayers has just stored. All this state belongs to one match, so a detector can't
 * alternate between several.
 */
#include "game/soak/anomaly_detector.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/text/culture.h"
#include "game/match/ball.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"

namespace Game::Soak {

namespace {

constexpr float maxBallSpeed = 28;
constexpr float maxPlayerSpeed = 9;
// How much farther the ball or a team member may move in one frame.
constexpr float ballTolerance = 0.3f;
constexpr float playerTolerance = 0.1f;
constexpr float bodyWidth = 0.6f;
constexpr float maxOverlapSeconds = 0.7f;
constexpr float maxStillSeconds = 16;

// The invariant culture always writes a decimal point, which keeps the numbers apart from the
// comma that DescribePosition puts between them.
std::string Format(float number) {
  return engine::Culture::GetInvariant().FormatNumber(static_cast<double>(number), "0.0");
}

std::string DescribePosition(const glm::vec3& place) {
  return Format(place.x) + "," + Format(place.z);
}

std::string DescribePosition(const Player& player) {
  return (player.IsHomeTeam() ? "home " : "away ") +
         engine::GetEnumerationName(player.GetFieldPosition()) + " (" +
         std::to_string(player.GetBattingLineUpPosition()) + ", " +
         engine::GetEnumerationName(player.running.GetPosition()) + ") at " +
         DescribePosition(player.GetPosition());
}

// Whether the value has risen above the limit in this frame. Each anomaly is only reported then.
bool HasJustExceeded(float limit, float before, float now) {
  // With a limit of 0.7, the step from 0.65 to 0.75 counts, but the next one to 0.85 doesn't. The
  // value must fall back to the limit or below before it can count again.
  return before <= limit && now > limit;
}

}  // namespace

std::vector<std::string> AnomalyDetector::FindNewAnomalies(const FieldManager& field) {
  found_.clear();
  seconds_ = engine::GetService<engine::FrameTime>().deltaTime;
  CheckBall(field);
  CheckPlayers(field);
  CheckOverlaps();
  CheckProgress(field);
  return found_;
}

void AnomalyDetector::CheckBall(const FieldManager& field) {
  const Ball& ball = *field.GetBall();
  const glm::vec3 place = ball.GetPosition();
  // A ball that is given to somebody jumps into their hand.
  const bool hasNewHolder = ball.GetHolder() && ball.GetHolder() != previousHolder_;
  // In a frame of 0.05 s, the ball may move 28 * 0.05 + 0.3 = 1.7. A ball that leaves a hand is
  // still checked, since having no holder doesn't count as a new one.
  if (previousBallPosition_ && !hasNewHolder &&
      glm::distance(place, *previousBallPosition_) > maxBallSpeed * seconds_ + ballTolerance) {
    found_.push_back("the ball jumps from " + DescribePosition(*previousBallPosition_) + " to " +
                     DescribePosition(place));
  }
  // Stored after a jump too, so the next frame is measured from the new place and the same jump
  // isn't reported twice.
  previousBallPosition_ = place;
  previousHolder_ = ball.GetHolder();
}

std::vector<AnomalyDetector::Figure> AnomalyDetector::FindFigures(const FieldManager& field) {
  std::vector<Figure> figures;
  const TeamManager* const teams[] = {field.GetHomeTeam().Get(), field.GetAwayTeam().Get()};
  for (const TeamManager* const team : teams) {
    for (const engine::Ref<Player>& player : team->GetPlayers()) {
      // Paused team members have left the field.
      if (!player->IsPaused()) {
        figures.push_back({player, player->GetPosition()});
      }
    }
  }
  return figures;
}

void AnomalyDetector::CheckPlayers(const FieldManager& field) {
  std::vector<Figure> figures = FindFigures(field);
  const float maxDistance = maxPlayerSpeed * seconds_ + playerTolerance;
  // Figures are matched by player and not by index, because the list changes when somebody pauses
  // or returns. Whoever is missing from either frame isn't compared, so a team member may come
  // back at a different place.
  for (const Figure& former : previousFigures_) {
    const auto figure = std::ranges::find(figures, former.player, &Figure::player);
    if (figure != figures.end() && glm::distance(figure->place, former.place) > maxDistance) {
      found_.push_back(DescribePosition(*figure->player) + " jumps from " +
                       DescribePosition(former.place));
    }
  }
  previousFigures_ = std::move(figures);
}

void AnomalyDetector::CheckOverlaps() {
  // CheckPlayers has already stored the figures of this frame.
  const std::vector<Figure>& figures = previousFigures_;
  // Starts empty and only receives the pairs that overlap now. A pair that separates drops out,
  // and its time begins at 0 if it meets again.
  std::map<std::pair<const Player*, const Player*>, float> overlaps;
  for (std::size_t first = 0; first < figures.size(); ++first) {
    for (std::size_t second = first + 1; second < figures.size(); ++second) {
      if (glm::distance(figures[first].place, figures[second].place) >= bodyWidth) {
        continue;
      }
      // The order of the two pointers is part of the key. FindFigures lists the home team first,
      // then the away team, so a pair keeps its key as long as the order within the teams stays
      // the same.
      const std::pair players(figures[first].player.Get(), figures[second].player.Get());
      const auto former = overlaps_.find(players);
      const float before = former == overlaps_.end() ? 0 : former->second;
      const float now = before + seconds_;
      overlaps[players] = now;
      if (HasJustExceeded(maxOverlapSeconds, before, now)) {
        found_.push_back(DescribePosition(*players.first) + " stands inside " +
                         DescribePosition(*players.second));
      }
    }
  }
  overlaps_ = std::move(overlaps);
}

void AnomalyDetector::CheckProgress(const FieldManager& field) {
  const Ball& ball = *field.GetBall();
  const engine::Ref<Player> holder = ball.GetHolder();
  const bool isBeingThrown = holder && holder->hands.IsThrowing();
  const bool isAtRest = ball.IsHeld() || ball.IsOnFloor();
  // A ball in the air, a throw in progress or a pause between matches each set the time back to 0.
  const bool isStill = field.IsInGame() && isAtRest && !isBeingThrown;
  const float before = stillTime_;
  stillTime_ = isStill ? stillTime_ + seconds_ : 0;
  // With frames of 0.5 s, a total of 16 isn't reported yet, 16.5 is, and 17 no longer.
  if (HasJustExceeded(maxStillSeconds, before, stillTime_)) {
    found_.push_back("nobody has thrown anything for " + Format(maxStillSeconds) + " s");
  }
}

}  // namespace Game::Soak
