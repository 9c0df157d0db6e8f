#pragma once

#include <string>
#include <vector>

#include "engine/assets/data_asset.h"
#include "game/idle/scene_controllers.h"
#include "game/tutorial/tutorial_character.h"

namespace Game {

class TutorialController;

// What the tutorial is authored with. These live as long as the scene that names them, and so does
// what they remember of a run.
class TutorialDataObject : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<TutorialDataObject>& type);

 private:
  // For authoring tools.
  std::string guid_;
};

// Something that is done when a state is complete. A kind that does not find what it is about does
// nothing.
class TutorialAction : public TutorialDataObject {
 public:
  ENGINE_BASES(TutorialAction, TutorialDataObject);

  virtual void Execute(TutorialController& /*controller*/) {}
};

// What a phase is about, if it wants more of the player than to look on: he has done it, or not
// yet.
enum class TutorialDeed { None, Missing, Done };

// Whether something has happened in the game.
class TutorialCondition : public TutorialDataObject {
 public:
  ENGINE_BASES(TutorialCondition, TutorialDataObject);

  // A state that waits for it begins. A phase only asks.
  virtual void Start() {}
  // Asked in each frame, also while another condition does not hold yet: some count from their
  // first question on.
  virtual bool GetIsVerified(TutorialController& /*controller*/) { return true; }
  // A menu that opens meanwhile is what the coach has asked for.
  virtual bool AsksForMenu() const { return false; }
  // Of a phase: while it is missing the phase comes again, and once it is done it never comes, also
  // if the player did it by himself.
  virtual TutorialDeed GetDeed(TutorialController& /*controller*/) { return TutorialDeed::None; }
};

using TutorialConditions = std::vector<engine::Ref<TutorialCondition>>;

// Asks all of them. An empty list holds.
bool AreAllVerified(const TutorialConditions& conditions, TutorialController& controller);

// One step of a phase: the coach says something, and once all conditions hold the actions run.
class TutorialState : public TutorialDataObject {
 public:
  static void Describe(engine::TypeBuilder<TutorialState>& type);

  virtual void Setup(const engine::Ref<TutorialController>& controller);
  virtual bool GetCanStart() { return true; }
  virtual void Start();
  virtual void Stop() {}
  // The player has turned to another menu, page or popup, for which the coach did not ask, and
  // should be left alone with it. Afterwards the coach says it again.
  bool IsInterrupted() const;
  void Interrupt();
  void Resume();

  const std::string& GetId() const { return id_; }
  TypeOfInputAllowed GetInputAllowed() const { return inputAllowed_; }
  bool NeedsTap() const;
  bool AsksForMatch() const { return asksForMatch_; }
  bool ShowsCoach() const { return position_ != CharacterPosition::Disabled; }
  bool GetIsComplete();
  void ExecuteActions();

 private:
  std::string id_;
  // In the sheet "tutorial". Without a text of its own, the state keeps the one before.
  std::string ftueText_;
  TypeOfInputAllowed inputAllowed_ = TypeOfInputAllowed::All;
  HandGesture handGesture_ = HandGesture::None;
  CharacterPosition position_ = CharacterPosition::Raised;
  TutorialConditions conditions_;
  std::vector<engine::Ref<TutorialAction>> actions_;
  // The menu of the next match cannot be left without starting it.
  bool asksForMatch_ = false;
  // For authoring tools.
  float padding_ = 0;
  bool expanded_ = false;

  engine::Ref<TutorialController> controller_;
  // None when it began in the stadium.
  engine::Ref<IGameMenu> menu_;
};

}  // namespace Game
