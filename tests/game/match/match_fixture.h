#pragma once

#include <chrono>
#include <filesystem>

#include "engine/base/object_heap.h"
#include "engine/base/random.h"
#include "game/idle/idle_game.h"
#include "game/match/field_manager.h"
#include "game/soak/match_soak.h"
#include "tests/game/game_time_fixture.h"

namespace tests {

// The game with its own data, but with nothing in the stadium except the match.
class MatchFixture : public GameTimeFixture {
 protected:
  static constexpr double frameTime = 1.0 / 30;

  MatchFixture() {
    const std::filesystem::path data =
        engine::GetService<engine::ApplicationFacts>().authoredDataFolder;
    std::filesystem::create_directories(data);
    std::filesystem::create_directory_symlink(std::filesystem::absolute("data/resources"),
                                              data / "resources");
    std::filesystem::copy("tests/game/soak/scenes", data / "scenes");
    // Any seed will do, as long as each run of the tests uses the same one.
    engine::GetService<engine::Random>().SetSeed(5);
  }

  using Seconds = std::chrono::duration<double>;

  // Runs the game until the condition holds. Returns false if it doesn't hold before the timeout.
  template <typename Condition>
  bool RunUntil(Seconds timeout, const Condition& condition) {
    return GameTimeFixture::RunUntil(timeout.count(), frameTime, condition);
  }

  // Waits until the first batter is at the plate. Removes MatchSoak, which would press buttons at
  // random.
  void StartMatch() {
    application_.Start("First");
    ASSERT_TRUE(RunUntil(Seconds(90), [this] {
      field_ = engine::GetService<engine::Scenes>().FindComponent<Game::FieldManager>();
      return field_ && IsPlaying();
    }));
    engine::Destroy(engine::GetService<engine::Scenes>()
                        .FindComponent<Game::Soak::MatchSoak>()
                        ->GetSceneObject());
    game_ = field_->GetGame();
    // MatchSoak is destroyed only at the end of the frame.
    RunFrames(1, frameTime);
  }

  // Whether a match has begun, and both teams are in position.
  bool IsPlaying() const { return field_->IsInGame() && !field_->IsPaused(); }

  // Waits for the next match. Call this when the last one has ended or was restarted.
  void WaitForMatch() {
    ASSERT_TRUE(RunUntil(Seconds(90), [this] { return IsPlaying(); }));
  }

  // Ends the opponent's half of the inning early.
  void LetHomeTeamBat() {
    field_->ChangeTeams();
    ASSERT_TRUE(RunUntil(Seconds(10), [this] { return field_->IsHomeTeamBatting(); }));
  }

  engine::Ref<Game::FieldManager> field_;
  engine::Ref<Game::IdleGame> game_;
};

}  // namespace tests
