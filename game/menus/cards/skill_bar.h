#pragma once

#include "framework/ui/scrolling/progress_bar_scaler.h"

namespace Game {

// How far one of a card's skills has come, and on the same bar how far it can.
class SkillBar final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<SkillBar>& type);

  // Shares of the whole bar.
  void Show(float limit, float progress) const;

 private:
  engine::Ref<Brumbold::Ui::ProgressBarScaler> limit_;
  engine::Ref<Brumbold::Ui::ProgressBarScaler> progress_;
};

}  // namespace Game
