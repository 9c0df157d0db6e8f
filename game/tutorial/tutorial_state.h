#pragma once

#include <string>
#include <vector>

#include "engine/assets/data_asset.h"
#include "game/idle/scene_controllers.h"
#include "game/tutorial/tutorial_character.h"

namespace Game {

class TutorialController;

// The base class of the tutorial's data assets. They live as long as the scene that refers to them,
// and remember the player's progress for that time.
class TutorialDataObject : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<TutorialDataObject>& type);

 private:
  // Only authoring tools use this.
  std::string guid_;
};

// Something to do when a state is complete.
class TutorialAction : public TutorialDataObject {
 public:
  ENGINE_BASES(TutorialAction, TutorialDataObject);

  virtual void Execute(TutorialController& /*controller*/) {}
};

// Whether something has happened in the game.
class TutorialCondition : public TutorialDataObject {
 public:
  ENGINE_BASES(TutorialCondition, TutorialDataObject);

  // Called when the tutorial step that waits for this condition begins. Not called if a whole phase
  // waits for the condition.
  virtual void Start() {}
  // Called repeatedly, even while other conditions don't hold yet, because some conditions start a
  // timer at the first call.
  virtual bool GetIsVerified(TutorialController& /*controller*/) { return true; }
};

using TutorialConditions = std::vector<engine::Ref<TutorialCondition>>;

// Always checks all conditions, even if the first one fails. Returns true for an empty list.
bool AreAllVerified(const TutorialConditions& conditions, TutorialController& controller);

// One step of a phase. The coach says something, and when all conditions hold, the actions run.
class TutorialState : public TutorialDataObject {
 public:
  static void Describe(engine::TypeBuilder<TutorialState>& type);

  virtual void Setup(const engine::Ref<TutorialController>& controller);
  virtual bool GetCanStart() { return true; }
  virtual void Start();
  virtual void Stop() {}

  const std::string& GetId() const { return id_; }
  TypeOfInputAllowed GetInputAllowed() const { return inputAllowed_; }
  bool NeedsTap() const;
  bool ShowsCoach() const { return position_ != CharacterPosition::Disabled; }
  bool GetIsComplete();
  void ExecuteActions();

 private:
  std::string id_;
  // The key of the coach's text in the localisation sheet "tutorial". If it is empty, the previous
  // text stays.
  std::string ftueText_;
  TypeOfInputAllowed inputAllowed_ = TypeOfInputAllowed::All;
  HandGesture handGesture_ = HandGesture::None;
  CharacterPosition position_ = CharacterPosition::Raised;
  TutorialConditions conditions_;
  std::vector<engine::Ref<TutorialAction>> actions_;
  // Only authoring tools use padding_ and expanded_.
  float padding_ = 0;
  bool expanded_ = false;

  engine::Ref<TutorialController> controller_;
};

}  // namespace Game
