#pragma once

#include "framework/ui/scrolling/progress_bar_scaler.h"

namespace Game {

// A bar that shows the level of a card's skill, and the highest level that the skill can currently
// reach.
class SkillBar final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<SkillBar>& type);

  // Both parameters are fractions of the whole bar, from 0 to 1.
  void Show(float limit, float progress) const;

 private:
  engine::Ref<Brumbold::Ui::ProgressBarScaler> limit_;
  engine::Ref<Brumbold::Ui::ProgressBarScaler> progress_;
};

}  // namespace Game
