/*
 * Draws prefabs into render textures for the user interface and checks what the camera would have
 * seen. No pixels are compared: a renderer put in place of the engine's own notes the visible
 * models and the camera settings of its latest call. A target is created by the manager for one
 * kind of content, then set up with a prefab, and only then rendered. The targets share one render
 * scene, so several tests keep two of them alive at once or release them one by one.
 */
#include "framework/ui/widgets/ui_render_texture.h"

#include "engine/assets/resource_library.h"
#include "engine/base/object_heap.h"
#include "engine/scene/layer_names.h"
#include "framework/kernel/scene_manager.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold::Ui {
namespace UiRenderTextureTests {

using engine::Ref;
using engine::SceneObject;
using Kind = UiRenderTextureManager::TargetKind;

// Records the models that the camera would see.
class TestRenderer final : public engine::TextureRenderer {
 public:
  // Starts from an empty list, so the result describes the latest call alone. It searches the
  // transforms of the scenes and decides by layer; position and clip planes play no part, so a
  // model outside the clip planes would still be listed.
  void Render(const engine::Camera& camera, engine::RenderTexture& /*target*/) override {
    renderedModels.clear();
    for (const Ref<engine::Transform>& transform :
         engine::GetService<engine::Scenes>().FindComponents<engine::Transform>()) {
      // The name check leaves out other objects in the visible layers, so the tests can compare
      // the whole list with the expected models.
      if (engine::HasLayer(camera.cullingMask, transform->GetSceneObject()->GetLayer()) &&
          transform->GetName().starts_with("Model")) {
        renderedModels.push_back(transform->GetName());
      }
    }
    settings = camera;
  }

  std::vector<std::string> renderedModels;
  engine::CameraSettings settings;
};

class UiRenderTextureTest : public tests::ManagerFixture {
 protected:
  static constexpr int width = 16;
  static constexpr int height = 8;
  static constexpr float nearClip = 1;
  static constexpr float farClip = 10;
  static constexpr float fieldOfView = 30;

  UiRenderTextureTest() {
    for (const char* name : {"ModelA", "ModelB"}) {
      // The object in the file has the same name as the prefab, so loading "ModelA" leads to the
      // entry "ModelA" in the renderer's list.
      WriteData("resources/" + std::string(name) + ".json",
                R"({ "object": { "name": ")" + std::string(name) + R"(" } })");
    }
    auto renderer = std::make_unique<TestRenderer>();
    // The service registry takes over the ownership in the next step, so the plain pointer must be
    // fetched before the move. It is valid as long as this renderer stays registered.
    renderer_ = renderer.get();
    engine::Services::Current().Replace<engine::TextureRenderer>(std::move(renderer));
    StartScene<SceneManager, UiRenderTextureManager>();
  }

  static Ref<SceneObject> GetPrefab(const char* name) {
    return engine::GetService<engine::ResourceLibrary>().Load<SceneObject>(name);
  }
  static bool HasRenderScene() {
    return engine::GetService<engine::Scenes>().Find("uirendertexturescene") != nullptr;
  }
  Ref<UiRenderTexture> CreateWorldTarget(const char* prefab) {
    const Ref<UiRenderTexture> target =
        Get<UiRenderTextureManager>().CreateRenderTexture(Kind::World);
    target->Setup(width, height, GetPrefab(prefab), noOffset_, noRotation_, nearClip, farClip,
                  fieldOfView);
    return target;
  }

  const glm::vec3 noOffset_{0};
  // The w component comes first in this constructor, so this is the identity rotation.
  const glm::quat noRotation_{1, 0, 0, 0};
  const TestRenderer* renderer_;
};

TEST_F(UiRenderTextureTest, EachRenderTextureShowsItsOwnModel) {
  const Ref<UiRenderTexture> first = CreateWorldTarget("ModelA");
  const Ref<UiRenderTexture> second = CreateWorldTarget("ModelB");
  // Both models exist at this point. If the first camera could also see the second target's model,
  // the list would have two entries.
  first->Render();
  EXPECT_EQ(renderer_->renderedModels, std::vector<std::string>{"ModelA"});
  second->Render();
  EXPECT_EQ(renderer_->renderedModels, std::vector<std::string>{"ModelB"});
}

TEST_F(UiRenderTextureTest, RendersWithItsFieldOfView) {
  // The angle of 30 differs from the 45 that is fixed for canvases, so a mix-up of the two setups
  // would show here.
  CreateWorldTarget("ModelA")->Render();
  EXPECT_EQ(renderer_->settings.fieldOfView, fieldOfView);
}

TEST_F(UiRenderTextureTest, AnotherSetupReplacesTheTextureAndTheModel) {
  const Ref<UiRenderTexture> target = CreateWorldTarget("ModelA");
  const Ref<engine::RenderTexture> replaced = target->GetTexture();
  const float cameraSize = 3;
  target->SetupOrthographic(width, height, GetPrefab("ModelB"), noOffset_, noRotation_, nearClip,
                            farClip, cameraSize);
  RunFrames(1);
  // A reference turns false when its object is destroyed, even though the test still holds it. The
  // frame before this gives the destruction time to happen.
  EXPECT_FALSE(replaced);
  target->Render();
  EXPECT_EQ(renderer_->renderedModels, std::vector<std::string>{"ModelB"});
  // The first setup used a perspective camera, so the second one must also switch the projection.
  EXPECT_TRUE(renderer_->settings.orthographic);
}

TEST_F(UiRenderTextureTest, TheRenderSceneExistsWhileThereAreTargets) {
  const Ref<UiRenderTexture> first = CreateWorldTarget("ModelA");
  const Ref<UiRenderTexture> second = CreateWorldTarget("ModelB");
  // This gives up the first target, but hands its texture over to the caller, who can use it even
  // after the render scene is gone.
  const Ref<engine::RenderTexture> texture = first->RenderAndRelease();
  EXPECT_TRUE(HasRenderScene()) << "The second target still needs it.";
  Get<UiRenderTextureManager>().Release(*second);
  RunFrames(2);
  EXPECT_FALSE(HasRenderScene());
  EXPECT_EQ(texture->GetWidth(), width) << "The caller keeps the texture.";

  // The scene was removed with the last target, so a new target has to bring it back.
  CreateWorldTarget("ModelA");
  EXPECT_TRUE(HasRenderScene());
}

TEST_F(UiRenderTextureTest, RendersAPartOfTheUserInterface) {
  const Ref<UiRenderTexture> target = Get<UiRenderTextureManager>().CreateRenderTexture(Kind::Ui);
  target->SetupUi(width, height, GetPrefab("ModelA"));
  target->Render();
  EXPECT_EQ(renderer_->renderedModels, std::vector<std::string>{"ModelA"});
  // The canvas, which is at a distance of 100, must be between the clip planes.
  EXPECT_EQ(renderer_->settings.nearClipPlane, 50);
  // The planes lie 50 in front of the canvas and 50 behind it: 100 - 50 and 100 + 50.
  EXPECT_EQ(renderer_->settings.farClipPlane, 150);
  EXPECT_EQ(renderer_->settings.fieldOfView, 45) << "This is the fixed angle for canvases.";
}

TEST_F(UiRenderTextureTest, ATargetForTheUserInterfaceCannotShowAModelOfTheWorld) {
  const Ref<UiRenderTexture> target = Get<UiRenderTextureManager>().CreateRenderTexture(Kind::Ui);
  target->SetupUi(width, height, GetPrefab("ModelA"));
  EXPECT_THROW(
      target->Setup(width, height, nullptr, noOffset_, noRotation_, nearClip, farClip, fieldOfView),
      engine::InvalidOperationError)
      << "Setup is only for models of the 3D world.";
}

TEST_F(UiRenderTextureTest, ThrowsWithoutItsLayer) {
  // The names are cleared after the fixture has started the manager. The exception therefore shows
  // that the layer is looked up when a target is created, not just at the start.
  engine::GetService<engine::LayerNames>().names = {};
  EXPECT_THROW(Get<UiRenderTextureManager>().CreateRenderTexture(Kind::World),
               engine::InvalidOperationError);
}

}  // namespace UiRenderTextureTests
}  // namespace Brumbold::Ui
