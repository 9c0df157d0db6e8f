#pragma once

#include <string>
#include <vector>

#include "engine/ui/controls/button.h"
#include "game/idle/opponents.h"
#include "game/menus/base/game_menu.h"
#include "game/menus/cards/card_cell_basic.h"

namespace Game {

// Finds an opponent with about the player's rating, shows them, and starts a match against them.
// The current match goes on until the player starts the new one.
class MatchMakingMenu final : public GameMenu {
 public:
  static void Describe(engine::TypeBuilder<MatchMakingMenu>& type);

  static constexpr const char* skillPointPlacement = "skillpoint_win";

  void Setup(const engine::Ref<IdleGame>& game) override;
  void OnMenuEnabled() override;
  void Refresh() override;
  void CloseOverlay() override { CloseTeamView(); }
  bool HasOverlay() const override { return teamViewObject_->IsActiveInHierarchy(); }
  // Does nothing while a lesson of the tutorial runs, unless the player has started a match here.
  void Close() override;

  // Picks a random opponent at once, but pretends to search for a few seconds before showing them.
  void MatchMake();
  void StartGameButton();
  // Rejects the opponent.
  void CloseOppFound();
  void OpenTeamViewMenu();
  void CloseTeamView();
  void OpenTeamMenu();
  // Shows a video. In return, the player gets an extra skill point as soon as a match ends.
  void VideoButtonPressed();

  void OnFrame() override;

 private:
  enum class Screen { Prompt, Searching, Opponent };
  void Show(Screen screen);
  // Shows one of the two teams on Screen::Opponent.
  struct Side {
    static void Describe(engine::TypeBuilder<Side>& type);

    void Show(const IdleGame& game, const std::string& teamName, TeamColours colours,
              int teamRating) const;

    // The background of the team's name.
    engine::Ref<Brumbold::Ui::BrumboldImage> uniformIcon;
    engine::Ref<Brumbold::Ui::BrumboldImage> rankIcon;
    engine::Ref<engine::TextGraphic> name;
    engine::Ref<engine::TextGraphic> rank;
    engine::Ref<engine::TextGraphic> rating;
  };

  bool IsTutorialRunning() const;
  engine::Routine Search();
  void ShowOpponentPrompt();
  void ShowBothTeams();
  void ShowTeam();

  engine::Ref<engine::SceneObject> promptObject_;
  engine::Ref<engine::TextGraphic> promptTitle_;
  engine::Ref<engine::TextGraphic> promptDesc_;
  engine::Ref<engine::TextGraphic> changeTeamText_;
  engine::Ref<engine::TextGraphic> matchMakeText_;
  engine::Ref<engine::Button> matchMakeButton_;
  engine::Ref<engine::Button> changeTeamButton_;

  engine::Ref<engine::SceneObject> findingPlayerScreen_;
  engine::Ref<engine::Transform> busy_;

  engine::Ref<engine::SceneObject> opponentObject_;
  engine::Ref<engine::TextGraphic> opponentTitleText_;
  engine::Ref<engine::TextGraphic> viewTeamText_;
  engine::Ref<engine::TextGraphic> changeTeamText2_;
  engine::Ref<engine::TextGraphic> startGameText_;
  Side opponentSide_;
  Side ownSide_;
  engine::Ref<engine::Button> videoRewardButton_;
  engine::Ref<engine::Button> startGameButton_;
  engine::Ref<engine::Button> changeTeamButton2_;
  engine::Ref<engine::Button> viewTeamButton_;
  engine::Ref<engine::Button> closeOpponentButton_;

  engine::Ref<engine::SceneObject> teamViewObject_;
  engine::Ref<engine::RectTransform> teamCellParent_;
  engine::Ref<CardCellBasic> teamCellPrefab_;
  engine::Ref<engine::Button> closeTeamViewButton_;

  // The opponent whom this menu has found last. Has no cards before the first search.
  Opponent opponent_;
  std::vector<engine::Ref<CardCellBasic>> playerGridCells_;
  engine::RoutineHandle search_;
  engine::Subscription worldChanges_;
  // Whether the player can close the menu even while a lesson of the tutorial runs. True from the
  // first match that the player starts here.
  bool overrideClose_ = false;
};

}  // namespace Game
