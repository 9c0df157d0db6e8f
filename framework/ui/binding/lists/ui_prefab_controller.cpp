/*
 * Connects the parts of a prefab's copy to data nodes by ID and copies the nodes' values into
 * them. SetupInstance releases the previous copy, lets the game initialise the new one, and then
 * looks up its parts once, storing the matches in bindings_. After that, Refresh only walks these
 * lists, so it must be called repeatedly, and parts or nodes added later aren't noticed. Button
 * clicks and animation events travel the other way, through subscriptions that are also kept in
 * bindings_. ShutdownInstance reports the removal before it releases everything.
 */
#include "framework/ui/binding/lists/ui_prefab_controller.h"

#include <algorithm>
#include <cmath>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/tables/localisation_helper.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/lists/ui_prefab_instance.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text_common.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "framework/ui/data/selector_nodes.h"

namespace Brumbold::Ui {

namespace {

// Returns the node of the part with this id, or empty if there is none.
template <typename TNode>
engine::Ref<TNode> FindNode(const std::vector<UiDataStorageNodePrefab::Part<TNode>>& parts,
                            std::string_view id) {
  // If several parts have the same ID, the first one in the list wins.
  const auto found =
      std::find_if(parts.begin(), parts.end(), [id](const auto& part) { return part.id == id; });
  return found != parts.end() ? found->data : nullptr;
}

// Returns the node for an animator parameter such as "progress_door", where "progress" is the kind
// and "door" is the id of a part. Empty if the parameter has another kind or there is no such part.
template <typename TNode>
engine::Ref<TNode> FindNodeOfParameter(
    const std::vector<UiDataStorageNodePrefab::Part<TNode>>& parts, std::string_view parameterName,
    std::string_view kind) {
  const auto id = UiPrefabController::GetParameterId(parameterName, kind);
  return id ? FindNode(parts, *id) : nullptr;
}

}  // namespace

void UiPrefabController::Progress::Describe(engine::TypeBuilder<Progress>& type) {
  ENGINE_MEMBERS(Progress, inverted, smoothing, smoothingDirection);
}

float UiPrefabController::Progress::Evaluate(float currentProgress, float targetProgress) const {
  // Only the target is inverted, because currentProgress is what the image already shows. With
  // `inverted`, a targetProgress of 0.2 becomes a target of 0.8.
  const float target = inverted ? 1 - targetProgress : targetProgress;
  if (!IsSmoothed(target - currentProgress)) {
    return target;
  }
  const float seconds = engine::GetService<engine::FrameTime>().deltaTime;
  // `smoothing` is the fraction of the change that is left after one second. If it is 0, the whole
  // change happens in this frame, unless the game is paused.
  const float remainingFraction = std::pow(smoothing, seconds);
  // For example, with a `smoothing` of 0.25 and a frame of 0.5 seconds, the remaining fraction is
  // 0.5, so a step from 0.2 towards 0.8 shows 0.5. Two frames of 0.25 seconds leave the same
  // fraction, so the speed doesn't depend on the frame rate.
  return engine::Lerp(currentProgress, target, 1 - remainingFraction);
}

bool UiPrefabController::Progress::IsSmoothed(float difference) const {
  // Only Both checks `smoothing`. The other directions needn't, because Evaluate can also handle a
  // `smoothing` of 0.
  switch (smoothingDirection) {
    case SmoothingDirection::Both:
      // With a `smoothing` of 0, this direction shows the target even while the game is paused.
      // The other two keep the current value then, because 0 to the power of 0 is 1.
      return smoothing > 0;
    case SmoothingDirection::Positive:
      // A difference of 0 counts as an increase, but Evaluate returns the target either way.
      return difference >= 0;
    case SmoothingDirection::Negative:
      return difference < 0;
  }
  return false;
}

std::optional<std::string_view> UiPrefabController::GetParameterId(std::string_view parameterName,
                                                                   std::string_view kind) {
  // The parameter "progress_door", for example, has the kind "progress" and the ID "door".
  const std::string prefix = std::string(kind) + "_";
  // The underscore is part of the comparison, so "progress" and "progressive" don't match the kind
  // "progress", while "progress_" matches with an empty ID.
  if (!parameterName.starts_with(prefix)) {
    return std::nullopt;
  }
  // The result points into the characters of parameterName, so it must not outlive them.
  return parameterName.substr(prefix.size());
}

void UiPrefabController::SetupInstance(const engine::Ref<UiDataStorageNodePrefab>& prefabData,
                                       const engine::Ref<engine::SceneObject>& prefabInstance,
                                       const std::shared_ptr<Progress>& progressEvaluator) {
  // This must run before the members are overwritten, because it needs the old root_ to hide the
  // previous copy.
  ReleaseInstance();
  data_ = prefabData;
  root_ = prefabInstance;
  progress_ = progressEvaluator;
  instance_ = root_->GetComponent<UiPrefabInstance>();
  if (instance_) {
    // Both calls come before the binding below, so parts and nodes that they add are still found.
    data_->OnInstanceAdded(instance_);
    instance_->Initialise(data_);
  }
  // OnInstanceAdded and Initialise run code of the game, which may have destroyed the prefab's
  // copy.
  if (root_) {
    // If that code has called ReleaseInstance, root_ is empty as well, so the Bind methods can
    // rely on data_.
    BindEvents(*root_);
    BindTexts(*root_);
    BindAnimator(*root_);
    BindImages(*root_);
    BindButtons(*root_);
    BindDisablers(*root_);
  }
}

void UiPrefabController::BindEvents(engine::SceneObject& root) {
  engine::Ref<UiPrefabEventHandler> handler = root.GetComponent<UiPrefabEventHandler>();
  if (!handler) {
    handler = root.AddComponent<UiPrefabEventHandler>();
  }
  // The callbacks hold `this`, so the controller must stay at the same address while a copy is
  // bound.
  bindings_.subscriptions.push_back(handler->OnAnimationEvent().Subscribe(
      [this](const std::string& text) { onAnimationEvent_.Raise(text); }));
  bindings_.subscriptions.push_back(handler->OnEvent().Subscribe(
      [this](UiPrefabEventHandler::Event event) { onEvent_.Raise(event); }));
}

void UiPrefabController::BindTexts(const engine::SceneObject& root) {
  for (const auto& text : root.GetComponentsInChildren<engine::MeshText>()) {
    // A node takes precedence over translation, even if the text begins with the prefix.
    if (const auto node = FindNode(data_->textList, text->GetName())) {
      bindings_.dataTexts.emplace_back(text, node);
    } else if (text->GetText().starts_with(Localisation::LocalisationHelper::prefix)) {
      // The key is saved now, because RefreshTexts replaces the text that contains it.
      bindings_.localisedTexts.emplace_back(text, text->GetText());
    }
  }
}

void UiPrefabController::BindAnimator(const engine::SceneObject& root) {
  bindings_.rootAnimator = root.GetComponent<engine::Animator>();
  if (!bindings_.rootAnimator) {
    return;
  }
  // The prefix selects the list to search: "progress_door" looks for "door" in progressList, and
  // "index_door" looks for it in indexList. Parameters without a matching node aren't bound, so
  // Refresh never changes them.
  for (const auto& [name, type, value, id] : bindings_.rootAnimator->GetParameters()) {
    if (const auto node = FindNodeOfParameter(data_->progressList, name, "progress")) {
      // The last value is what the animator holds at this moment, before the first Refresh writes
      // to it.
      bindings_.animatorProgressValues.push_back(
          {id, {node, node->progressValue, bindings_.rootAnimator->GetFloat(id)}});
    }
    if (const auto node = FindNodeOfParameter(data_->indexList, name, "index")) {
      bindings_.animatorIndexValues.push_back(
          {id, {node, node->index, bindings_.rootAnimator->GetInteger(id)}});
    }
    if (const auto node = FindNodeOfParameter(data_->countList, name, "count")) {
      bindings_.animatorCountValues.push_back(
          {id, {node, node->countValue, bindings_.rootAnimator->GetInteger(id)}});
    }
    if (const auto node = FindNodeOfParameter(data_->enableList, name, "enable")) {
      bindings_.animatorEnableValues.push_back(
          {id, {node, node->enabledSelf, bindings_.rootAnimator->GetBool(id)}});
    }
  }
}

void UiPrefabController::BindImages(const engine::SceneObject& root) {
  for (const auto& image : root.GetComponentsInChildren<BrumboldImage>()) {
    if (const auto node = FindNode(data_->progressList, image->GetName())) {
      bindings_.progressValues.push_back(
          {image, {node, node->progressValue, image->GetFillAmount()}});
    }
  }
}

void UiPrefabController::BindButtons(const engine::SceneObject& root) {
  for (const auto& button : root.GetComponentsInChildren<engine::Button>()) {
    if (const auto node = FindNode(data_->buttonList, button->GetName())) {
      // The callback holds the node itself, not data_, so a click doesn't depend on the
      // controller's current state.
      bindings_.subscriptions.push_back(button->Clicked().Subscribe([node] {
        if (node) {
          node->OnPressed(nullptr);
        }
      }));
      bindings_.buttonsEnabled.push_back(
          {button, {node, node->pressEnabled, button->IsInteractableSelf()}});
    }
  }
}

void UiPrefabController::BindDisablers(const engine::SceneObject& root) {
  for (const auto& disabler : root.GetComponentsInChildren<SceneObjectDisabler>()) {
    if (const auto node = FindNode(data_->enableList, disabler->GetId())) {
      // The disabler's state is negated because the node stores whether the part is enabled. The
      // handle starts empty, and RefreshDisablers takes one when it is needed.
      bindings_.disablers.push_back(
          {disabler, {node, node->enabledSelf, !disabler->Disabled()}, nullptr});
    }
  }
}

void UiPrefabController::Refresh() {
  // root_ also becomes empty when other code destroys the copy, so a Refresh after that does
  // nothing.
  if (!data_ || !root_) {
    return;
  }
  RefreshTexts();
  if (bindings_.rootAnimator) {
    RefreshAnimator();
  }
  RefreshImages();
  RefreshButtons();
  RefreshDisablers();
}

void UiPrefabController::RefreshTexts() const {
  for (const auto& [text, node] : bindings_.dataTexts) {
    // While the node has no assigned text, the part keeps the text it has.
    if (text && node && node->IsAssigned()) {
      text->SetText(node->Format(node->GetAssignedText()));
    }
  }
  for (const auto& [text, key] : bindings_.localisedTexts) {
    if (text) {
      // The text is formatted from its key in every refresh, so it follows changes in what Format
      // returns.
      text->SetText(data_->Format(key));
    }
  }
}

void UiPrefabController::RefreshAnimator() const {
  for (const auto& [id, value] : bindings_.animatorProgressValues) {
    bindings_.rootAnimator->SetFloat(id, value.GetValue());
  }
  for (const auto& [id, value] : bindings_.animatorIndexValues) {
    bindings_.rootAnimator->SetInteger(id, value.GetValue());
  }
  for (const auto& [id, value] : bindings_.animatorCountValues) {
    bindings_.rootAnimator->SetInteger(id, value.GetValue());
  }
  for (const auto& [id, value] : bindings_.animatorEnableValues) {
    bindings_.rootAnimator->SetBool(id, value.GetValue());
  }
}

void UiPrefabController::RefreshImages() const {
  for (const auto& [image, value] : bindings_.progressValues) {
    if (!image) {
      continue;
    }
    float shownProgress = value.GetValue();
    if (progress_ != nullptr) {
      // The image's fill amount serves as the memory of the smoothing, so each refresh continues
      // from the last shown value. If half of the change is left per frame, a bar going from 0 to
      // 1 shows 0.5, then 0.75.
      shownProgress = progress_->Evaluate(image->GetFillAmount(), shownProgress);
    }
    image->SetFillAmount(shownProgress);
  }
}

void UiPrefabController::RefreshButtons() const {
  for (const auto& [button, enabled] : bindings_.buttonsEnabled) {
    if (button) {
      button->SetInteractable(enabled.GetValue());
    }
  }
}

void UiPrefabController::RefreshDisablers() {
  for (Disabler& disabler : bindings_.disablers) {
    if (disabler.enabled.GetValue()) {
      // This activates the part again, unless other code has disabled it too.
      disabler.handle.reset();
    } else if (disabler.handle == nullptr && disabler.part) {
      // The part stays disabled as long as this handle exists. The check for an empty handle above
      // keeps later refreshes from disabling it again.
      disabler.handle = disabler.part->Disable();
    }
  }
}

void UiPrefabController::ShutdownInstance() {
  if (data_) {
    // This must happen before ReleaseInstance clears data_ and instance_. A second call finds
    // data_ empty and reports nothing.
    data_->OnInstanceRemoved(instance_);
  }
  ReleaseInstance();
}

void UiPrefabController::ReleaseInstance() {
  // Hide the prefab's copy first. Otherwise, its disabled parts would appear, because resetting
  // bindings_ activates them again.
  if (root_ && !bindings_.disablers.empty()) {
    // Without disablers, nothing could reappear, so the copy's active state is left alone.
    root_->SetActive(false);
  }
  data_ = nullptr;
  root_ = nullptr;
  progress_ = nullptr;
  instance_ = nullptr;
  // This drops the subscriptions and the disablers' handles together. State that belongs to one
  // copy should be kept in Bindings, so that it is reset here too.
  bindings_ = {};
}

}  // namespace Brumbold::Ui
