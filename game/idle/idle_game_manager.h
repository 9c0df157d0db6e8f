#pragma once

#include <glm/vec2.hpp>
#include <optional>
#include <string>

#include "game/idle/idle_template_game_manager.h"

namespace Game {

class Boosts;
class CustomisationProfile;
class HomeTeam;
class MatchSwitches;
class OpenRewards;
class Opponents;

// The game manager of the baseball stadium: the home team, the skill points that come with time,
// and taps on the world.
class IdleGameManager final : public IdleTemplateGameManager {
 public:
  static void Describe(engine::TypeBuilder<IdleGameManager>& type);

  IdleGameManager();
  ~IdleGameManager() override;

  // Never empty.
  const std::unique_ptr<HomeTeam> homeTeam;
  const std::unique_ptr<Opponents> opponents;
  const std::unique_ptr<CustomisationProfile> customisation;
  const std::unique_ptr<OpenRewards> openRewards;
  const std::unique_ptr<MatchSwitches> matchSwitches;
  const std::unique_ptr<Boosts> boosts;

  int GetMatchCount();
  void AddToMatchCount();
  // What a match against an opponent of that power pays, with all seats.
  double GetOfflineTotalGameValue(int power) const;
  // One of three matches that the team played while the player was away.
  bool GetOfflineWin(int match);
  int GetOfflinePower(int match);

  void SetRewardBuff(RewardedVideoType type, double value) override;
  void ActivateRVPowerup(const AdsControllerOffer& offer, double amount) override;
  void DectivateRVPowerup(const AdsControllerOffer& offer) override;
  std::string GetRVPrefix(RewardedVideoType type) const override;

  // A short touch of the world. Vendors are paid off even while taps on buildings are off.
  void Tap(const glm::vec2& position);
  bool AreBuildingTapsAllowed() const { return buildingTapsAllowed_; }
  void ToggleBuildingTaps(bool allowed) { buildingTapsAllowed_ = allowed; }

  void CloseAllMenus();
  void SetUIButtonsEnabled(bool enable);

  // For debug tools and the tutorial.
  void DebugSwitchSides();
  void DebugSetGameSpeed(float speed);
  void SetCharacterDebug(bool enabled);
  void DebugUpgradeAllBuildings();
  void DebugUpgradeAllPlayers();
  void UnlockCamera();
  void ToggleCameraPitch();

  bool IsShowingReminderNotifications() const override { return true; }
  void ShowEnableNotificationsRequest(const std::string& title, const std::string& body,
                                      const std::string& button) override;
  void Online() override;
  void SetupScene(const SceneReference& scene) override;
  void OnPause(bool paused) override;
  void OnFrame() override;
  TeamColours FindHomeColours() const override;
  TeamColours FindAwayColours() const override;

 private:
  void RunSkillTimer();
  void StartSkillPoint();
  void LookForTap();
  // What a tap on the object leads to: its building, where buildings are sold, or the player.
  void OpenPanelOf(const engine::SceneObject& object, const engine::Ref<IBuilding>& building);
  void PlayOfflineMatches();
  void OnProductProcessed(int count, double amount, const engine::Ref<engine::Object>& source);

  bool buildingTapsAllowed_ = true;
  bool showCamPitch_ = false;

  // Game time towards the next skill point.
  float skillTimer_ = 0;
  // The game time at which a touch began that may still become a tap.
  std::optional<float> tapTime_;
  engine::Subscription productProcessed_;
};

}  // namespace Game
