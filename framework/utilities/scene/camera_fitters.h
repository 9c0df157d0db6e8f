#pragma once

#include "engine/scene/component.h"
#include "engine/world/camera.h"

namespace Brumbold {

// Keeps the visible width the same for all aspect ratios of the screen. Controls the camera on its
// own scene object, and disables itself if that object has no camera.
class CameraFitter : public engine::Component {
 public:
  ENGINE_BASES(CameraFitter, engine::Component);

  void Refresh();

  void OnCreated() override;
  void OnEnabled() override { Refresh(); }
  void OnFrame() override { Refresh(); }

 protected:
  // `heightByWidth` is the height of the view divided by its width.
  virtual void Fit(engine::Camera& camera, float heightByWidth) = 0;

 private:
  engine::Ref<engine::Camera> targetCamera_;
};

class HorizontalFov final : public CameraFitter {
 public:
  static void Describe(engine::TypeBuilder<HorizontalFov>& type);

  // The horizontal field of view in degrees.
  float fieldOfView = 45;

 protected:
  void Fit(engine::Camera& camera, float heightByWidth) override;
};

class HorizontalSize final : public CameraFitter {
 public:
  static void Describe(engine::TypeBuilder<HorizontalSize>& type);

  // Half the width of an orthographic view.
  float size = 5;

 protected:
  void Fit(engine::Camera& camera, float heightByWidth) override;
};

}  // namespace Brumbold
