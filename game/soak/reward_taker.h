#pragma once

#include <functional>
#include <string>

#include "game/idle/scene_controllers.h"

namespace Brumbold::Ui {
class UiDataStorageNodeButton;
}

namespace Game::Soak {

// Takes what the wheel and the videos give. An error tells when less or more is paid than the
// screen had promised.
class RewardTaker {
 public:
  // Lets so many seconds pass.
  using Wait = std::function<void(double seconds)>;
  // From now on a kill must not undo it.
  using OnWon = std::function<void(const std::string& what)>;

  RewardTaker(const engine::Ref<IdleGame>& game, Wait wait, OnWon onWon)
      : game_(game), wait_(std::move(wait)), onWon_(std::move(onWon)) {}

  // As often as it turns for nothing.
  enum class Prizes { AsTheyAre, Multiplied };
  void SpinWheel(Prizes prizes);
  void ExtendCampaign();
  void WinSkillPoint();
  // What is on offer just now, if anything is. Also looks at the boosts that run.
  void TakeBoosts();

 private:
  void Press(Brumbold::Ui::UiDataStorageNodeButton& button, double seconds);
  // False when none has come.
  bool WatchVideo(const std::string& reward);
  void TakeBoost(RewardedVideoType type);

  engine::Ref<IdleGame> game_;
  Wait wait_;
  OnWon onWon_;
};

}  // namespace Game::Soak
