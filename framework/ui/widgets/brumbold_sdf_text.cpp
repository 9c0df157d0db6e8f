/*
 * Lets a text copy another text's content and draw with a substitute material. Each SetLayoutDirty
 * call raises an event. A mirroring text copies its source once in OnCreated, then again whenever
 * the source raises that event, until OnDestroyed ends the subscription.
 */
#include "framework/ui/widgets/brumbold_sdf_text.h"

#include <optional>

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void BrumboldSdfText::Describe(engine::TypeBuilder<BrumboldSdfText>& type) {
  type.Base<engine::MeshText>();
  ENGINE_MEMBERS(BrumboldSdfText, mirrorText_);
}
ENGINE_REGISTER_TYPE(BrumboldSdfText);

void BrumboldSdfText::SetOverrideMaterial(const engine::Ref<engine::Material>& material) {
  if (overrideMaterial_ != material) {
    overrideMaterial_ = material;
    SetMaterialDirty();
  }
}

engine::Ref<engine::Material> BrumboldSdfText::GetOriginalMaterial() const {
  return MeshText::GetMaterialForRendering();
}

engine::Ref<engine::Material> BrumboldSdfText::GetMaterialForRendering() const {
  return overrideMaterial_ ? overrideMaterial_ : GetOriginalMaterial();
}

float BrumboldSdfText::GetPreferredHeight(float marginWidth) {
  // Set the width only for this measurement.
  const std::optional<float> originalWidth = GetLayoutWidth();
  const float leftMargin = GetMargins().x;
  const float rightMargin = GetMargins().z;
  // A marginWidth of 100 with side margins of 5 and 5 leaves 90 for the text itself.
  SetLayoutWidth(marginWidth - leftMargin - rightMargin);
  const float height = GetPreferredHeight();
  SetLayoutWidth(originalWidth);
  return height;
}

void BrumboldSdfText::SetLayoutDirty() {
  MeshText::SetLayoutDirty();
  onLayoutDirty_.Raise();
}

void BrumboldSdfText::OnCreated() {
  MeshText::OnCreated();
  if (mirrorText_) {
    SetText(mirrorText_->GetText());
    // A change of the text makes its layout dirty.
    mirrorSubscription_ = mirrorText_->OnLayoutDirty().Subscribe([this] {
      // The reference may have become empty since the subscription was made.
      if (mirrorText_) {
        SetText(mirrorText_->GetText());
      }
    });
  }
}

void BrumboldSdfText::OnDestroyed() {
  // The callback captures this, so it must stop before the text is torn down.
  mirrorSubscription_.End();
  MeshText::OnDestroyed();
}

}  // namespace Brumbold::Ui
