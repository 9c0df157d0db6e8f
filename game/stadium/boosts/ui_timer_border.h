#pragma once

#include "engine/scene/component.h"
#include "framework/ui/widgets/brumbold_image.h"

namespace Game {

// The border around an offer, which shrinks while the offer's time runs out.
class UiTimerBorder final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<UiTimerBorder>& type);

  float GetTimer() const { return time_; }
  void SetTimer(float seconds) { time_ = seconds; }
  void StartTimer() { started_ = true; }
  // How much shorter the border is at the end of an offer than at its start, as a fraction of the
  // whole border.
  float GetDiff() const { return max_ - min_; }

  void OnFrame() override;

 private:
  engine::Ref<Brumbold::Ui::BrumboldImage> image_;
  // The visible fraction of the border: max_ at the start of an offer, min_ at its end.
  float max_ = 0.78f;
  float min_ = 0.22f;

  float time_ = 10;
  float elapsedSeconds_ = 0;
  bool started_ = false;
};

}  // namespace Game
