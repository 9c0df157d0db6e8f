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

// A menu of the stadium. The menu controller makes it when it is first opened, keeps it for the
// rest of the scene and slides it in and out.
//
// Its life: Setup once, with the object active from then on; OnMenuEnabled each time it slides in,
// OnMenuDisabled when it has slid out. A menu that is closed by force only becomes inactive: what
// OnMenuEnabled begins must bear being begun again.
//
// What it shows is written by Refresh alone.
class GameMenu : public engine::Component, public IGameMenu {
 public:
  static void Describe(engine::TypeBuilder<GameMenu>& type);

  // Overrides of these call the base first. The set-up makes the fixed cells and connects the
  // buttons; each opening returns to the first page.
  virtual void Setup(const engine::Ref<IdleGame>& game);
  virtual void Shutdown() {}
  virtual void OnMenuEnabled();
  // Writes all texts, pictures and states as they are now, and leaves alone what the player has
  // chosen in the menu. The controller calls it after each opening and with all state changes
  // while the menu is open; menus call it after a purchase, not to wait for that.
  virtual void Refresh();
  virtual void OnMenuDisabled() {}
  // For menus that tell each other when they stand still; the controller does not call it.
  virtual void OnMenuAppeared() {}
  // What the close button does.
  virtual void Close();
  // What the back key does: it first puts away what lies over the menu's first page.
  virtual void GoBack() { IsCovered() ? Uncover() : Close(); }
  virtual void Uncover() {}

  // Fills one of the menu's cells.
  virtual void UpdateCell(UpgradeCell& /*cell*/, int /*index*/) {}
  // A cell wants to buy what it stands for. The base shows that something was bought, at the
  // position in the world; overrides make the purchase and return whether there was one. The cell
  // is missing for buttons that belong to none.
  virtual bool BuyPressed(UpgradeCell* cell, const glm::vec2& position, IdleUpgrade idleUpgrade);
  void TriggerBuyEffect(const glm::vec3& position);

  const engine::Ref<IdleGame>& GetGame() const { return game_; }
  // The part of the game that most menus need, and far less to compile.
  IdleEconomy& GetEconomy() const;
  engine::Ref<GameMenuController> GetController() const;
  Brumbold::SaveGameManager& GetSaveGameManager() const;
  // Hides the whole stadium, which is not drawn then.
  bool IsFullScreen() const { return fullScreen_; }
  const engine::Ref<engine::Button>& GetCloseButton() const { return closeButton_; }

  std::string Localise(const std::string& localeId, const std::string& sheet) const;
  // The text with the value in place of its "{0}".
  std::string Localise(const std::string& localeId, const std::string& sheet,
                       const std::string& value) const;
  // As short as counters show it, with the present world's prefix. Small amounts as the format
  // says.
  std::string FormatCurrency(double amount, const std::string& shortFormat = "0") const;
  // Since the first start, in four digits, as analytics wants them.
  std::string FormatDaysPlayed() const;

 protected:
  // The value of one of a building's upgrades in a line.
  virtual std::string FormatInfoText(IdleUpgrade idleUpgrade, const std::string& itemId) const;
  static void SetIcon(const engine::Ref<Brumbold::Ui::BrumboldImage>& icon,
                      const engine::Ref<Brumbold::Ui::BrumboldImage>& iconBacking,
                      const ThemeCollection::Theme& theme);

  // Authored.
  bool fullScreen_ = true;
  engine::Ref<engine::SceneObject> buyVfx_;
  engine::Ref<engine::RectTransform> cellsParent_;
  engine::Ref<engine::AudioClip> closeSoundClip_;
  engine::Ref<engine::TextGraphic> titleText_;
  engine::Ref<engine::Button> closeButton_;

  // As of the last refresh.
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
  // May be missing.
  engine::Ref<MenuPurse> purse_;
  // Of the fixed texts.
  std::string shownLanguage_;
  engine::Subscription closeClicks_;
};

}  // namespace Game
