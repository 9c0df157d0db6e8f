#pragma once

#include <string>
#include <vector>

#include "engine/ui/rect_transform.h"
#include "framework/ui/binding/ui_selector_populator.h"

namespace Brumbold::Ui {

// Shows a different panel for each state of a selector (a data node with several named states).
// When the state changes, the new panel slides in and the old one slides out. If the state changes
// again during a slide, that slide finishes first.
class UiSelectorPopulatorSlide final : public UiSelectorPopulator {
 public:
  struct State {
    static void Describe(engine::TypeBuilder<State>& type);

    // The position relative to the panel's anchors, which stays valid when the window is resized.
    glm::vec3 GetPosition() const;
    void SetPosition(const glm::vec3& position) const;

    // Show activates the panel and remembers its position. Hide deactivates it and resets the
    // position.
    void Show();
    void Hide();

    std::string state;
    engine::Ref<engine::RectTransform> transform;
    glm::vec3 origin{0};

    // True from Show to Hide, while `origin` is valid.
    bool hasOrigin = false;
  };

  static void Describe(engine::TypeBuilder<UiSelectorPopulatorSlide>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  // The progress is from 0 (start of the slide) to 1 (end).
  void MovePanels(float progress);
  void FinishSlide(const std::string& stateName);
  State* FindPanel(const std::string& name);
  static bool IsSamePanel(const State* first, const State* second);

  std::vector<State> stateList_;
  // Where the new panel starts to slide in, relative to its resting position. The old panel slides
  // out in the same direction or, if reverse_ is true, in the opposite one.
  glm::vec3 offset_{0};
  bool reverse_ = false;
  // In seconds.
  float duration_ = 1;
  // During a slide, previousState_ has the panel that slides out, and currentState_ the one that
  // slides in. At rest, both have the same panel or none.
  State* previousState_ = nullptr;
  State* currentState_ = nullptr;
  // The time since the start of the slide.
  float timer_ = 0;
};

}  // namespace Brumbold::Ui
