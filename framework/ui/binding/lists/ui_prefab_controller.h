#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/mesh_text.h"
#include "framework/ui/binding/lists/ui_data_storage_node_prefab.h"
#include "framework/ui/data/element_value.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "framework/ui/widgets/scene_object_disabler.h"

namespace Brumbold::Ui {

// Binds the parts of an object template's copy to the nodes that its node lists. The names say what
// belongs together, and are compared once for each copy:
//
//   texts, images and buttons    by the name of their object
//   SceneObjectDisabler          by its own id
//   parameters of the animator   "progress_" + id, "index_" + id, "count_" + id, "enable_" + id
//
// A text that begins with "loc_" and is bound to no node is translated. Parts on inactive objects
// are left alone.
class UiPrefabController {
 public:
  // How images fill up.
  struct Progress {
    enum class SmoothingDirection { Both = 0, Positive = 1, Negative = 2 };

    static void Describe(engine::TypeBuilder<Progress>& type);

    // What to show in this frame, on the way from the present value to the next one.
    float Evaluate(float currentProgress, float targetProgress) const;

    bool inverted = false;
    // The part of the way that is left after a second.
    float smoothing = 0;
    // Changes in the other direction are shown at once.
    SmoothingDirection smoothingDirection = SmoothingDirection::Both;
  };

  // Takes the place of the previous copy. Without a progress, images show what the node says.
  void SetupInstance(const engine::Ref<UiDataStorageNodePrefab>& prefabData,
                     const engine::Ref<engine::SceneObject>& prefabInstance,
                     const std::shared_ptr<Progress>& progressEvaluator);
  // Brings the present values into the copy. Nothing happens without one.
  void Refresh();
  // Before the copy is destroyed: tells its node, and lets go of all parts.
  void ShutdownInstance();
  // The same without telling anyone.
  void ReleaseInstance();

  // Those of the copy.
  engine::Event<UiPrefabEventHandler::Event>& OnEvent() { return onEvent_; }
  engine::Event<const std::string&>& OnAnimationEvent() { return onAnimationEvent_; }

  // What follows the name and "_"; nothing when the parameter does not begin so.
  static std::optional<std::string_view> GetParameterId(std::string_view parameterName,
                                                        std::string_view name);

 private:
  template <typename TPart, typename TValue>
  struct Binding {
    TPart part;
    ElementValue<TValue> value;
  };
  struct Disabler {
    engine::Ref<SceneObjectDisabler> part;
    ElementValue<bool> enabled;
    std::unique_ptr<SceneObjectDisabler::Handle> handle;
  };

  void BindEvents(engine::SceneObject& root);
  void BindTexts(const engine::SceneObject& root);
  void BindAnimator(const engine::SceneObject& root);
  void BindImages(const engine::SceneObject& root);
  void BindButtons(const engine::SceneObject& root);
  void BindDisablers(const engine::SceneObject& root);

  void RefreshTexts() const;
  void RefreshAnimator() const;
  void RefreshDisablers();

  engine::Ref<UiDataStorageNodePrefab> data_;
  engine::Ref<engine::SceneObject> root_;
  engine::Ref<engine::Animator> rootAnimator_;
  std::shared_ptr<Progress> progress_;
  engine::Ref<UiPrefabInstance> instance_;

  std::vector<std::pair<engine::Ref<engine::MeshText>, engine::Ref<UiDataStorageNodeTextCommon>>>
      dataTexts_;
  // With their keys.
  std::vector<std::pair<engine::Ref<engine::MeshText>, std::string>> localisedTexts_;
  // The parts of the animator are the ids of its parameters.
  std::vector<Binding<int, float>> animatorProgressValues_;
  std::vector<Binding<int, int>> animatorIndexValues_;
  std::vector<Binding<int, int>> animatorCountValues_;
  std::vector<Binding<int, bool>> animatorEnableValues_;
  std::vector<Binding<engine::Ref<BrumboldImage>, float>> progressValues_;
  std::vector<Binding<engine::Ref<engine::Button>, bool>> buttonsEnabled_;
  std::vector<Disabler> disablers_;
  std::vector<engine::Subscription> subscriptions_;

  engine::EventSource<UiPrefabEventHandler::Event> onEvent_;
  engine::EventSource<const std::string&> onAnimationEvent_;
};
ENGINE_ENUMERATION(UiPrefabController::Progress::SmoothingDirection, Both, Positive, Negative);

}  // namespace Brumbold::Ui
