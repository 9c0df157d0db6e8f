/*
 * Shows the home team's name, match value and bonuses on one page and its uniforms on a second
 * that slides in from the right. Setup subscribes to the name field and creates one toggle per
 * uniform, so it has to run before the pages are used. Refresh recomputes the rows from the game's
 * state, while changes of name and uniform are written to the customisation profile. The return
 * button's active flag is also the record of which page is open, so ShowPage and OnMenuEnabled
 * both set it.
 */
#include "game/menus/stadium/info_menu.h"

#include "engine/assets/instantiate.h"
#include "engine/text/text.h"
#include "engine/tweens/property_tweens.h"
#include "engine/type/type_builder.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/game_scene.h"
#include "game/idle/home_team.h"
#include "game/idle/idle_game.h"
#include "game/menus/base/game_menu_controller.h"

namespace Game {

namespace {

// In seconds.
constexpr float pageTurnTime = 0.3f;

// The titles of the rows, from top to bottom.
constexpr const char* titleKeys[] = {"info_name_title",     "info_matchval_title",
                                     "info_winbonus_title", "info_hitbonus_title",
                                     "info_outbonus_title", "info_uniform_title"};

}  // namespace

void InfoMenu::InfoCell::Describe(engine::TypeBuilder<InfoCell>& type) {
  type.Member("Title", &InfoCell::title);
  type.Member("Info", &InfoCell::info);
}

void InfoMenu::Describe(engine::TypeBuilder<InfoMenu>& type) {
  using Class = InfoMenu;
  type.Base<GameMenu>();
  ENGINE_MEMBERS(Class, inputField_, uniformDesc_, infoCells_, uniformSprite_);
  // The data files write this member with a capital letter.
  type.Member("ToggleParent", &Class::toggleParent_);
  ENGINE_MEMBERS(Class, togglePrefab_, mainInfoBody_, uniformInfoBody_, returnButton_);
  type.Method("OpenUniformMenu", &Class::OpenUniformMenu);
  type.Method("CloseUniformMenu", &Class::CloseUniformMenu);
  type.Method("SetTeamName", &Class::SetTeamName);
}
ENGINE_REGISTER_TYPE(InfoMenu);

void InfoMenu::Setup(const engine::Ref<IdleGame>& game) {
  GameMenu::Setup(game);
  nameEdits_ =
      inputField_->EditEnded().Subscribe([this](const std::string& text) { OnNameEdited(text); });
  CreateUniforms();
}

void InfoMenu::OnNameEdited(const std::string& text) {
  // Ignore the text if the player hasn't changed it. It may be the prompt to enter a name.
  if (text == GetInfo(Row::Name)) {
    return;
  }
  // SetTeamName reads the name from the first row, so the text has to be there first. Afterwards,
  // the field takes the stored name, which is the new one if it was valid and otherwise the old
  // one or the prompt.
  infoCells_.front().info->SetText(text);
  SetTeamName();
  inputField_->SetText(GetInfo(Row::Name));
}

void InfoMenu::CreateUniforms() {
  const std::size_t count = GetController()->GetCustomisation()->GetUniformSprites().size();
  for (std::size_t index = 0; index < count; ++index) {
    const auto toggle =
        engine::InstantiateAs<UniformToggle>(togglePrefab_, toggleParent_->GetSceneObject());
    toggle->GetComponent<engine::Toggle>()->SetGroup(toggleParent_);
    // The index passed here is also the toggle's place in uniforms_, which lets OpenUniformMenu
    // find the chosen uniform's toggle by its number.
    toggle->Setup(this, static_cast<int>(index));
    uniforms_.push_back(toggle);
  }
}

void InfoMenu::OnMenuEnabled() {
  GameMenu::OnMenuEnabled();
  // A page turn that is still running would move the pages away from the positions set below.
  engine::StopTweens(mainInfoBody_);
  engine::StopTweens(uniformInfoBody_);
  const float width = mainInfoBody_->GetRectangle().width;
  mainInfoBody_->SetAnchoredPosition({0, mainInfoBody_->GetAnchoredPosition().y});
  uniformInfoBody_->SetAnchoredPosition({width, uniformInfoBody_->GetAnchoredPosition().y});
  returnButton_->SetActive(false);
}

std::string InfoMenu::GetInfo(Row row) const {
  const IdleGame& game = *GetGame();
  const MetaDataStorageIdleGameGlobals& globals = *game.tuning->GetGameGlobals();
  const engine::Ref<IFieldManager>& field = game.scene->GetFieldManager();
  // Without a field, the match value is 0, and so are the bonuses derived from it.
  const double matchValue = field ? field->GetTotalGameValue() : 0;
  switch (row) {
    case Row::Name: {
      const std::string name = game.customisation->GetCustomName();
      return name.empty() ? Localise("customisation_team_name_enter", idleSheet) : name;
    }
    case Row::MatchValue:
      return FormatCurrency(matchValue);
    case Row::WinBonus:
      // The modifier includes the normal pay, so 1 is subtracted: a match value of 200 and a
      // modifier of 1.5 give a bonus of 100.
      return FormatCurrency(matchValue * (static_cast<double>(globals.gameWinModifier) - 1));
    case Row::HitBonus:
      return FormatCurrency(matchValue * globals.ballHitBonusPerc);
    case Row::OutBonus:
      return FormatCurrency(matchValue * globals.outPlayerBonusPerc);
    // Reached by the uniform row and by rows beyond the enumeration, because Refresh casts the
    // index of a row without checking it.
    default:
      return {};
  }
}

int InfoMenu::GetChosenUniform() const {
  return GetGame()->customisation->GetCustomChosenUniform();
}

engine::Ref<engine::Sprite> InfoMenu::GetUniform(int index) const {
  return GetController()->GetCustomisation()->GetUniformForTeam(static_cast<TeamColours>(index));
}

void InfoMenu::Refresh() {
  GameMenu::Refresh();
  SetText(titleText_, Localise("info_title", idleSheet));
  SetText(uniformDesc_, Localise("info_uniform_desc", idleSheet));
  for (std::size_t index = 0; index < infoCells_.size(); ++index) {
    const InfoCell& cell = infoCells_[index];
    // The prefab may have further rows, without a title.
    const char* const titleKey = index < std::size(titleKeys) ? titleKeys[index] : "";
    cell.title->SetText(Localise(titleKey, idleSheet));
    const Row row = static_cast<Row>(index);
    // A refresh while the player is typing must not overwrite the text.
    const bool isBeingEdited = row == Row::Name && inputField_->IsEditing();
    if (cell.info && !isBeingEdited) {
      cell.info->SetText(GetInfo(row));
    }
  }
  if (!inputField_->IsEditing()) {
    inputField_->SetText(GetInfo(Row::Name));
  }
  uniformSprite_->SetSprite(GetUniform(GetChosenUniform()));
}

void InfoMenu::OpenUniformMenu() {
  ShowPage(Page::Uniforms);
  const auto chosen = static_cast<std::size_t>(GetChosenUniform());
  // A stored number that has no toggle selects nothing. A negative one becomes a very large
  // unsigned value and fails the same test.
  if (chosen < uniforms_.size()) {
    uniforms_[chosen]->SetOn();
  }
}

void InfoMenu::CloseUniformMenu() {
  ShowPage(Page::Info);
}

void InfoMenu::ShowPage(Page page) {
  // The pages lie side by side, so the second one is always one width to the right of the first.
  const float width = mainInfoBody_->GetRectangle().width;
  // With a width of 800, the info page and the uniforms go to 0 and 800 for Page::Info, and to
  // -800 and 0 for Page::Uniforms.
  const float firstPagePosition = page == Page::Info ? 0 : -width;
  // Stop the last animation, because the player may go back before it has ended.
  engine::StopTweens(mainInfoBody_);
  engine::StopTweens(uniformInfoBody_);
  engine::MoveToX(mainInfoBody_, firstPagePosition, pageTurnTime);
  engine::MoveToX(uniformInfoBody_, firstPagePosition + width, pageTurnTime);
  returnButton_->SetActive(page == Page::Uniforms);
}

void InfoMenu::ToggleSelected(int index) {
  CustomisationProfile& profile = *GetGame()->customisation;
  // This function is also called when the page with the uniforms opens, because the page selects
  // the current uniform. There is nothing to change then.
  if (index == profile.GetCustomChosenUniform()) {
    return;
  }
  profile.SetCustomUniform(index);
  uniformSprite_->SetSprite(GetUniform(index));
  GetGame()->LogDesignEvent({"Game Info", "Changed Team Uniform"});
}

void InfoMenu::SetTeamName() {
  CustomisationProfile& profile = *GetGame()->customisation;
  // Validity is judged on the trimmed text, which is also what gets stored.
  const std::string name(engine::Trim(infoCells_.front().info->GetText()));
  if (HomeTeam::IsValidTeamName(name)) {
    profile.SetCustomName(name);
  } else {
    // A rejected name must not stay in the row, so the stored one replaces it.
    infoCells_.front().info->SetText(profile.GetCustomName());
  }
}

}  // namespace Game
