#pragma once

#include <string_view>

#include "engine/ui/canvas.h"
#include "engine/world/camera.h"
#include "framework/kernel/manager.h"
#include "framework/kernel/scene_interface.h"

namespace Brumbold::Ui {

class UiRenderTexture;

// Draws object templates into textures, such as a portrait made from a model, for the user
// interface to show. While there are targets it keeps a scene of its own, on a layer that no other
// camera sees.
class UiRenderTextureManager final : public Manager {
 public:
  ENGINE_BASES(UiRenderTextureManager, Manager);

  static constexpr std::string_view renderLayerName = "RenderTexture";

  // Whether a target shows a part of the user interface.
  enum class TargetKind { World, Ui };
  engine::Ref<UiRenderTexture> CreateRenderTexture(
      TargetKind kind, PersistDeactivate persistDeactivate = PersistDeactivate::No);

  // The work of the targets' own operations of these names.
  void Render(UiRenderTexture& target);
  void Release(UiRenderTexture& target);
  engine::Ref<engine::SceneObject> SetupRenderTexture(const UiRenderTexture& target);

  bool IsPrepared() const { return scene_ != nullptr; }

  void OnShutdown() override;

 private:
  void Prepare();
  void Finish();

  std::shared_ptr<SceneManagement::IScene> scene_;
  engine::Ref<engine::Camera> renderCamera_;
  engine::Ref<engine::Canvas> renderCanvas_;
  int renderLayer_ = 0;
};

}  // namespace Brumbold::Ui
