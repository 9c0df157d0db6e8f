#include "framework/ui/scrolling/progress_bar_scaler.h"

#include "engine/maths/interpolation.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

using engine::RectangleEdge;

void ProgressBarScaler::Describe(engine::TypeBuilder<ProgressBarScaler>& type) {
  type.Base<EngineBehaviour>();
  ENGINE_MEMBERS(ProgressBarScaler, edge, progress, minimumScale, maximumScale);
}
ENGINE_REGISTER_TYPE(ProgressBarScaler);

void ProgressBarScaler::OnStart() {
  localTransform_ = GetTransform().As<engine::RectTransform>();
  if (!localTransform_) {
    SetEnabled(false);
    return;
  }
  if (const engine::Ref<engine::Transform> parent = GetTransform()->GetParent()) {
    parentTransform_ = parent.As<engine::RectTransform>();
  }
  constexpr float thinBar = 1;
  if (!parentTransform_) {
    // Without a parent, the bar can't show any progress, but it stays visible.
    localTransform_->SetSize(engine::LayoutAxis::Horizontal, thinBar);
    SetEnabled(false);
    return;
  }
  const engine::Rectangle& rectangle = localTransform_->GetRectangle();
  if (rectangle.width == 0 || rectangle.height == 0) {
    // Show a thin bar until OnFrame sets the real size.
    localTransform_->SetSize(engine::LayoutAxis::Horizontal, thinBar);
  }
  Initialise();
}

void ProgressBarScaler::Initialise() {
  // Read the anchors now, because OnFrame changes them.
  lowerInset_ = localTransform_->GetAnchorMin();
  upperInset_ = glm::vec2(1) - localTransform_->GetAnchorMax();
}

void ProgressBarScaler::OnFrame() {
  if (!localTransform_ || !parentTransform_) {
    return;
  }
  const float scale = engine::Lerp(minimumScale, maximumScale, progress);
  const glm::vec2 parentSize = parentTransform_->GetRectangle().Size();
  const glm::vec2 size = parentSize * scale;
  switch (edge) {
    case RectangleEdge::Left:
      localTransform_->SetInsetAndSizeFromParentEdge(edge, lowerInset_.x * parentSize.x, size.x);
      return;
    case RectangleEdge::Right:
      localTransform_->SetInsetAndSizeFromParentEdge(edge, upperInset_.x * parentSize.x, size.x);
      return;
    // Top uses the inset from the lower edge, and Bottom the inset from the upper edge. Don't
    // correct this, because panels may be laid out for it.
    case RectangleEdge::Top:
      localTransform_->SetInsetAndSizeFromParentEdge(edge, lowerInset_.y * parentSize.y, size.y);
      return;
    case RectangleEdge::Bottom:
      localTransform_->SetInsetAndSizeFromParentEdge(edge, upperInset_.y * parentSize.y, size.y);
      return;
  }
  throw engine::InvalidOperationError("Unsupported edge mode");
}

}  // namespace Brumbold::Ui
