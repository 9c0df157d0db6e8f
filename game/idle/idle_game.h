#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/club/idle_economy.h"
#include "game/economy/economy_host.h"
#include "template/game/basic_template_game_manager.h"

namespace Game {

class AbsenceTracker;
class Boosts;
class Campaign;
class CustomisationProfile;
class DebugTools;
class GameScene;
class HomeTeam;
class Hud;
class MatchHud;
class MatchSwitches;
class Menus;
class PendingRewards;
class Opponents;
class PlayedMatches;
class RewardedPlacements;
class Sessions;
class Settings;
class SkillTimer;
class SocialPrompts;
class StateChanges;
class WorldInput;

// Gives the match, the stadium and the menus access to the game. Each member object is responsible
// for one subject. The base class IdleEconomy adds the objects for money, areas, cards and the
// league.
//
// Don't add methods here, because a change to this header recompiles two thirds of the game. Add
// them to the class for their subject, or write a new class.
class IdleGame : public Template::BasicTemplateGameManager, public EconomyHost, public IdleEconomy {
 public:
  // Adds the entries of the debug menu. Defined in debug_tools.cpp.
  static void Describe(engine::TypeBuilder<IdleGame>& type);

  IdleGame();
  ~IdleGame() override;

  // None of these is ever nullptr.
  const std::unique_ptr<StateChanges> stateChanges;
  const std::unique_ptr<GameScene> scene;
  const std::unique_ptr<Hud> hud;
  const std::unique_ptr<Menus> menus;
  const std::unique_ptr<WorldInput> worldInput;
  const std::unique_ptr<Settings> settings;
  const std::unique_ptr<Sessions> sessions;
  const std::unique_ptr<SocialPrompts> socialPrompts;
  const std::unique_ptr<Campaign> campaign;
  const std::unique_ptr<AbsenceTracker> absenceTracker;
  const std::unique_ptr<RewardedPlacements> placements;
  const std::unique_ptr<PendingRewards> pendingRewards;
  const std::unique_ptr<HomeTeam> homeTeam;
  const std::unique_ptr<Opponents> opponents;
  const std::unique_ptr<CustomisationProfile> customisation;
  const std::unique_ptr<MatchSwitches> matchSwitches;
  const std::unique_ptr<PlayedMatches> playedMatches;
  const std::unique_ptr<MatchHud> matchHud;
  const std::unique_ptr<Boosts> boosts;
  const std::unique_ptr<SkillTimer> skillTimer;
  const std::unique_ptr<DebugTools> debugTools;

  // Returns a text in the player's language, or the text's key if there is no such text. `sheet` is
  // the group of texts to search, such as "players".
  std::string Localise(const std::string& localeId, const std::string& sheet) const;

  // The following functions implement EconomyHost. Some of them only call the function of the same
  // name in BasicTemplateGameManager.
  Brumbold::SaveGameManager& GetSaveGameManager() override {
    return BasicTemplateGameManager::GetSaveGameManager();
  }
  using BasicTemplateGameManager::GetMetaDataStorage;
  engine::Ref<Brumbold::DataManagement::MetaDataStorage> GetMetaDataStorage() override;
  void LogResourceSource(const std::string& type, const std::string& id, double amount,
                         const std::string& currency) override;
  void LogResourceSink(const std::string& type, const std::string& id, double amount,
                       const std::string& currency) override;
  void LogIdleUpgrade(const std::string& type, const std::string& areaName,
                      const std::string& upgradeName, int level, double cost) override;
  void LogIdleSelectWorld(int world) override;
  void LogDesignEvent(const std::vector<std::string>& parameters) override;
  void LogMonetisationEvent(const std::string& eventName) override;
  void LogDebugEvent(const std::string& message) override;
  void ShowUpgradeInterstitial() override;
  void CheckForSocialDialog() override;
  void SaveProgress() override;
  void SavePurchase() override { hasUnsavedPurchase_ = true; }
  bool HasManager() override;
  bool HasPurchasedNonConsumable(const std::string& id) override;
  bool IsNoAdsMode() const override { return BasicTemplateGameManager::IsNoAdsMode(); }

 protected:
  // Saves the game once a minute. Also saves it after a purchase, as soon as no finger touches the
  // screen.
  void SaveIfNeeded();
  // Adds the current state of the buildings to the data that the next save writes.
  void SaveBuildings();

 private:
  // In seconds since the device booted.
  std::optional<double> lastSaveTime_;
  bool hasUnsavedPurchase_ = false;
  // How many of the saves that happen once a minute have failed in a row.
  int failedSaves_ = 0;
};

}  // namespace Game
