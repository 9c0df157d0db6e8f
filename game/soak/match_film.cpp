/*
 * Films a match by doing one pass of work at the end of each frame, until the set number of
 * matches has ended and the program is asked to quit. Each pass moves the camera, prints what has
 * changed about the ball and the runners, and lets Film decide whether a picture is due. Pictures
 * collect in memory and are written as one sheet when it is full or the play is over. Printed
 * lines and file names use the same clock, so a line can be found in the pictures.
 */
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

// Always uses the invariant culture, because commas separate the coordinates and a decimal comma
// would make them ambiguous.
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

// PrintRunnerChanges compares this text to notice changes. A value that varies in every frame
// would therefore print a line in every frame.
std::string DescribeRunner(const Player& player) {
  const BaseRunning& running = player.running;
  return engine::GetEnumerationName(running.GetPosition()) + (running.IsOut() ? " OUT" : "") +
         (running.IsOnWalk() ? " walks" : "") + (player.IsTouchingBase() ? " on a base" : "");
}

}  // namespace

void MatchFilm::Describe(engine::TypeBuilder<MatchFilm>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(MatchFilm, folder_, matches_, picturesASecond_, columns_, rows_, followsBall_);
}
ENGINE_REGISTER_TYPE(MatchFilm);

engine::Routine MatchFilm::OnStartRoutine() {
  while (matches_ > 0) {
    // Stays at the top of the loop, so that `continue` also waits for a frame. Otherwise, the
    // search for the field would never let the game go on.
    co_await engine::EndOfFrame();
    if (!field_) {
      const auto field = GetService<engine::Scenes>().FindComponent<FieldManager>();
      const bool isReady = field && field->GetBall();
      if (isReady) {
        field_ = field;
      }
      continue;
    }
    // A match counts when it ends, so the old value must be compared before it is updated.
    if (wasInGame_ && !field_->IsInGame()) {
      --matches_;
    }
    wasInGame_ = field_->IsInGame();
    HideScreenInterface();
    if (followsBall_) {
      MoveCamera();
    }
    PrintBallChange();
    PrintRunnerChanges();
    for (const std::string& anomaly : anomalyDetector_.FindNewAnomalies(*field_)) {
      PrintWithTime("ODD: " + anomaly);
    }
    Film();
  }
  GetService<engine::ApplicationFacts>().quitRequested = true;
}

void MatchFilm::HideScreenInterface() {
  for (const auto& canvas : GetService<engine::Scenes>().FindComponents<engine::Canvas>()) {
    // Canvases in world space are part of the scene and stay visible.
    if (canvas->GetRenderMode() != engine::RenderMode::WorldSpace) {
      canvas->SetEnabled(false);
    }
  }
}

void MatchFilm::MoveCamera() {
  // After a home run, film the batter, who is still running.
  const bool filmsBatter = field_->IsHomeRun() && field_->GetLastBatter();
  const glm::vec3 centre =
      filmsBatter ? field_->GetLastBatter()->GetPosition() : field_->GetBall()->GetPosition();
  // Covers a share of the remaining distance. At 30 frames per second that is 7/30, about 23%. The
  // limit of 1 applies to frames longer than 1/7 s and keeps the camera from overshooting.
  const float fraction =
      std::min(1.0f, cameraFollowSpeed * GetService<engine::FrameTime>().deltaTime);
  // Stay at the same height when the ball flies high.
  constexpr float focusHeight = 0.8f;
  focus_ += (glm::vec3(centre.x, focusHeight, centre.z) - focus_) * fraction;
  GetTransform()->SetPosition(focus_ - GetTransform()->GetForward() * cameraDistance);
}

void MatchFilm::Film() {
  const double now = GetNow();
  // Every frame of a play moves the end on. If the play stops at 100.0 s, filming lasts until
  // 100.8 s.
  if (field_->IsBallInPlay() || field_->IsReplacingFoulBall()) {
    filmingEndTime_ = now + secondsAfterPlay;
  }
  if (now > filmingEndTime_) {
    FinishSheet();
  } else if (now >= nextPictureTime_) {
    // Counts from the time when the picture was due, so that late frames don't add up: at 12 a
    // second, one due at 10.00 and taken at 10.02 is followed by one at 10.08. After a long break,
    // `now` wins, which prevents a burst of overdue pictures.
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
  // Pads with zeros so that names sort by time: 62.5 s gives "/0062.50.png".
  std::snprintf(name, sizeof(name), "/%07.2f.png", sheetStartTime_);
  engine::WriteFile(folder_ + name, engine::EncodePng(JoinPictures(pictures_, columns_)));
  pictures_.clear();
}

void MatchFilm::PrintWithTime(const std::string& what) {
  std::printf("%7.2f  %s\n", GetNow(), what.c_str());
}

std::string MatchFilm::DescribeBall() const {
  const Ball& ball = *field_->GetBall();
  if (ball.GetHolder()) {
    // The qualifier is needed because the member Describe hides the free functions of that name.
    return "ball held by " + Soak::Describe(ball.GetHolder());
  }
  if (ball.IsHeld()) {
    return "ball glides into a glove";
  }
  if (ball.GetTravellingTo()) {
    return "ball thrown to " + Soak::Describe(ball.GetTravellingTo()) +
           (ball.IsOnFloor() ? ", has come down" : "");
  }
  if (ball.IsHitInFlight()) {
    const std::string kind = field_->IsReplacingFoulBall() ? "FOUL" : "HIT";
    return kind + " to " + Soak::Describe(ball.GetEndPosition());
  }
  return ball.IsOnFloor() ? "ball on the ground" : "ball in the air";
}

void MatchFilm::PrintBallChange() {
  const std::string state = DescribeBall();
  if (state != ballState_) {
    // The place is printed but not compared, or a moving ball would print a line in every frame.
    PrintWithTime(state + "  (at " + Soak::Describe(field_->GetBall()->GetPosition()) + ")");
    ballState_ = state;
  }
}

void MatchFilm::PrintRunnerChanges() {
  const auto& players = field_->GetBattingTeam().GetPlayers();
  runnerStates_.resize(players.size());
  for (std::size_t index = 0; index < players.size(); ++index) {
    const Player& player = *players[index];
    const std::string state = DescribeRunner(player);
    if (state == runnerStates_[index]) {
      continue;
    }
    // Stored even for a waiting player, who isn't printed, so that the next change is compared
    // with the latest state.
    runnerStates_[index] = state;
    if (player.running.GetPosition() != BatterPosition::Waiting) {
      PrintWithTime("    " + std::to_string(player.GetBattingLineUpPosition()) + ": " + state);
    }
  }
}

}  // namespace Game::Soak
