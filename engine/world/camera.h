#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/maths/colour.h"
#include "engine/maths/geometry.h"
#include "engine/scene/component.h"
#include "engine/scene/layer_mask.h"
#include "engine/type/enumeration.h"
#include "engine/world/render_texture.h"

namespace engine {

// What becomes of the picture so far when a camera begins to draw.
enum class CameraClear { Colour, DepthOnly };
ENGINE_ENUMERATION(CameraClear, Colour, DepthOnly);

// What a camera draws besides the picture, for effects that need it.
enum class DepthTextureMode { None = 0, Depth = 1, DepthNormals = 2, MotionVectors = 4 };
ENGINE_FLAGS(DepthTextureMode, None, Depth, DepthNormals, MotionVectors);

// All of a camera but its place.
struct CameraSettings {
  // From the lower to the upper edge of the view, in degrees.
  float fieldOfView = 60;
  bool orthographic = false;
  // Half the height of an orthographic view.
  float orthographicSize = 5;
  float nearClipPlane = 0.3f;
  float farClipPlane = 1000;
  // The part of the screen that the view fills, each side from 0 to 1.
  Rectangle viewport{0, 0, 1, 1};

  // Cameras with a lower number draw first.
  float depth = 0;
  LayerMask cullingMask = allLayers;
  CameraClear clear = CameraClear::Colour;
  Colour clearColour = black;
  DepthTextureMode depthTextureMode = DepthTextureMode::None;
  bool allowsHighDynamicRange = true;
  bool allowsMultisampling = true;
  bool usesOcclusionCulling = true;
};

// Looks along the forward axis of its object, whose scale does not matter. Copy another camera's
// settings with SetSettings.
//
// Viewport points run from 0 to 1 across the view, screen points are pixels from the lower left
// corner of the screen; z is the distance in front of the camera, negative behind it.
class Camera final : public Component, public CameraSettings {
 public:
  static void Describe(TypeBuilder<Camera>& type);

  // The active camera whose object is tagged "MainCamera"; empty when there is none.
  static Ref<Camera> GetMain();
  // All active cameras, in the order of drawing.
  static std::vector<Ref<Camera>> GetAllInOrder();

  void SetSettings(const CameraSettings& settings) {
    static_cast<CameraSettings&>(*this) = settings;
  }

  // The camera draws into the texture in place of the screen, in every frame while it is enabled.
  // Empty for the screen.
  const Ref<RenderTexture>& GetTargetTexture() const { return targetTexture_; }
  void SetTargetTexture(const Ref<RenderTexture>& texture) { targetTexture_ = texture; }
  // Draws into the target texture at once, also while the camera is disabled. Without a texture it
  // does nothing.
  void Render() const;

  // In whole pixels; each side is at least 1 long.
  Rectangle GetPixelRectangle() const;
  // Width by height.
  float GetAspect() const;

  glm::vec3 WorldToViewport(const glm::vec3& world) const;
  glm::vec3 ViewportToWorld(const glm::vec3& viewportPoint) const;
  glm::vec3 WorldToScreen(const glm::vec3& world) const;
  glm::vec3 ScreenToWorld(const glm::vec3& screen) const;

  // Whether any of the box may be in the view. A few boxes close to a corner count too.
  bool Sees(const Bounds& bounds) const;

  // Begins at the near clip plane.
  Ray ScreenPointToRay(const glm::vec2& screen) const;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  glm::vec2 GetTargetSize() const;
  glm::vec2 ScreenToViewport(const glm::vec2& screen) const;
  // In the camera's own space, which knows no scale.
  glm::vec3 ViewportToView(const glm::vec3& viewportPoint) const;
  // Half the size of what is seen at the distance.
  glm::vec2 GetHalfSize(float distance) const;

  Ref<RenderTexture> targetTexture_;
};

}  // namespace engine
