#include "framework/ui/widgets/ui_render_texture.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiRenderTexture::Setup(int width, int height,
                            const engine::Ref<engine::SceneObject>& targetPrefab,
                            const glm::vec3& targetOffset, const glm::quat& targetRotation,
                            float cameraNearClip, float cameraFarClip, float cameraFov) {
  if (ui_) {
    throw engine::InvalidOperationError("Cannot call Setup() on a UI render texture");
  }
  SetupTarget(width, height, targetPrefab, targetOffset, targetRotation, cameraNearClip,
              cameraFarClip);
  fov_ = cameraFov;
}

void UiRenderTexture::SetupOrthographic(int width, int height,
                                        const engine::Ref<engine::SceneObject>& targetPrefab,
                                        const glm::vec3& targetOffset,
                                        const glm::quat& targetRotation, float cameraNearClip,
                                        float cameraFarClip, float cameraSize) {
  if (ui_) {
    throw engine::InvalidOperationError("Cannot call SetupOrthographic() on a UI render texture");
  }
  SetupTarget(width, height, targetPrefab, targetOffset, targetRotation, cameraNearClip,
              cameraFarClip);
  orthographic_ = true;
  orthographicSize_ = cameraSize;
}

void UiRenderTexture::SetupUi(int width, int height,
                              const engine::Ref<engine::SceneObject>& uiPrefabTarget) {
  if (!ui_) {
    throw engine::InvalidOperationError("Cannot call SetupUi() on a non-UI render texture");
  }
  const glm::vec3 noOffset(0);
  const glm::quat noRotation(1, 0, 0, 0);
  // The canvas is drawn at a distance of 100.
  constexpr float nearClip = 50;
  constexpr float farClip = 150;
  constexpr float fieldOfView = 45;
  SetupTarget(width, height, uiPrefabTarget, noOffset, noRotation, nearClip, farClip);
  fov_ = fieldOfView;
}

void UiRenderTexture::SetupTarget(int width, int height,
                                  const engine::Ref<engine::SceneObject>& targetPrefab,
                                  const glm::vec3& targetOffset, const glm::quat& targetRotation,
                                  float cameraNearClip, float cameraFarClip) {
  // Create throws if the size is invalid. The old texture must still exist then.
  const engine::Ref<engine::RenderTexture> texture = engine::RenderTexture::Create(width, height);
  engine::Destroy(texture_);
  texture_ = texture;
  offset_ = targetOffset;
  rotation_ = targetRotation;
  prefab_ = targetPrefab;
  near_ = cameraNearClip;
  far_ = cameraFarClip;
  engine::Destroy(prefabInstance_);
  prefabInstance_ = GetManager()->SetupRenderTexture(*this);
}

void UiRenderTexture::Render() {
  GetManager()->Render(*this);
}

engine::Ref<engine::RenderTexture> UiRenderTexture::RenderAndRelease() {
  Render();
  const engine::Ref<engine::RenderTexture> texture = texture_;
  GetManager()->Release(*this);
  return texture;
}

void UiRenderTexture::OnShutdown() {
  engine::Destroy(GetSceneObject());
  ManagedBehaviour::OnShutdown();
}

}  // namespace Brumbold::Ui
