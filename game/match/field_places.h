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

  // Takes the zones as they lie now.
  void SetupZones();

  const engine::Ref<engine::Transform>& GetFieldPosition(FieldPosition position) const;
  // Inside one of the boxes at or below the position's place.
  bool IsInZone(FieldPosition position, const glm::vec3& point) const;

  // The two enumerations name different bases: a runner at FirstBase is at the home plate.
  const engine::Ref<engine::Transform>& GetBase(BatterPosition position) const;
  const engine::Ref<engine::Transform>& GetBattingPosition() const { return bases_.front(); }

  // Waiting for those who are not on their way round.
  static BatterPosition GetNextPosition(BatterPosition position);
  static BatterPosition GetPreviousPosition(BatterPosition position);

  // How far the point lies to the right of the line from the home plate to second base.
  float GetSide(const glm::vec3& point) const;
  // Where a fielder covers second base: behind it, so that there is room for the runner.
  glm::vec3 GetSecondBaseCover() const;
  // The home plate. The batter stands beside it.
  glm::vec3 GetPlate() const;
  // From there over the pitcher's place.
  glm::vec3 GetForward() const;
  // How far the point lies behind the catcher's place.
  float GetDistanceBehindCatcher(const glm::vec3& point) const;

 private:
  std::map<FieldPosition, engine::Ref<engine::Transform>> fieldPositions_;
  // From the home plate round to third base.
  std::vector<engine::Ref<engine::Transform>> bases_;
  std::map<FieldPosition, std::vector<engine::Bounds>> zones_;
};

}  // namespace Game
