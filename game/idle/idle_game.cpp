/*
 * Builds the parts of the game, connects them with each other, and passes itself to many of them
 * as the host that gives access to services. The small functions forward requests to the
 * analytics, store, advert and localisation code. Saving is the only logic with state of its own:
 * SaveIfNeeded decides when to save, and SaveProgress collects the state of the buildings and
 * starts the save.
 */
#include "game/idle/idle_game.h"

#include "engine/base/services.h"
#include "engine/platform/input.h"
#include "engine/platform/preference_store.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/tables/localisation_helper.h"
#include "framework/time/steady_time.h"
#include "game/idle/absence_tracker.h"
#include "game/idle/boosts.h"
#include "game/idle/campaign.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/debug_tools.h"
#include "game/idle/game_scene.h"
#include "game/idle/home_team.h"
#include "game/idle/hud.h"
#include "game/idle/match_hud.h"
#include "game/idle/match_switches.h"
#include "game/idle/menus.h"
#include "game/idle/opponents.h"
#include "game/idle/pending_rewards.h"
#include "game/idle/played_matches.h"
#include "game/idle/rewarded_placements.h"
#include "game/idle/sessions.h"
#include "game/idle/settings.h"
#include "game/idle/skill_timer.h"
#include "game/idle/social_prompts.h"
#include "game/idle/state_changes.h"
#include "game/idle/world_input.h"
#include "template/analytics/template_analytics_manager.h"
#include "template/configuration/template_data_manager.h"
#include "template/game/idle_template_initialiser.h"
#include "template/game/save_messages.h"
#include "template/store/template_iap_manager.h"

namespace Game {

using Flow = Template::TemplateAnalyticsManager::Flow;

// Members are initialised in the order of their declaration in the class, not in the order of this
// list. Many parts take references to earlier ones, such as the hud to the scene, so the
// declarations must keep the same order. Constructors that receive the game get it half built, so
// they must not use parts that come later.
IdleGame::IdleGame()
    // The cast is needed because IdleEconomy's copy constructor would fit equally well.
    : IdleEconomy(static_cast<EconomyHost&>(*this)),
      stateChanges(std::make_unique<StateChanges>()),
      scene(std::make_unique<GameScene>(*this)),
      hud(std::make_unique<Hud>(*scene)),
      menus(std::make_unique<Menus>(*scene, *hud, *areas)),
      worldInput(std::make_unique<WorldInput>(*scene, *menus)),
      settings(std::make_unique<Settings>(*this, *stateChanges)),
      sessions(std::make_unique<Sessions>(*this, *tuning)),
      socialPrompts(std::make_unique<SocialPrompts>(*this, *sessions)),
      campaign(std::make_unique<Campaign>(*this)),
      absenceTracker(std::make_unique<AbsenceTracker>(*this, *offlinePay, *campaign)),
      // The game both shows the videos and saves their rewards.
      placements(
          std::make_unique<RewardedPlacements>(*this, *this, *offlinePay, *wallet, *campaign)),
      pendingRewards(std::make_unique<PendingRewards>(*this)),
      homeTeam(std::make_unique<HomeTeam>(*this, *worlds, *cards, *teamSlots, *skills)),
      opponents(std::make_unique<Opponents>(*this, *ticketPrice)),
      customisation(std::make_unique<CustomisationProfile>(*homeTeam, *opponents)),
      matchSwitches(std::make_unique<MatchSwitches>()),
      playedMatches(std::make_unique<PlayedMatches>(*this, *league, *ticketPrice, *scene)),
      matchHud(std::make_unique<MatchHud>(*this)),
      boosts(std::make_unique<Boosts>(*wallet, *worlds, *scene, *matchHud, *stateChanges)),
      skillTimer(std::make_unique<SkillTimer>(*skillPoints, *boosts, *matchHud)),
      debugTools(std::make_unique<DebugTools>(*this)) {
}

// Defined here, where the types that the unique pointers delete are complete. Members are
// destroyed in reverse order, so a part goes before the earlier ones that it refers to.
IdleGame::~IdleGame() = default;

std::string IdleGame::Localise(const std::string& localeId, const std::string& sheet) const {
  // LocaliseKey takes the sheet before the key, the reverse of this function's parameters. Both
  // are strings, so the compiler wouldn't notice a swap.
  return Brumbold::Localisation::LocalisationHelper::LocaliseKey(*GetDataManager(), sheet,
                                                                 localeId);
}

engine::Ref<Brumbold::DataManagement::MetaDataStorage> IdleGame::GetMetaDataStorage() {
  return GetInitialiser().As<Template::IdleTemplateInitialiser>()->GetMetaDataStorage();
}

void IdleGame::LogResourceSource(const std::string& type, const std::string& id, double amount,
                                 const std::string& currency) {
  // A float keeps about seven significant digits, so large amounts are reported rounded: 16777217
  // arrives as 16777216.
  GetAnalyticsManager()->LogResourceEvent(Flow::Source, type, id, static_cast<float>(amount),
                                          currency);
}

void IdleGame::LogResourceSink(const std::string& type, const std::string& id, double amount,
                               const std::string& currency) {
  // The amount keeps its sign. Only the flow tells spending from earning.
  GetAnalyticsManager()->LogResourceEvent(Flow::Sink, type, id, static_cast<float>(amount),
                                          currency);
}

void IdleGame::LogIdleUpgrade(const std::string& type, const std::string& areaName,
                              const std::string& upgradeName, int level, double cost) {
  GetAnalyticsManager()->LogIdleUpgrade(type, areaName, upgradeName, level,
                                        static_cast<float>(cost));
}

void IdleGame::LogIdleSelectWorld(int world) {
  GetAnalyticsManager()->LogIdleSelectWorld(world);
}

void IdleGame::LogDesignEvent(const std::vector<std::string>& parameters) {
  GetAnalyticsManager()->LogDesignEvent(parameters);
}

void IdleGame::LogMonetisationEvent(const std::string& eventName) {
  GetAnalyticsManager()->LogMonetisationEvent(eventName);
}

void IdleGame::LogDebugEvent(const std::string& message) {
  GetAnalyticsManager()->LogDebugEvent(message);
}

void IdleGame::ShowUpgradeInterstitial() {
  ShowInterstitial(Template::AdvertServedReason::Upgrade);
}

void IdleGame::CheckForSocialDialog() {
  // The main screen is null until it has been loaded, and is passed on as it is.
  socialPrompts->AskAfterPurchase(hud->GetMainScreen());
}

void IdleGame::SaveProgress() {
  // Without this reset, SaveIfNeeded would save again on each call while nobody touches the
  // screen.
  hasUnsavedPurchase_ = false;
  // The buildings must store their state before the save starts, or the save could miss their
  // latest changes.
  SaveBuildings();
  GetSaveGameManager().SaveInBackground();
}

void IdleGame::SaveIfNeeded() {
  // The number of seconds between two saves. If the game is killed, the player loses at most this
  // much progress.
  constexpr double saveInterval = 60;
  const double now = Brumbold::SteadyTime::Now();
  // The first call finds no earlier time, so it saves at once. After that, a save is due only when
  // more than 60 seconds have passed.
  const bool isSaveDue = !lastSaveTime_ || now - *lastSaveTime_ > saveInterval;
  if (!isSaveDue) {
    // Save a purchase soon. While a finger is on the screen, wait, because the player may be about
    // to buy more.
    const bool isScreenTouched = !engine::GetService<engine::Input>().GetTouches().empty();
    if (hasUnsavedPurchase_ && !isScreenTouched) {
      // This early save leaves lastSaveTime_ alone, so the regular rhythm continues. After a
      // regular save at 100, a purchase may be saved at 112, and the next regular save is still
      // due just after 160. Failures are counted only at regular saves.
      SaveProgress();
    }
    return;
  }
  lastSaveTime_ = now;
  // SaveProgress saves in the background, so only the result of the previous save is known.
  const bool hasLastSaveFailed = engine::GetService<engine::PreferenceStore>().HasFailed();
  // Counts failures in a row, and must run before SaveProgress starts a new save. The results
  // failed, failed, succeeded give 1, 2, 0.
  failedSaves_ = hasLastSaveFailed ? failedSaves_ + 1 : 0;
  SaveProgress();
  // Only tell the player after the second failure, because the disk may have been full for just a
  // moment.
  if (failedSaves_ == 2) {
    // Comparing with exactly 2 shows the message once for each run of failures. A third failure
    // gives 3 and stays silent, while a success in between allows a new message later.
    Template::ShowUnsavedGameMessage(*this);
  }
}

void IdleGame::SaveBuildings() {
  // The controller is missing until the scene has found it. A save before that simply leaves the
  // buildings out.
  if (scene->GetBuildingsController()) {
    scene->GetBuildingsController()->SaveState();
  }
}

bool IdleGame::HasManager() {
  return GetIapManager()->IsManagerPurchased();
}

bool IdleGame::HasPurchasedNonConsumable(const std::string& id) {
  return GetIapManager()->HasPurchasedNonConsumable(id);
}

}  // namespace Game
