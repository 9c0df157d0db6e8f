/*
 * Lets tutorial data move, zoom and attach the stadium camera, and place the arrow in the world.
 * The camera actions share one Execute, which fetches the scene's camera and passes it to the
 * subclass's Move; the arrow actions implement Execute themselves and call the controller. Targets
 * come from TutorialTargets by text, from an area's building, from the current batter or from a
 * fixed position. Each action only starts its effect and returns, without waiting for a movement
 * to finish.
 */
#include "engine/navigation/navigation_agent.h"
#include "engine/type/type_builder.h"
#include "game/idle/game_scene.h"
#include "game/match/field_manager.h"
#include "game/match/player.h"
#include "game/stadium/camera/drag_camera_controller.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/tutorial/tutorial_targets.h"

// Actions for the camera and for the arrow in the world. Only data files refer to these classes.
namespace Game {

namespace {

// Returns an empty reference if the scene has no buildings controller or the area has no building.
// PanTo then leaves the camera alone.
engine::Ref<engine::Transform> FindBuilding(const TutorialController& controller, AreaId area) {
  const auto& buildings = controller.GetScene().GetBuildingsController();
  const engine::Ref<IBuilding> building = buildings ? buildings->GetBuildingById(area) : nullptr;
  return building ? building->GetBuildingObject()->GetTransform()
                  : engine::Ref<engine::Transform>();
}

}  // namespace

// Base for actions that need the camera. Subclasses override Move instead of Execute, so they
// don't have to look up the camera or check that it exists.
class TutorialCameraAction : public TutorialAction {
 public:
  static void Describe(engine::TypeBuilder<TutorialCameraAction>& type) {
    type.Base<TutorialAction>();
  }

  // Execute is final, so no subclass can bypass the camera check. If the scene's camera isn't a
  // DragCameraController, the action does nothing.
  void Execute(TutorialController& controller) final {
    if (const auto camera =
            controller.GetScene().GetCameraController().As<DragCameraController>()) {
      Move(*camera, controller);
    }
  }

 protected:
  // Does nothing by default, so a subclass without its own Move leaves the camera where it is.
  virtual void Move(DragCameraController& /*camera*/, TutorialController& /*controller*/) {}
  static void PanTo(DragCameraController& camera, const engine::Ref<engine::Transform>& target,
                    float duration) {
    // A target that wasn't found is ignored, and the camera keeps its current place.
    if (target) {
      camera.PanToTarget(target, duration, nullptr);
    }
  }
};

// Pans to the object that TutorialTargets finds for the text in target_. The lookup happens when
// the action runs, so the object needn't exist when the data is loaded.
class TutorialActionPanCamera final : public TutorialCameraAction {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionPanCamera>& type) {
    type.Base<TutorialCameraAction>();
    // The text is the name under which the field is registered. It differs from the field's own
    // name, so renaming target_ doesn't affect it, but changing the text does affect data that
    // uses it.
    type.Member("panCameraToTarget", &TutorialActionPanCamera::target_);
    ENGINE_MEMBERS(TutorialActionPanCamera, duration_);
  }

 protected:
  void Move(DragCameraController& camera, TutorialController& /*controller*/) override {
    PanTo(camera, TutorialTargets::Find(target_), duration_);
  }

 private:
  std::string target_;
  float duration_ = 1;
};
ENGINE_REGISTER_TYPE(TutorialActionPanCamera);

// Like TutorialActionPanCamera, but moves the camera at once unless the data file sets a duration.
class TutorialActionSetCameraRig final : public TutorialCameraAction {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionSetCameraRig>& type) {
    type.Base<TutorialCameraAction>();
    type.Member("setCameraRig", &TutorialActionSetCameraRig::target_);
    ENGINE_MEMBERS(TutorialActionSetCameraRig, duration_);
  }

 protected:
  void Move(DragCameraController& camera, TutorialController& /*controller*/) override {
    PanTo(camera, TutorialTargets::Find(target_), duration_);
  }

 private:
  std::string target_;
  // Zero is the only difference from the default of one in TutorialActionPanCamera.
  float duration_ = 0;
};
ENGINE_REGISTER_TYPE(TutorialActionSetCameraRig);

// Makes the camera follow the object with the name or tag `target_`. If there is no such object,
// the camera stops following.
class TutorialActionPanCameraAndSetFocus final : public TutorialCameraAction {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionPanCameraAndSetFocus>& type) {
    type.Base<TutorialCameraAction>();
    type.Member("panAndFocusCamera", &TutorialActionPanCameraAndSetFocus::target_);
    ENGINE_MEMBERS(TutorialActionPanCameraAndSetFocus, duration_);
  }

 protected:
  void Move(DragCameraController& camera, TutorialController& /*controller*/) override {
    if (const engine::Ref<engine::Transform> target = TutorialTargets::Find(target_)) {
      // Take over from any target that the camera already follows. VIPCharacter passes false here,
      // so a tutorial step has priority over a fan's request.
      constexpr bool overwrite = true;
      camera.FollowTransform(target, duration_, overwrite);
    } else {
      camera.StopFollowing();
    }
  }

 private:
  std::string target_;
  float duration_ = 1;
};
ENGINE_REGISTER_TYPE(TutorialActionPanCameraAndSetFocus);

// Pans to the building of an area. Only the lookup differs from TutorialActionPanCamera: it goes
// through the scene's buildings controller instead of TutorialTargets.
class TutorialActionPanCameraToBuilding final : public TutorialCameraAction {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionPanCameraToBuilding>& type) {
    type.Base<TutorialCameraAction>();
    // TutorialActionPanCamera registers the same name, but there it holds a text and here an area.
    // The value must therefore fit the type of the action.
    type.Member("panCameraToTarget", &TutorialActionPanCameraToBuilding::area_);
    ENGINE_MEMBERS(TutorialActionPanCameraToBuilding, duration_);
  }

 protected:
  void Move(DragCameraController& camera, TutorialController& controller) override {
    PanTo(camera, FindBuilding(controller, area_), duration_);
  }

 private:
  AreaId area_ = noArea;
  float duration_ = 1;
};
ENGINE_REGISTER_TYPE(TutorialActionPanCameraToBuilding);

// Pans to whoever is batting when the action runs. The target is read once, so a later change of
// batter doesn't start another pan.
class TutorialActionPanToBatter final : public TutorialCameraAction {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionPanToBatter>& type) {
    type.Base<TutorialCameraAction>();
    type.Member("panToBatterDuration", &TutorialActionPanToBatter::duration_);
  }

 protected:
  void Move(DragCameraController& camera, TutorialController& controller) override {
    const auto field = controller.GetScene().GetFieldManager().As<FieldManager>();
    // There may be no FieldManager or no batter at the moment. The camera then stays where it is.
    if (field && field->GetCurrentBatter()) {
      PanTo(camera, field->GetCurrentBatter()->GetTransform(), duration_);
    }
  }

 private:
  float duration_ = 1;
};
ENGINE_REGISTER_TYPE(TutorialActionPanToBatter);

// Pans to a fixed point in the world. No object is looked up, so unlike the other pans, this one
// can't be skipped for want of a target.
class TutorialActionSetCameraFollowPosition final : public TutorialCameraAction {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionSetCameraFollowPosition>& type) {
    type.Base<TutorialCameraAction>();
    // This name starts with a capital letter, unlike the others here. Keep the spelling, since it
    // is the registered name.
    type.Member("SetFollowPosition", &TutorialActionSetCameraFollowPosition::position_);
    ENGINE_MEMBERS(TutorialActionSetCameraFollowPosition, duration_);
  }

 protected:
  void Move(DragCameraController& camera, TutorialController& /*controller*/) override {
    camera.PanToTarget(position_, duration_, nullptr);
  }

 private:
  glm::vec3 position_{0};
  float duration_ = 1;
};
ENGINE_REGISTER_TYPE(TutorialActionSetCameraFollowPosition);

// Changes the size of the camera's orthographic view and leaves its position alone. The default
// duration is zero, so a gradual zoom needs a duration in the data.
class TutorialActionSetZoomLevel final : public TutorialCameraAction {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionSetZoomLevel>& type) {
    type.Base<TutorialCameraAction>();
    type.Member("setZoomLevel", &TutorialActionSetZoomLevel::zoomLevel_);
    ENGINE_MEMBERS(TutorialActionSetZoomLevel, duration_);
  }

 protected:
  void Move(DragCameraController& camera, TutorialController& /*controller*/) override {
    // In an orthographic view, a larger size shows more of the world, so larger values zoom out.
    camera.SetOrthoSize(zoomLevel_, duration_);
  }

 private:
  float zoomLevel_ = 0;
  float duration_ = 0;
};
ENGINE_REGISTER_TYPE(TutorialActionSetZoomLevel);

// Returns the zoom to the camera's own setting, for example after TutorialActionSetZoomLevel. The
// level isn't stored here, so the two actions needn't come in pairs.
class TutorialActionResetZoomLevel final : public TutorialCameraAction {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionResetZoomLevel>& type) {
    type.Base<TutorialCameraAction>();
    type.Member("resetZoomLevelDuration", &TutorialActionResetZoomLevel::duration_);
  }

 protected:
  void Move(DragCameraController& camera, TutorialController& /*controller*/) override {
    camera.ResetZoomLevel();
  }

 private:
  // Data files may set this, but the camera ignores it.
  float duration_ = 0;
};
ENGINE_REGISTER_TYPE(TutorialActionResetZoomLevel);

// Shows the arrow above the target. If there is no such target, the arrow is hidden.
class TutorialActionSetArrowLocation final : public TutorialAction {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionSetArrowLocation>& type) {
    type.Base<TutorialAction>();
    type.Member("showArrowLocation", &TutorialActionSetArrowLocation::target_);
  }

  // The lookup result is passed on even if it is empty, because that is how the arrow gets hidden.
  // The arrow has no offset here.
  void Execute(TutorialController& controller) override {
    controller.ShowWorld3DArrow(TutorialTargets::Find(target_), {0, 0, 0});
  }

 private:
  std::string target_;
};
ENGINE_REGISTER_TYPE(TutorialActionSetArrowLocation);

// Points the arrow at an area's building or at somebody walking there, with an offset from the
// data. An area without a building gives an empty target, which hides the arrow.
class TutorialActionSetArrowToBuilding final : public TutorialAction {
 public:
  static void Describe(engine::TypeBuilder<TutorialActionSetArrowToBuilding>& type) {
    type.Base<TutorialAction>();
    type.Member("buildingToPointAt", &TutorialActionSetArrowToBuilding::area_);
    ENGINE_MEMBERS(TutorialActionSetArrowToBuilding, offset_);
  }

  void Execute(TutorialController& controller) override {
    engine::Ref<engine::Transform> target = FindBuilding(controller, area_);
    // If a vendor walks about in the area, point at them instead of the building.
    if (const auto walker =
            target ? target->GetSceneObject()->GetComponentInChildren<engine::NavigationAgent>()
                   : nullptr) {
      // The agent's own transform is passed on instead of a copy of its position. If no agent is
      // found, the building stays the target.
      target = walker->GetTransform();
    }
    // The same offset applies to a building and to a walker, so choose it to suit whichever the
    // area has.
    controller.ShowWorld3DArrow(target, offset_);
  }

 private:
  AreaId area_ = noArea;
  glm::vec3 offset_{0};
};
ENGINE_REGISTER_TYPE(TutorialActionSetArrowToBuilding);

}  // namespace Game
