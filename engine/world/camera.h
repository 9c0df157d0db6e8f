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

// What a camera clears before it draws.
enum class CameraClear { Colour, DepthOnly };
ENGINE_ENUMERATION(CameraClear, Colour, DepthOnly);

// Additional textures for effects. Cameras only store this setting, because nothing uses such
// textures.
enum class DepthTextureMode { None = 0, Depth = 1, DepthNormals = 2, MotionVectors = 4 };
ENGINE_FLAGS(DepthTextureMode, None, Depth, DepthNormals, MotionVectors);

// All settings of a camera except its position, rotation and target texture.
struct CameraSettings {
  // The vertical angle of the view, in degrees.
  float fieldOfView = 60;
  bool orthographic = false;
  // Half the height of an orthographic view.
  float orthographicSize = 5;
  // The smallest aspect ratio (width divided by height) that the view is designed for. On narrower
  // screens, nothing is cut off at the sides. Instead, more is visible above and below. 0 turns
  // this off.
  float narrowestAspect = 0;
  float nearClipPlane = 0.3f;
  float farClipPlane = 1000;
  // The part of the screen that the view fills, in fractions of the screen's width and height.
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

// Looks along the forward axis of its scene object, and ignores the object's scale.
class Camera final : public Component, public CameraSettings {
 public:
  static void Describe(TypeBuilder<Camera>& type);

  // The active camera whose object is tagged "MainCamera"; empty when there is none.
  static Ref<Camera> GetMain();
  // All active cameras, in the order of drawing.
  static std::vector<Ref<Camera>> GetAllInOrder();

  // Pass another camera to copy its settings.
  void SetSettings(const CameraSettings& settings) {
    static_cast<CameraSettings&>(*this) = settings;
  }

  // While the camera is enabled, it draws into this texture in every frame. Empty to draw to the
  // screen.
  const Ref<RenderTexture>& GetTargetTexture() const { return targetTexture_; }
  void SetTargetTexture(const Ref<RenderTexture>& texture) { targetTexture_ = texture; }
  // Draws into the target texture now, even if the camera is disabled. Does nothing without a
  // target texture.
  void Render() const;

  // The part of the screen or texture that the camera draws to, in whole pixels. Width and height
  // are at least 1.
  Rectangle GetPixelRectangle() const;
  // Width divided by height.
  float GetAspect() const;
  // Returns half the height of the view at this distance.
  float GetHalfHeight(float distance) const;

  // Viewport points range from 0 to 1 across the view. Screen points are in pixels from the lower
  // left corner. In both, z is the distance in front of the camera, negative behind it.
  glm::vec3 WorldToViewport(const glm::vec3& world) const;
  glm::vec3 ViewportToWorld(const glm::vec3& viewportPoint) const;
  glm::vec3 WorldToScreen(const glm::vec3& world) const;
  glm::vec3 ScreenToWorld(const glm::vec3& screen) const;

  // Returns a ray that starts at the near clip plane.
  Ray ScreenPointToRay(const glm::vec2& screen) const;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  glm::vec2 GetTargetSize() const;
  glm::vec2 ScreenToViewport(const glm::vec2& screen) const;
  // Returns the point in the camera's own space, which ignores the object's scale.
  glm::vec3 ViewportToView(const glm::vec3& viewportPoint) const;
  // Returns half the size of the view at this distance.
  glm::vec2 GetHalfSize(float distance) const;

  Ref<RenderTexture> targetTexture_;
};

}  // namespace engine
