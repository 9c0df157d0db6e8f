#include "game/soak/anomaly_detector.h"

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
constexpr float bodyWidth = 0.6f;
constexpr float maxOverlapSeconds = 0.7f;
constexpr float maxStillSeconds = 16;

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

}  // namespace

std::vector<std::string> AnomalyDetector::FindNewAnomalies(const FieldManager& field) {
  found_.clear();
  seconds_ = engine::GetService<engine::FrameTime>().deltaTime;
  CheckBall(field);
  CheckPlayers(field);
  CheckOverlaps();
  CheckProgress(field);
  return std::move(found_);
}

void AnomalyDetector::CheckBall(const FieldManager& field) {
  const Ball& ball = *field.GetBall();
  const glm::vec3 place = ball.GetPosition();
  if (!wasBallInCrowd_ && !ball.IsInCrowd() &&
      glm::distance(place, previousBallPosition_) > maxBallSpeed * seconds_ + 0.3f) {
    found_.push_back("the ball jumps from " + DescribePosition(previousBallPosition_) + " to " +
                     DescribePosition(place));
  }
  previousBallPosition_ = place;
  wasBallInCrowd_ = ball.IsInCrowd();
}

void AnomalyDetector::CheckPlayers(const FieldManager& field) {
  std::vector<Figure> figures;
  for (const TeamManager* team : {static_cast<const TeamManager*>(field.GetHomeTeam().Get()),
                                  static_cast<const TeamManager*>(field.GetAwayTeam().Get())}) {
    for (const engine::Ref<Player>& player : team->GetPlayers()) {
      if (!player->IsPaused()) {
        figures.push_back({player, player->GetPosition()});
      }
    }
  }
  for (const Figure& former : previousFigures_) {
    for (const Figure& figure : figures) {
      if (figure.player == former.player &&
          glm::distance(figure.place, former.place) > maxPlayerSpeed * seconds_ + 0.1f) {
        found_.push_back(DescribePosition(*figure.player) + " jumps from " +
                         DescribePosition(former.place));
      }
    }
  }
  previousFigures_ = std::move(figures);
}

void AnomalyDetector::CheckOverlaps() {
  std::map<std::pair<const Player*, const Player*>, float> overlaps;
  for (std::size_t one = 0; one < previousFigures_.size(); ++one) {
    for (std::size_t other = one + 1; other < previousFigures_.size(); ++other) {
      if (glm::distance(previousFigures_[one].place, previousFigures_[other].place) >= bodyWidth) {
        continue;
      }
      const std::pair key(previousFigures_[one].player.Get(), previousFigures_[other].player.Get());
      const auto former = overlaps_.find(key);
      const float before = former == overlaps_.end() ? 0 : former->second;
      overlaps[key] = before + seconds_;
      if (before <= maxOverlapSeconds && overlaps[key] > maxOverlapSeconds) {
        found_.push_back(DescribePosition(*key.first) + " stands inside " +
                         DescribePosition(*key.second));
      }
    }
  }
  overlaps_ = std::move(overlaps);
}

void AnomalyDetector::CheckProgress(const FieldManager& field) {
  const Ball& ball = *field.GetBall();
  const bool isStill = field.IsInGame() &&
                       (!ball.GetHolder() || !ball.GetHolder()->hands.IsThrowing()) &&
                       (ball.GetHolder() || ball.IsHeld() || ball.IsInCrowd() || ball.IsOnFloor());
  const float before = stillTime_;
  stillTime_ = isStill ? stillTime_ + seconds_ : 0;
  if (before <= maxStillSeconds && stillTime_ > maxStillSeconds) {
    found_.push_back("nobody has thrown anything for " + Format(maxStillSeconds) + " s");
  }
}

}  // namespace Game::Soak
