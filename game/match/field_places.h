#pragma once

#include <glm/vec3.hpp>
#include <map>
#include <vector>

#include "engine/maths/geometry.h"
#include "engine/scene/transform.h"
#include "game/rules/enums.h"

namespace Game {

// Where a match takes place: the bases, and where each fielder stands and guards the ground. The
// field may lie anywhere and in any direction.
class FieldPlaces {
 public:
  static void Describe(engine::TypeBuilder<FieldPlaces>& type);

  // Takes the bases and zones as they lie now.
  void SetupPlaces();

  // All distances of play are given for a diamond with 20 from base to base. This is how long one
  // of them is here. What belongs to a body, such as its reach, does not depend on the field.
  float Scale(float length) const { return length * scale_; }

  const engine::Ref<engine::Transform>& GetFieldPosition(FieldPosition position) const;
  // Inside one of the boxes at or below the position's place.
  bool IsInZone(FieldPosition position, const glm::vec3& point) const;

  // The two enumerations name different bases: a runner at FirstBase is at the home plate.
  const engine::Ref<engine::Transform>& GetBase(BatterPosition position) const;
  const engine::Ref<engine::Transform>& GetBattingPosition() const { return battingPlace_; }

  // Waiting for those who are not on their way round.
  static BatterPosition GetNextPosition(BatterPosition position);
  static BatterPosition GetPreviousPosition(BatterPosition position);

  // How far the point lies to the right of the line from the home plate to second base.
  float GetSide(const glm::vec3& point) const;
  // Where a fielder covers second base: behind it, so that there is room for the runner.
  glm::vec3 GetSecondBaseCover() const;
  glm::vec3 GetPlate() const { return bases_.front()->GetPosition(); }
  // Where the catcher waits for a runner: behind the plate, for the same reason.
  glm::vec3 GetPlateCover() const;
  // From there over the pitcher's place.
  glm::vec3 GetForward() const;
  bool IsBeyondFence(const glm::vec3& point) const;
  // The point itself, or as near to it as one gets before the fence.
  glm::vec3 KeepBeforeFence(const glm::vec3& point) const;
  // How far the point lies behind the catcher's place.
  float GetDistanceBehindCatcher(const glm::vec3& point) const;

 private:
  std::map<FieldPosition, engine::Ref<engine::Transform>> fieldPositions_;
  // From the home plate round to third base.
  std::vector<engine::Ref<engine::Transform>> bases_;
  // Beside the plate.
  engine::Ref<engine::Transform> battingPlace_;
  // From the plate.
  float fenceDistance_ = 0;

  std::map<FieldPosition, std::vector<engine::Bounds>> zones_;
  float scale_ = 1;
};

}  // namespace Game
