#pragma once

#include <glm/vec2.hpp>
#include <vector>

#include "engine/maths/geometry.h"
#include "framework/ui/binding/bound_populator.h"
#include "template/adverts/random_advert_selector.h"

namespace engine {
class Canvas;
}

namespace Game {

class UiDataStorageNodeIdleRandomRewardAdvert final : public Brumbold::Ui::UiDataStorageNode {
 public:
  ENGINE_BASES(UiDataStorageNodeIdleRandomRewardAdvert, Brumbold::Ui::UiDataStorageNode);
};

// A button that flies around the screen to offer a reward. It enters from the corner that is
// farthest from the player's finger, pauses at random points, and leaves through a corner.
class UiIdleRandomRewardAdvertPopulator final
    : public Brumbold::Ui::BoundPopulator<UiDataStorageNodeIdleRandomRewardAdvert,
                                          Template::UiRandomAdvertPopulator> {
 public:
  static void Describe(engine::TypeBuilder<UiIdleRandomRewardAdvertPopulator>& type);

  void Show() override;
  void Hide() override;

  void OnCreated() override;
  void OnEnabled() override;

 protected:
  bool Setup() override { return static_cast<bool>(GetNode()); }
  void Refresh() override;

 private:
  void StartFlight();
  // Returns a point just outside of the screen, at the corner that is farthest from the player's
  // finger.
  glm::vec2 FindCornerFarthestFromFinger() const;
  void CreatePoints(int count, glm::vec2 previous);
  // Chooses new points if the window has changed its size, because the old ones may be outside of
  // the screen.
  void HandleScreenResize();
  // Moves the button along its way, and lets it wait at each point.
  void Move(float deltaTime);
  // `toTarget` leads from `position` to the next point, in pixels.
  void FlyOn(const glm::vec2& position, const glm::vec2& toTarget, float deltaTime);

  // How many seconds the button waits at each point on its way.
  float waitTimeMinimum_ = 2.5f;
  float waitTimeMaximum_ = 5;
  // Speeds and lengths are fractions of the screen's shorter side.
  float minimumSpeed_ = 0.05f;
  float maximumSpeed_ = 1;
  float acceleration_ = 0.15f;
  float deceleration_ = 0.3f;
  float inset_ = 0.1f;
  // The fraction of the button's old heading that is left after a second. With a lower value, the
  // button turns faster.
  float headingSmoothing_ = 0.2f;

  engine::Ref<engine::Canvas> canvas_;
  engine::Rectangle screen_;
  std::vector<glm::vec2> points_;
  std::size_t targetPoint_ = 0;
  float waitTimer_ = 0;
  glm::vec2 heading_{0};
  float speed_ = 0;
  float shorterSide_ = 0;
  bool leaving_ = false;
};

}  // namespace Game
