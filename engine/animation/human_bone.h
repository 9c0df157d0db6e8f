#pragma once

#include "engine/type/enumeration.h"

namespace engine {

// The bones that Animator::FindBone can look for. Each bone is a scene object with the bone's name.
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
