#pragma once

#include "engine/world/render_texture.h"
#include "framework/kernel/managed_behaviour.h"
#include "framework/ui/widgets/ui_render_texture_manager.h"

namespace Brumbold::Ui {

// A texture that shows a prefab. Call one of the Setup functions first, and then Render whenever
// the texture should be updated.
class UiRenderTexture final : public ManagedBehaviour<UiRenderTextureManager> {
 public:
  ENGINE_BASES(UiRenderTexture, ManagedBehaviour<UiRenderTextureManager>);

  // Each Setup function creates a new texture and a new instance of the prefab, and destroys the
  // previous ones.
  //
  // Setup only works for TargetKind::World. cameraFov is in degrees.
  void Setup(int width, int height, const engine::Ref<engine::SceneObject>& targetPrefab,
             const glm::vec3& targetOffset, const glm::quat& targetRotation, float cameraNearClip,
             float cameraFarClip, float cameraFov);
  // Only for TargetKind::World. cameraSize is half the height of the view. The camera stays
  // orthographic, even after a later call of Setup.
  void SetupOrthographic(int width, int height,
                         const engine::Ref<engine::SceneObject>& targetPrefab,
                         const glm::vec3& targetOffset, const glm::quat& targetRotation,
                         float cameraNearClip, float cameraFarClip, float cameraSize);
  // Only for TargetKind::Ui.
  void SetupUi(int width, int height, const engine::Ref<engine::SceneObject>& uiPrefabTarget);
  void ConfigureForUi() { ui_ = true; }

  void Render();
  // Renders the texture, destroys this component, and returns the texture for the caller to keep.
  engine::Ref<engine::RenderTexture> RenderAndRelease();

  const engine::Ref<engine::SceneObject>& GetPrefab() const { return prefab_; }
  const glm::vec3& GetOffset() const { return offset_; }
  const glm::quat& GetRotation() const { return rotation_; }
  bool IsOrthographic() const { return orthographic_; }
  float GetOrthographicSize() const { return orthographicSize_; }
  float GetNear() const { return near_; }
  float GetFar() const { return far_; }
  float GetFov() const { return fov_; }
  const engine::Ref<engine::SceneObject>& GetPrefabInstance() const { return prefabInstance_; }
  // The texture is not destroyed with this component, because something may still show it.
  const engine::Ref<engine::RenderTexture>& GetTexture() const { return texture_; }
  bool IsUi() const { return ui_; }

  void OnShutdown() override;

 private:
  void SetupTarget(int width, int height, const engine::Ref<engine::SceneObject>& targetPrefab,
                   const glm::vec3& targetOffset, const glm::quat& targetRotation,
                   float cameraNearClip, float cameraFarClip);

  engine::Ref<engine::SceneObject> prefab_;
  glm::vec3 offset_{0};
  glm::quat rotation_{1, 0, 0, 0};
  bool orthographic_ = false;
  float orthographicSize_ = 0;
  float near_ = 0;
  float far_ = 0;
  float fov_ = 0;
  engine::Ref<engine::SceneObject> prefabInstance_;
  engine::Ref<engine::RenderTexture> texture_;
  bool ui_ = false;
};

}  // namespace Brumbold::Ui
