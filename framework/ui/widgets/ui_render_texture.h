#pragma once

#include "engine/world/render_texture.h"
#include "framework/kernel/managed_behaviour.h"
#include "framework/ui/widgets/ui_render_texture_manager.h"

namespace Brumbold::Ui {

// One texture to draw into, and the copy of an object template that it shows. Set it up, then
// render as often as the picture is to change.
class UiRenderTexture final : public ManagedBehaviour<UiRenderTextureManager> {
 public:
  ENGINE_BASES(UiRenderTexture, ManagedBehaviour<UiRenderTextureManager>);

  // Each makes a new texture and a new copy of the template, and destroys those before. The first
  // two are for the world, the last one for a part of the user interface; an invalid-operation
  // error otherwise. Angles are in degrees; the camera's size is half the height of its view.
  void Setup(int width, int height, const engine::Ref<engine::SceneObject>& targetPrefab,
             const glm::vec3& targetOffset, const glm::quat& targetRotation, float cameraNearClip,
             float cameraFarClip, float cameraFov);
  // A later Setup stays orthographic.
  void SetupOrthographic(int width, int height,
                         const engine::Ref<engine::SceneObject>& targetPrefab,
                         const glm::vec3& targetOffset, const glm::quat& targetRotation,
                         float cameraNearClip, float cameraFarClip, float cameraSize);
  void SetupUi(int width, int height, const engine::Ref<engine::SceneObject>& uiPrefabTarget);
  void ConfigureForUi() { ui_ = true; }

  void Render();
  // Gives the texture to the caller and ends the target.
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
  // Outlives the target, for whoever shows it.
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
