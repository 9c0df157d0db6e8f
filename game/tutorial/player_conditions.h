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
// step, the wait starts again whenever the step begins, but not after an interruption. Otherwise,
// the coach would stay for as long as the player keeps opening menus.
class TutorialConditionWait : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionWait>& type);

  void Start() override { firstCheckTime_.reset(); }
  void Resume() override;
  bool GetIsVerified(TutorialController& controller) override;

 private:
  float waitForSeconds_ = 1;

  std::optional<float> firstCheckTime_;
  float lastCheckTime_ = 0;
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

// The player has gems to spend.
class TutorialConditionHasGems final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionHasGems, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override;
};

// The player has not used any of today's free spins of the prize wheel. Players who have don't need
// the lesson.
class TutorialConditionSpinsUnused final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionSpinsUnused, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override {
    return GetTask(controller) != TutorialTask::Done;
  }
  TutorialTask GetTask(TutorialController& controller) override;
};

// The player has skill points, but has not trained anybody in the team. Players who have don't need
// the lesson.
class TutorialConditionNeverTrained final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionNeverTrained, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override;
  TutorialTask GetTask(TutorialController& controller) override;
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

// The area's vendor has coins that the player can collect with a tap.
class TutorialConditionTakingsWait : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionTakingsWait>& type);

  bool GetIsVerified(TutorialController& controller) override;
  // Players who have already tapped any coin don't need the lesson.
  TutorialTask GetTask(TutorialController& controller) override;

 private:
  AreaId areaId_ = noArea;
};

// The area's vendor has no coins left to collect.
class TutorialConditionTakingsCollected final : public TutorialConditionTakingsWait {
 public:
  ENGINE_BASES(TutorialConditionTakingsCollected, TutorialConditionTakingsWait);

  bool GetIsVerified(TutorialController& controller) override {
    return !TutorialConditionTakingsWait::GetIsVerified(controller);
  }
};

// True while the player can buy the area (or its upgrade `upgradeId_`) for the first time. Always
// false after the first stadium, because the player already knows how to buy by then.
class TutorialConditionForSale final : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionForSale>& type);

  bool GetIsVerified(TutorialController& controller) override;
  TutorialTask GetTask(TutorialController& controller) override;

 private:
  AreaId areaId_ = noArea;
  // Empty if the condition is about the area itself.
  std::string upgradeId_;
};

}  // namespace Game
