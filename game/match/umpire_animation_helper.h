#pragma once

#include "engine/scene/component.h"

namespace Game {

class Umpire;

// Handles the animation events of the umpire's speech bubble.
class UmpireAnimationHelper final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<UmpireAnimationHelper>& type);

  void HideCallout();

 private:
  engine::Ref<Umpire> umpire_;
};

}  // namespace Game
