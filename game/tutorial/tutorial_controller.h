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

// Whether new players get a tutorial. This is a service, so that tests and tools can switch the
// tutorial off before the game starts.
struct TutorialOptions {
  bool isEnabled = true;
};

// Runs the tutorial. Its phases are components on the same object. Only one phase runs at a time:
// the first one that isn't complete and whose conditions hold.
//
// The component is enabled while a phase runs.
class TutorialController final : public engine::Component, public ITutorialController {
 public:
  static void Describe(engine::TypeBuilder<TutorialController>& type);

  void SetActive(const engine::Ref<IdleGame>& game) override;
  void Setup() override;
  bool IsRunning() const override { return IsEnabled(); }
  engine::Event<std::string>& OnPhaseStarted() override { return onPhaseStarted_; }
  engine::Event<>& OnPhaseEnded() override { return onPhaseEnded_; }

  // Starts the next phase that can start, unless a phase is running. While a menu, popup or video
  // is open, tries again later.
  void GetNextPhase();
  // Called when the player's balance changes, because the next phase may be able to start now.
  void WakeUp();
  // Saves the current phase as complete, so that it never starts again, but doesn't end it.
  void MarkPhaseComplete();
  bool GetPhaseIsComplete(int phaseIndex) const;
  bool AllTutorialsDone() const;
  bool IsFirstPhase() const;
  // Whether no menu, popup, privacy panel or video is open.
  bool IsNothingOpen() const;

  // End the current phase and close all menus. SkipCurrent marks the current phase as complete, and
  // SkipPhase the phase with this index. Despite its name, SkipTutorial only marks the first phase.
  void SkipTutorial();
  void SkipCurrent();
  void SkipPhase(int index);
  // Stops the current phase. The next time the phase starts, it continues after the step that was
  // aborted.
  void AbortPhase();
  void Reset();

  const engine::Ref<IdleGame>& GetGame() const { return game_; }
  const GameScene& GetScene() const;
  Brumbold::SaveGameManager& GetSaveGameManager() const;
  const engine::Ref<TutorialPhase>& GetCurrentPhase() const { return currentPhase_; }
  // The game time at which the current step of the phase began.
  float GetStateTime() const { return stateTime_; }
  void MarkStateTime();

  // The following methods are for states and their actions. SetText does nothing if the text has no
  // translation.
  void SetText(const std::string& textId);
  void SetCharacterPosition(CharacterPosition position);
  void SetHandGesture(HandGesture gesture);
  // Lets the player press only what is at the place of `element`. If `button` is gone or disabled
  // for some time, the phase is skipped, because the player couldn't do anything else.
  void FocusOn(const engine::Ref<engine::Component>& element,
               const engine::Ref<engine::Component>& button,
               const engine::Ref<engine::Canvas>& canvas, BlockerPointer pointer);
  // Shows the tutorial's mask, which lets the player touch only what is in `hole`. Unlike FocusOn,
  // this doesn't follow a moving element, or help the player if they get stuck.
  void ShowBlocker(const engine::Ref<engine::Canvas>& parent, const engine::Rectangle& hole,
                   const glm::vec2& handPosition, float handRotation, BlockerPointer pointer);
  // Shows the mask without a hole or a hand, so that nothing can be touched.
  void ShowBlocker(const engine::Ref<engine::Canvas>& canvas);
  void HideBlocker();
  void ChangeHandRotation(float rotation);
  void SetHandPositionAndRotation(const glm::vec2& position, float rotation);
  // Shows the arrow above `location`, moved by `offset` from its usual place. If `location` is
  // null, hides the arrow.
  void ShowWorld3DArrow(const engine::Ref<engine::Transform>& location, const glm::vec3& offset);
  const engine::Ref<engine::Canvas>& GetWorldFocusCanvas() const { return worldFocusCanvas_; }
  const engine::Ref<engine::Image>& GetWorldFocusPoint() const { return worldFocusPoint_; }

  void OnCreated() override;
  void OnLateFrame() override;

 private:
  void Translate();
  bool IsGameLoaded() const;
  void StartNextPhase();
  void UpdateTutorialState();
  // Restores the input that the phase may have blocked, and raises OnPhaseEnded.
  void EndPhase();
  bool AreMenusSliding() const;
  // Moves the mask and the coach when the element in focus moves.
  void UpdateFocus();
  // Skips the phase if the player has been unable to press the element in focus for some time.
  void HelpStuckPlayer();
  // Stops the current phase, closes all menus, and allows all input again.
  void Skip();
  // Disables the settings button while a phase runs.
  void CheckUI();
  // Moves the arrow along with its target, which may walk about.
  void MoveArrow();

  // Set by the prefab.
  engine::Ref<TutorialCharacter> tutorialCharacter_;
  engine::Ref<UIBlocker> uiBlocker_;
  engine::Ref<engine::SceneObject> arrow_;
  engine::Ref<engine::Canvas> worldFocusCanvas_;
  engine::Ref<engine::Image> worldFocusPoint_;

  engine::Ref<IdleGame> game_;
  std::vector<engine::Ref<TutorialPhase>> tutorialPhases_;
  // Stays set after the phase has ended, until GetNextPhase searches again.
  engine::Ref<TutorialPhase> currentPhase_;
  float stateTime_ = 0;
  // Whether a phase is running. Updated by CheckUI. Before the first call of CheckUI, true if any
  // phase is incomplete.
  bool active_ = false;

  // The key of the coach's current text, so that the text can be translated again when the language
  // changes.
  std::string textId_;

  engine::Ref<engine::Transform> arrowTarget_;
  glm::vec3 arrowOffset_{0};
  float arrowHeight_ = 0;

  TutorialFocus focus_;
  // For how many seconds of real time the player has been unable to press the focused element.
  float stuckTime_ = 0;

  engine::EventSource<std::string> onPhaseStarted_;
  engine::EventSource<> onPhaseEnded_;
  engine::Subscription balanceChanges_;
  engine::Subscription languageChanges_;
};

}  // namespace Game
