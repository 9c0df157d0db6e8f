#pragma once

#include "engine/scene/component.h"

namespace Game {

class Umpire;

// Answers the events of the bubble's and the umpire's clips.
class UmpireAnimationHelper final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<UmpireAnimationHelper>& type);

  void HideCallout();

 private:
  engine::Ref<Umpire> umpire_;
};

}  // namespace Game
