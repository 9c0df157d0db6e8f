#pragma once

#include "engine/type/enumeration.h"

namespace engine {

// The parts of a figure by which code finds them, whatever the model. The objects of a figure bear
// these names.
enum class HumanBone {
  Hips,
  LeftUpperLeg,
  RightUpperLeg,
  LeftLowerLeg,
  RightLowerLeg,
  LeftFoot,
  RightFoot,
  Spine,
  Chest,
  Neck,
  Head,
  LeftShoulder,
  RightShoulder,
  LeftUpperArm,
  RightUpperArm,
  LeftLowerArm,
  RightLowerArm,
  LeftHand,
  RightHand,
};
ENGINE_ENUMERATION(HumanBone, Hips, LeftUpperLeg, RightUpperLeg, LeftLowerLeg, RightLowerLeg,
                   LeftFoot, RightFoot, Spine, Chest, Neck, Head, LeftShoulder, RightShoulder,
                   LeftUpperArm, RightUpperArm, LeftLowerArm, RightLowerArm, LeftHand, RightHand);

}  // namespace engine
