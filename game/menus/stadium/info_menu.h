#pragma once

#include <string>
#include <vector>

#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/toggle_group.h"
#include "game/menus/base/game_menu.h"
#include "game/menus/stadium/uniform_toggle.h"

namespace Game {

// Information about the home team: its name, which the player can change, and what its matches pay.
// On a second page, the player chooses its uniform.
class InfoMenu final : public GameMenu {
 public:
  static void Describe(engine::TypeBuilder<InfoMenu>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  void OnMenuEnabled() override;
  void Refresh() override;
  void CloseOverlay() override { CloseUniformMenu(); }
  bool HasOverlay() const override { return returnButton_->IsActiveSelf(); }

  // Called by the menu's buttons.
  void OpenUniformMenu();
  void CloseUniformMenu();
  // Gives the team the name that the player has entered, unless it is too short or too long.
  void SetTeamName();
  void ToggleSelected(int index);

  // Uniforms are numbered from 0.
  int GetChosenUniform() const;
  engine::Ref<engine::Sprite> GetUniform(int index) const;

 private:
  struct InfoCell {
    static void Describe(engine::TypeBuilder<InfoCell>& type);

    engine::Ref<engine::TextGraphic> title;
    engine::Ref<engine::TextGraphic> info;
  };

  // The rows of the first page, from top to bottom.
  enum class Row { Name, MatchValue, WinBonus, HitBonus, OutBonus, Uniform };

  void CreateUniforms();
  void OnNameEdited(const std::string& text);
  // Empty for the uniform, which the menu shows as a picture.
  std::string GetInfo(Row row) const;
  enum class Page { Info, Uniforms };
  void ShowPage(Page page);

  engine::Ref<engine::InputField> inputField_;
  engine::Ref<engine::TextGraphic> uniformDesc_;
  // Indexed by Row.
  std::vector<InfoCell> infoCells_;
  engine::Ref<Brumbold::Ui::BrumboldImage> uniformSprite_;
  engine::Ref<engine::ToggleGroup> toggleParent_;
  engine::Ref<UniformToggle> togglePrefab_;
  engine::Ref<engine::RectTransform> mainInfoBody_;
  engine::Ref<engine::RectTransform> uniformInfoBody_;
  engine::Ref<engine::SceneObject> returnButton_;

  std::vector<engine::Ref<UniformToggle>> uniforms_;
  engine::Subscription nameEdits_;
};

}  // namespace Game
