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
  // The methods that a data file connects to the click. They are called before the handlers of
  // Clicked.
  std::vector<AuthoredCall> calls_;
  EventSource<> clicked_;
};

}  // namespace engine
