#pragma once

#include <string>
#include <vector>

#include "engine/ui/canvas_group.h"
#include "framework/ui/binding/ui_selector_populator.h"

namespace Brumbold::Ui {

// Fades a canvas group when the state of a selector (a data node with several named states)
// changes. Each state has its own alpha value, and every fade takes the same time.
class UiSelectorPopulatorAlpha final : public UiSelectorPopulator {
 public:
  struct State {
    static void Describe(engine::TypeBuilder<State>& type);

    std::string state;
    DataValue<float> alphaData;
    FloatValue alphaValue;
  };

  static void Describe(engine::TypeBuilder<UiSelectorPopulatorAlpha>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  void StartFade(float targetAlpha, const std::string& stateName);
  void ContinueFade(const std::string& stateName);
  void SetAlpha(float alpha);

  engine::Ref<engine::CanvasGroup> canvasGroup_;
  // In seconds.
  float duration_ = 0;
  bool disableRaycastAtZero_ = false;
  std::vector<State> stateList_;
  float defaultAlpha_ = 0;
  float targetAlpha_ = 0;
  // The change of the alpha value per second.
  float rate_ = 0;
};

}  // namespace Brumbold::Ui
