/*
 * Keeps track of the enabled event systems and lets the first one drive its input module in each
 * frame. It also answers the questions that arise while input is processed: what lies below a
 * pointer, when a movement becomes a drag, and which object is selected. Pointer state itself
 * lives in the input module, so those queries are passed on to it.
 */
#include "engine/ui/pointer/event_system.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <tuple>

#include "engine/base/services.h"
#include "engine/platform/screen.h"
#include "engine/scene/frame_steps.h"
#include "engine/type/type_builder.h"
#include "engine/ui/pointer/handler_calls.h"
#include "engine/ui/pointer/raycaster.h"
#include "engine/ui/pointer/standalone_input_module.h"

namespace engine {

EventSystems::EventSystems() {
  GetService<FrameSteps>().Add(FrameStep::PointerEvents, [] {
    const Ref<EventSystem> current = EventSystem::GetCurrent();
    const Ref<StandaloneInputModule> module =
        current ? current->GetComponent<StandaloneInputModule>() : nullptr;
    if (module && module->IsEnabled()) {
      module->Process();
    }
  });
}

void EventSystem::Describe(TypeBuilder<EventSystem>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(EventSystem, dragThreshold_);
}
ENGINE_REGISTER_TYPE(EventSystem);

Ref<EventSystem> EventSystem::GetCurrent() {
  const std::vector<Ref<EventSystem>>& systems = GetService<EventSystems>().systems;
  return systems.empty() ? nullptr : systems.front();
}

void EventSystem::RaycastAll(const PointerEventData& data,
                             std::vector<RaycastResult>& results) const {
  // The raycasters append their hits, so results from an earlier call have to go first.
  results.clear();
  for (const Ref<BaseRaycaster>& raycaster : GetService<EventSystems>().raycasters) {
    raycaster->Raycast(data, results);
  }
  // Sort in descending order, so that the topmost object comes first.
  const auto getSortingKey = [](const RaycastResult& result) {
    // Earlier members outweigh later ones: an overlay with sorting order 0 comes before a camera
    // canvas with sorting order 5.
    return std::tie(result.isOverlay, result.sortingOrder, result.canvasId, result.depth);
  };
  std::sort(results.begin(), results.end(),
            [&getSortingKey](const RaycastResult& first, const RaycastResult& second) {
              return getSortingKey(first) > getSortingKey(second);
            });
}

const PointerEventData* EventSystem::FindPointer(int pointerId) const {
  const Ref<StandaloneInputModule> module = GetComponent<StandaloneInputModule>();
  return module ? module->FindPointer(pointerId) : nullptr;
}

bool EventSystem::IsPointerOver(int pointerId) const {
  const PointerEventData* const data = FindPointer(pointerId);
  return data != nullptr && data->enteredObject;
}

std::optional<glm::vec2> EventSystem::FindDragStart(const glm::vec2& pressPosition,
                                                    const glm::vec2& position) const {
  // How far the pointer may move during a click, as a fraction of the screen's shorter side.
  constexpr float maxClickMovement = 0.025f;
  // With a setting of 10 and a shorter side of 1080 pixels, the threshold is 27. At 300 pixels the
  // fraction gives only 7.5, so the setting of 10 applies.
  const float threshold = std::max(static_cast<float>(dragThreshold_),
                                   maxClickMovement * GetService<Screen>().GetShorterSide());
  const glm::vec2 way = position - pressPosition;
  const float distance = glm::length(way);
  if (distance >= threshold) {
    // Scales the movement back to the threshold: with 27, a movement of 54 pixels to the right
    // starts its drag 27 pixels from the press.
    return pressPosition + way * (threshold / distance);
  }
  return std::nullopt;
}

void EventSystem::RecordPress(const Ref<SceneObject>& object, const glm::vec2& position) const {
  if (const Ref<StandaloneInputModule> module = GetComponent<StandaloneInputModule>()) {
    module->RecordPress(object, position);
  }
}

void EventSystem::SetSelected(const Ref<SceneObject>& object) {
  // Ignore calls from the handlers below.
  if (isChangingSelection_ || selected_ == object) {
    return;
  }
  isChangingSelection_ = true;
  // Keeps the old object for OnDeselect, because selected_ is replaced before any handler runs.
  // Handlers that call GetSelected therefore already see the new object.
  const Ref<SceneObject> previous = selected_;
  selected_ = object;
  CallHandlers(previous, &IDeselectHandler::OnDeselect);
  CallHandlers(object, &ISelectHandler::OnSelect);
  isChangingSelection_ = false;
}

void EventSystem::OnEnabled() {
  GetService<EventSystems>().systems.emplace_back(this);
}

void EventSystem::OnDisabled() {
  // If this was the first system, the one enabled next after it becomes the current one.
  std::erase(GetService<EventSystems>().systems, Ref<EventSystem>(this));
}

}  // namespace engine
