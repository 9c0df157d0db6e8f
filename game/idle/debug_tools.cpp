/*
 * Registers the entries of the debug menu as properties of IdleGame and carries out the larger
 * actions behind them. Describe wraps the type builder in a DebugMenu and passes it to one
 * function for each subject. These functions register small lambdas, which receive the game as an
 * argument and reach its systems from there. Actions with several steps go through DebugTools,
 * which asks GameScene for the stadium's controllers and skips the steps that need a missing one.
 */
#include "game/idle/debug_tools.h"

#include <functional>
#include <string>

#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "engine/world/physics.h"
#include "framework/kernel/debug_manager.h"
#include "game/club/cards.h"
#include "game/club/league.h"
#include "game/club/skill_points.h"
#include "game/club/skills.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/area_values.h"
#include "game/economy/areas.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/economy/zones.h"
#include "game/idle/absence_tracker.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/idle_game.h"
#include "game/idle/match_switches.h"
#include "game/idle/social_prompts.h"

namespace Game {

namespace {

// Adds entries to the debug menu. Each entry is a property of IdleGame.
class DebugMenu {
 public:
  explicit DebugMenu(engine::TypeBuilder<IdleGame>& type) : type_(type) {}

  template <typename Get>
  void AddReadOnlyValue(const std::string& property, const std::string& entry, Get get) const {
    // There is no setter, so the entry can show a value but not change it.
    type_.Property(property, get)
        .SerialisedOnly()
        .Mark(Brumbold::DebugManager::OptionAttribute{.name = entry});
  }
  template <typename Get, typename Set>
  void AddOption(const std::string& property, const std::string& entry, Get get, Set set) const {
    type_.Property(property, get, set)
        .SerialisedOnly()
        .Mark(Brumbold::DebugManager::OptionAttribute{.name = entry});
  }
  // Adds an entry that works like a button: it runs the action each time the user switches it on or
  // off.
  template <typename Act>
  void AddAction(const std::string& property, const std::string& entry, Act act) const {
    // The property has no state of its own. The setter ignores the new value and keeps a copy of
    // the action, because it runs long after this function has returned.
    AddOption(
        property, entry, [](const IdleGame&) { return false; },
        [act](IdleGame& game, bool) { act(game); });
  }
  void AddTool(const std::string& property, const std::string& entry,
               void (DebugTools::*act)()) const {
    // The tools are looked up when the entry is used, not when it is registered.
    AddAction(property, entry, [act](IdleGame& game) { std::invoke(act, *game.debugTools); });
  }
  // Callers pass only the last part of the path: "Batter Hit 0%" becomes "UA/Game/Batter Hit 0%".
  void AddMatchSwitch(const std::string& property, const std::string& entry,
                      bool (MatchSwitches::*get)() const, void (MatchSwitches::*set)(bool)) const {
    AddOption(
        property, "UA/Game/" + entry,
        [get](const IdleGame& game) { return std::invoke(get, *game.matchSwitches); },
        [set](IdleGame& game, bool on) { std::invoke(set, *game.matchSwitches, on); });
  }
  // Adds entries for one of the two clocks that measure an absence: its current time, the length of
  // the last absence, and the time since the absence began and ended.
  void AddClock(const std::string& property, const std::string& entry,
                double OfflinePay::Moment::*clock) const {
    // For example, "DebugTime" and "Wall Time" give the property "DebugTimeTotal" at "Idle
    // Template/Wall Time/Total".
    const std::string path = "Idle Template/" + entry;
    // The clock is a pointer to a member of Moment, so the same lambdas work for real time and for
    // uptime.
    AddReadOnlyValue(property + "Total", path + "/Total",
                     [clock](const IdleGame&) { return AbsenceTracker::GetNow().*clock; });
    // If the absence began at 1000 and ended at 1600, and it is now 1700, Offline shows 600, Since
    // Offline 700 and Since Online 100.
    AddReadOnlyValue(property + "Offline", path + "/Offline", [clock](const IdleGame& game) {
      return game.absenceTracker->GetAbsenceEnd().*clock -
             game.absenceTracker->GetAbsenceStart().*clock;
    });
    AddReadOnlyValue(
        property + "SinceOffline", path + "/Since Offline", [clock](const IdleGame& game) {
          return AbsenceTracker::GetNow().*clock - game.absenceTracker->GetAbsenceStart().*clock;
        });
    AddReadOnlyValue(
        property + "SinceOnline", path + "/Since Online", [clock](const IdleGame& game) {
          return AbsenceTracker::GetNow().*clock - game.absenceTracker->GetAbsenceEnd().*clock;
        });
  }

 private:
  // Not owned. The builder must outlive the menu.
  engine::TypeBuilder<IdleGame>& type_;
};

void AddBalancesAndRating(const DebugMenu& menu) {
  menu.AddOption(
      "DebugMoney", "Idle Template/Set Soft Currency",
      [](const IdleGame& game) { return game.wallet->GetCurrency(); },
      [](IdleGame& game, double value) { game.wallet->SetCurrency(value); });
  menu.AddOption(
      "DebugHardMoney", "Idle Template/Set Hard Currency",
      [](const IdleGame& game) { return game.wallet->GetHardCurrency(); },
      [](IdleGame& game, double value) { game.wallet->SetHardCurrency(value); });
  menu.AddOption(
      "DebugSkillPoints", "Idle Template/Set Skill Points",
      [](const IdleGame& game) { return game.skillPoints->GetSkillPoints(); },
      [](IdleGame& game, int value) { game.skillPoints->SetSkillPoints(value); });
  menu.AddOption(
      "DebugSetRank", "Idle Template/Set Rank",
      [](const IdleGame& game) { return game.league->GetELORating(); },
      [](IdleGame& game, int rating) { game.league->SetELORating(rating); });
}

// In the debug menu, the fans in the stadium are called "soldiers in base".
void AddFans(const DebugMenu& menu) {
  // The limit belongs to the Visitors service, not to the game object, so the lambdas ignore their
  // argument.
  menu.AddOption(
      "MaxSoldiers", "Idle Template/Max Soldiers In Base",
      [](const IdleGame&) { return engine::GetService<Visitors>().maximum; },
      [](IdleGame&, int value) { engine::GetService<Visitors>().maximum = value; });
  menu.AddReadOnlyValue(
      "CurrentSoldiers", "Idle Template/Current Soldiers In Base",
      [](const IdleGame&) { return engine::GetService<Visitors>().GetNumberOfActiveCharacters(); });
}

void AddAbsences(const DebugMenu& menu) {
  menu.AddReadOnlyValue("DebugOffline", "Idle Template/Offline", [](const IdleGame& game) {
    // Only limits the paid part of the absence, which isn't shown here.
    constexpr int maximumPaid = 0;
    // This only reads the two stored moments. Calling EndAbsence to get the length would end an
    // absence just to show it.
    return OfflinePay::MeasureAbsence(game.absenceTracker->GetAbsenceStart(),
                                      game.absenceTracker->GetAbsenceEnd(), maximumPaid)
        .measured;
  });
  menu.AddClock("DebugTime", "Wall Time", &OfflinePay::Moment::realTime);
  // Uptime starts again when the device boots, and these entries subtract without a lower limit.
  // If the absence began at 5000 and ended at 200 after a restart, Offline shows -4800.
  menu.AddClock("DebugUptime", "Uptime", &OfflinePay::Moment::uptime);
}

void AddDialogs(const DebugMenu& menu) {
  menu.AddAction("DebugForceCampaignDialog", "Idle Template/Force Ad Campaign Dialog",
                 [](IdleGame& game) { game.hud->ShowCampaign(); });
  menu.AddAction("DebugForceDiscordDialog", "Idle Template/Force Discord Dialog",
                 [](IdleGame& game) {
                   // The game only shows this dialog once, and only after an absence.
                   game.socialPrompts->SetSeenJoinDiscord(false);
                   game.socialPrompts->SetHasBeenOffline(true);
                   // This call receives only the screen, so the choice of dialog depends on the
                   // flags, which must be set first.
                   game.socialPrompts->ShowSocialDialog(game.hud->GetMainScreen());
                 });
  menu.AddAction("DebugForceReviewDialog", "Idle Template/Force Review Dialog", [](IdleGame& game) {
    // The review dialog only comes after the Discord dialog, and not twice on the same day.
    game.socialPrompts->SetSeenJoinDiscord(true);
    game.socialPrompts->SetReviewLastSeenDay(0);
    game.socialPrompts->ShowSocialDialog(game.hud->GetMainScreen());
  });
}

void AddMatch(const DebugMenu& menu) {
  using Switches = MatchSwitches;
  // Each entry joins a getter and a setter of MatchSwitches. A new switch needs such a pair and
  // one more call here.
  menu.AddMatchSwitch("BatterHit100", "Batter Hit 100%", &Switches::GetBatterHit100,
                      &Switches::SetBatterHit100);
  menu.AddMatchSwitch("BatterHit0", "Batter Hit 0%", &Switches::GetBatterHit0,
                      &Switches::SetBatterHit0);
  menu.AddMatchSwitch("BatterFould", "Set Foul Ball 100%", &Switches::GetBatterFould,
                      &Switches::SetBatterFould);
  menu.AddMatchSwitch("BatterHomeRun", "Set Home Run 100%", &Switches::GetBatterHomeRun,
                      &Switches::SetBatterHomeRun);
  menu.AddMatchSwitch("BatterPowerHit", "Set Power Hit 100%", &Switches::GetBatterPowerHit,
                      &Switches::SetBatterPowerHit);
  menu.AddMatchSwitch("FielderCatch", "Set Catch Chance 100%", &Switches::GetFielderCatch,
                      &Switches::SetFielderCatch);
  menu.AddMatchSwitch("BallChance100", "Set Ball Chance 100%", &Switches::GetBallChance100,
                      &Switches::SetBallChance100);
  menu.AddMatchSwitch("BallChance0", "Set Ball Chance 0%", &Switches::GetBallChance0,
                      &Switches::SetBallChance0);
  menu.AddTool("DebugSwitchSides", "UA/Game/Switch Sides", &DebugTools::SwitchSides);
  // The speed is read directly but set through DebugTools, because a change must also reach
  // gravity and the players.
  menu.AddOption(
      "DebugSetGameSpeed", "UA/Set Game Speed",
      [](const IdleGame& game) { return game.matchSwitches->GetGameSpeed(); },
      [](IdleGame& game, float speed) { game.debugTools->SetGameSpeed(speed); });
  // The menu always shows this option as off, because its state can't be read.
  menu.AddOption(
      "CharacterDebug", "Character Debug", [](const IdleGame&) { return false; },
      [](IdleGame& game, bool on) { game.debugTools->SetCharacterDebug(on); });
}

}  // namespace

void IdleGame::Describe(engine::TypeBuilder<IdleGame>& type) {
  type.Base<BasicTemplateGameManager>();
  // Only needed during registration. The lambdas capture what they need by value, so none of them
  // refers to this object afterwards.
  const DebugMenu menu(type);
  AddBalancesAndRating(menu);
  AddFans(menu);
  AddAbsences(menu);
  AddDialogs(menu);
  AddMatch(menu);
  menu.AddTool("DebugUpgradeAllBuildings", "UA/Upgrade All Buildings",
               &DebugTools::UpgradeAllBuildings);
  menu.AddTool("DebugUpgradeAllPlayers", "UA/Upgrade All Players", &DebugTools::UpgradeAllPlayers);
  menu.AddTool("UnlockCamera", "UA/Unlock Camera", &DebugTools::UnlockCamera);
  menu.AddTool("ToggleCameraPitch", "UA/Toggle Camera Pitch", &DebugTools::ToggleCameraPitch);
}

void DebugTools::SwitchSides() {
  // Without a field manager, the button does nothing.
  if (const engine::Ref<IFieldManager>& field = game_.scene->GetFieldManager()) {
    // Dismiss the batter first, so that the teams change without a current batter.
    field->DismissCurrentBatter();
    field->ChangeTeams();
  }
}

void DebugTools::SetGameSpeed(float speed) {
  // Store the speed first: UpdatePlayerGameSpeed takes no argument, so it can't get the new speed
  // from this call.
  game_.matchSwitches->SetGameSpeed(speed);
  // Roughly speed up the balls, too: with more gravity, they are launched at a higher speed.
  constexpr float gravity = -10;
  // Calculated from the constant, not from the current gravity, so repeated calls don't add up.
  // Speed 1 gives -10, and speed 2 gives -20.
  engine::GetService<engine::Physics>().gravity = {0, gravity * speed, 0};
  // The stored speed and the gravity change even if there is no field whose players could be
  // updated.
  if (game_.scene->GetFieldManager()) {
    game_.scene->GetFieldManager()->UpdatePlayerGameSpeed();
  }
}

void DebugTools::SetCharacterDebug(bool enabled) {
  // The setting isn't remembered. Without a field manager it is dropped, and it isn't applied to a
  // field that is loaded later.
  if (game_.scene->GetFieldManager()) {
    game_.scene->GetFieldManager()->SetUmpireDebugState(enabled);
  }
}

// Unlocks each building's area and raises its upgrades to the maximum, all without cost. Only the
// buildings of the loaded stadium are covered, and the upgrades apply to the current world and
// zone.
void DebugTools::UpgradeAllBuildings() {
  const engine::Ref<IBuildingsController>& buildings = game_.scene->GetBuildingsController();
  if (!buildings) {
    return;
  }
  for (const engine::Ref<IBuilding>& building : buildings->GetBuildings()) {
    const AreaId area = building->GetAreaId();
    // Areas identifies an area by its name, while the upgrades take the AreaId, so both are
    // needed.
    const std::string name = engine::GetEnumerationName(area);
    // Areas that are already unlocked skip this step but still get their upgrades.
    if (!game_.areas->GetAreaUnlocked(name)) {
      game_.areas->UnlockAreaNoCost(name);
    }
    for (const std::string& upgrade : game_.areaValues->GetAreaUpgrades(area)) {
      game_.areaUpgrades->UpgradeMaxNoCost(upgrade, area, game_.worlds->GetWorld(),
                                           game_.zones->GetZone());
    }
  }
  // The loop changes the economy's objects directly, without the controller. One refresh at the
  // end is enough for all buildings.
  buildings->RefreshData();
}

// Needs no stadium, because it works only with cards and skills. As with the buildings, the
// upgrades apply to the current world and zone.
void DebugTools::UpgradeAllPlayers() {
  for (const PlayerIndex player : engine::GetEnumerationValues<PlayerIndex>()) {
    // The loop runs over all values of the enumeration, so skip those for which there is no
    // player.
    if (game_.cards->GetPlayer(player)) {
      for (const Skill skill : engine::GetEnumerationValues<Skill>()) {
        game_.skills->UpgradeMaxNoCost(skill, player, game_.worlds->GetWorld(),
                                       game_.zones->GetZone());
      }
    }
  }
}

// Replaces the camera's limits and lens values. Nothing here saves the old ones, so using the
// button again doesn't restore them but sets the same values once more.
void DebugTools::UnlockCamera() {
  const engine::Ref<IDragCameraController>& camera = game_.scene->GetCameraController();
  if (!camera) {
    return;
  }
  // Let the camera leave the stadium.
  const glm::vec3 limits(500, 10, 500);
  camera->SetLimitCollider(limits);
  // Larger than any possible field of view, so that the player can zoom out freely.
  constexpr float maximumFieldOfView = 200;
  // The stadium's camera is orthographic, so 0 is valid.
  constexpr float nearClip = 0;
  constexpr float farClip = 1500;
  // The camera is 175.5 above and 246 behind its target. Aimed at the target, it looks down at
  // about 35.5 degrees from a distance of about 302, well within the far clip.
  const glm::vec3 followOffset(0, 175.5f, -246);
  // Without damping, the camera follows its target with no delay.
  const glm::vec3 followDamping(0);
  camera->SetExperimentValues(maximumFieldOfView, nearClip, farClip, followOffset, followDamping);
  camera->SetRotateEnabled(true);
}

void DebugTools::ToggleCameraPitch() {
  // The flag changes even if there is no controller to show the slider, so two presses without one
  // cancel each other out.
  showCamPitch_ = !showCamPitch_;
  if (game_.scene->GetDebugUACameraController()) {
    game_.scene->GetDebugUACameraController()->ShowCameraSlider(showCamPitch_);
  }
}

}  // namespace Game
