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
  void Render(const engine::Camera& camera, engine::RenderTexture& /*target*/) override {
    renderedModels.clear();
    for (const Ref<engine::Transform>& transform :
         engine::GetService<engine::Scenes>().FindComponents<engine::Transform>()) {
      if (engine::HasLayer(camera.cullingMask, transform->GetSceneObject()->GetLayer()) &&
          transform->GetName().starts_with("Model")) {
        renderedModels += transform->GetName() + " ";
      }
    }
    settings = camera;
  }

  std::string renderedModels;
  engine::CameraSettings settings;
};

class UiRenderTextureTest : public tests::ManagerFixture {
 protected:
  UiRenderTextureTest() {
    for (const char* name : {"ModelA", "ModelB"}) {
      WriteData("resources/" + std::string(name) + ".json",
                R"({ "object": { "name": ")" + std::string(name) + R"(" } })");
    }
  }

  static Ref<SceneObject> GetTemplate(const char* name) {
    return engine::GetService<engine::ResourceLibrary>().Load<SceneObject>(name);
  }
  static bool HasScene() {
    return engine::GetService<engine::Scenes>().Find("uirendertexturescene") != nullptr;
  }
  Ref<UiRenderTexture> CreateWorldTarget(const char* name) {
    const Ref<UiRenderTexture> target =
        Get<UiRenderTextureManager>().CreateRenderTexture(Kind::World);
    target->Setup(16, 8, GetTemplate(name), {0, 0, 5}, {1, 0, 0, 0}, 1, 10, 30);
    return target;
  }
};

TEST_F(UiRenderTextureTest, EachRenderTextureShowsItsOwnModel) {
  auto replacement = std::make_unique<TestRenderer>();
  const TestRenderer& renderer = *replacement;
  engine::Services::Current().Replace<engine::TextureRenderer>(std::move(replacement));
  StartScene<SceneManager, UiRenderTextureManager>();
  const Ref<UiRenderTexture> first = CreateWorldTarget("ModelA");
  const Ref<UiRenderTexture> second = CreateWorldTarget("ModelB");
  first->Render();
  EXPECT_EQ(renderer.renderedModels, "ModelA ");
  second->Render();
  EXPECT_EQ(renderer.renderedModels, "ModelB ");
  EXPECT_EQ(renderer.settings.fieldOfView, 30);

  const Ref<engine::RenderTexture> replaced = first->GetTexture();
  first->SetupOrthographic(16, 8, GetTemplate("ModelB"), {}, {1, 0, 0, 0}, 1, 10, 3);
  RunFrames(1);
  EXPECT_FALSE(replaced);
  first->Render();
  EXPECT_EQ(renderer.renderedModels, "ModelB ");
  EXPECT_TRUE(renderer.settings.orthographic);

  const Ref<engine::RenderTexture> texture = first->RenderAndRelease();
  EXPECT_TRUE(HasScene());
  Get<UiRenderTextureManager>().Release(*second);
  RunFrames(2);
  EXPECT_FALSE(HasScene());
  EXPECT_EQ(texture->GetWidth(), 16);

  const Ref<UiRenderTexture> ui = Get<UiRenderTextureManager>().CreateRenderTexture(Kind::Ui);
  EXPECT_TRUE(HasScene());
  ui->SetupUi(16, 16, GetTemplate("ModelA"));
  ui->Render();
  EXPECT_EQ(renderer.renderedModels, "ModelA ");
  EXPECT_EQ(renderer.settings.nearClipPlane, 50);
  EXPECT_EQ(renderer.settings.farClipPlane, 150);
  EXPECT_EQ(renderer.settings.fieldOfView, 45);
  EXPECT_THROW(ui->Setup(1, 1, nullptr, {}, {}, 1, 2, 3), engine::InvalidOperationError);
}

TEST_F(UiRenderTextureTest, RefusesToRenderWithoutItsLayer) {
  engine::GetService<engine::LayerNames>().names = {};
  StartScene<SceneManager, UiRenderTextureManager>();
  EXPECT_THROW(Get<UiRenderTextureManager>().CreateRenderTexture(Kind::World),
               engine::InvalidOperationError);
}

}  // namespace UiRenderTextureTests
}  // namespace Brumbold::Ui
