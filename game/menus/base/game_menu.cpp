/*
 * Provides what the stadium's menus share: opening and closing, localised texts, number formats
 * and the feedback for a purchase. Setup stores the game, which nearly everything else here
 * dereferences, so it must come first. Refresh then loads the prefixes and suffixes that the
 * formatting methods append or prepend. Closing goes through the GameMenuController, which owns
 * the transition.
 */
#include "game/menus/base/game_menu.h"

#include "engine/text/culture.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "engine/ui/controls/button.h"
#include "framework/base/locale.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "framework/utilities/audio/sound_manager.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/economy/income.h"
#include "game/economy/production_lines.h"
#include "game/economy/worlds.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/idle/sessions.h"
#include "game/idle/world_input.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/menus/base/menu_label.h"
#include "game/menus/base/menu_purse.h"
#include "template/widgets/pooled_particle_system.h"

namespace Game {

void GameMenu::Describe(engine::TypeBuilder<GameMenu>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(GameMenu, fullScreen_);
  // Registered separately, because the name "buyVFX" is spelt differently from the member.
  type.Member("buyVFX", &GameMenu::buyVfx_);
  ENGINE_MEMBERS(GameMenu, cellsParent_, closeSoundClip_, titleText_, closeButton_);
}

void GameMenu::Setup(const engine::Ref<IdleGame>& game) {
  game_ = game;
  if (closeButton_) {
    // Close is virtual, so the button also runs a derived menu's override.
    closeClicks_ = closeButton_->Clicked().Subscribe([this] { Close(); });
  }
  // The prefab may be inactive.
  GetSceneObject()->SetActive(true);
  // The purse may sit on a hidden page, so inactive children are searched too. Without one, purse_
  // stays null and Refresh skips it.
  purse_ = GetSceneObject()->GetComponentInChildren<MenuPurse>(engine::Inactive::Include);
}

void GameMenu::OnMenuEnabled() {
  // GameMenuController turns the input on again in CloseMenu and ForceCloseMenu.
  game_->worldInput->SetInputEnabled(false);
}

void GameMenu::Refresh() {
  const int world = game_->worlds->GetWorld();
  // Read the prefixes at each refresh, because they depend on the current world.
  currencyPrefix_ = game_->worlds->GetWorldCurrencyPrefix(world);
  hardCurrencyPrefix_ = game_->worlds->GetWorldHardCurrencyPrefix(world);
  const std::string language = Brumbold::Locale::GetLanguage();
  // Refresh runs at every state change, but the fixed texts need a new lookup only when the
  // language changes.
  if (language != shownLanguage_) {
    shownLanguage_ = language;
    RefreshFixedTexts();
  }
  if (purse_) {
    purse_->Refresh(*game_);
  }
}

void GameMenu::RefreshFixedTexts() {
  multiplierPrefix_ = Localise("multiplier_prefix", idleSheet);
  secondsSuffix_ = Localise("seconds_suffix", idleSheet);
  // Remove the placeholder from "Lv. {0}", because the menus append the level to this prefix.
  lvPrefix_ = Localise("level_prefix", idleSheet, {});
  percentSuffix_ = Localise("percent_suffix", idleSheet);
  capacity1Suffix_ = Localise("capacity1_suffix", idleSheet);
  capacity2Suffix_ = Localise("capacity2_suffix", idleSheet);
  // Include inactive labels, so that hidden pages are already in the right language when they
  // appear.
  for (const auto& label :
       GetSceneObject()->GetComponentsInChildren<MenuLabel>(engine::Inactive::Include)) {
    label->Refresh();
  }
}

void GameMenu::Close() {
  using Brumbold::SoundManager;
  constexpr float pitch = 1;
  GetController()->CloseMenu();
  const engine::Ref<SoundManager> sounds = SoundManager::GetInstance();
  if (sounds && closeSoundClip_) {
    sounds->PlaySingleSound(closeSoundClip_, SoundManager::CurrentPlayback::Interrupt,
                            SoundManager::MixerGroup::UiSfx, pitch);
  }
}

// Gives feedback only and spends nothing. Overrides make the purchase itself.
bool GameMenu::BuyPressed(UpgradeCell* /*cell*/, const glm::vec2& position,
                          IdleUpgrade /*idleUpgrade*/) {
  TriggerBuyEffect(glm::vec3(position, 0));
  GetController()->PlayBuySound();
  Brumbold::HapticFeedback::ImpactVibrate(Brumbold::HapticFeedback::ImpactStyle::Light);
  return true;
}

void GameMenu::TriggerBuyEffect(const glm::vec3& position) {
  if (buyVfx_) {
    Template::Pool::GetObject<Template::PooledParticleSystem>(buyVfx_, GetSceneObject(), position);
  }
}

engine::Ref<GameMenuController> GameMenu::GetController() const {
  return game_->scene->GetGameMenuController().As<GameMenuController>();
}

IdleEconomy& GameMenu::GetEconomy() const {
  return *game_;
}

Brumbold::SaveGameManager& GameMenu::GetSaveGameManager() const {
  return game_->GetSaveGameManager();
}

std::string GameMenu::Localise(const std::string& localeId, const std::string& sheet) const {
  return game_->Localise(localeId, sheet);
}

// With the text "Lv. {0}" and the value "3", the result is "Lv. 3".
std::string GameMenu::Localise(const std::string& localeId, const std::string& sheet,
                               const std::string& value) const {
  return engine::Replace(Localise(localeId, sheet), "{0}", value);
}

// Uses the prefix from the last Refresh, so the result has no up-to-date currency before that.
std::string GameMenu::FormatCurrency(double amount, const std::string& shortFormat) const {
  return currencyPrefix_ + Brumbold::Ui::UiTextFormat::ShortValue(amount, shortFormat);
}

std::string GameMenu::FormatDaysPlayed() const {
  // The invariant culture keeps the digits independent of the player's language. Day 7 becomes
  // "0007".
  return engine::Culture::GetInvariant().FormatNumber(game_->sessions->GetDaysSinceFirstBoot(),
                                                      "D4");
}

// Relies on the texts that Refresh loads. An empty result means that this upgrade has no info
// text.
std::string GameMenu::FormatInfoText(IdleUpgrade idleUpgrade, const std::string& itemId) const {
  const std::string level =
      engine::FormatShortest(game_->productionLines->GetUpgradeLevelDisplay(idleUpgrade, itemId));
  switch (idleUpgrade) {
    case IdleUpgrade::InputRate:
    case IdleUpgrade::ProcessingRate:
      return {};
    case IdleUpgrade::Product:
      // A product shows its value in money instead of its level.
      return FormatCurrency(game_->income->GetProductValue(itemId), "0.##");
    case IdleUpgrade::ProcessingCapacity1:
      return level + " " + capacity1Suffix_;
    case IdleUpgrade::ProcessingCapacity2:
      return level + " " + capacity2Suffix_;
    default:
      // The prefix has already lost its placeholder, so "Lv. " and level 3 give "Lv. 3".
      return lvPrefix_ + level;
  }
}

void GameMenu::SetIcon(const engine::Ref<Brumbold::Ui::BrumboldImage>& icon,
                       const engine::Ref<Brumbold::Ui::BrumboldImage>& iconBacking,
                       const ThemeCollection::Theme& theme) {
  // Both images must be set, because neither is checked.
  icon->SetSprite(theme.themeIcon);
  iconBacking->SetColour(theme.primaryColour);
}

}  // namespace Game
