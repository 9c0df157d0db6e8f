#pragma once

#include "framework/ui/widgets/brumbold_image.h"

namespace Brumbold::Ui {

// Plays an animation from a sprite sheet, row by row from the upper left. Without a grid or a frame
// rate, it shows the whole sprite.
class BrumboldImageSheet final : public BrumboldImage {
 public:
  static void Describe(engine::TypeBuilder<BrumboldImageSheet>& type);

  void SetGrid(int width, int height);
  // In frames per second.
  void SetFrameRate(float rate) { frameRate_ = rate; }
  int GetCurrentFrame() const { return currentFrame_; }

  void OnEnabled() override;
  void OnFrame() override;

 protected:
  glm::vec4 GetUv() const override;

 private:
  bool ShowsWholeSprite() const;

  int gridWidth_ = 1;
  int gridHeight_ = 1;
  float frameRate_ = 10;
  bool unscaledTime_ = true;
  // The playback position, in seconds.
  float timer_ = 0;
  int currentFrame_ = 0;
};

}  // namespace Brumbold::Ui
