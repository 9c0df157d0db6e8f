#pragma once

#include "engine/scene/component.h"
#include "framework/ui/widgets/brumbold_image.h"

namespace Game {

// The border of an offer, which shrinks while the offer lasts and then begins anew. An offer that
// ends early leaves it where it stands.
class UiTimerBorder final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<UiTimerBorder>& type);

  float GetTimer() const { return time_; }
  void SetTimer(float seconds) { time_ = seconds; }
  void StartTimer() { started_ = true; }
  // How much of the border goes in that time.
  float GetDiff() const { return max_ - min_; }

  void OnFrame() override;

 private:
  engine::Ref<Brumbold::Ui::BrumboldImage> image_;
  // How much of the border is there at the start and at the end.
  float max_ = 0.78f;
  float min_ = 0.22f;

  float time_ = 10;
  float progress_ = 0;
  bool started_ = false;
};

}  // namespace Game
