#pragma once

#include "engine/ui/controls/button.h"
#include "game/tutorial/tutorial_state.h"

// What the player has done, and time that has passed.
namespace Game {

// The screen is touched, or has been since the state began. A finger that is still down from before
// counts.
class TutorialConditionTap : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionTap, TutorialCondition);

  void Start() override { verified_ = false; }
  bool GetIsVerified(TutorialController& controller) override;

 private:
  bool verified_ = false;
};

// Counts clicks on the first button at or below the object with the tag, from the state's start on.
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

// More than the time has passed since the first question, or since the first one of the state.
class TutorialConditionWait final : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionWait>& type);

  void Start() override { time_ = -1; }
  bool GetIsVerified(TutorialController& controller) override;

 private:
  float waitForSeconds_ = 1;

  float time_ = -1;
};

// The balance is higher than at the first question, ever.
class TutorialConditionMoneyEarned final : public TutorialCondition {
 public:
  ENGINE_BASES(TutorialConditionMoneyEarned, TutorialCondition);

  bool GetIsVerified(TutorialController& controller) override;

 private:
  double initialCurrency_ = -1;
};

// Counts what has been zoomed since the launch while nothing but zooming was allowed.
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

// The vendor of the area has coins that a tap collects.
class TutorialConditionTakingsWait : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionTakingsWait>& type);

  bool GetIsVerified(TutorialController& controller) override;

 private:
  AreaId areaId_ = noArea;
};

// There are none: what waited has been collected.
class TutorialConditionTakingsCollected final : public TutorialConditionTakingsWait {
 public:
  ENGINE_BASES(TutorialConditionTakingsCollected, TutorialConditionTakingsWait);

  bool GetIsVerified(TutorialController& controller) override {
    return !TutorialConditionTakingsWait::GetIsVerified(controller);
  }
};

// The player has learnt the lesson, and the club still has the name that the game gave it.
class TutorialConditionClubUnnamed final : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionClubUnnamed>& type);

  bool GetIsVerified(TutorialController& controller) override;

 private:
  std::string lesson_;
};

// The player does not have the area, or the upgrade in it, and could buy it now. Only in the first
// stadium: in the later ones he has learnt it.
class TutorialConditionForSale final : public TutorialCondition {
 public:
  static void Describe(engine::TypeBuilder<TutorialConditionForSale>& type);

  bool GetIsVerified(TutorialController& controller) override;
  TutorialDeed GetDeed(TutorialController& controller) override;

 private:
  AreaId areaId_ = noArea;
  // Empty for the area itself.
  std::string upgradeId_;
};

}  // namespace Game
