#pragma once

#include <string>
#include <string_view>

#include "engine/scene/scene.h"
#include "engine/scene/transform.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace tests {

// A panel and a scene that shows it.
class PopulatorFixture : public UiDataFixture {
 protected:
  // The scene's file must exist when the first data is loaded, otherwise it is never found.
  PopulatorFixture() { WriteData("scenes/Panel.json", "{}"); }

  // Loads a scene with these objects, a JSON array. Their references to nodes begin with "panel#".
  void Show(std::string_view objects) {
    WriteData("scenes/Panel.json", R"({ "objects": )" + std::string(objects) + "}");
    const auto loading = engine::GetService<engine::Scenes>().LoadAdditive("Panel");
    ASSERT_NE(loading, nullptr);
    RunFrames(2);
    scene_ = loading->GetScene();
    ASSERT_NE(scene_, nullptr);
  }

  // Finds inactive objects too.
  engine::Ref<engine::SceneObject> FindObject(std::string_view name) const {
    for (const engine::Ref<engine::SceneObject>& root : scene_->GetRootObjects()) {
      // Every object has a transform.
      for (const engine::Ref<engine::Transform>& transform :
           root->GetComponentsInChildren<engine::Transform>(engine::Inactive::Include)) {
        if (transform->GetSceneObject()->GetName() == name) {
          return transform->GetSceneObject();
        }
      }
    }
    return {};
  }
  template <typename TComponent>
  engine::Ref<TComponent> FindComponent(std::string_view name) const {
    return FindObject(name)->GetComponent<TComponent>();
  }

 private:
  std::shared_ptr<engine::Scene> scene_;
};

}  // namespace tests
