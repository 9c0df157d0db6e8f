#include "framework/ui/widgets/ui_render_texture_manager.h"

#include "engine/assets/instantiate.h"
#include "engine/scene/layer_names.h"
#include "engine/scene/scenes.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "engine/ui/pointer/raycaster.h"
#include "engine/ui/rect_transform.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/scene_manager.h"
#include "framework/ui/widgets/ui_render_texture.h"
#include "framework/utilities/scene/scene_object_extensions.h"

namespace Brumbold::Ui {

using engine::Ref;
using engine::SceneObject;

namespace {

void CoverParent(engine::RectTransform& element) {
  element.SetLocalScale(glm::vec3(1));
  element.SetLocalPosition(glm::vec3(0));
  element.SetAnchorMin({0, 0});
  element.SetAnchorMax({1, 1});
  element.SetPivot({0.5f, 0.5f});
  element.SetSizeDelta({0, 0});
  element.SetAnchoredPosition({0, 0});
}

}  // namespace

void UiRenderTextureManager::CreateRenderScene() {
  renderLayer_ = engine::GetService<engine::LayerNames>().Find(renderLayerName);
  if (renderLayer_ < 0) {
    throw engine::InvalidOperationError(
        "UiRenderTextureManager requires an assigned layer called \"RenderTexture\"");
  }
  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  const Ref<SceneObject> cameraObject = scenes.CreateObject("RenderTexture Camera");
  const Ref<SceneObject> canvasObject = scenes.CreateObject("RenderTexture Canvas");
  scene_ = GetInitialiser()->GetManager<SceneManager>()->CreateScene(
      "uirendertexturescene", SceneManager::Persistence::UntilShutdown,
      {cameraObject, canvasObject});

  cameraObject->SetLayer(renderLayer_);
  renderCamera_ = cameraObject->AddComponent<engine::Camera>();
  // The camera only draws when Render is called.
  renderCamera_->SetEnabled(false);
  renderCamera_->clear = engine::CameraClear::Colour;
  renderCamera_->clearColour = {0, 0, 0, 0};
  renderCamera_->cullingMask = static_cast<engine::LayerMask>(1u << renderLayer_);

  canvasObject->SetLayer(renderLayer_);
  canvasObject->AddComponent<engine::RectTransform>();
  renderCanvas_ = canvasObject->AddComponent<engine::Canvas>();
  canvasObject->AddComponent<engine::CanvasRaycaster>();
  renderCanvas_->SetWorldCamera(renderCamera_);
  renderCanvas_->SetRenderMode(engine::RenderMode::ScreenSpaceCamera);
}

void UiRenderTextureManager::UnloadRenderScene() {
  if (renderCamera_) {
    renderCamera_->SetTargetTexture(nullptr);
  }
  const std::shared_ptr<SceneManagement::IScene> scene = std::exchange(scene_, nullptr);
  if (scene != nullptr) {
    scene->Unload(SceneManagement::DestroySceneObjects::Yes);
  }
  renderCamera_ = nullptr;
  renderCanvas_ = nullptr;
}

Ref<UiRenderTexture> UiRenderTextureManager::CreateRenderTexture(
    TargetKind kind, PersistDeactivate persistDeactivate) {
  if (!HasRenderScene()) {
    CreateRenderScene();
  }
  const Ref<SceneObject> object = scene_->CreateSceneObject("RenderTexture Target");
  const Ref<UiRenderTexture> target = object->AddComponent<UiRenderTexture>();
  if (kind == TargetKind::Ui) {
    target->ConfigureForUi();
    const Ref<engine::RectTransform> element = object->AddComponent<engine::RectTransform>();
    object->SetParent(renderCanvas_->GetSceneObject(), engine::KeepPose::Local);
    CoverParent(*element);
  } else {
    object->SetParent(renderCamera_->GetSceneObject());
  }
  object->SetLayer(renderLayer_);
  // Render activates the target while it draws it.
  object->SetActive(false);
  RegisterManagedBehaviour(target);
  if (persistDeactivate == PersistDeactivate::Yes) {
    PersistManagedObject(*target);
  }
  return target;
}

Ref<SceneObject> UiRenderTextureManager::SetupRenderTexture(const UiRenderTexture& target) {
  const Ref<SceneObject> instance = engine::Instantiate(
      target.GetPrefab(), target.GetTransform()->GetPosition() + target.GetOffset(),
      target.GetRotation(), target.GetSceneObject());
  ExtensionMethods::SetLayer(instance, renderLayer_, ExtensionMethods::Children::Include);
  return instance;
}

void UiRenderTextureManager::Render(UiRenderTexture& target) {
  // All other UiRenderTextures are inactive, so only this one is drawn.
  target.GetSceneObject()->SetActive(true);
  renderCamera_->nearClipPlane = target.GetNear();
  renderCamera_->farClipPlane = target.GetFar();
  renderCamera_->SetTargetTexture(target.GetTexture());
  renderCamera_->orthographic = target.IsOrthographic();
  renderCamera_->orthographicSize = target.GetOrthographicSize();
  renderCamera_->fieldOfView = target.GetFov();
  if (target.IsUi()) {
    // The layout isn't up to date, because the target was inactive until now.
    engine::Canvas::ForceUpdateCanvases();
  }
  renderCamera_->Render();
  target.GetSceneObject()->SetActive(false);
}

void UiRenderTextureManager::Release(UiRenderTexture& target) {
  ReleaseManagedObject(target);
  if (GetManagedCount() == 0) {
    UnloadRenderScene();
  }
}

void UiRenderTextureManager::OnShutdown() {
  Manager::OnShutdown();
  UnloadRenderScene();
}

}  // namespace Brumbold::Ui
