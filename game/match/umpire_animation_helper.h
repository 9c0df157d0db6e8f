#pragma once

#include "engine/scene/component.h"

namespace Game {

class Umpire;

// Handles the events of the speech bubble's animation clips.
class UmpireAnimationHelper final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<UmpireAnimationHelper>& type);

  void HideCallout();

 private:
  engine::Ref<Umpire> umpire_;
};

}  // namespace Game
