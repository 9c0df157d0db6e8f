#pragma once

#include <functional>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/base/ref.h"
#include "engine/type/enumeration.h"
#include "game/rules/area_id.h"
#include "game/rules/enums.h"
#include "game/rules/tuning_rewards.h"

namespace engine {
class SceneObject;
class Sprite;
class Transform;
}  // namespace engine

// What the game manager, and folders below the stadium, the match and the menus, call on them.
// GameScene finds the controllers in their scenes; the folders above take the whole class by
// Ref::As<Class>() once, when they are set up.
namespace Game {

class IdleGame;
using RewardedVideoType = MetaDataStorageRewardedVideo::Type;

// One area's building in the stadium.
class IBuilding {
 public:
  virtual ~IBuilding() = default;
  virtual AreaId GetAreaId() const = 0;
  virtual bool IsBuilt() const = 0;
  virtual engine::Ref<engine::SceneObject> GetBuildingObject() const = 0;
  virtual void PlayUnlockEffect() = 0;
  // A new building stays the lot that it was until the camera has come to it.
  virtual void RiseAfter(float /*seconds*/) {}
  // Looks at the building while its menu is open. False when it has no camera of its own.
  virtual bool ToggleMenuOpened(bool /*opened*/) { return false; }

  // What a tap on the building itself does.
  enum class Tap { OpensPanel, Collected };
  virtual Tap OnTapped() { return Tap::OpensPanel; }
  // A vendor who walks about collects always, and never opens a panel.
  virtual bool IsVendor() const { return false; }
};

class IBuildingsController {
 public:
  virtual ~IBuildingsController() = default;
  virtual std::vector<engine::Ref<IBuilding>> GetBuildings() const = 0;
  // Empty when no building stands for the area.
  virtual engine::Ref<IBuilding> GetBuildingById(AreaId area) const = 0;
  // Whether the player can afford a new area of the department now.
  virtual bool CanUnlock(DepartmentId department) const = 0;
  // Whether the area is open and has an upgrade that the player can pay.
  virtual bool CanUpgrade(AreaId area) const = 0;
  virtual int TotalSeats() const = 0;
  // Whether any vendor works there.
  virtual bool HasVendors() const = 0;
  // The stands are full during a match and empty after it.
  virtual void ShowCrowds(bool show) = 0;
  virtual void RefreshData() = 0;
  virtual void ResetAllBuildings() = 0;
  // Shows what the present world's stored state says, after the buildings have been reset.
  virtual void RefreshBuiltBuildings() = 0;
  virtual void SaveState() = 0;
  virtual void SetConcessionADBoost(bool active) = 0;
  virtual engine::Ref<engine::Sprite> GetSpriteForPowerUp(PowerUp powerUp) const = 0;
  virtual engine::Ref<engine::Sprite> GetSpriteForRank(Rank rank) const = 0;
  virtual engine::Ref<engine::Sprite> GetPlayerFaceSprite(PlayerGender gender) const = 0;
};

// A fan who walks through the stadium.
class IVisitor {
 public:
  virtual ~IVisitor() = default;
  virtual void ShowCollectedMoney(const std::string& amount) = 0;
  virtual void AddProductProcessedEarnings(double amount) = 0;
};

// All fans together. A service; without a stadium there are none.
class Visitors {
 public:
  virtual ~Visitors() = default;
  virtual int GetNumberOfActiveCharacters() const { return 0; }
  // No more come while there are as many.
  int maximum = 500;
  bool IsSpaceInBase() const { return GetNumberOfActiveCharacters() < maximum; }
  // Sends every fan home at once.
  virtual void Shutdown() {}
  // Those who stand in no queue walk at their authored speed times the present multiplier.
  virtual void RefreshWalkSpeeds() {}
};

// How a match ended for the home team.
struct MatchResult {
  MatchOutcome outcome = MatchOutcome::Lost;
  int homeScore = 0;
  int awayScore = 0;
  // With the bonus for a win.
  double pay = 0;
  // In the league, before the match and by it.
  int formerRating = 0;
  int ratingChange = 0;
};

class IFieldManager {
 public:
  virtual ~IFieldManager() = default;
  // Until a match has ended, a lost one without pay.
  virtual MatchResult GetLastResult() const = 0;
  virtual engine::Event<const MatchResult&>& MatchHasEnded() = 0;
  // A match against the present opponent begins. The one that is on pays its share until now, and
  // in the league it counts as lost for a home team that is behind.
  virtual void StartNewGame() = 0;
  // Ends the match that is on: it is paid and counts, but never as lost. For a player who does not
  // give it up by his own choice.
  virtual void SettleMatch() = 0;
  // Colours that an opponent can wear.
  virtual TeamColours GetRandomColour() const = 0;
  // The home team was told other field positions, or another batting order.
  virtual void UpdatePlayerPositions() = 0;
  virtual void UpdateBattingPosition() = 0;
  // A match is being played.
  virtual bool IsInGame() const = 0;
  // What a match against the present opponent pays, before the bonus for a win.
  virtual double GetTotalGameValue() const = 0;
  virtual void ChangeTeams() = 0;
  virtual void UpdatePlayerGameSpeed() = 0;
  // Takes the batter from the plate, so that the sides can change.
  virtual void DismissCurrentBatter() = 0;
  virtual void SetUmpireDebugState(bool enabled) = 0;
  // Empty while there is no ball.
  virtual engine::Ref<engine::Transform> GetBallTransform() const { return {}; }
};

// A player on the field, as a tap finds him.
class IFieldPlayer {
 public:
  virtual ~IFieldPlayer() = default;
  virtual PlayerIndex GetPlayerIndex() const = 0;
  virtual bool IsHomeTeam() const = 0;
};

enum class TypeOfInputAllowed { None, Drag, Zoom, All };
ENGINE_ENUMERATION(TypeOfInputAllowed, None, Drag, Zoom, All);

class IDragCameraController {
 public:
  virtual ~IDragCameraController() = default;
  virtual void SetInputEnabled(bool enabled) = 0;
  virtual void SetCurrentlyAllowedInput(TypeOfInputAllowed type) = 0;
  // For an element in the world that has no use for a drag: the fingers move the view from now on.
  virtual void TakeOverTouches() = 0;
  virtual void PanToTarget(const engine::Ref<engine::Transform>& target, float duration,
                           std::function<void()> onComplete) = 0;
  virtual void SetLimitCollider(const glm::vec3& size) = 0;
  virtual void SetExperimentValues(float maximumFieldOfView, float nearClip, float farClip,
                                   const glm::vec3& followOffset,
                                   const glm::vec3& followDamping) = 0;
  virtual void SetRotateEnabled(bool enabled) = 0;
  // Whether the world's point lies within the picture.
  virtual bool PointOnScreen(const glm::vec3& point) const = 0;
  virtual bool IsZoomedClose() const = 0;
  // The camera has turned: what faces it must turn too.
  virtual engine::Event<>& RefreshProgressTimers() = 0;
  // Chases the object until StopFollowing. One that it chases already gives way only if it must.
  virtual void FollowTransform(const engine::Ref<engine::Transform>& target, bool overwrite) = 0;
  virtual void StopFollowing() = 0;
  // The width of the view in units, and the seconds that a change of it takes.
  virtual void SetZoomWidth(float width) = 0;
  virtual float GetZoomDamping() const = 0;
  virtual void SetZoomDamping(float damping) = 0;
};

class IDebugCameraController {
 public:
  virtual ~IDebugCameraController() = default;
  virtual bool IsFollowActive() const = 0;
  virtual void ShowCameraSlider(bool show) = 0;
};

// A power-up that a rewarded video pays for.
struct AdsControllerOffer {
  RewardedVideoType type = RewardedVideoType::Undefined;
  float multiplier = 1;
};

// The button of one power-up in the main screen.
class IAdPowerUpButton {
 public:
  virtual ~IAdPowerUpButton() = default;
  virtual RewardedVideoType GetPowerUpType() const = 0;
};

// An object in the stadium that offers a power-up, such as the investor's car.
class IRVSceneObject {
 public:
  virtual ~IRVSceneObject() = default;
  virtual RewardedVideoType GetPowerUpType() const = 0;
};

class IAdsController {
 public:
  virtual ~IAdsController() = default;
  virtual void Setup(const engine::Ref<IdleGame>& game) = 0;
  virtual void Reset() = 0;
  virtual void ForcePowerUp(RewardedVideoType type, float value) = 0;
  virtual void OnRVSceneObjectTapped(const engine::Ref<IRVSceneObject>& object) = 0;
  virtual void SetVisible(bool visible) = 0;
  // As of the main screen: below a menu that covers them no buttons are drawn. They go on working.
  virtual void SetDrawn(bool isDrawn) = 0;
};

class IGameMenu {
 public:
  virtual ~IGameMenu() = default;
  // Something lies over its first page, such as a player's card. The back key puts that away first.
  virtual bool IsCovered() const { return false; }
};

// The menu that asks for notifications; the keys are those of texts in the sheet.
class INotificationRequest {
 public:
  virtual ~INotificationRequest() = default;
  virtual void SetText(const std::string& titleKey, const std::string& bodyKey,
                       const std::string& buyKey, const std::string& sheet) = 0;
};

class IGameMenuController {
 public:
  virtual ~IGameMenuController() = default;
  virtual void Setup(const engine::Ref<IdleGame>& game) = 0;
  // Empty, and opens nothing, while another menu still slides.
  virtual engine::Ref<IGameMenu> OpenMenu(const std::string& menuId) = 0;
  virtual engine::Ref<IGameMenu> OpenVideoRewardPopup(
      const std::string& menuId, const engine::Ref<IAdPowerUpButton>& powerUp) = 0;
  virtual void CloseMenu() = 0;
  // At once, without a slide.
  virtual void ForceCloseMenu() = 0;
  virtual bool IsMenuOpen() const = 0;
  // The popup of OpenVideoRewardPopup is the present menu.
  virtual bool IsVideoRewardPopupOpen() const { return false; }
  // A slide has ended; with the menu that is open now, or none.
  virtual engine::Event<engine::Ref<IGameMenu>>& TransitionDoneAction() = 0;
};

class ITutorialController {
 public:
  virtual ~ITutorialController() = default;
  virtual void SetActive(const engine::Ref<IdleGame>& game) = 0;
  virtual void Setup() = 0;
  // A phase runs: popups and offers wait.
  virtual bool IsRunning() const = 0;
  // The coach has begun with the present phase. Until then it only waits for its moment.
  virtual bool HasSpoken() const = 0;
  // A phase runs, or one of the first is still to come, which wait for nothing.
  virtual bool IsTeaching() const = 0;
  // A lesson waits until the player has started a match.
  virtual bool AsksForMatch() const = 0;
  // The building below the arrow of a lesson.
  virtual engine::Ref<IBuilding> GetPointedAt() const = 0;
  // While the arrow of a lesson stands over a building, a tap that misses it opens nothing else,
  // and while the player is to drag the view, no tap does.
  virtual bool AcceptsTap(const engine::Ref<IBuilding>& building) const = 0;
  virtual engine::Event<std::string>& OnPhaseStarted() = 0;
  virtual engine::Event<>& OnPhaseEnded() = 0;
};

}  // namespace Game
