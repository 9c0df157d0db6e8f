/*
 * Measures the ball and the players once a frame and describes in words whatever crosses a limit.
 * Look sets the frame's length first, because the four checks scale their limits or add up their
 * times with it. WatchPlayers must run before WatchPairs, which reads the figures just stored.
 * Each check compares with what the previous frame left in the members and appends its findings to
 * one shared list.
 */
#include "game/soak/oddity_watch.h"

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

// Speeds are in distance units per second; the two limits called longest are in seconds.
constexpr float fastestBall = 28;
constexpr float fastestPlayer = 9;
constexpr float bodyWidth = 0.6f;
constexpr float longestOverlap = 0.7f;
constexpr float longestStillness = 16;

std::string Format(float number) {
  return engine::Culture::GetInvariant().FormatNumber(static_cast<double>(number), "0.0");
}

// Height is left out, so the text shows the position on the ground only.
std::string DescribePlace(const glm::vec3& place) {
  return Format(place.x) + "," + Format(place.z);
}

std::string DescribePlace(const Player& player) {
  return (player.IsHomeTeam() ? "home " : "away ") +
         engine::GetEnumerationName(player.GetFieldPosition()) + " (" +
         std::to_string(player.GetBattingLineUpPosition()) + ", " +
         engine::GetEnumerationName(player.running.GetPosition()) + ") at " +
         DescribePlace(player.GetPosition());
}

}  // namespace

std::vector<std::string> OddityWatch::Look(const FieldManager& field) {
  found_.clear();
  seconds_ = engine::GetService<engine::FrameTime>().deltaTime;
  WatchBall(field);
  WatchPlayers(field);
  WatchPairs();
  WatchProgress(field);
  // A member is not moved implicitly on return, so without std::move the list would be copied. The
  // clear at the start of Look gives the moved-from vector a known state again.
  return std::move(found_);
}

void OddityWatch::WatchBall(const FieldManager& field) {
  const Ball& ball = *field.GetBall();
  const glm::vec3 place = ball.GetPosition();
  // The limit grows with the frame's length: at 0.1 s it is 28 * 0.1 + 0.3 = 3.1. The ball must be
  // in play in both frames, since its place while gone says nothing about a jump.
  if (!wasGone_ && !ball.IsGone() && glm::distance(place, ball_) > fastestBall * seconds_ + 0.3f) {
    found_.push_back("the ball jumps from " + DescribePlace(ball_) + " to " + DescribePlace(place));
  }
  ball_ = place;
  wasGone_ = ball.IsGone();
}

void OddityWatch::WatchPlayers(const FieldManager& field) {
  std::vector<Figure> figures;
  for (const TeamManager* team : {static_cast<const TeamManager*>(field.GetHomeTeam().Get()),
                                  static_cast<const TeamManager*>(field.GetAwayTeam().Get())}) {
    for (const engine::Ref<Player>& player : team->GetPlayers()) {
      // Paused players are not stored, so one who comes back has no former place and isn't
      // reported as jumping.
      if (!player->IsPaused()) {
        figures.push_back({player, player->GetPosition()});
      }
    }
  }
  for (const Figure& former : figures_) {
    for (const Figure& figure : figures) {
      if (figure.player == former.player &&
          glm::distance(figure.place, former.place) > fastestPlayer * seconds_ + 0.1f) {
        found_.push_back(DescribePlace(*figure.player) + " jumps from " +
                         DescribePlace(former.place));
      }
    }
  }
  figures_ = std::move(figures);
}

void OddityWatch::WatchPairs() {
  // A fresh map each frame drops pairs that have separated, so their time starts from zero at the
  // next contact.
  std::map<std::pair<const Player*, const Player*>, float> overlaps;
  for (std::size_t one = 0; one < figures_.size(); ++one) {
    for (std::size_t other = one + 1; other < figures_.size(); ++other) {
      if (glm::distance(figures_[one].place, figures_[other].place) >= bodyWidth) {
        continue;
      }
      const std::pair key(figures_[one].player.Get(), figures_[other].player.Get());
      const auto former = overlaps_.find(key);
      const float before = former == overlaps_.end() ? 0 : former->second;
      overlaps[key] = before + seconds_;
      // True only in the frame that crosses the limit, so a lasting overlap is reported once.
      if (before <= longestOverlap && overlaps[key] > longestOverlap) {
        found_.push_back(DescribePlace(*key.first) + " stands inside " +
                         DescribePlace(*key.second));
      }
    }
  }
  overlaps_ = std::move(overlaps);
}

void OddityWatch::WatchProgress(const FieldManager& field) {
  const Ball& ball = *field.GetBall();
  // A loose ball in the air and a holder who is throwing both count as progress and reset the
  // time.
  const bool isStill = field.IsInGame() &&
                       (!ball.GetHolder() || !ball.GetHolder()->hands.IsThrowing()) &&
                       (ball.GetHolder() || ball.IsHeld() || ball.IsGone() || ball.IsOnFloor());
  const float before = stillTime_;
  stillTime_ = isStill ? stillTime_ + seconds_ : 0;
  if (before <= longestStillness && stillTime_ > longestStillness) {
    found_.push_back("nobody has thrown anything for " + Format(longestStillness) + " s");
  }
}

}  // namespace Game::Soak
