#pragma once

#include <algorithm>
#include <vector>

#include "engine/type/type_builder.h"
#include "framework/ui/data/adjust/ui_adjust_component.h"

namespace Brumbold::Ui::UiAdjust {

// Adjusts one property of a component to the type of display and the screen's orientation. Restores
// the property's original value, then applies the first entry of adjustInfos for this display and
// orientation.
template <typename TAdjust>
class UiAdjustGeneric : public UiAdjustComponent {
 public:
  struct AdjustInfo {
    static void Describe(engine::TypeBuilder<AdjustInfo>& type) {
      ENGINE_MEMBERS(AdjustInfo, adjustType, screenOrientation, adjustDelta);
    }

    UiAdjustDisplayType adjustType = UiAdjustDisplayType::iPhoneX;
    // The default matches no orientation.
    engine::ScreenOrientation screenOrientation{};
    TAdjust adjustDelta{};
  };

  static void Describe(engine::TypeBuilder<UiAdjustGeneric>& type) {
    type.template Base<UiAdjustComponent>();
    ENGINE_MEMBERS(UiAdjustGeneric, adjustInfos);
  }

  void OnCreated() override {
    UiAdjustComponent::OnCreated();
    CacheUiComponent();
    unadjustedValue_ = GetCurrentUiValue();
  }

  void AdjustUi(UiAdjustDisplayType adjustType,
                engine::ScreenOrientation screenOrientation) override {
    SetUiValue(unadjustedValue_);
    const auto matching =
        std::find_if(adjustInfos.begin(), adjustInfos.end(), [&](const AdjustInfo& info) {
          return info.adjustType == adjustType && info.screenOrientation == screenOrientation;
        });
    if (matching != adjustInfos.end()) {
      ApplyAdjustDelta(matching->adjustDelta);
    }
  }

  std::vector<AdjustInfo> adjustInfos;

 protected:
  // Finds the component to adjust. Called once.
  virtual void CacheUiComponent() = 0;
  virtual TAdjust GetCurrentUiValue() const = 0;
  virtual void SetUiValue(const TAdjust& value) = 0;
  virtual void ApplyAdjustDelta(const TAdjust& delta) = 0;

 private:
  TAdjust unadjustedValue_{};
};

using UiAdjustFloat = UiAdjustGeneric<float>;
using UiAdjustVector3 = UiAdjustGeneric<glm::vec3>;

}  // namespace Brumbold::Ui::UiAdjust
