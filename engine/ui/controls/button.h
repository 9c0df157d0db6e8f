#pragma once

#include <vector>

#include "engine/assets/authored_calls.h"
#include "engine/base/event.h"
#include "engine/ui/controls/selectable.h"

namespace engine {

class Button : public Selectable, public IPointerClickHandler {
 public:
  static void Describe(TypeBuilder<Button>& type);

  // Raised only while the button is interactable.
  Event<>& Clicked() { return clicked_; }

  void OnPointerClick(PointerEventData& data) override;

 private:
  // The method calls that the scene or prefab connects to a click. They are made before the
  // handlers of Clicked are called.
  std::vector<AuthoredCall> calls_;
  EventSource<> clicked_;
};

}  // namespace engine
