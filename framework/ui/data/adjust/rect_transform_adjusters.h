/*
 * Declares adjusters that share one lookup of the RectTransform and differ in the property they
 * change. UiAdjustGeneric calls them: it caches the component and records the original value on
 * creation, then restores this value and applies a matching delta in each adjustment.
 */
#pragma once

#include "engine/ui/rect_transform.h"
#include "framework/ui/data/adjust/ui_adjust_generic.h"
#include "framework/utilities/ui/anchor_info.h"

// Components that change the position or size of their element to fit the type of display and the
// screen's orientation.
namespace Brumbold::Ui::UiAdjust {

// Subclasses use cachedRectTransform_ without a check, so the object must have a RectTransform.
template <typename TAdjust>
class UiAdjustRectTransform : public UiAdjustGeneric<TAdjust> {
 public:
  ENGINE_BASES(UiAdjustRectTransform, UiAdjustGeneric<TAdjust>);

 protected:
  void CacheUiComponent() override {
    // The base class depends on TAdjust, so the compiler finds GetComponent only through this->,
    // and needs the word template to parse the call.
    cachedRectTransform_ = this->template GetComponent<engine::RectTransform>();
  }

  engine::Ref<engine::RectTransform> cachedRectTransform_;
};

class UiAdjustAnchoredPosition final : public UiAdjustRectTransform<glm::vec3> {
 public:
  ENGINE_BASES(UiAdjustAnchoredPosition, UiAdjustRectTransform<glm::vec3>);

 protected:
  glm::vec3 GetCurrentUiValue() const override;
  void SetUiValue(const glm::vec3& value) override;
  void ApplyAdjustDelta(const glm::vec3& delta) override;
};

// Unlike UiAdjustAnchoredPosition, this also applies the z of the delta.
class UiAdjustLocalPosition final : public UiAdjustRectTransform<glm::vec3> {
 public:
  ENGINE_BASES(UiAdjustLocalPosition, UiAdjustRectTransform<glm::vec3>);

 protected:
  glm::vec3 GetCurrentUiValue() const override;
  void SetUiValue(const glm::vec3& value) override;
  void ApplyAdjustDelta(const glm::vec3& delta) override;
};

// Changes the y of the size delta and keeps its x.
class UiAdjustRectHeight final : public UiAdjustRectTransform<float> {
 public:
  ENGINE_BASES(UiAdjustRectHeight, UiAdjustRectTransform<float>);

 protected:
  float GetCurrentUiValue() const override;
  void SetUiValue(const float& value) override;
  void ApplyAdjustDelta(const float& delta) override;
};

// Changes the offsets of all four edges, so it can both move and resize the element.
class UiAdjustUiAnchor final : public UiAdjustRectTransform<AnchorInfo> {
 public:
  ENGINE_BASES(UiAdjustUiAnchor, UiAdjustRectTransform<AnchorInfo>);

 protected:
  AnchorInfo GetCurrentUiValue() const override;
  void SetUiValue(const AnchorInfo& value) override;
  void ApplyAdjustDelta(const AnchorInfo& delta) override;
};

}  // namespace Brumbold::Ui::UiAdjust
