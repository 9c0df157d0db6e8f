#pragma once

#include <optional>

#include "engine/ui/controls/button.h"
#include "game/tutorial/tutorial_state.h"

// Conditions about time, and about what the player has done.
namespace Game {

// The player is touching the screen, or has touched it since the current tutorial step began. A
// finger that was already down counts, too.
class TutorialConditionTap : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionTap, TutorialCondition);

  void Start() override { verified_ = false; }
  bool GetIsVerified(TutorialController& controller) override;

 private:
  bool verified_ = false;
};

// The player has clicked a button `numberOfTimes_` times since the current tutorial step began. The
// button is on the object with the tag `buttonClicked_`, or on one of its children.
class TutorialConditionButtonClicked final : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionButtonClicked>& type);

  void Start() override;
  bool GetIsVerified(TutorialController& controller) override;

 private:
  std::string buttonClicked_;
  int numberOfTimes_ = 1;

  int timesClicked_ = 0;
  engine::Subscription clicks_;
};

// Waits for `waitForSeconds_` seconds after the first check. If the condition belongs to a tutorial
// step, the wait starts again whenever the step begins.
class TutorialConditionWait final : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionWait>& type);

  void Start() override { firstCheckTime_.reset(); }
  bool GetIsVerified(TutorialController& controller) override;

 private:
  float waitForSeconds_ = 1;

  std::optional<float> firstCheckTime_;
};

// The player has more money than when the condition was checked for the very first time.
class TutorialConditionMoneyEarned final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionMoneyEarned, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override;

 private:
  std::optional<double> initialBalance_;
};

// The player has zoomed far enough since the game was started. Zooming only counts while it is the
// only input that the tutorial allows.
class TutorialConditionZoom final : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionZoom>& type);

  bool GetIsVerified(TutorialController& controller) override;

 private:
  float amountToZoom_ = 0;
};

class TutorialConditionUpgradeLevelReached final : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionUpgradeLevelReached>& type);

  bool GetIsVerified(TutorialController& controller) override;

 private:
  AreaId areaId_ = noArea;
  std::string upgradeId_;
  int levelToReach_ = 1;
};

}  // namespace Game
