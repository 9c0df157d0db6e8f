#pragma once

#include <functional>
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

// Interfaces to the stadium, the match and the menus, for code that must not include their headers,
// such as the game manager. GameScene finds the objects that implement the interfaces.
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
  // Switches to the building's own camera while its menu is open. Returns false if the building has
  // no camera.
  virtual bool ToggleMenuOpened(bool /*opened*/) { return false; }

  // What a tap on the building does: OpensPanel, or Collected if it has collected the building's
  // money.
  enum class Tap { OpensPanel, Collected };
  virtual Tap OnTapped() { return Tap::OpensPanel; }
  // Whether this is a vendor who walks around. A tap on a vendor can only collect money, and never
  // opens a panel.
  virtual bool IsVendor() const { return false; }
};

class IBuildingsController {
 public:
  virtual ~IBuildingsController() = default;
  // Sorted by cost, the cheapest area first.
  virtual std::vector<engine::Ref<IBuilding>> GetBuildings() const = 0;
  // In the order in which the scene contains them.
  virtual std::vector<engine::Ref<IBuilding>> GetBuildings(DepartmentId department) const = 0;
  // Empty if the area has no building.
  virtual engine::Ref<IBuilding> GetBuildingById(AreaId area) const = 0;
  // Whether the player can afford a new area of the department now.
  virtual bool CanUnlock(DepartmentId department) const = 0;
  virtual int TotalSeats() const = 0;
  // Makes the crowds in the stands jump during a match, or sit still after it.
  virtual void ShowCrowds(bool show) = 0;
  virtual void RefreshData() = 0;
  virtual void ResetAllBuildings() = 0;
  // Updates the list of buildings that are built. If the world has changed, call ResetAllBuildings
  // first.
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

// Counts and controls all fans in the stadium. This base class is used when there is no stadium.
class Visitors {
 public:
  virtual ~Visitors() = default;
  virtual int GetNumberOfActiveCharacters() const { return 0; }
  // The maximum number of fans. No new fans come when it is reached.
  int maximum = 500;
  bool IsSpaceInBase() const { return GetNumberOfActiveCharacters() < maximum; }
  // Removes all fans at once.
  virtual void Shutdown() {}
  // Applies the current speed multiplier to all fans, except those who are visiting a building.
  virtual void RefreshWalkSpeeds() {}
};

// How a match ended for the home team.
struct MatchResult {
  MatchOutcome outcome = MatchOutcome::Lost;
  // Includes the bonus for a win.
  double pay = 0;
  // The league rating before the match, and how much the match has changed it.
  int formerRating = 0;
  int ratingChange = 0;
};

class IFieldManager {
 public:
  virtual ~IFieldManager() = default;
  // Until the first match has ended, returns a lost match without pay.
  virtual MatchResult GetLastResult() const = 0;
  virtual engine::Event<const MatchResult&>& MatchHasEnded() = 0;
  // Starts a match against the current opponent. If another match is still running, that match ends
  // and pays for the time until now. It counts as lost if the home team is behind.
  virtual void StartNewGame() = 0;
  // Random colours for an opponent.
  virtual TeamColours GetRandomColour() const = 0;
  // To be called when the home team's field positions or its batting order have changed.
  virtual void UpdatePlayerPositions() = 0;
  virtual void UpdateBattingPosition() = 0;
  // Whether a match is being played.
  virtual bool IsInGame() const = 0;
  // The pay for a match against the current opponent, without the bonus for a win.
  virtual double GetTotalGameValue() const = 0;
  virtual void ChangeTeams() = 0;
  virtual void UpdatePlayerGameSpeed() = 0;
  // Makes the batter leave the plate, so that the teams can change sides.
  virtual void DismissCurrentBatter() = 0;
  virtual void SetUmpireDebugState(bool enabled) = 0;
  // Empty while there is no ball.
  virtual engine::Ref<engine::Transform> GetBallTransform() const { return {}; }
};

// A team member on the field, for code that handles taps.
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
  virtual void PanToTarget(const engine::Ref<engine::Transform>& target, float duration,
                           std::function<void()> onComplete) = 0;
  virtual void SetLimitCollider(const glm::vec3& size) = 0;
  virtual void SetExperimentValues(float maximumFieldOfView, float nearClip, float farClip,
                                   const glm::vec3& followOffset,
                                   const glm::vec3& followDamping) = 0;
  virtual void SetRotateEnabled(bool enabled) = 0;
  // Whether this point of the world is on the screen.
  virtual bool PointOnScreen(const glm::vec3& point) const = 0;
  virtual bool IsZoomedClose() const = 0;
  // Raised when the player turns the camera with two fingers, so that the progress timers in the
  // stadium can turn towards the camera.
  virtual engine::Event<>& RefreshProgressTimers() = 0;
  // Follows the object until StopFollowing. If the camera already follows another object, this only
  // has an effect if `overwrite` is true.
  virtual void FollowTransform(const engine::Ref<engine::Transform>& target, bool overwrite) = 0;
  virtual void StopFollowing() = 0;
  // Zooms the camera. Despite its name, `width` is half the height of the view, in world units.
  virtual void SetZoomWidth(float width) = 0;
  // The damping is roughly how many seconds a zoom takes.
  virtual float GetZoomDamping() const = 0;
  virtual void SetZoomDamping(float damping) = 0;
};

class IDebugCameraController {
 public:
  virtual ~IDebugCameraController() = default;
  virtual bool IsFollowActive() const = 0;
  virtual void ShowCameraSlider(bool show) = 0;
};

// A power-up that the player gets for watching a video.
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
  // Makes the buttons of the power-ups invisible while a menu covers them. Their countdowns
  // continue.
  virtual void SetDrawn(bool isDrawn) = 0;
};

class IGameMenu {
 public:
  virtual ~IGameMenu() = default;
};

// The menu that asks the player to allow notifications. SetText takes the keys of translated texts.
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
  // Opens nothing and returns an empty reference while another menu is still sliding in or out.
  virtual engine::Ref<IGameMenu> OpenMenu(const std::string& menuId) = 0;
  virtual engine::Ref<IGameMenu> OpenVideoRewardPopup(
      const std::string& menuId, const engine::Ref<IAdPowerUpButton>& powerUp) = 0;
  virtual void CloseMenu() = 0;
  // Closes the menu at once, without an animation.
  virtual void ForceCloseMenu() = 0;
  virtual bool IsMenuOpen() const = 0;
  // Whether the open menu is the popup of OpenVideoRewardPopup.
  virtual bool IsVideoRewardPopupOpen() const { return false; }
  // Raised when a menu has finished sliding. The argument is the menu that is open now, if any.
  virtual engine::Event<engine::Ref<IGameMenu>>& TransitionDoneAction() = 0;
};

class ITutorialController {
 public:
  virtual ~ITutorialController() = default;
  virtual void SetActive(const engine::Ref<IdleGame>& game) = 0;
  virtual void Setup() = 0;
  // Whether a phase of the tutorial is running. Popups and offers must wait for its end.
  virtual bool IsRunning() const = 0;
  virtual engine::Event<std::string>& OnPhaseStarted() = 0;
  virtual engine::Event<>& OnPhaseEnded() = 0;
};

}  // namespace Game
