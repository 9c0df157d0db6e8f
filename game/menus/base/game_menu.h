#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <string>

#include "engine/audio/audio_source.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text_graphic.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "game/idle/scene_controllers.h"
#include "game/menus/base/optional_parts.h"
#include "game/menus/base/text_sheets.h"
#include "game/menus/base/theme_collection.h"
#include "game/rules/upgrades.h"

namespace engine {
class Button;
}

namespace Brumbold {
class SaveGameManager;
}

namespace Game {

class GameMenuController;
class IdleEconomy;
class IdleGame;
class MenuPurse;
class UpgradeCell;

// A menu of the stadium. The GameMenuController creates it when the player first opens it, and
// keeps it for the next time.
class GameMenu : public engine::Component, public IGameMenu {
 public:
  static void Describe(engine::TypeBuilder<GameMenu>& type);

  // Called once. Override this to create cells and connect buttons. Overrides of Setup,
  // OnMenuEnabled and Refresh must call the base class first.
  virtual void Setup(const engine::Ref<IdleGame>& game);
  virtual void Shutdown() {}
  // Called each time the menu starts to slide in. Override this to return to the first page.
  virtual void OnMenuEnabled();
  // Updates everything that the menu shows, but keeps what the player has selected. Called when the
  // menu opens, and whenever the game's state changes while it is open.
  virtual void Refresh();
  // Called when the menu has slid off the screen. Not called if ForceCloseMenu closes it.
  virtual void OnMenuDisabled() {}
  // GameMenuController never calls this. Menus can use it to tell each other that a transition has
  // ended.
  virtual void OnMenuAppeared() {}
  // Called by the close button.
  virtual void Close();
  // Called by the back key. Closes the overlay that covers the menu's first page, if there is one,
  // otherwise the menu.
  virtual void GoBack() {
    if (HasOverlay()) {
      CloseOverlay();
    } else {
      Close();
    }
  }
  // Whether the menu shows another page on top of its first page, such as the details of a card.
  virtual bool HasOverlay() const { return false; }
  virtual void CloseOverlay() {}

  // Updates everything that `cell`, one of the menu's rows, shows.
  virtual void UpdateCell(UpgradeCell& /*cell*/, int /*index*/) {}
  // Called when the player presses a buy button at `position` (in world space). Overrides react to
  // it, for example by making the purchase. The result only tells a ManagementCell whether to play
  // its "Bought" animation. `cell` is null if the button isn't in a cell.
  virtual bool BuyPressed(UpgradeCell* cell, const glm::vec2& position, IdleUpgrade idleUpgrade);
  void TriggerBuyEffect(const glm::vec3& position);

  const engine::Ref<IdleGame>& GetGame() const { return game_; }
  // Returns the game as an IdleEconomy. That is enough for most menus, and its header compiles much
  // faster.
  IdleEconomy& GetEconomy() const;
  engine::Ref<GameMenuController> GetController() const;
  Brumbold::SaveGameManager& GetSaveGameManager() const;
  // Whether the menu hides the whole stadium, so that the game doesn't have to draw it.
  bool IsFullScreen() const { return fullScreen_; }
  const engine::Ref<engine::Button>& GetCloseButton() const { return closeButton_; }

  std::string Localise(const std::string& localeId, const std::string& sheet) const;
  // Replaces "{0}" in the text with the value.
  std::string Localise(const std::string& localeId, const std::string& sheet,
                       const std::string& value) const;
  // Formats an amount of money like the main screen's counters: abbreviated, with the current
  // world's currency prefix. `shortFormat` is the number format for small amounts.
  std::string FormatCurrency(double amount, const std::string& shortFormat = "0") const;
  // Returns the days since the first start of the game, with four digits, for analytics.
  std::string FormatDaysPlayed() const;

 protected:
  // Returns the current value of a building's upgrade as a short text.
  virtual std::string FormatInfoText(IdleUpgrade idleUpgrade, const std::string& itemId) const;
  static void SetIcon(const engine::Ref<Brumbold::Ui::BrumboldImage>& icon,
                      const engine::Ref<Brumbold::Ui::BrumboldImage>& iconBacking,
                      const ThemeCollection::Theme& theme);

  // Set by the prefab.
  bool fullScreen_ = true;
  engine::Ref<engine::SceneObject> buyVfx_;
  engine::Ref<engine::RectTransform> cellsParent_;
  engine::Ref<engine::AudioClip> closeSoundClip_;
  engine::Ref<engine::TextGraphic> titleText_;
  engine::Ref<engine::Button> closeButton_;

  // Updated by Refresh.
  std::string currencyPrefix_;
  std::string hardCurrencyPrefix_;
  std::string multiplierPrefix_;
  std::string secondsSuffix_;
  std::string lvPrefix_;
  std::string percentSuffix_;
  std::string capacity1Suffix_;
  std::string capacity2Suffix_;

 private:
  void RefreshFixedTexts();

  engine::Ref<IdleGame> game_;
  // Null if the menu doesn't show the player's money.
  engine::Ref<MenuPurse> purse_;
  // The language in which the menu currently shows its fixed texts.
  std::string shownLanguage_;
  engine::Subscription closeClicks_;
};

}  // namespace Game
