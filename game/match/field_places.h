#pragma once

#include <glm/vec3.hpp>
#include <map>
#include <vector>

#include "engine/maths/geometry.h"
#include "engine/scene/transform.h"
#include "game/rules/enums.h"

namespace Game {

// The usual names of the bases. BatterPosition counts from the home plate, so its FirstBase is the
// home plate, its SecondBase is first base, and so on. FieldPosition uses the usual names.
namespace Base {
inline constexpr BatterPosition home = BatterPosition::FirstBase;
inline constexpr BatterPosition first = BatterPosition::SecondBase;
inline constexpr BatterPosition second = BatterPosition::ThirdBase;
inline constexpr BatterPosition third = BatterPosition::FourthBase;
}  // namespace Base

// The places of a match: the bases, the fielders' positions and the zones that they guard. The
// field may lie anywhere, but only turn by multiples of 90 degrees, because zones can't be oblique.
class FieldPlaces {
 public:
  static void Describe(engine::TypeBuilder<FieldPlaces>& type);

  // Reads the scale and the zones from the scene. Call this after the field has been moved to its
  // place, because the zones don't move with it.
  void SetupPlaces();

  // Scales a length from the standard field, which has 20 units between two bases, to this field.
  // Don't scale lengths that depend on people's size, such as their reach.
  float Scale(float length) const { return length * scale_; }

  const engine::Ref<engine::Transform>& GetFieldPosition(FieldPosition position) const;
  // Whether the point is in the zone that the fielder at `position` guards.
  bool IsInZone(FieldPosition position, const glm::vec3& point) const;

  // Returns the home plate for Waiting and Out.
  const engine::Ref<engine::Transform>& GetBase(BatterPosition position) const;
  const engine::Ref<engine::Transform>& GetBattingPosition() const { return battingPlace_; }

  // These two functions return BatterPosition::Waiting if there is no next or previous base.
  static BatterPosition GetNextPosition(BatterPosition position);
  static BatterPosition GetPreviousPosition(BatterPosition position);

  // Returns how far the point is to the right of the line from the home plate to second base.
  float GetDistanceRightOfCentre(const glm::vec3& point) const;
  // Where a fielder covers second base: behind it, to leave room for the runner.
  glm::vec3 GetSecondBaseCoverPosition() const;
  glm::vec3 GetPlate() const { return bases_.front()->GetPosition(); }
  // Where the catcher waits for a runner: behind the plate, to leave room for the runner.
  glm::vec3 GetPlateCoverPosition() const;
  // The direction from the catcher's place to the pitcher's.
  glm::vec3 GetForward() const;
  bool IsBeyondFence(const glm::vec3& point) const;
  // Returns how far the point is behind the catcher's place. Negative if it is in front.
  float GetDistanceBehindCatcher(const glm::vec3& point) const;

 private:
  std::map<FieldPosition, engine::Ref<engine::Transform>> fieldPositions_;
  // The home plate, first, second and third base.
  std::vector<engine::Ref<engine::Transform>> bases_;
  // Where the batter stands, beside the plate.
  engine::Ref<engine::Transform> battingPlace_;
  // The distance from the home plate to the fence.
  float fenceDistance_ = 0;

  std::map<FieldPosition, std::vector<engine::Bounds>> zones_;
  float scale_ = 1;
};

}  // namespace Game
