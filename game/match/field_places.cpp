/*
 * Turns the transforms and box colliders of the scene into answers about places, directions and
 * distances on the field. SetupPlaces has to run first, because it checks the number of bases and
 * fills the scale and the zones that the queries read. The queries change nothing. They take
 * positions from the transforms at each call, whereas the zones are copies made during the setup.
 * Directions come from pairs of places, so they follow the way the field is turned.
 */
#include "game/match/field_places.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/maths/vectors.h"
#include "engine/type/type_builder.h"
#include "engine/world/collider.h"

namespace Game {

namespace {

constexpr std::size_t baseCount = 4;
constexpr float standardBaseDistance = 20;
// In world units on a field of any size, because the room that a runner needs doesn't grow with
// the field.
constexpr float roomForRunner = 1;

}  // namespace

void FieldPlaces::Describe(engine::TypeBuilder<FieldPlaces>& type) {
  ENGINE_MEMBERS(FieldPlaces, fieldPositions_);
  type.Member("Bases", &FieldPlaces::bases_);
  ENGINE_MEMBERS(FieldPlaces, battingPlace_, fenceDistance_);
}

void FieldPlaces::SetupPlaces() {
  // The other methods index bases_ from 0 to 3 without a check, so a wrong count has to stop the
  // setup here.
  if (bases_.size() != baseCount) {
    throw engine::InvalidOperationError("The field must have four bases.");
  }
  // If first and second base are 30 units apart, the scale is 30 / 20 = 1.5, and Scale(3) returns
  // 4.5.
  scale_ = glm::distance(bases_[1]->GetPosition(), bases_[2]->GetPosition()) / standardBaseDistance;
  // Without this, a second setup would add the new boxes to the old ones.
  zones_.clear();
  for (const auto& [position, place] : fieldPositions_) {
    for (const engine::Ref<engine::BoxCollider>& box :
         place->GetSceneObject()->GetComponentsInChildren<engine::BoxCollider>()) {
      // Several boxes form one zone together. A position without boxes gets no entry, so IsInZone
      // returns false for it.
      zones_[position].push_back(box->GetBounds());
    }
  }
}

const engine::Ref<engine::Transform>& FieldPlaces::GetFieldPosition(FieldPosition position) const {
  const auto found = fieldPositions_.find(position);
  if (found == fieldPositions_.end()) {
    throw engine::KeyNotFoundError("The field has no place for " +
                                   engine::GetEnumerationName(position) + ".");
  }
  return found->second;
}

bool FieldPlaces::IsInZone(FieldPosition position, const glm::vec3& point) const {
  const auto found = zones_.find(position);
  return found != zones_.end() &&
         std::any_of(found->second.begin(), found->second.end(),
                     [&point](const engine::Bounds& box) { return box.Contains(point); });
}

const engine::Ref<engine::Transform>& FieldPlaces::GetBase(BatterPosition position) const {
  switch (position) {
    case Base::first:
      return bases_[1];
    case Base::second:
      return bases_[2];
    case Base::third:
      return bases_[3];
    default:
      return bases_[0];
  }
}

// Home is both the start and the end of the round: third base leads to it, and it leads to first
// base. The result alone doesn't tell whether a runner has completed the round.
BatterPosition FieldPlaces::GetNextPosition(BatterPosition position) {
  switch (position) {
    case Base::home:
      return Base::first;
    case Base::first:
      return Base::second;
    case Base::second:
      return Base::third;
    case Base::third:
      return Base::home;
    default:
      return BatterPosition::Waiting;
  }
}

BatterPosition FieldPlaces::GetPreviousPosition(BatterPosition position) {
  switch (position) {
    case Base::first:
      return Base::home;
    case Base::second:
      return Base::first;
    case Base::third:
      return Base::second;
    default:
      // Before the home plate, batters wait in the queue.
      return BatterPosition::Waiting;
  }
}

float FieldPlaces::GetDistanceRightOfCentre(const glm::vec3& point) const {
  const glm::vec3 secondBase = bases_[2]->GetPosition();
  const glm::vec3 forward = glm::normalize(secondBase - bases_[0]->GetPosition());
  // The cross product points to the right. If forward is +z, right is +x, so a point 5 units along
  // +x from second base gives 5, and one on the other side gives -5. Distance along the line has
  // no effect.
  return glm::dot(point - secondBase, glm::cross(engine::upAxis, forward));
}

glm::vec3 FieldPlaces::GetForward() const {
  return glm::normalize(GetFieldPosition(FieldPosition::Pitcher)->GetPosition() -
                        GetFieldPosition(FieldPosition::Catcher)->GetPosition());
}

glm::vec3 FieldPlaces::GetSecondBaseCoverPosition() const {
  // The fielder stands diagonally behind the base, so that the runner doesn't hide them.
  constexpr float distanceAlongEachAxis = roomForRunner * 0.7f;
  const glm::vec3 forward = GetForward();
  const glm::vec3 right = glm::cross(engine::upAxis, forward);
  // The two directions are perpendicular, so 0.7 units along each make a distance of about 0.99,
  // close to roomForRunner.
  return bases_[2]->GetPosition() + (forward + right) * distanceAlongEachAxis;
}

glm::vec3 FieldPlaces::GetPlateCoverPosition() const {
  return GetPlate() - GetForward() * roomForRunner;
}

bool FieldPlaces::IsBeyondFence(const glm::vec3& point) const {
  const glm::vec3 offset = point - GetPlate();
  // Height doesn't count towards the distance. The second condition rules out balls that fly far
  // behind the plate.
  return glm::length(glm::vec2(offset.x, offset.z)) > fenceDistance_ &&
         glm::dot(offset, GetForward()) > 0;
}

float FieldPlaces::GetDistanceBehindCatcher(const glm::vec3& point) const {
  const glm::vec3 catcher = GetFieldPosition(FieldPosition::Catcher)->GetPosition();
  // If forward is +z and the catcher's place is at z = 0, a point at z = -3 gives 3, and one at z
  // = 4 gives -4. Sideways distance has no effect.
  return glm::dot(catcher - point, GetForward());
}

}  // namespace Game
