#pragma once

#include <string>
#include <vector>

#include "engine/ui/image.h"
#include "game/idle/scene_controllers.h"
#include "game/tutorial/tutorial_focus.h"
#include "game/tutorial/tutorial_phase.h"

namespace Brumbold {
class SaveGameManager;
}

namespace Game {

class GameScene;

// Whether new players are led at all. A service: tests and tools that are about something else
// switch it off before the game starts.
struct TutorialChoice {
  bool isWanted = true;
};

// Leads a new player through the first steps: runs the phases that stand on its object, one at a
// time and the first ones first, as soon as their conditions hold. It looks for the next phase two
// seconds after the last one, at once while one of the first is still to come, and then with each
// change of the game's state (StateChanges).
//
// The component is enabled while a phase runs.
class TutorialController final : public engine::Component, public ITutorialController {
 public:
  static void Describe(engine::TypeBuilder<TutorialController>& type);

  void SetActive(const engine::Ref<IdleGame>& game) override;
  void Setup() override;
  bool IsRunning() const override { return IsEnabled(); }
  bool HasSpoken() const override;
  bool IsTeaching() const override;
  bool AsksForMatch() const override;
  engine::Ref<IBuilding> GetPointedAt() const override;
  bool AcceptsTap(const engine::Ref<IBuilding>& building) const override;
  engine::Event<std::string>& OnPhaseStarted() override { return onPhaseStarted_; }
  engine::Event<>& OnPhaseEnded() override { return onPhaseEnded_; }

  void GetNextPhase();
  void WakeUp();
  // The current phase goes on, but never comes again.
  void MarkPhaseComplete();
  bool GetPhaseIsComplete(int phaseIndex) const;
  bool IsLearnt(std::string_view phaseName) const;
  bool AllTutorialsDone() const;
  bool IsFirstPhase() const;
  // The one that is open.
  engine::Ref<IGameMenu> GetMenu() const;
  // Neither a menu nor a popup of the main screen is open.
  bool IsNothingOpen() const;
  // The player has yet to see how his last match has ended.
  bool IsResultWaiting() const;
  // The current phase is about to: an earlier one wants the player to do something for which the
  // moment may pass.
  bool MakesWay() const;

  // These end the current phase at once, with all menus, and the search goes on with the next
  // change of the game's state. The phase that they name counts as complete.
  void SkipTutorial();
  void SkipCurrent();
  void SkipPhase(int index);
  // The coach's button, after which the next lesson follows at once. A second tap of the same finger
  // does not count.
  void SkipByButton();
  // Later, the phase goes on after the state that was aborted.
  void AbortPhase();
  void Reset();

  const engine::Ref<IdleGame>& GetGame() const { return game_; }
  const GameScene& GetScene() const;
  Brumbold::SaveGameManager& GetSaveGameManager() const;
  const engine::Ref<TutorialPhase>& GetCurrentPhase() const { return currentPhase_; }
  // The game time at which the current state began.
  float GetStateTime() const { return stateTime_; }
  void MarkStateTime();

  // For states and their actions. Nothing changes for a text that has no translation.
  void SetText(const std::string& textId);
  void SetCharacterPosition(CharacterPosition position);
  void SetHandGesture(HandGesture gesture);
  // Leaves only the element free to be pressed. If it goes away, the phase begins anew.
  void FocusOn(const engine::Ref<engine::Component>& element,
               const engine::Ref<engine::Canvas>& canvas, BlockerPointer pointer);
  // The mask as it is told to be, which nobody watches over.
  void ShowBlocker(const engine::Ref<engine::Canvas>& parent, const engine::Rectangle& hole,
                   const glm::vec2& handPosition, float handRotation, BlockerPointer pointer);
  // Without a hole or a hand: nothing can be touched.
  void ShowBlocker(const engine::Ref<engine::Canvas>& canvas);
  void HideBlocker();
  void ChangeHandRotation(float rotation);
  void SetHandPositionAndRotation(const glm::vec2& position, float rotation);
  // Over the place, at the arrow's own height; without a place it is hidden.
  void ShowWorld3DArrow(const engine::Ref<engine::Transform>& location, const glm::vec3& offset);
  const engine::Ref<engine::Canvas>& GetWorldFocusCanvas() const { return worldFocusCanvas_; }
  const engine::Ref<engine::Image>& GetWorldFocusPoint() const { return worldFocusPoint_; }

  void OnCreated() override;
  void OnLateFrame() override;

 private:
  void Translate();
  bool IsGameThere() const;
  void UpdateTutorialState();
  // The current phase comes again with its first state.
  void PutOff();
  // Gives back what a phase may have taken from the player.
  void EndPhase();
  bool DoMenusSlide() const;
  // Tells the present state when that begins and ends.
  bool IsInterrupted();
  void HelpOut();
  void BeginPhaseAnew();
  void Skip();
  void CheckUI();
  // Behind what walks about.
  void MoveArrow();

  // Authored.
  engine::Ref<TutorialCharacter> tutorialCharacter_;
  engine::Ref<UIBlocker> uiBlocker_;
  engine::Ref<engine::SceneObject> arrow_;
  engine::Ref<engine::Canvas> worldFocusCanvas_;
  engine::Ref<engine::Image> worldFocusPoint_;

  engine::Ref<IdleGame> game_;
  std::vector<engine::Ref<TutorialPhase>> tutorialPhases_;
  // Keeps leading to a phase that has ended until the next search.
  engine::Ref<TutorialPhase> currentPhase_;
  float stateTime_ = 0;
  engine::Ref<TutorialState> interrupted_;
  // What the settings button has been told; true from the start while there is something to learn.
  bool active_ = false;

  // What the coach says, for when the language changes.
  std::string textId_;

  engine::Ref<engine::Transform> pointedAt_;
  glm::vec3 arrowOffset_{0};
  float arrowHeight_ = 0;

  TutorialFocus focus_;
  // Since when the player cannot do what he is asked for, in real time.
  float stuckTime_ = 0;
  int newBeginnings_ = 0;
  // When the coach's button was pressed last.
  float skipTime_ = -1;

  engine::EventSource<std::string> onPhaseStarted_;
  engine::EventSource<> onPhaseEnded_;
  engine::Subscription stateChanges_;
  engine::Subscription languageChanges_;
};

}  // namespace Game
