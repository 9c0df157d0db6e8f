#pragma once

#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/image.h"
#include "engine/world/particle_system.h"
#include "game/menus/base/base_fullscreen_menu.h"
#include "game/menus/stadium/management_menu.h"

namespace Game {

// Shows one value of a building, such as its capacity, with an icon.
class StatCell final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<StatCell>& type);

  void UpdateStatCell(const engine::Ref<engine::Sprite>& iconSprite, const std::string& text,
                      const engine::Colour& backgroundColour);

 private:
  engine::Ref<Brumbold::Ui::BrumboldImage> icon_;
  engine::Ref<engine::TextGraphic> infoText_;
  engine::Ref<engine::Graphic> backgroundImage_;
};

// Shows information about one building. Arrows lead to the previous and the next building.
class BuildingMenu final : public BaseFullscreenMenu {
 public:
  static void Describe(engine::TypeBuilder<BuildingMenu>& type);

  void Setup(const engine::Ref<IdleGame>& game) override;
  void OnMenuEnabled() override;
  void Refresh() override;
  bool BuyPressed(UpgradeCell* cell, const glm::vec2& position, IdleUpgrade idleUpgrade) override;
  void UpdateCell(UpgradeCell& cell, int index) override;
  void Close() override;
  void OnDisabled() override { LookAt(nullptr); }

  void ScrollLeft();
  void ScrollRight();

 private:
  struct UpgradeTheme {
    static void Describe(engine::TypeBuilder<UpgradeTheme>& type);

    IdleUpgrade upgrade = IdleUpgrade::Product;
    engine::Colour background = engine::white;
    engine::Ref<engine::Sprite> icon;
    engine::Ref<engine::Sprite> backgroundImage;
  };

  enum class Direction { Left, Right };
  void Scroll(const engine::Ref<IBuilding>& building, Direction direction);
  // Moves the camera to the building, which the player sees behind the menu. If `building` is null,
  // the camera returns to the player's own view.
  void LookAt(const engine::Ref<IBuilding>& building);
  // Waits until the camera has arrived, then takes a new screenshot of the stadium for the
  // backdrop.
  engine::Routine RenewBackdropOnArrival();
  engine::Routine Swipe(Direction direction);
  static engine::Routine SwipeElement(engine::Ref<engine::RectTransform> element, float distance);
  void ShowMilestones();
  void ShowAreaStats();
  // Shows a value in the cell at this index, or hides the cell if `text` is empty. `upgrade`
  // selects the cell's icon and colour.
  void ShowStat(std::size_t index, IdleUpgrade upgrade, const std::optional<std::string>& text);
  // Returns the first theme if the upgrade has none of its own.
  const UpgradeTheme& GetTheme(IdleUpgrade upgrade) const;
  void UpdateSlider();
  engine::Routine LerpSlider(float targetValue);
  void SetUpgrading(bool upgrading) const;
  // Unused, because this game doesn't have this popup.
  bool HasSeenWarBuildingPopup() const;
  void SetSeenWarBuildingPopup(bool seen) const;

  std::vector<UpgradeTheme> upgradeThemes_;
  engine::Ref<StatCell> prefabStatCell_;
  engine::Ref<engine::RectTransform> infoTextsParent_;
  engine::Ref<Brumbold::Ui::BrumboldImage> infoPanelIcon_;
  engine::Ref<engine::RectTransform> infoPanel_;
  engine::Ref<engine::Animator> infoPanelAnimator_;
  engine::Ref<engine::Slider> productSlider_;
  engine::Ref<engine::TextGraphic> productMilestone_;
  engine::Ref<engine::TextGraphic> previousMilestone_;
  engine::Ref<engine::TextGraphic> multiplierText_;
  engine::Ref<engine::Button> rightButton_;
  engine::Ref<engine::Button> leftButton_;
  engine::Ref<engine::TextGraphic> changeActivityText_;
  MenuType menuType_ = MenuType::Building;
  // Data files can set the members from here to themedVfx_, but the menu doesn't use them.
  std::string characterClass_;
  engine::Ref<ThemeCollection> characterThemes_;
  engine::Ref<Brumbold::Ui::BrumboldImage> infoPanelIconBacking_;
  engine::Ref<Brumbold::Ui::BrumboldImage> inforPanelBackgroundImage_;
  engine::Ref<engine::SceneObject> popupPrefab_;
  engine::Ref<engine::Image> iconBackgroundImage_;
  std::vector<engine::Ref<engine::Image>> themedPanels_;
  std::vector<engine::Ref<engine::ParticleSystem>> themedVfx_;

  engine::Ref<IBuilding> building_;
  engine::Ref<IBuilding> focusedBuilding_;
  engine::RoutineHandle backdropRenewal_;
  std::vector<engine::Ref<StatCell>> statCells_;
  // The levels of the last and the next milestone.
  std::optional<std::pair<int, int>> milestones_;
  engine::RoutineHandle slide_;
  engine::RoutineHandle swipe_;
  engine::Subscription rightClicks_;
  engine::Subscription leftClicks_;
};

}  // namespace Game
