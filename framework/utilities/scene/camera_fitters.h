#pragma once

#include "engine/scene/component.h"
#include "engine/world/camera.h"

namespace Brumbold {

// Keeps what a camera shows from side to side the same on screens of every shape. The camera is
// that of the same scene object; without one the fitter disables itself.
class CameraFitter : public engine::Component {
 public:
  ENGINE_BASES(CameraFitter, engine::Component);

  void Refresh();

  void OnCreated() override;
  void OnEnabled() override { Refresh(); }
  void OnFrame() override { Refresh(); }

 protected:
  // The view's height by its width.
  virtual void Fit(engine::Camera& camera, float heightByWidth) = 0;

 private:
  engine::Ref<engine::Camera> targetCamera_;
};

class HorizontalFov final : public CameraFitter {
 public:
  static void Describe(engine::TypeBuilder<HorizontalFov>& type);

  // Degrees.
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
