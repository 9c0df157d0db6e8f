#include "game/idle/idle_game_manager.h"

#include <algorithm>
#include <limits>
#include <string_view>
#include <utility>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/platform/input.h"
#include "engine/scene/frame_time.h"
#include "engine/text/numbers.h"
#include "engine/type/type_builder.h"
#include "engine/ui/pointer/event_system.h"
#include "engine/world/camera.h"
#include "engine/world/collider.h"
#include "engine/world/physics.h"
#include "framework/kernel/debug_manager.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/ui/data/selector_nodes.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "game/club/cards.h"
#include "game/club/league.h"
#include "game/club/skill_points.h"
#include "game/club/skills.h"
#include "game/club/team_slots.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/area_values.h"
#include "game/economy/areas.h"
#include "game/economy/income.h"
#include "game/economy/match_value.h"
#include "game/economy/saved_values.h"
#include "game/economy/worlds.h"
#include "game/economy/zones.h"
#include "game/idle/boosts.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/home_team.h"
#include "game/idle/match_hud.h"
#include "game/idle/match_switches.h"
#include "game/idle/open_rewards.h"
#include "game/idle/opponents.h"
#include "game/nodes/main_menu_nodes.h"
#include "game/rules/tap_layer.h"
#include "template/panels/template_ui_manager.h"

namespace Game {

namespace {

constexpr std::string_view matchCountKey = "IdleGameManager_debugMatchCount";
constexpr std::string_view offlineWinKey = "IdleGameManager_didWinOfflineMatch";
constexpr std::string_view offlinePowerKey = "IdleGameManager_offlineMatchOppPower";
constexpr int offlineMatchCount = 3;
constexpr int offlineRatingSpread = 25;

// What a short touch is.
constexpr float longestTap = 0.3f;
constexpr float longestTapMove = 6;

std::string GetMatchKey(std::string_view key, int match) {
  return std::string(key) + std::to_string(match);
}

}  // namespace

void IdleGameManager::Describe(engine::TypeBuilder<IdleGameManager>& type) {
  type.Base<IdleTemplateGameManager>();

  using Manager = IdleGameManager;
  const auto toggle = [&type](const char* property, const char* name, auto get, auto set) {
    type.Property(property, get, set)
        .ExchangedOnly()
        .Mark(Brumbold::DebugManager::OptionAttribute{.name = name});
  };
  const auto matchSwitch = [&toggle](const char* property, const char* name,
                                     bool (MatchSwitches::*get)() const,
                                     void (MatchSwitches::*set)(bool)) {
    toggle(
        property, name, [get](const Manager& manager) { return (*manager.matchSwitches.*get)(); },
        [set](Manager& manager, bool on) { (*manager.matchSwitches.*set)(on); });
  };
  matchSwitch("BatterHit100", "UA/Game/Batter Hit 100%", &MatchSwitches::GetBatterHit100,
              &MatchSwitches::SetBatterHit100);
  matchSwitch("BatterHit0", "UA/Game/Batter Hit 0%", &MatchSwitches::GetBatterHit0,
              &MatchSwitches::SetBatterHit0);
  matchSwitch("BatterFould", "UA/Game/Set Foul Ball 100%", &MatchSwitches::GetBatterFould,
              &MatchSwitches::SetBatterFould);
  matchSwitch("BatterHomeRun", "UA/Game/Set Home Run 100%", &MatchSwitches::GetBatterHomeRun,
              &MatchSwitches::SetBatterHomeRun);
  matchSwitch("BatterPowerHit", "UA/Game/Set Power Hit 100%", &MatchSwitches::GetBatterPowerHit,
              &MatchSwitches::SetBatterPowerHit);
  matchSwitch("FielderCatch", "UA/Game/Set Catch Chance 100%", &MatchSwitches::GetFielderCatch,
              &MatchSwitches::SetFielderCatch);
  matchSwitch("BallChance100", "UA/Game/Set Ball Chance 100%", &MatchSwitches::GetBallChance100,
              &MatchSwitches::SetBallChance100);
  matchSwitch("BallChance0", "UA/Game/Set Ball Chance 0%", &MatchSwitches::GetBallChance0,
              &MatchSwitches::SetBallChance0);

  // These act whatever is set.
  const auto action = [&toggle](const char* property, const char* name, void (Manager::*act)()) {
    toggle(
        property, name, [](const Manager&) { return false; },
        [act](Manager& manager, bool) { (manager.*act)(); });
  };
  action("DebugSwitchSides", "UA/Game/Switch Sides", &Manager::DebugSwitchSides);
  action("DebugUpgradeAllBuildings", "UA/Upgrade All Buildings",
         &Manager::DebugUpgradeAllBuildings);
  action("DebugUpgradeAllPlayers", "UA/Upgrade All Players", &Manager::DebugUpgradeAllPlayers);
  action("UnlockCamera", "UA/Unlock Camera", &Manager::UnlockCamera);
  action("ToggleCameraPitch", "UA/Toggle Camera Pitch", &Manager::ToggleCameraPitch);
  toggle(
      "CharacterDebug", "Character Debug", [](const Manager&) { return false; },
      [](Manager& manager, bool on) { manager.SetCharacterDebug(on); });
  toggle(
      "DebugSetGameSpeed", "UA/Set Game Speed",
      [](const Manager& manager) { return manager.GetGameSpeed(); },
      [](Manager& manager, float speed) { manager.DebugSetGameSpeed(speed); });
  toggle(
      "DebugSetRank", "Idle Template/Set Rank",
      [](const Manager& manager) { return manager.league->GetELORating(); },
      [](Manager& manager, int rating) { manager.league->SetELORating(rating); });
}
ENGINE_REGISTER_TYPE(IdleGameManager);

IdleGameManager::IdleGameManager()
    : homeTeam(std::make_unique<HomeTeam>(*this, *worlds, *cards, *teamSlots, *skills)),
      opponents(std::make_unique<Opponents>(*this, *matchValue)),
      customisation(std::make_unique<CustomisationProfile>(*homeTeam, *opponents)),
      openRewards(std::make_unique<OpenRewards>(*this)),
      matchSwitches(std::make_unique<MatchSwitches>()),
      boosts(std::make_unique<Boosts>(*this)) {
}

IdleGameManager::~IdleGameManager() = default;

TeamColours IdleGameManager::FindHomeColours() const {
  return customisation->GetCustomColours();
}

TeamColours IdleGameManager::FindAwayColours() const {
  return opponents->GetOpponentColours();
}

int IdleGameManager::GetMatchCount() {
  return ReadSavedInt(GetSaveGameManager(), matchCountKey, 0, 0, highestSavedCount);
}

void IdleGameManager::AddToMatchCount() {
  const int count = GetMatchCount();
  GetSaveGameManager().SetInt(matchCountKey,
                              std::min(count, std::numeric_limits<int>::max() - 1) + 1);
  constexpr int lastLogged = 9999;
  if (count <= lastLogged) {
    const std::string number = std::to_string(count);
    LogDesignEvent({"Matches", "Match" + std::string(4 - number.size(), '0') + number});
  }
}

double IdleGameManager::GetOfflineTotalGameValue(int power) const {
  return GetBuildingsController()
             ? matchValue->GetGameValue(power) * GetBuildingsController()->TotalSeats()
             : 0;
}

bool IdleGameManager::GetOfflineWin(int match) {
  return ReadSavedInt(GetSaveGameManager(), GetMatchKey(offlineWinKey, match), 0, 0, 1) == 1;
}

int IdleGameManager::GetOfflinePower(int match) {
  return ReadSavedInt(GetSaveGameManager(), GetMatchKey(offlinePowerKey, match), 0, 0,
                      MatchValue::highestPower);
}

void IdleGameManager::PlayOfflineMatches() {
  engine::Random& random = engine::GetService<engine::Random>();
  const Rank rank = league->GetUsersRank();
  const int lowest = league->GetPointsRequired(rank);
  const int highest = std::max(league->GetNextPointsRequired(rank), lowest);
  for (int match = 0; match < offlineMatchCount; ++match) {
    const int rating = league->GetELORating();
    const int power = std::clamp(rating + random.Range(-offlineRatingSpread, offlineRatingSpread),
                                 lowest, highest);
    const double sum = static_cast<double>(rating) + power;
    const double threshold = sum > 0 ? rating / sum : 0;
    const bool won = random.GetValue() < threshold;
    GetSaveGameManager().SetInt(GetMatchKey(offlineWinKey, match), won ? 1 : 0);
    GetSaveGameManager().SetInt(GetMatchKey(offlinePowerKey, match), power);
  }
}

void IdleGameManager::SetRewardBuff(RewardedVideoType type, double value) {
  if (type == RewardedVideoType::SkillPointBoost) {
    boosts->SetSkillTimeMultiplier(static_cast<float>(value));
  }
}

void IdleGameManager::ActivateRVPowerup(const AdsControllerOffer& offer, double amount) {
  boosts->Start(offer, amount);
}

void IdleGameManager::DectivateRVPowerup(const AdsControllerOffer& offer) {
  boosts->End(offer);
}

std::string IdleGameManager::GetRVPrefix(RewardedVideoType type) const {
  return type == RewardedVideoType::GoldReward ? worlds->GetWorldCurrencyPrefix(worlds->GetWorld())
                                               : std::string();
}

void IdleGameManager::Online() {
  IdleTemplateGameManager::Online();
  skillTimer_ = static_cast<float>(
      std::max(GetRealEpochSeconds() - skillPoints->GetTimeOfLastSkillPoint(), 0.0));
}

void IdleGameManager::SetupScene(const SceneReference& scene) {
  IdleTemplateGameManager::SetupScene(scene);

  productProcessed_ = income->ProductHasProcessed().Subscribe(
      [this](int count, double amount, const engine::Ref<engine::Object>& source) {
        OnProductProcessed(count, amount, source);
      });
  homeTeam->GiveFirstTeamName();
  // A game that was killed before its first pause has no results to tell of.
  if (!GetSaveGameManager().HasKey(GetMatchKey(offlineWinKey, 0))) {
    PlayOfflineMatches();
  }
  if (const engine::Ref<ITutorialController>& tutorial = GetTutorialController()) {
    tutorial->Setup();
  }
}

void IdleGameManager::OnProductProcessed(int /*count*/, double amount,
                                         const engine::Ref<engine::Object>& source) {
  if (const engine::Ref<IVisitor> visitor = source.As<IVisitor>()) {
    visitor->ShowCollectedMoney(Brumbold::Ui::UiTextFormat::ShortValue(amount));
    visitor->AddProductProcessedEarnings(amount);
  }
}

void IdleGameManager::OnPause(bool paused) {
  if (paused && HasComeOnline()) {
    // A boost may have let it run faster than the clock.
    skillPoints->SetTimeOfLastSkillPoint(GetEpochSeconds() - static_cast<int>(skillTimer_));
  }
  IdleTemplateGameManager::OnPause(paused);
  PlayOfflineMatches();
}

void IdleGameManager::OnFrame() {
  IdleTemplateGameManager::OnFrame();
  if (HasComeOnline()) {
    RunSkillTimer();
  }
  if (IsInputEnabled()) {
    LookForTap();
  }
}

void IdleGameManager::StartSkillPoint() {
  skillPoints->SetTimeOfLastSkillPoint(GetEpochSeconds());
}

void IdleGameManager::RunSkillTimer() {
  const int frequency = skillPoints->SkillPointFrequency();
  const int maximum = skillPoints->MaxSkillPoints();
  if (skillPoints->GetSkillPoints() >= maximum) {
    matchHud->SetSkillsTimer(frequency);
    skillTimer_ = 0;
    return;
  }
  if (skillTimer_ >= static_cast<float>(frequency)) {
    skillPoints->SetSkillPoints(skillPoints->GetSkillPoints() + 1);
    skillTimer_ = 0;
  }
  if (skillTimer_ == 0) {
    StartSkillPoint();
  }
  skillTimer_ +=
      engine::GetService<engine::FrameTime>().deltaTime * boosts->GetSkillTimeMultiplier();
  matchHud->SetSkillsTimer(std::max(frequency - static_cast<int>(skillTimer_), 0));
}

void IdleGameManager::LookForTap() {
  const std::vector<engine::Touch>& touches = engine::GetService<engine::Input>().GetTouches();
  if (touches.empty()) {
    return;
  }
  const engine::Touch& touch = touches.front();
  const float now = engine::GetService<engine::FrameTime>().time;
  switch (touch.phase) {
    case engine::TouchPhase::Began: {
      const engine::Ref<engine::EventSystem> events = engine::EventSystem::GetCurrent();
      tapTime_ =
          events && events->IsPointerOver(touch.fingerId) ? std::nullopt : std::optional(now);
      break;
    }
    case engine::TouchPhase::Moved:
      if (glm::length(touch.deltaPosition) > longestTapMove) {
        tapTime_.reset();
      }
      break;
    case engine::TouchPhase::Stationary:
      break;
    case engine::TouchPhase::Cancelled:
      tapTime_.reset();
      break;
    case engine::TouchPhase::Ended:
      if (const std::optional<float> began = std::exchange(tapTime_, std::nullopt);
          began && now - *began < longestTap &&
          glm::length(touch.deltaPosition) <= longestTapMove) {
        Tap(touch.position);
      }
      break;
  }
}

void IdleGameManager::Tap(const glm::vec2& position) {
  const engine::Ref<engine::Camera> camera = engine::Camera::GetMain();
  if (!camera) {
    return;
  }
  const std::optional<engine::RaycastHit> hit = engine::GetService<engine::Physics>().Raycast(
      camera->ScreenPointToRay(position), 1 << tapLayer);
  if (!hit) {
    return;
  }
  const engine::Ref<engine::SceneObject>& object = hit->collider->GetSceneObject();
  // The arrow of a lesson stands for what is below it.
  const auto lesson = object->GetComponentInParent<ITutorialController>();
  const engine::Ref<IBuilding> building =
      lesson ? lesson->GetPointedAt() : object->GetComponentInParent<IBuilding>();
  if (building && building->IsVendor()) {
    building->OnTapped();
    return;
  }
  if (!buildingTapsAllowed_) {
    return;
  }
  // What is ready pays, and offers are heard, whatever a lesson asks for.
  if (building && building->IsBuilt() && building->OnTapped() == IBuilding::Tap::Collected) {
    return;
  }
  if (const auto offer = object->GetComponentInParent<IRVSceneObject>();
      offer && GetAdsController()) {
    GetAdsController()->OnRVSceneObjectTapped(offer);
  } else if (!GetTutorialController() || GetTutorialController()->AcceptsTap(building)) {
    OpenPanelOf(*object, building);
  }
  // As the buttons that open menus do.
  if (GetGameMenuController() && GetGameMenuController()->IsMenuOpen()) {
    GetUiManager()->TriggerSound(Brumbold::Ui::ButtonSound::Open, object->GetName());
  }
}

void IdleGameManager::OpenPanelOf(const engine::SceneObject& object,
                                  const engine::Ref<IBuilding>& building) {
  if (building) {
    OpenPanel(building->GetAreaId());
  } else if (object.GetName() == "Management") {
    OpenPanel("Management");
  } else if (const auto player = object.GetComponentInParent<IFieldPlayer>();
             player && player->IsHomeTeam()) {
    if (!GetDebugUACameraController() || !GetDebugUACameraController()->IsFollowActive()) {
      SetCurrentPlayer(player->GetPlayerIndex());
      OpenPanel("Skills");
    }
  }
}

void IdleGameManager::CloseAllMenus() {
  if (GetGameMenuController()) {
    GetGameMenuController()->ForceCloseMenu();
  }
  if (GetMainScreen() != nullptr) {
    GetMainScreen()->CloseAll();
  }
}

void IdleGameManager::SetUIButtonsEnabled(bool enable) {
  if (const auto data = FindHudData()) {
    data->uAButtonsActiveSelector->SetCurrentBooleanState(enable);
  }
  if (GetAdsController()) {
    GetAdsController()->SetVisible(enable);
  }
}

void IdleGameManager::ShowEnableNotificationsRequest(const std::string& title,
                                                     const std::string& body,
                                                     const std::string& button) {
  if (const auto request = OpenMenu("NotificationRequest").As<INotificationRequest>()) {
    request->SetText(title, body, button, "notifications");
  }
}

void IdleGameManager::DebugSwitchSides() {
  if (GetFieldManager()) {
    GetFieldManager()->DismissCurrentBatter();
    GetFieldManager()->ChangeTeams();
  }
}

void IdleGameManager::DebugSetGameSpeed(float speed) {
  SetGameSpeed(speed);
  constexpr float gravity = -10;
  engine::GetService<engine::Physics>().gravity = {0, gravity * speed, 0};
  if (GetFieldManager()) {
    GetFieldManager()->UpdatePlayerGameSpeed();
  }
}

void IdleGameManager::SetCharacterDebug(bool enabled) {
  if (GetFieldManager()) {
    GetFieldManager()->SetUmpireDebugState(enabled);
  }
}

void IdleGameManager::DebugUpgradeAllBuildings() {
  if (!GetBuildingsController()) {
    return;
  }
  for (const engine::Ref<IBuilding>& building : GetBuildingsController()->GetBuildings()) {
    const AreaId area = building->GetAreaId();
    if (const std::string name = engine::GetEnumerationName(area); !areas->GetAreaUnlocked(name)) {
      areas->UnlockAreaNoCost(name);
    }
    for (const std::string& upgrade : areaValues->GetAreaUpgrades(area)) {
      areaUpgrades->UpgradeMaxNoCost(upgrade, area, worlds->GetWorld(), zones->GetZone());
    }
  }
  RefreshData();
}

void IdleGameManager::DebugUpgradeAllPlayers() {
  for (const PlayerIndex player : engine::GetEnumerationValues<PlayerIndex>()) {
    if (cards->GetPlayer(player)) {
      for (const Skill skill : engine::GetEnumerationValues<Skill>()) {
        skills->UpgradeMaxNoCost(skill, player, worlds->GetWorld(), zones->GetZone());
      }
    }
  }
}

void IdleGameManager::UnlockCamera() {
  if (const engine::Ref<IDragCameraController>& camera = GetCameraController()) {
    camera->SetLimitCollider({500, 10, 500});
    camera->SetExperimentValues(200, 0, 1500, {0, 175.5f, -246}, {0, 0, 0});
    camera->SetRotateEnabled(true);
  }
}

void IdleGameManager::ToggleCameraPitch() {
  showCamPitch_ = !showCamPitch_;
  if (GetDebugUACameraController()) {
    GetDebugUACameraController()->ShowCameraSlider(showCamPitch_);
  }
}

}  // namespace Game
