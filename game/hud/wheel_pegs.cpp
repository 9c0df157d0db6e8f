#include "game/hud/wheel_pegs.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/audio_source.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace Game {

void WheelPegs::Describe(engine::TypeBuilder<WheelPegs>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(WheelPegs, count_);
}
ENGINE_REGISTER_TYPE(WheelPegs);

int WheelPegs::GetPassedPegs() const {
  constexpr float circle = 360;
  return static_cast<int>(
      std::floor(GetTransform()->GetLocalAngles().z * static_cast<float>(count_) / circle));
}

void WheelPegs::OnEnabled() {
  passedPegs_ = GetPassedPegs();
}

void WheelPegs::OnLateFrame() {
  // If more pegs than this pass in one frame, the wheel didn't turn, but was reset for the next
  // spin. Play no sound then.
  constexpr int maxPegsPerFrame = 4;
  const int passed = GetPassedPegs();
  const int difference = std::abs(passed - passedPegs_);
  // After a full turn, `passed` starts at 0 again, and only `count_ - difference` pegs have passed.
  const int pegsInFrame = std::min(difference, count_ - difference);
  if (difference != 0 && pegsInFrame <= maxPegsPerFrame) {
    GetComponent<engine::AudioSource>()->Play();
  }
  passedPegs_ = passed;
}

}  // namespace Game
