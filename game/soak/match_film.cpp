#include "game/soak/match_film.h"

#include <algorithm>
#include <cstdio>

#include "engine/base/services.h"
#include "engine/pictures/picture_file.h"
#include "engine/pictures/screen_grabber.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/scenes.h"
#include "engine/text/culture.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"
#include "game/match/ball.h"
#include "game/match/field_manager.h"
#include "game/match/player.h"
#include "game/program/picture_series.h"

namespace Game::Soak {

using engine::GetService;

namespace {

constexpr float cameraDistance = 60;
// How fast the camera follows the ball.
constexpr float cameraFollowSpeed = 7;
// How long to continue filming after the ball is dead.
constexpr double secondsAfterPlay = 0.8;

double GetNow() {
  return GetService<engine::FrameTime>().preciseTime;
}

std::string Format(double number) {
  return engine::Culture::GetInvariant().FormatNumber(number, "0.0");
}

std::string Describe(const glm::vec3& place) {
  return Format(place.x) + "," + Format(place.y) + "," + Format(place.z);
}

std::string Describe(const engine::Ref<Player>& player) {
  return (player->IsHomeTeam() ? "home " : "away ") +
         engine::GetEnumerationName(player->GetFieldPosition());
}

}  // namespace

void MatchFilm::Describe(engine::TypeBuilder<MatchFilm>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(MatchFilm, folder_, matches_, picturesASecond_, columns_, rows_, followsBall_);
}
ENGINE_REGISTER_TYPE(MatchFilm);

engine::Routine MatchFilm::OnStartRoutine() {
  while (matches_ > 0) {
    co_await engine::EndOfFrame();
    if (!field_) {
      const auto field = GetService<engine::Scenes>().FindComponent<FieldManager>();
      field_ = field && field->GetBall() ? field : nullptr;
      continue;
    }
    if (wasInGame_ && !field_->IsInGame()) {
      --matches_;
    }
    wasInGame_ = field_->IsInGame();
    Follow();
    PrintBallChange();
    PrintRunnerChanges();
    for (const std::string& anomaly : anomalyDetector_.FindNewAnomalies(*field_)) {
      PrintWithTime("ODD: " + anomaly);
    }
    Film();
  }
  GetService<engine::ApplicationFacts>().quitRequested = true;
}

void MatchFilm::Follow() {
  for (const auto& canvas : GetService<engine::Scenes>().FindComponents<engine::Canvas>()) {
    if (canvas->GetRenderMode() != engine::RenderMode::WorldSpace) {
      canvas->SetEnabled(false);
    }
  }
  if (!followsBall_) {
    return;
  }
  // When the ball has landed among the spectators, film the batter, who is still running.
  const bool filmsBatter = field_->GetBall()->IsInCrowd() && field_->GetLastBatter();
  const glm::vec3 centre =
      filmsBatter ? field_->GetLastBatter()->GetPosition() : field_->GetBall()->GetPosition();
  const float part = std::min(1.0f, cameraFollowSpeed * GetService<engine::FrameTime>().deltaTime);
  focus_ += (glm::vec3(centre.x, 0.8f, centre.z) - focus_) * part;
  GetTransform()->SetPosition(focus_ - GetTransform()->GetForward() * cameraDistance);
}

void MatchFilm::Film() {
  const double now = GetNow();
  if (field_->IsBallInPlay() || field_->IsReplacingFoulBall()) {
    filmingEndTime_ = now + secondsAfterPlay;
  }
  if (now > filmingEndTime_) {
    FinishSheet();
  } else if (now >= nextPictureTime_) {
    nextPictureTime_ = std::max(nextPictureTime_ + 1.0 / picturesASecond_, now);
    if (pictures_.empty()) {
      sheetStartTime_ = now;
    }
    if (auto picture = GetService<engine::ScreenGrabber>().Grab()) {
      pictures_.push_back(std::move(*picture));
    }
    if (static_cast<int>(pictures_.size()) == columns_ * rows_) {
      FinishSheet();
    }
  }
}

void MatchFilm::FinishSheet() {
  if (pictures_.empty()) {
    return;
  }
  char name[40];
  std::snprintf(name, sizeof(name), "/%07.2f.png", sheetStartTime_);
  engine::WriteFile(folder_ + name, engine::EncodePng(JoinPictures(pictures_, columns_)));
  pictures_.clear();
}

void MatchFilm::PrintWithTime(const std::string& what) {
  std::printf("%7.2f  %s\n", GetNow(), what.c_str());
}

void MatchFilm::PrintBallChange() {
  const Ball& ball = *field_->GetBall();
  std::string state;
  if (ball.GetHolder()) {
    state = "ball held by " + Soak::Describe(ball.GetHolder());
  } else if (ball.IsHeld()) {
    state = "ball glides into a glove";
  } else if (ball.GetTravellingTo()) {
    state = "ball thrown to " + Soak::Describe(ball.GetTravellingTo()) +
            (ball.IsOnFloor() ? ", has come down" : "");
  } else if (ball.IsHitInFlight()) {
    state = std::string(field_->IsReplacingFoulBall() ? "FOUL" : "HIT") + " to " +
            Soak::Describe(ball.GetEndPosition());
  } else {
    state = ball.IsOnFloor() ? "ball on the ground" : "ball in the air";
  }
  if (state != ballState_) {
    PrintWithTime(state + "  (at " + Soak::Describe(ball.GetPosition()) + ")");
    ballState_ = state;
  }
}

void MatchFilm::PrintRunnerChanges() {
  const auto& players = field_->GetBattingTeam().GetPlayers();
  runnerStates_.resize(players.size());
  for (std::size_t index = 0; index < players.size(); ++index) {
    const BaseRunning& running = players[index]->running;
    std::string state = engine::GetEnumerationName(running.GetPosition()) +
                        (running.IsOut() ? " OUT" : "") + (running.IsOnWalk() ? " walks" : "") +
                        (players[index]->IsTouchingBase() ? " on a base" : "");
    if (state != runnerStates_[index]) {
      if (running.GetPosition() != BatterPosition::Waiting) {
        PrintWithTime("    " + std::to_string(players[index]->GetBattingLineUpPosition()) + ": " +
                      state);
      }
      runnerStates_[index] = std::move(state);
    }
  }
}

}  // namespace Game::Soak
