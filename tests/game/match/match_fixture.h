#pragma once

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
  MatchFixture() {
    const std::filesystem::path data =
        engine::GetService<engine::ApplicationFacts>().authoredDataFolder;
    std::filesystem::create_directories(data);
    std::filesystem::create_directory_symlink(std::filesystem::absolute("data/resources"),
                                              data / "resources");
    std::filesystem::copy("tests/game/soak/scenes", data / "scenes");
    engine::GetService<engine::Random>().SetSeed(5);
  }

  template <typename Condition>
  bool RunUntil(double seconds, const Condition& condition) {
    return GameTimeFixture::RunUntil(seconds, 1.0 / 30, condition);
  }

  // Waits until the first batter is at the plate. Removes MatchSoak, which would press buttons at
  // random.
  void StartMatch() {
    application_.Start("First");
    ASSERT_TRUE(RunUntil(90, [this] {
      field_ = engine::GetService<engine::Scenes>().FindComponent<Game::FieldManager>();
      return field_ && field_->IsInGame() && !field_->IsPaused();
    }));
    engine::Destroy(engine::GetService<engine::Scenes>()
                        .FindComponent<Game::Soak::MatchSoak>()
                        ->GetSceneObject());
    game_ = field_->GetGame();
    // MatchSoak is destroyed only at the end of the frame.
    RunFrames(1, 1.0 / 30);
  }

  engine::Ref<Game::FieldManager> field_;
  engine::Ref<Game::IdleGame> game_;
};

}  // namespace tests
