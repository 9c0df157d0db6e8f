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

// Shows data in a copy of a prefab. Each part of the copy, such as a text or an image, shows the
// data node that has the same ID in the UiDataStorageNodePrefab. The ID of a part is:
//
//   text, image or button   the name of its object
//   SceneObjectDisabler     its own ID
//   animator parameter      its name without "progress_", "index_", "count_" or "enable_"
//
// Texts that begin with "loc_" and have no node are translated. Parts on inactive objects are
// ignored.
class UiPrefabController {
 public:
  // How images, such as progress bars, show the progress value of a data node: inverted, smoothed
  // or as it is.
  struct Progress {
    enum class SmoothingDirection { Both = 0, Positive = 1, Negative = 2 };

    static void Describe(engine::TypeBuilder<Progress>& type);

    // Returns the progress to show in this frame, between the current and the target value.
    float Evaluate(float currentProgress, float targetProgress) const;
    // Returns whether a change by this difference is smoothed.
    bool IsSmoothed(float difference) const;

    bool inverted = false;
    // The fraction of a change that isn't shown yet after one second. Higher values make the image
    // react more slowly.
    float smoothing = 0;
    // Which changes are smoothed: all, only increases (Positive) or only decreases (Negative). All
    // other changes are shown immediately.
    SmoothingDirection smoothingDirection = SmoothingDirection::Both;
  };

  // Connects a new copy of the prefab to the nodes of prefabData, and disconnects the previous
  // copy. Without a progressEvaluator, progress bars show each new value immediately.
  void SetupInstance(const engine::Ref<UiDataStorageNodePrefab>& prefabData,
                     const engine::Ref<engine::SceneObject>& prefabInstance,
                     const std::shared_ptr<Progress>& progressEvaluator);
  // Shows the nodes' current values in the prefab's copy, if there is one.
  void Refresh();
  // Call this before the prefab's copy is destroyed. Raises InstanceWasRemoved, then disconnects
  // the copy from the data nodes.
  void ShutdownInstance();
  // Disconnects the prefab's copy from the nodes without raising InstanceWasRemoved.
  void ReleaseInstance();

  // Raised by the animations of the copy that was passed to SetupInstance.
  engine::Event<UiPrefabEventHandler::Event>& OnEvent() { return onEvent_; }
  engine::Event<const std::string&>& OnAnimationEvent() { return onAnimationEvent_; }

  // Removes the prefix `kind` and "_" from the name of an animator parameter. If `kind` is
  // "progress", for example, "progress_door" becomes "door". Returns nothing if the parameter's
  // name doesn't have this prefix.
  static std::optional<std::string_view> GetParameterId(std::string_view parameterName,
                                                        std::string_view kind);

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

  // The parts of the prefab's copy, and the data that they show.
  struct Bindings {
    engine::Ref<engine::Animator> rootAnimator;
    std::vector<std::pair<engine::Ref<engine::MeshText>, engine::Ref<UiDataStorageNodeTextCommon>>>
        dataTexts;
    // Texts and their translation keys.
    std::vector<std::pair<engine::Ref<engine::MeshText>, std::string>> localisedTexts;
    // The values of the animator's parameters. In these bindings, `part` is the ID of a parameter.
    std::vector<Binding<int, float>> animatorProgressValues;
    std::vector<Binding<int, int>> animatorIndexValues;
    std::vector<Binding<int, int>> animatorCountValues;
    std::vector<Binding<int, bool>> animatorEnableValues;
    std::vector<Binding<engine::Ref<BrumboldImage>, float>> progressValues;
    std::vector<Binding<engine::Ref<engine::Button>, bool>> buttonsEnabled;
    std::vector<Disabler> disablers;
    std::vector<engine::Subscription> subscriptions;
  };

  void BindEvents(engine::SceneObject& root);
  void BindTexts(const engine::SceneObject& root);
  void BindAnimator(const engine::SceneObject& root);
  void BindImages(const engine::SceneObject& root);
  void BindButtons(const engine::SceneObject& root);
  void BindDisablers(const engine::SceneObject& root);

  void RefreshTexts() const;
  void RefreshAnimator() const;
  void RefreshImages() const;
  void RefreshButtons() const;
  void RefreshDisablers();

  engine::Ref<UiDataStorageNodePrefab> data_;
  engine::Ref<engine::SceneObject> root_;
  std::shared_ptr<Progress> progress_;
  engine::Ref<UiPrefabInstance> instance_;
  Bindings bindings_;

  engine::EventSource<UiPrefabEventHandler::Event> onEvent_;
  engine::EventSource<const std::string&> onAnimationEvent_;
};
ENGINE_ENUMERATION(UiPrefabController::Progress::SmoothingDirection, Both, Positive, Negative);

}  // namespace Brumbold::Ui
