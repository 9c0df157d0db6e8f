/*
 * Leads the player through three screens: a prompt, a pretended search and the opponent found,
 * with the opponent's team as an overlay. The opponent is created when the search begins and stays
 * in opponent_, while a flag in the game's opponents tells whether a choice is pending. Both
 * together decide which screen appears when the menu opens again. Starting the match hands
 * opponent_ to the game and clears the flag. Refresh fills the opponent screen and the overlay
 * only while they are active, so they must be activated first.
 */
#include "game/menus/league/match_making_menu.h"

#include "engine/assets/instantiate.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/club/league.h"
#include "game/economy/worlds.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/idle/menus.h"
#include "game/idle/pending_rewards.h"
#include "game/match/random_opponent.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/menus/cards/card_texts.h"
#include "game/rules/building_data_ui.h"
#include "game/rules/customisation_data.h"

namespace Game {

namespace {

// In seconds.
constexpr int minSearchTime = 3;
constexpr int maxSearchTime = 6;
// In degrees a second.
constexpr float busyRotationSpeed = 60;

void VibrateLightly() {
  Brumbold::HapticFeedback::ImpactVibrate(Brumbold::HapticFeedback::ImpactStyle::Light);
}

}  // namespace

void MatchMakingMenu::Side::Describe(engine::TypeBuilder<Side>& type) {
  ENGINE_MEMBERS(Side, uniformIcon, rankIcon, name, rank, rating);
}

void MatchMakingMenu::Describe(engine::TypeBuilder<MatchMakingMenu>& type) {
  using Class = MatchMakingMenu;
  type.Base<GameMenu>();
  ENGINE_MEMBERS(Class, promptObject_, promptTitle_, promptDesc_, changeTeamText_, matchMakeText_,
                 matchMakeButton_, changeTeamButton_, findingPlayerScreen_, busy_, opponentObject_,
                 opponentTitleText_, viewTeamText_, changeTeamText2_, startGameText_,
                 opponentSide_, ownSide_, videoRewardButton_, startGameButton_, changeTeamButton2_,
                 viewTeamButton_, closeOpponentButton_, teamViewObject_, teamCellParent_,
                 teamCellPrefab_, closeTeamViewButton_);
}
ENGINE_REGISTER_TYPE(MatchMakingMenu);

void MatchMakingMenu::Setup(const engine::Ref<IdleGame>& game) {
  GameMenu::Setup(game);
  using Class = MatchMakingMenu;
  matchMakeButton_->Clicked().Add(this, &Class::MatchMake);
  changeTeamButton_->Clicked().Add(this, &Class::OpenTeamMenu);
  changeTeamButton2_->Clicked().Add(this, &Class::OpenTeamMenu);
  videoRewardButton_->Clicked().Add(this, &Class::VideoButtonPressed);
  startGameButton_->Clicked().Add(this, &Class::StartGameButton);
  viewTeamButton_->Clicked().Add(this, &Class::OpenTeamViewMenu);
  closeOpponentButton_->Clicked().Add(this, &Class::CloseOppFound);
  closeTeamViewButton_->Clicked().Add(this, &Class::CloseTeamView);
  // The opponent from the old world would be too strong for the new team.
  worldChanges_ = game->worlds->WorldHasChanged().Subscribe([this](int, int) { opponent_ = {}; });
}

// A scene without a tutorial controller counts as one where no lesson is running.
bool MatchMakingMenu::IsTutorialRunning() const {
  const auto& tutorial = GetGame()->scene->GetTutorialController();
  return tutorial && tutorial->IsRunning();
}

void MatchMakingMenu::OnMenuEnabled() {
  GameMenu::OnMenuEnabled();
  // The overlay may still be active from the last time. This call also refreshes the texts, before
  // the screen is chosen below.
  CloseTeamView();
  // After a win, the game chooses the next opponent itself. This menu doesn't know them, and may not
  // have found anybody yet.
  if (GetGame()->opponents->IsChoosenOpponent() && !opponent_.cards.empty()) {
    ShowOpponentPrompt();
  } else {
    Show(Screen::Prompt);
  }
}

void MatchMakingMenu::Refresh() {
  GameMenu::Refresh();
  promptTitle_->SetText(Localise("prompt_startgame_title", idleSheet));
  promptDesc_->SetText(Localise("prompt_startgame_desc", idleSheet));
  changeTeamText_->SetText(Localise("changeteam_title", idleSheet));
  changeTeamText2_->SetText(Localise("changeteam_title", idleSheet));
  matchMakeText_->SetText(Localise("matchmake_title", idleSheet));
  viewTeamText_->SetText(Localise("view_team", idleSheet));
  startGameText_->SetText(Localise("start_game", idleSheet));
  opponentTitleText_->SetText(Localise("opp_found", idleSheet));
  // One extra skill point can be pending at a time, so the offer disappears once the player has
  // earned it.
  videoRewardButton_->GetSceneObject()->SetActive(
      !GetGame()->pendingRewards->GetGiveExtraSkillPoint());
  // Hidden parts are skipped. Code that activates one of them must therefore fill it itself or
  // call Refresh afterwards, as ShowOpponentPrompt and OpenTeamViewMenu do.
  if (opponentObject_->IsActiveSelf()) {
    ShowBothTeams();
  }
  if (teamViewObject_->IsActiveSelf()) {
    ShowTeam();
  }
}

// Leaves exactly one of the three screens active. The team overlay isn't one of them and has to be
// closed separately.
void MatchMakingMenu::Show(Screen screen) {
  promptObject_->SetActive(screen == Screen::Prompt);
  findingPlayerScreen_->SetActive(screen == Screen::Searching);
  opponentObject_->SetActive(screen == Screen::Opponent);
}

void MatchMakingMenu::MatchMake() {
  VibrateLightly();
  Show(Screen::Searching);
  // The opponent is complete before the waiting starts. If the player closes the menu during the
  // search and opens it again, OnMenuEnabled finds the flag and the cards and shows the opponent
  // at once.
  opponent_ = CreateRandomOpponent(*GetGame());
  GetGame()->opponents->SetChoosenOpponent(true);
  // A former search may still be waiting, for example if the player rejected its opponent early.
  // Without this, it would end the new search too soon.
  StopRoutine(search_);
  search_ = StartRoutine(Search());
}

// Only passes the time, because MatchMake has already stored the opponent. It runs as a routine,
// so the game goes on while it waits.
engine::Routine MatchMakingMenu::Search() {
  const int seconds = engine::GetService<engine::Random>().Range(minSearchTime, maxSearchTime + 1);
  co_await engine::Seconds(static_cast<float>(seconds));
  ShowOpponentPrompt();
}

void MatchMakingMenu::Side::Show(const IdleGame& game, const std::string& teamName,
                                 TeamColours colours, int teamRating) const {
  // The rank is derived from the rating, so the icon, the title and the number always belong
  // together, for the opponent as well as for the player.
  const Rank teamRank = game.league->GetRankAtRating(teamRating);
  uniformIcon->SetSprite(GetCustomisation(game).GetUniformForTeam(colours));
  rankIcon->SetSprite(GetBuildingPictures(game).GetSpriteForRank(teamRank));
  name->SetText(teamName);
  rank->SetText(GetRankTitle(game, teamRank));
  rating->SetText(std::to_string(teamRating));
}

void MatchMakingMenu::ShowOpponentPrompt() {
  Show(Screen::Opponent);
  ShowBothTeams();
}

// Reads the player's side anew from the profile and the league at each call, so a team changed in
// another menu shows up at the next Refresh. The opponent's side comes from opponent_.
void MatchMakingMenu::ShowBothTeams() {
  const IdleGame& game = *GetGame();
  const CustomisationProfile& profile = *game.customisation;
  // An opponent's name is a number that selects a translated text: 12 gives the key "team12". The
  // player's own name is shown as it is.
  opponentSide_.Show(game, Localise("team" + std::to_string(opponent_.name), "teamnames"),
                     opponent_.colours, opponent_.rating);
  ownSide_.Show(game, profile.GetCustomName(),
                static_cast<TeamColours>(profile.GetCustomChosenUniform()),
                game.league->GetELORating());
}

void MatchMakingMenu::OpenTeamViewMenu() {
  VibrateLightly();
  // Must come before Refresh, which calls ShowTeam only if this object is active.
  teamViewObject_->SetActive(true);
  Refresh();
}

// Keeps the cells from earlier opponents and creates just the missing ones. If the first team has
// 11 cards, 11 cells are created, and a second team of 11 reuses them.
void MatchMakingMenu::ShowTeam() {
  while (playerGridCells_.size() < opponent_.cards.size()) {
    playerGridCells_.push_back(
        engine::InstantiateAs<CardCellBasic>(teamCellPrefab_, teamCellParent_->GetSceneObject()));
  }
  for (std::size_t index = 0; index < opponent_.cards.size(); ++index) {
    playerGridCells_[index]->SetInfo(*GetGame(), opponent_.cards[index]);
  }
}

// Also serves as CloseOverlay, so closing the overlay by either way leaves the opponent screen
// below it as it was.
void MatchMakingMenu::CloseTeamView() {
  teamViewObject_->SetActive(false);
  Refresh();
}

// Ends the choice and starts the match. The opponent must be set before StartNewGame, so that the
// new match is played against them.
void MatchMakingMenu::StartGameButton() {
  VibrateLightly();
  // Must be set before Close, which would otherwise do nothing during a lesson of the tutorial.
  overrideClose_ = true;
  Close();
  const IdleGame& game = *GetGame();
  game.opponents->SetOpponent(opponent_);
  // The choice has been used up. With the flag cleared, the menu opens with the prompt next time.
  game.opponents->SetChoosenOpponent(false);
  game.scene->GetFieldManager()->StartNewGame();
}

// The rejected opponent stays in opponent_, but OnMenuEnabled ignores them once the flag is false.
// The next search replaces them.
void MatchMakingMenu::CloseOppFound() {
  GetGame()->opponents->SetChoosenOpponent(false);
  Close();
}

// Ignores the button during a lesson, so that the player can't leave the menu this way either.
void MatchMakingMenu::OpenTeamMenu() {
  if (!IsTutorialRunning()) {
    VibrateLightly();
    GetGame()->menus->OpenPanel("TeamManagement");
  }
}

void MatchMakingMenu::Close() {
  if (overrideClose_ || !IsTutorialRunning()) {
    GameMenu::Close();
  }
}

// The reward is granted only in onComplete. A cancelled or failed video changes nothing, so the
// button stays available for another attempt.
void MatchMakingMenu::VideoButtonPressed() {
  IdleGame& game = *GetGame();
  // OnFrame already disables the button in this case, but the state may have changed since the
  // last frame.
  if (!game.CanShowVideoReward(skillPointPlacement)) {
    return;
  }
  const auto onComplete = [&game, menu = engine::Ref<MatchMakingMenu>(this)] {
    game.pendingRewards->SetGiveExtraSkillPoint(true);
    // The menu may no longer exist when the video ends.
    if (menu) {
      menu->Refresh();
    }
  };
  const auto onCancelled = [] {};
  const auto onFailed = [](const std::string&) {};
  game.ShowVideoReward(Template::AdvertServedReason::Reward, onComplete, onCancelled, onFailed,
                       skillPointPlacement);
}

// Checks the video button each frame, because the availability of a video can change without a
// Refresh.
void MatchMakingMenu::OnFrame() {
  // Uses unscaled time, so the symbol turns at the same speed when game time is slowed or stopped.
  // At 60 degrees a second, a full turn takes 6 seconds.
  busy_->Rotate({0, 0, 1},
                -busyRotationSpeed * engine::GetService<engine::FrameTime>().unscaledDeltaTime);
  const IdleGame& game = *GetGame();
  // Check GetInitialiser first, because the other functions need the initialiser, which doesn't
  // exist while the game restarts.
  videoRewardButton_->SetInteractable(game.GetInitialiser() &&
                                      !game.pendingRewards->GetGiveExtraSkillPoint() &&
                                      game.CanShowVideoReward(skillPointPlacement));
}

}  // namespace Game
