#pragma once

#include <string>
#include <vector>

#include "engine/ui/rect_transform.h"
#include "framework/ui/binding/ui_selector_populator.h"

namespace Brumbold::Ui {

// Slides the panel of the new state in and that of the old one out. A state that is set meanwhile
// waits until both are there.
class UiSelectorPopulatorSlide final : public UiSelectorPopulator {
 public:
  struct State {
    static void Describe(engine::TypeBuilder<State>& type);

    // By its anchors, which move it when the window is resized.
    glm::vec3 GetPosition() const;
    void SetPosition(const glm::vec3& position) const;

    // Where the panel rests is noted when it is shown, and holds until it is hidden again.
    void Show();
    void Hide();

    std::string state;
    engine::Ref<engine::RectTransform> transform;
    glm::vec3 origin{0};

    // Others may switch the panel off on its way, where it does not rest.
    bool isShown = false;
  };

  static void Describe(engine::TypeBuilder<UiSelectorPopulatorSlide>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  State* FindPanel(const std::string& name);
  static bool IsSame(const State* first, const State* second);

  std::vector<State> stateList_;
  // From where the new panel comes. The old one leaves to the other side, or to the same one.
  glm::vec3 offset_{0};
  bool reverse_ = false;
  // Seconds.
  float duration_ = 1;
  State* previousState_ = nullptr;
  State* currentState_ = nullptr;
  float timer_ = 0;
};

}  // namespace Brumbold::Ui
