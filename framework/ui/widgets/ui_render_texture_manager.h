#pragma once

#include <string_view>

#include "engine/ui/canvas.h"
#include "engine/world/camera.h"
#include "framework/kernel/manager.h"
#include "framework/kernel/scene_interface.h"

namespace Brumbold::Ui {

class UiRenderTexture;

// Renders prefabs to textures for the user interface, such as a portrait of a 3D model. The prefabs
// are in a separate scene, and only active while they are rendered.
class UiRenderTextureManager final : public Manager {
 public:
  ENGINE_BASES(UiRenderTextureManager, Manager);

  static constexpr std::string_view renderLayerName = "RenderTexture";

  // Whether a UiRenderTexture shows objects of the 3D world or a part of the user interface.
  enum class TargetKind { World, Ui };
  engine::Ref<UiRenderTexture> CreateRenderTexture(
      TargetKind kind, PersistDeactivate persistDeactivate = PersistDeactivate::No);

  // Called by UiRenderTexture. Other code should use the functions of that class.
  void Render(UiRenderTexture& target);
  void Release(UiRenderTexture& target);
  engine::Ref<engine::SceneObject> SetupRenderTexture(const UiRenderTexture& target);

  bool HasRenderScene() const { return scene_ != nullptr; }

  void OnShutdown() override;

 private:
  void CreateRenderScene();
  void UnloadRenderScene();

  // The scene that contains all UiRenderTextures. nullptr if there are none.
  std::shared_ptr<SceneManagement::IScene> scene_;
  engine::Ref<engine::Camera> renderCamera_;
  engine::Ref<engine::Canvas> renderCanvas_;
  int renderLayer_ = 0;
};

}  // namespace Brumbold::Ui
